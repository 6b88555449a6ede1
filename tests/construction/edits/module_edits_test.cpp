#include "construction/edits/module_edits.h"

#include "construction/edits/frame_edits.h"
#include "construction/edits/mirror.h"
#include "construction/profiles/chosen_profiles.h"
#include "core/json.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "tests/construction/construction_samples.h"
#include "tests/construction/small_production.h"

#include <gtest/gtest.h>

namespace module_edits_test {

using namespace Qt::StringLiterals;
using Side = AdditionalProfileSide;
using enum AssemblyModuleSeedMode;

namespace {

const ConnectorProfileOption connector{
    .id = u"connector-20"_s, .article = u"C-20"_s, .name = u"Соединитель"_s, .jointGapMm = 20, .isSelectable = true};

PositionDraft draftOf(double width = 1000, double height = 1400)
{
    return singlePositionDraft(windowOf(pane(u"P"_s), width, height));
}

// 1 → 2 → 3 to the right, and 4 on top of 1.
PositionDraft chainOfFour()
{
    PositionDraft draft = draftOf();
    for (int joined = 0; joined < 2; ++joined)
        draft = addAssemblyModule(draft, Side::right, connector, mirroredCopy);
    draft.activeModuleIndex = 1;
    return addAssemblyModule(draft, Side::top, connector, fixed);
}

QStringList joints(const PositionDraft& draft)
{
    QStringList texts;
    for (const AssemblyConnection& one : draft.connections)
        texts << u"%1-%2 %3"_s.arg(one.fromModuleIndex).arg(one.toModuleIndex).arg(one.side);
    return texts;
}

AdditionalProfileItem extender(Side side, double widthMm)
{
    return {.side = side, .elementId = u"E"_s, .widthMmSnapshot = widthMm};
}

} // namespace

TEST(ModuleEdits, aSecondModuleMakesTheWindowAnAssembly)
{
    const PositionDraft draft = addAssemblyModule(draftOf(), Side::right, connector, mirroredCopy);
    ASSERT_EQ(draft.modules.size(), 2);
    EXPECT_TRUE(draft.isAssembly);
    EXPECT_EQ(draft.activeModuleIndex, 2);
    EXPECT_EQ(draft.activeModule().x, 1020);
    EXPECT_TRUE(draft.activeModule().orderItemId.isEmpty());
    EXPECT_EQ(draft.connections.first().connectorName, u"C-20 · Соединитель"_s);
    EXPECT_EQ(draft.connections.first().lengthMm, 1400);

    const PositionDraft onTheLeft = addAssemblyModule(draftOf(), Side::left, connector, fixed);
    EXPECT_EQ(onTheLeft.activeModule().x, 0);
    EXPECT_EQ(onTheLeft.module(1)->x, 1020);
}

TEST(ModuleEdits, whatStandsOnTopIsWidenedLikeTheWindowBelow)
{
    PositionDraft draft = draftOf();
    draft.modules[0].construction.additionalProfiles.items = {extender(Side::left, 40)};
    for (const AssemblyModuleSeedMode mode : {mirroredCopy, fixed}) {
        const PositionDraft joined = addAssemblyModule(draft, Side::top, connector, mode);
        EXPECT_EQ(assemblyOverallSize(joined.modules).widthMm, 1040);
    }
    // Between two windows there is no room for any.
    draft = addAssemblyModule(draft, Side::right, connector, fixed);
    draft = addAssemblyModule(draft, Side::top, connector, fixed);
    draft.activeModuleIndex = 1;
    draft = addAssemblyModule(draft, Side::top, connector, fixed);
    EXPECT_EQ(assemblyFaults(draft.modules, draft.connections), QStringList());
    draft.modules[3].construction.additionalProfiles.items.append(extender(Side::right, 30));
    EXPECT_EQ(assemblyFaults(draft.modules, draft.connections).size(), 1);
}

TEST(ModuleEdits, whatCannotBeJoinedStaysAsItWas)
{
    const PositionDraft plain = draftOf();
    EXPECT_EQ(addAssemblyModule(plain, Side::bottom, connector, fixed), plain);
    ConnectorProfileOption unfit = connector;
    unfit.isSelectable = false;
    EXPECT_EQ(addAssemblyModule(plain, Side::right, unfit, fixed), plain);
    unfit = connector;
    unfit.jointGapMm.reset();
    EXPECT_EQ(addAssemblyModule(plain, Side::right, unfit, fixed), plain);

    const PositionDraft pair = addAssemblyModule(plain, Side::right, connector, fixed);
    EXPECT_EQ(whyNoModuleOnSide(pair, Side::left), u"Эта сторона уже занята межрамным соединителем."_s);
    EXPECT_EQ(addAssemblyModule(pair, Side::left, connector, fixed), pair);

    Construction extended = plain.construction();
    extended.additionalProfiles.items = {extender(Side::top, 40)};
    const PositionDraft withExtender = singlePositionDraft(extended);
    EXPECT_EQ(whyNoModuleOnSide(withExtender, Side::top), u"Сначала удалите расширитель с выбранной стороны рамы."_s);
    EXPECT_TRUE(whyNoModuleOnSide(withExtender, Side::left).isEmpty());
}

TEST(ModuleEdits, aJoinedModuleKeepsStraightSidesForItsConnectors)
{
    const OuterShape trapezoid{.kind = OuterShapeKind::trapezoid};
    const OuterShape arch{.kind = OuterShapeKind::arch};
    const OuterShape level = trapezoidOuterShape(1400, 1400, 1400);
    struct Case {
        int module;
        QList<OuterShape> possible, impossible;
    };
    for (const Case& one : {
             Case{1, {{}, level},
                 {trapezoid, arch, triangleOuterShape(0), triangleOuterShape(1)}}, // others right and above
             Case{3, {{}, trapezoid, arch, triangleOuterShape(0)}, {triangleOuterShape(0.5)}}, // another on the left
             Case{4, {{}, trapezoid, arch, triangleOuterShape(0.5)}, {}}, // a gable
         }) {
        PositionDraft draft = chainOfFour();
        draft.activeModuleIndex = one.module;
        for (const OuterShape& outline : one.possible)
            EXPECT_TRUE(suitsConnectors(draft, outline)) << one.module << nameOf(outline.kind).data();
        for (const OuterShape& outline : one.impossible + QList{circleOuterShape(900)})
            EXPECT_FALSE(suitsConnectors(draft, outline)) << one.module << nameOf(outline.kind).data();
    }
    EXPECT_TRUE(suitsConnectors(draftOf(), circleOuterShape(900)));

    Construction window = draftOf().construction();
    window.outerShape = trapezoid;
    const PositionDraft alone = singlePositionDraft(window);
    EXPECT_FALSE(whyNoModuleOnSide(alone, Side::top).isEmpty());
    EXPECT_EQ(addAssemblyModule(alone, Side::top, connector, fixed), alone);
    EXPECT_NE(addAssemblyModule(alone, Side::right, connector, fixed), alone);
}

TEST(ModuleEdits, modulesThatCannotStandWhereTheyHangAreNamed)
{
    // 1 and 2 side by side, 3 on top of 1 and 4 on top of 2.
    PositionDraft draft = addAssemblyModule(draftOf(1500), Side::right, connector, fixed);
    draft.activeModuleIndex = 1;
    draft = addAssemblyModule(draft, Side::top, connector, fixed);
    draft.activeModuleIndex = 2;
    draft = addAssemblyModule(draft, Side::top, connector, fixed);
    const auto faultsOf = [](const PositionDraft& made) { return assemblyFaults(made.modules, made.connections); };
    EXPECT_EQ(faultsOf(draft), QStringList());
    Construction narrow = draft.module(1)->construction;
    narrow.width = 1000;
    EXPECT_EQ(faultsOf(withConstruction(draft, 1, narrow)),
        QStringList{u"накладываются друг на друга: Позиция 3 и Позиция 4"_s});

    Construction arch = draft.module(2)->construction;
    arch.outerShape.kind = OuterShapeKind::circle;
    EXPECT_TRUE(faultsOf(withConstruction(draft, 2, arch))
                    .contains(u"не осталось прямой стороны для соединителя: Позиция 1 и Позиция 2"_s));
}

TEST(ModuleEdits, aNewModuleHasNoExtenderAtTheJoint)
{
    Construction source = sampleConstruction(u"two-parts"_s);
    source.additionalProfiles.items = {extender(Side::top, 30), extender(Side::left, 40)};
    const Construction copy = seedNewModuleConstruction(Side::left, mirroredCopy, source);
    EXPECT_EQ(additionalProfilesWidthOnSide(copy.additionalProfiles, Side::top), 30);
    EXPECT_EQ(additionalProfilesWidthOnSide(copy.additionalProfiles, Side::right), 0);
    EXPECT_EQ(copy.rootSection.children.size(), 2u);

    const Construction plain = seedNewModuleConstruction(Side::right, fixed, source);
    EXPECT_FALSE(hasOpeningLeaf(plain));
    EXPECT_TRUE(plain.rootSection.children.empty());
    EXPECT_EQ(plain.width, source.width);
    EXPECT_EQ(plain.glassSnapshot, source.glassSnapshot);
}

TEST(ModuleEdits, aModuleGoesWithAllThatHangOnIt)
{
    PositionDraft draft = chainOfFour();
    EXPECT_EQ(joints(draft), (QStringList{u"1-2 right"_s, u"2-3 right"_s, u"1-4 top"_s}));
    EXPECT_EQ(
        branchRemovalText(draft, 2), u"Будет удалена Позиция 2 и ещё 1 связанное изделие вместе с соединителями"_s);
    EXPECT_EQ(branchRemovalText(draft, 3), u"Будет удалена Позиция 3 и её соединитель"_s);
    draft.modules[2].positionNumber = 7;
    EXPECT_EQ(branchRemovalText(draft, 3), u"Будет удалена Позиция 3 и её соединитель"_s) << "the others are new";
    for (int at = 0; at < 4; ++at)
        draft.modules[at].positionNumber = 5 + at;
    EXPECT_EQ(branchRemovalText(draft, 3), u"Будет удалена Позиция 7 и её соединитель"_s);
    draft.modules[0].positionNumber = 7; // twice the same tells nothing
    EXPECT_EQ(branchRemovalText(draft, 3), u"Будет удалена Позиция 3 и её соединитель"_s);
    draft = chainOfFour();
    EXPECT_EQ(deleteAssemblyBranch(draft, 1), draft); // all others hang on it

    const PositionDraft withoutChain = deleteAssemblyBranch(draft, 2);
    EXPECT_EQ(joints(withoutChain), QStringList{u"1-2 top"_s});
    EXPECT_EQ(withoutChain.activeModuleIndex, 1);
    EXPECT_EQ(withoutChain.module(2)->id, draft.module(4)->id);

    const PositionDraft single = deleteAssemblyBranch(withoutChain, 2);
    EXPECT_FALSE(single.isAssembly);
    EXPECT_EQ(single.modules.first().construction, draft.module(1)->construction);
}

TEST(ModuleEdits, aConnectorIsAsLongAsWhatItCovers)
{
    using enum AssemblyPortPolicy;
    const struct {
        QString side;
        double otherHeight;
        AssemblyPortPolicy start, end;
        int lengthMm;
    } cases[] = {
        {u"right"_s, 1200, frameEdge, mountingEdge, 1220}, // ends with the shorter one, on its extender
        {u"right"_s, 1399.7, frameEdge, mountingEdge, 1430},
        {u"right"_s, 1400, mountingEdge, frameEdge, 1450},
        {u"top"_s, 1200, frameEdge, frameEdge, 1000},
    };
    for (const auto& one : cases) {
        PositionDraft draft = draftOf();
        draft.modules.append(draftOf(1100, one.otherHeight).modules.first());
        draft.modules.last().moduleIndex = 2;
        draft.modules[0].construction.additionalProfiles.items = {extender(Side::bottom, 30), extender(Side::top, 50)};
        draft.modules[1].construction.additionalProfiles.items = {extender(Side::bottom, 20)};
        const AssemblyConnection connection{
            .fromModuleIndex = 1, .toModuleIndex = 2, .side = one.side, .startPolicy = one.start, .endPolicy = one.end};
        EXPECT_EQ(calculatedConnectorLength(draft, connection), one.lengthMm) << one.otherHeight;
    }
}

TEST(ModuleEdits, anotherConnectorMovesTheModules)
{
    ConnectorProfileOption wide = connector;
    wide.id = u"connector-70"_s;
    wide.jointGapMm = 70;
    const PositionDraft draft = changeConnector(chainOfFour(), {1, 2}, wide);
    EXPECT_EQ(draft.module(2)->x, 1070);
    EXPECT_EQ(draft.module(3)->x, 2090);
    EXPECT_EQ(changeConnector(draft, {2, 1}, connector), draft);
    const PositionDraft shorter =
        changeConnectorEnds(draft, {1, 2}, AssemblyPortPolicy::frameEdge, AssemblyPortPolicy::mountingEdge);
    EXPECT_EQ(shorter.connections.first().startPolicy, AssemblyPortPolicy::frameEdge);
}

TEST(ModuleEdits, oneSystemAndColourForAll)
{
    PositionDraft draft = chainOfFour();
    Construction window = draft.construction();
    window.profileSnapshot = ProfileSnapshot{.id = u"system-70"_s, .label = u"Система"_s};
    const ProfileSnapshot usual = *window.profileSnapshot;
    window.profileSnapshot->frameArticle = u"F-70U"_s;
    window.lamination = LaminationColor::mahogany;
    draft = withConstruction(draft, draft.activeModuleIndex, window);
    Construction extended = draft.module(3)->construction;
    extended.profileSnapshot = usual;
    takeOtherSystem(extended, ProfileSnapshot{.id = u"system-60"_s});
    extended.additionalProfiles.items = {extender(Side::right, 40)};
    draft = withConstruction(draft, 3, extended);
    EXPECT_FALSE(hasSingleSystemAndFinish(draft));
    const PositionDraft alike = withSystemOfActiveModule(draft, {});
    EXPECT_TRUE(hasSingleSystemAndFinish(alike));
    for (const AssemblyModule& module : alike.modules)
        EXPECT_EQ(module.construction.profileSnapshot, window.profileSnapshot) << "not as it had that system before";
    for (const AssemblyConnection& connection : alike.connections)
        EXPECT_TRUE(connection.profileSystemElementId.isEmpty());
    EXPECT_TRUE(alike.module(3)->construction.additionalProfiles.items.isEmpty()) << "of the other system";
    EXPECT_EQ(connectorFinishOf(alike.construction()), u"matching_frame"_s);
}

TEST(ModuleEdits, aModuleKeepsWhatFitsTheSystemThatItIsGiven)
{
    ProductionData production = productionWith(u"s60"_s);
    production.elements.get()->removeIf([](const ProfileCatalogElement& it) { return it.id == "b32"_L1; });
    production.rules.get()->handleModes = {{HardwareHandleMode::kys}, HardwareHandleMode::kys};
    for (const auto& [glass, isKept] : {std::pair(24, true), std::pair(32, false)}) {
        PositionDraft draft = addAssemblyModule(draftOf(), Side::right, connector, fixed);
        Construction other = windowOf(pane(u"P"_s, OpeningType::turnTilt), 1000, 1400);
        other.profileSnapshot = ProfileSnapshot{.id = u"s70"_s, .label = u"S70"_s};
        other.glassSnapshot = GlassSnapshot{.id = u"g"_s, .thicknessMm = glass};
        other.hardwareSelection = HardwareSelection{.antiBurglary = true};
        draft = withConstruction(draft, 1, other);
        Construction model = draft.construction();
        model.profileSnapshot = ProfileSnapshot{.id = u"s60"_s, .label = u"S60"_s};
        model.lamination = LaminationColor::mahogany;
        draft = withSystemOfActiveModule(withConstruction(draft, 2, model), production);
        EXPECT_TRUE(hasSingleSystemAndFinish(draft));
        EXPECT_EQ(draft.module(1)->construction.glassSnapshot.has_value(), isKept);
        EXPECT_TRUE(draft.module(1)->construction.hardwareSelection->antiBurglary);
    }
}

// "1a 2w": the first window is painted anthracite, then the second one white. They begin white.
TEST(ModuleEdits, aConnectorJoinsFramesOfItsOwnColour)
{
    struct Case {
        QString painted;
        bool hasConnector;
    };
    const QHash<QChar, LaminationColor> colors{
        {u'w', LaminationColor::none}, {u'a', LaminationColor::anthracite}, {u'o', LaminationColor::goldenOak}};
    for (const auto& [painted, hasConnector] : {Case{u"1a"_s, true}, {u"1a 1w"_s, true}, {u"1a 2a"_s, false},
             {u"1a 2o 2a"_s, false}, {u"1a 2a 1w"_s, false}, {u"1a 2a 1w 2w"_s, true}}) {
        SCOPED_TRACE(painted.toStdString());
        const PositionDraft joined = addAssemblyModule(draftOf(), Side::right, connector, mirroredCopy);
        PositionDraft draft = joined;
        for (const QString& one : painted.split(u' ')) {
            const int index = one[0].digitValue();
            const Construction colored =
                setLaminationColor(draft.module(index)->construction, {colors[one[1]], LaminationType::both}, {});
            draft = withConnectorsOfColor(withConstruction(draft, index, colored), draft);
        }
        EXPECT_EQ(draft.connections.first() == joined.connections.first(), hasConnector);
        EXPECT_EQ(draft.module(2)->x, hasConnector ? 1020 : 1000);
    }
}

// The film of an older position has no option of the production's; that alone is no other colour.
TEST(ModuleEdits, theSameFilmIsNotAnotherColour)
{
    PositionDraft draft = addAssemblyModule(draftOf(), Side::right, connector, mirroredCopy);
    for (AssemblyModule& module : draft.modules)
        module.construction.lamination = LaminationColor::goldenOak;
    draft.modules[0].construction.profileFinish =
        ProfileFinish{.code = u"oak"_s, .finishType = ProfileFinishType::filmLamination};
    EXPECT_TRUE(hasSingleSystemAndFinish(draft));
    draft.modules[1].construction.profileFinish =
        ProfileFinish{.code = u"paint"_s, .finishType = ProfileFinishType::paint};
    EXPECT_FALSE(hasSingleSystemAndFinish(draft));
}

TEST(ConnectorProfile, isReadWithItsPriceAndReinforcement)
{
    const QJsonObject json{{u"id"_s, u"c"_s}, {u"article"_s, u"C-20"_s}, {u"name"_s, u"Стык"_s},
        {u"joint_gap_mm"_s, u"20,4"_s}, {u"price_per_meter"_s, 1234.5}, {u"is_selectable"_s, true},
        {u"reinforcement_status"_s, u"required"_s}, {u"reinforcement_article"_s, u" "_s}};
    const auto option = ConnectorProfileOption::fromJson(json);
    EXPECT_EQ(option.jointGapMm, 20);
    EXPECT_TRUE(option.isPriceConfirmed());
    EXPECT_EQ(connectorDisplayName(option), u"C-20 · Стык"_s);
    EXPECT_EQ(connectorReinforcementLabel(option), u"Армирование обязательно"_s);
    EXPECT_FALSE(ConnectorProfileOption::fromJson({}).isSelectable);
    EXPECT_EQ(connectorDisplayName({}), u"Соединитель"_s);
    EXPECT_THROW(ConnectorProfileOption::fromJson({{u"is_selectable"_s, u"yes"_s}}), FormatError);
}

} // namespace module_edits_test
