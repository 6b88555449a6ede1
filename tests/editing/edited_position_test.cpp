#include "editing/edited_position.h"

#include "catalog_data/constructor_requests.h"
#include "construction/edits/frame_edits.h"
#include "construction/edits/module_edits.h"
#include "construction/geometry/pane_layout.h"
#include "construction/hardware/patio.h"
#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"
#include "demo/catalogs/catalogs.h"
#include "editing/position_payload.h"
#include "editing/position_status.h"
#include "editing/save_readiness.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace edited_position_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

Construction slidingWindow()
{
    Construction patio = window(2000, 2000, columns({0.5}, {sash(u"A"_s, OpeningType::turnTilt), fixedPane(u"B"_s)}));
    const PatioCandidate candidate = *detectPatioCandidate(patio);
    patio.hardwareSelection = HardwareSelection{.overlaySelections = {{.systemCode = u"patio-generic-v1"_s,
                                                    .targetPaneId = candidate.targetPaneId,
                                                    .geometryKey = candidate.geometryKey}}};
    return patio;
}

class EditedPositionTest : public testing::Test {
protected:
    void open(const PositionDraft& draft, PositionHost host = {})
    {
        host.productionId = demoMainProduction;
        position.production().setCatalogs(
            demoMainProduction, finished(loadConstructorCatalogs(api, demoMainProduction)));
        position.open(draft);
        position.setHost(host);
    }
    // Everything has come and followed.
    bool waitForAll()
    {
        return waitFor([this] {
            const ProductionData& data = position.facts().production;
            return data.elementsOf(profileSystemIdOf(position.facts().construction())) && data.finishes.get()
                && data.rules.get() && data.hardwareSystems.get()
                && position.facts().construction() == position.store().construction();
        });
    }
    const Construction& window() const { return position.store().construction(); }

    DemoService service;
    SignedInClient api{service};
    EditedPosition position{api};
};

} // namespace

TEST_F(EditedPositionTest, aNewWindowChoosesItsProfilesByItself)
{
    open(singlePositionDraft(Construction()));
    EXPECT_FALSE(position.facts().construction().profileSnapshot);
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(profileSystemIdOf(window()), u"system-70"_s);
    EXPECT_EQ(window().profileSnapshot->frameElement->id, u"element-F-70"_s);
    EXPECT_FALSE(position.store().isChanged());
    EXPECT_EQ(position.facts().progress, SpecProgress());

    const QString leaf = window().rootSection.paneId;
    position.store().edit(u"Открывание"_s, [&](Construction window) {
        findNode(window.rootSection, leaf)->openingType = OpeningType::turnTilt;
        return window;
    });
    EXPECT_TRUE(window().profileSnapshot->sashElement) << "Whoever reads the draft next reads the settled one";
    EXPECT_TRUE(window().hardwareSelection);
    position.store().undoEdit();
    EXPECT_FALSE(window().profileSnapshot->sashElement);
}

// The company's data differ from what the program begins with, so whatever gets lost is seen.
TEST_F(EditedPositionTest, isSavedTheSameAlthoughAReadFailedOrCameLate)
{
    const QString system = u"/api/constructor/profile-systems/system-70/"_s;
    const struct {
        QString path;
        LaminationColor color = LaminationColor::none;
        bool isNeeded = true; // else the window is saved without it
    } reads[] = {
        {system + u"elements"_s},
        {system + u"finish-options"_s, LaminationColor::goldenOak},
        {u"/api/settings/production"_s},
        {u"/api/settings/profile-overrides/system-70"_s, LaminationColor::none, false}, // only arches follow them
        {u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction)},
    };
    const ConstructorCatalogs catalogs = finished(loadConstructorCatalogs(api, demoMainProduction));
    for (const auto& [path, color, isNeeded] : reads) {
        SCOPED_TRACE(path.toStdString());
        const auto draw = [&catalogs, chosen = color](EditedPosition& drawn) {
            Construction window{.rootSection = sash(u"A"_s, OpeningType::turnTilt)};
            window.lamination = chosen;
            window.laminationType = chosen == LaminationColor::none ? LaminationType::none : LaminationType::both;
            drawn.production().setCatalogs(demoMainProduction, catalogs);
            drawn.setHost({.productionId = demoMainProduction});
            drawn.open(singlePositionDraft(window));
        };
        EditedPosition usual(api);
        draw(usual);
        ASSERT_TRUE(finished(usual.becomeSettled(10s)));
        const QJsonObject expected = *editorSavePayload(usual.facts());
        const HardwareSelection hardware = *usual.store().construction().hardwareSelection;
        EXPECT_EQ(hardware.systemCode, u"maco-multi-matic-v1"_s);
        EXPECT_EQ(hardware.handleMode, HardwareHandleMode::kys);
        EXPECT_EQ(hardware.hingeCoverFinish, color == LaminationColor::none ? u"silver"_s : u"gold"_s);

        service.answer("GET", path, 503, QJsonObject{{u"detail"_s, u"Склад закрыт"_s}});
        EditedPosition failed(api);
        draw(failed);
        EXPECT_EQ(finished(failed.becomeSettled(10s)), !isNeeded);
        if (isNeeded) {
            EXPECT_FALSE(editorSavePayload(failed.facts()) || editorReadyForCompletion(failed.facts()));
            const QStringList told = textsOf(listOf(positionStatusWithBlockers(failed.facts()), u"reasons"));
            ASSERT_EQ(told.size(), 1);
            EXPECT_TRUE(told.first().endsWith(u": Склад закрыт"_s)) << qPrintable(told.first());
            failed.production().retry();
        }
        EXPECT_TRUE(waitFor([&] { return editorSavePayload(failed.facts()) == expected; }));

        const auto held = service.hold("GET", path);
        EditedPosition late(api);
        draw(late);
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        EXPECT_FALSE(editorSavePayload(late.facts()));
        held->letGo();
        EXPECT_TRUE(finished(late.becomeSettled(10s)));
        EXPECT_EQ(editorSavePayload(late.facts()), expected);
    }
}

TEST_F(EditedPositionTest, aModuleThatWasLeftBeforeTheAnswersCameIsFinishedToo)
{
    PositionDraft draft = singlePositionDraft({.rootSection = sash(u"A"_s, OpeningType::turn)});
    draft.modules.append(singlePositionDraft({.rootSection = sash(u"B"_s, OpeningType::turn)}).modules.first());
    draft.modules[1].moduleIndex = 2;
    draft.isAssembly = true;
    const auto held = service.hold("GET", u"/api/constructor/profile-systems/system-70/elements"_s);
    open(draft);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    position.store().activate(2);
    held->letGo();
    ASSERT_TRUE(finished(position.becomeSettled(10s)));
    for (const AssemblyModule& module : position.store().draft().modules) {
        EXPECT_TRUE(module.construction.profileSnapshot->sashReinforcementElement);
        EXPECT_TRUE(module.construction.hardwareSelection);
    }
}

TEST_F(EditedPositionTest, aCopyKeepsWhatItsOriginalHasThoughItIsSoldNoLonger)
{
    Construction original = sampleConstruction(u"fixed");
    original.lamination = LaminationColor::mahogany;
    original.laminationType = LaminationType::outside;
    original.glassSnapshot->id = u"g-old"_s;
    original.glassSnapshot->thicknessMm = 57; // no bead holds it
    service.data<DemoCatalogs>().finishes.removeIf(
        [](const QJsonObject& finish) { return textOf(finish, u"color_code") == "mahogany"_L1; });
    open(singlePositionDraft(original), {.isExisting = true});
    ASSERT_TRUE(waitForAll());
    position.store().editDraft(u"Добавление позиции"_s, [](const PositionDraft& draft) {
        return addAssemblyModule(draft, AdditionalProfileSide::right,
            {.id = u"connector-20"_s, .jointGapMm = 20, .isSelectable = true}, AssemblyModuleSeedMode::mirroredCopy);
    });
    ASSERT_EQ(position.store().draft().modules.size(), 2);
    EXPECT_EQ(window().lamination, LaminationColor::mahogany);
    ASSERT_TRUE(window().glassSnapshot);
    EXPECT_EQ(window().glassSnapshot->id, u"g-old"_s);
    EXPECT_TRUE(hasSingleSystemAndFinish(position.store().draft()));
}

TEST_F(EditedPositionTest, aFixedWindowThatOpensNowHasTheHardwareThatWasChosenBesideIt)
{
    const auto besideOneWith = [this](const std::optional<HardwareSelection>& hardware) {
        Construction original = ::window(1300, 1400, sash(u"A"_s, OpeningType::turn));
        original.hardwareSelection = hardware;
        open(singlePositionDraft(original), {.isExisting = hardware.has_value()});
        EXPECT_TRUE(waitForAll());
        position.store().editDraft(u"Добавление позиции"_s, [](const PositionDraft& draft) {
            return addAssemblyModule(draft, AdditionalProfileSide::right,
                {.id = u"connector-20"_s, .jointGapMm = 20, .isSelectable = true}, AssemblyModuleSeedMode::fixed);
        });
        EXPECT_FALSE(window().hardwareSelection);
        position.store().edit(u"Открывание"_s, [](Construction window) {
            window.rootSection.openingType = OpeningType::turnTilt;
            return window;
        });
        return window().hardwareSelection.value_or(HardwareSelection());
    };
    const HardwareSelection chosen =
        besideOneWith(HardwareSelection{.systemCode = u"maco-multi-matic-v1"_s, .handleMode = HardwareHandleMode::kys});
    EXPECT_EQ(chosen.systemCode, u"maco-multi-matic-v1"_s);
    EXPECT_EQ(chosen.handleMode, HardwareHandleMode::kys);
    EXPECT_TRUE(besideOneWith(std::nullopt).microvent) << "the usual one of the company, which a turn sash can't have";
    auto usual = position.store().draft().modules.first().construction.hardwareSelection;
    ASSERT_TRUE(usual);
    usual->hingeCoverFinish.clear(); // which not every record names
    EXPECT_TRUE(besideOneWith(usual).microvent) << "also after it was saved";
}

TEST_F(EditedPositionTest, theUsualHardwareBesideAWindowThatOpensEarlyIsNoChoice)
{
    open(singlePositionDraft(::window(1300, 1400, sash(u"A"_s, OpeningType::turn))));
    ASSERT_TRUE(finished(position.becomeSettled(10s)));
    PositionDraft draft = position.store().draft();
    draft.modules.append(singlePositionDraft(::window(1300, 1400, fixedPane(u"B"_s))).modules.first());
    draft.modules[1].moduleIndex = draft.activeModuleIndex = 2;
    draft.isAssembly = true;

    for (const bool isListLost : {false, true}) { // then it is better than none
        if (isListLost)
            service.answer("GET", u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction), 503, {});
        const auto held = service.hold("GET", u"/api/settings/production"_s);
        EditedPosition early(api);
        early.production().setCatalogs(demoMainProduction, position.facts().production.catalogs);
        early.open(draft);
        early.setHost({.productionId = demoMainProduction, .isExisting = true});
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        early.store().edit(u"Открывание"_s, [](Construction window) {
            window.rootSection.openingType = OpeningType::turnTilt;
            return window;
        });
        held->letGo();
        ASSERT_TRUE(finished(early.becomeSettled(10s)));
        EXPECT_EQ(early.store().construction().hardwareSelection->microvent, !isListLost);
    }
}

TEST_F(EditedPositionTest, nothingIsSentUntilTheProfilesOfANewSystemAreHere)
{
    open(singlePositionDraft(Construction()));
    ASSERT_TRUE(waitForAll());
    ASSERT_TRUE(editorSavePayload(position.facts()));
    position.store().edit(u"Смена профильной системы"_s, [&](const Construction& window) {
        return withProfileSystem(window, *position.facts().production.profileSystem(u"system-82"_s));
    });
    ASSERT_TRUE(waitFor([&] { return profileSystemIdOf(position.facts().construction()) == "system-82"_L1; }));
    EXPECT_FALSE(editorSavePayload(position.facts()));
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(hardwarePreviewPayload(position.facts())->value(u"profile_system_id"), "system-82"_L1);
    EXPECT_EQ(window().profileSnapshot->frameElement->id, u"element-F-82"_s);
}

TEST_F(EditedPositionTest, aSlidingKitThatIsLostIsTold)
{
    open(singlePositionDraft(slidingWindow()), {.isExisting = true});
    ASSERT_TRUE(waitForAll());
    int told = 0;
    QObject::connect(&position, &EditedPosition::hardwareSwitchedOff, &position, [&told] { ++told; });
    const auto moveTo = [](double ratio) {
        return [ratio](Construction window) {
            window.rootSection.splitRatios = {ratio};
            return window;
        };
    };
    position.store().edit(u"Перемещение импоста"_s, moveTo(0.45));
    EXPECT_FALSE(activePatioOverlay(window()));
    ASSERT_TRUE(waitFor([&] { return told == 1; }));
    position.store().undoEdit();
    EXPECT_TRUE(activePatioOverlay(window()));
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(told, 1);
}

TEST_F(EditedPositionTest, optionsThatAnEditRulesOutAreToldOnce)
{
    Construction secured = ::window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt));
    secured.hardwareSelection = HardwareSelection{.antiBurglary = true, .mishandlingDevice = true};
    open(singlePositionDraft(secured), {.isExisting = true});
    ASSERT_TRUE(waitForAll());
    QStringList told;
    QObject::connect(&position, &EditedPosition::hardwareSwitchedOff, &position,
        [&told](const QStringList& options) { told += options; });
    const auto becomes = [](OpeningType type) {
        return [type](Construction window) {
            window.rootSection.openingType = type;
            return window;
        };
    };
    position.store().edit(u"Открывание"_s, becomes(OpeningType::turn));
    position.store().edit(u"Открывание"_s, becomes(OpeningType::shtulp));
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(told, (QStringList{u"Блокиратор"_s, u"Антивзлом"_s}));
    position.store().edit(u"Открывание"_s, becomes(OpeningType::turnTilt));
    EXPECT_TRUE(window().hardwareSelection->antiBurglary && window().hardwareSelection->mishandlingDevice);
}

TEST_F(EditedPositionTest, aDoorThatCannotOpenAsItDidIsToldOnce)
{
    service.data<DemoCatalogs>().elements.removeIf(
        [](const QJsonObject& element) { return element["id"_L1] == demoArticle(u"element-D-105"_s, 72); });
    open(singlePositionDraft(::window(900, 2100, doorLeaf(u"A"_s))));
    ASSERT_TRUE(finished(position.becomeSettled(10s)));
    QList<bool> told;
    QObject::connect(&position, &EditedPosition::doorTurned, &position, [&told](bool isInward) { told << isInward; });
    position.store().edit(u"Створка"_s, [this](const Construction& door) {
        return withProfileElement(door, *position.facts().production.element(u"element-D-105"_s));
    });
    position.store().edit(u"Система"_s, [this](const Construction& door) {
        return withProfileSystem(door, *position.facts().production.profileSystem(u"system-72"_s));
    });
    ASSERT_TRUE(finished(position.becomeSettled(10s)));
    EXPECT_EQ(told, QList<bool>{false});
}

TEST_F(EditedPositionTest, partsThatStayInTheFormerColourAreTold)
{
    Construction white = ::window(1300, 1400, fixedPane(u"A"_s));
    white.glassSnapshot = GlassSnapshot{.id = u"panel"_s, .fillingColorMode = u"white"_s};
    white.additionalProfiles.items = {{.elementId = u"extender"_s, .widthMmSnapshot = 40}};
    white.decorativeBars = {{u"variant"_s, QJsonObject{{u"color"_s, u"Белый"_s}}}}; // between the panes
    open(singlePositionDraft(white), {.isExisting = true});
    ASSERT_TRUE(waitForAll());
    QStringList told;
    QObject::connect(
        &position, &EditedPosition::leftInColor, &position, [&told](const QString& parts) { told.append(parts); });
    position.store().edit(u"Цвет"_s, [this](const Construction& frame) {
        return setLaminationColor(
            frame, {LaminationColor::anthracite, LaminationType::both}, position.facts().production.finishes.shown());
    });
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(told, QStringList(u"Панели остались в прежнем цвете («Белый»), расширители и шпросы тоже"_s));

    const PositionDraft painted = position.store().draft();
    open(singlePositionDraft(white), {.isExisting = true});
    position.takeDraft(u"Ваши изменения"_s, painted); // a colleague has saved meanwhile
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(told.size(), 1) << "nobody has painted it again";
}

TEST_F(EditedPositionTest, anEditThatPushesModulesOntoEachOtherIsTold)
{
    const Construction wide = ::window(1500, 1000, fixedPane(u"A"_s));
    PositionDraft draft = singlePositionDraft(wide);
    const ConnectorProfileOption connector{.id = u"C"_s, .jointGapMm = 20, .isSelectable = true};
    for (const auto& [module, side] : {std::pair(1, AdditionalProfileSide::right),
             std::pair(1, AdditionalProfileSide::top), std::pair(2, AdditionalProfileSide::top)}) {
        draft.activeModuleIndex = module;
        draft = addAssemblyModule(draft, side, connector, AssemblyModuleSeedMode::fixed);
    }
    draft.activeModuleIndex = 1;
    open(draft);
    ASSERT_TRUE(waitForAll());
    QStringList told;
    QObject::connect(
        &position, &EditedPosition::assemblyBroken, &position, [&told](const QStringList& faults) { told += faults; });
    for (const double widthMm : {1000.0, 990.0})
        position.store().edit(u"Ширина"_s, [&](Construction window) {
            window.width = widthMm;
            return window;
        });
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(told, QStringList{u"накладываются друг на друга: Позиция 3 и Позиция 4"_s});
}

// The company's threshold is higher than the one that a client begins with, and glass is ordered by the drawing.
TEST_F(EditedPositionTest, aSavedDoorStandsOnTheProductionsThresholdBeforeAndAfterEveryEdit)
{
    Construction door = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    const QJsonObject stored = positionBody({}, door);
    const QString frameId = door.profileSnapshot->frameElement->id;
    ConstructorCatalogs catalogs = finished(loadConstructorCatalogs(api, demoMainProduction));
    for (ConstructorCatalogItem& system : catalogs.profileSystems)
        system.aluminumThresholdNode = {{u"rules_by_frame_element_id"_s,
            QJsonObject{{frameId, QJsonObject{{u"selected_variant"_s, QJsonObject{{u"physical_height_mm"_s, 35}}}}}}}};
    for (const bool isViewOnly : {true, false}) {
        position.production().setCatalogs(demoMainProduction, catalogs);
        position.open(draftOfPosition(stored));
        position.setHost({.productionId = demoMainProduction, .isExisting = true, .isViewOnly = isViewOnly});
        const auto glassMm = [this] { return layoutPanes(window()).leaves.first().sashes.first().glass.height(); };
        ASSERT_TRUE(waitFor([this] { return position.facts().construction().doorThreshold.thresholdHeightMm == 35; }));
        ASSERT_TRUE(finished(position.becomeSettled(10s)));
        EXPECT_EQ(position.facts().opened, position.facts().construction());
        EXPECT_EQ(position.opened(), position.store().draft());
        EXPECT_EQ(*editorSavePayload(position.facts()), stored);
        const double untouched = glassMm();
        if (isViewOnly)
            continue;
        const auto setHeight = [this](double mm) {
            position.store().edit(u"Высота"_s, [mm](Construction window) {
                window.height = mm;
                return window;
            });
        };
        setHeight(2200);
        EXPECT_EQ(glassMm(), untouched + 100);
        position.store().undoEdit();
        EXPECT_EQ(glassMm(), untouched);
        EXPECT_FALSE(position.store().isChanged());
    }
}

TEST_F(EditedPositionTest, everySampleSettlesAtOnceAndStaysAsItWasUntilTouched)
{
    for (const auto& [name, sample] : sampleConstructions()) {
        const QJsonObject stored = positionBody({}, sample);
        open(draftOfPosition(stored), {.isExisting = true});
        ASSERT_TRUE(waitForAll()) << qPrintable(name);
        EXPECT_EQ(*editorSavePayload(position.facts()), stored) << qPrintable(name);
        EXPECT_EQ(position.facts().progress.step, SpecStep::hardware);

        position.store().edit(u"Цвет"_s, [](Construction window) {
            window.lamination = LaminationColor::anthracite;
            window.laminationType = LaminationType::both;
            return window;
        });
        const Construction touched = window();
        EXPECT_EQ(touched.profileSnapshot->drawing, sample.profileSnapshot->drawing)
            << qPrintable(name) << " is drawn in other sizes";
        position.store().renewConsequences();
        EXPECT_EQ(window(), touched) << qPrintable(name);
        EXPECT_EQ(Construction::fromJson(touched.toJson(false)), touched) << qPrintable(name);
    }
}

} // namespace edited_position_test
