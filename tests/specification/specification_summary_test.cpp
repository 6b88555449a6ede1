#include "specification/status/specification_summary.h"

#include "demo/catalogs/offered_production.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "specification/status/step_bar_model.h"

#include <QSize>

#include <gtest/gtest.h>

namespace specification_summary_test {

using namespace Qt::StringLiterals;
using enum SpecificationSummaryItemState;

namespace {

PositionFacts savedPosition(const Construction& construction)
{
    static const ProductionData production = demoProductionData();
    PositionFacts facts{.draft = singlePositionDraft(construction), .production = production};
    facts.host.isExisting = true;
    facts.host.orderId = u"7"_s;
    facts.host.savedStatus = {{u"status"_s, u"ready"_s}};
    facts.progress = {
        .step = SpecStep::hardware, .isFillingReached = true, .isHardwareReached = true, .isHardwareConfirmed = true};
    facts.answers.hardware = {.value = {{u"status"_s, u"ready"_s}}, .isCurrent = true};
    return facts;
}

Construction usualWindow()
{
    Construction construction = window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt));
    construction.hardwareSelection = HardwareSelection();
    return construction;
}

SpecificationSummary summaryOf(const PositionFacts& facts)
{
    return buildSpecificationSummary(facts, frameSectionModel(facts), fillingSectionModel(facts, {}));
}

SpecificationSummaryItem rowOf(const PositionFacts& facts, const QString& name)
{
    for (const SpecificationSummaryItem& item : summaryOf(facts).items)
        if (item.key == u"constructor-spec-"_s + name)
            return item;
    return {};
}

} // namespace

TEST(SpecificationSummary, aFinishedWindowIsReady)
{
    const PositionFacts facts = savedPosition(usualWindow());
    EXPECT_EQ(summaryOf(facts).hint, u"Позиция готова к сохранению"_s);
    EXPECT_EQ(summaryOf(facts).items.size(), 3);
    EXPECT_EQ(rowOf(facts, u"profile"_s).value, u"Одностворчатое 1300×1400 мм"_s);
    const SpecificationSummaryItem hardware = rowOf(facts, u"hardware"_s);
    EXPECT_EQ(hardware.value, u"поворотно-откидное"_s);
    EXPECT_EQ(hardware.state, selected);
}

TEST(SpecificationSummary, theServersWordsComeFirstWhileTheyAreWhole)
{
    PositionFacts facts = savedPosition(usualWindow());
    QJsonObject preview{{u"title"_s, u"Окно из каталога"_s}, {u"construction_line"_s, u"1300 на 1400"_s},
        {u"glass"_s, QJsonObject{{u"title"_s, u" "_s}, {u"lines"_s, QJsonArray{u""_s}}}}};
    facts.answers.status.value = {{u"status"_s, u"ready"_s}, {u"commercial_preview"_s, preview}};
    EXPECT_EQ(rowOf(facts, u"profile"_s).title, u"Окно из каталога"_s);
    EXPECT_NE(rowOf(facts, u"glass"_s).value, u"Не выбрано"_s) << "an empty block says nothing";
    preview.remove(u"construction_line"_s);
    facts.answers.status.value.insert(u"commercial_preview"_s, preview);
    EXPECT_EQ(rowOf(facts, u"profile"_s).value, u"Одностворчатое 1300×1400 мм"_s);
}

TEST(SpecificationSummary, theHintNamesTheNextStep)
{
    struct Case {
        std::function<void(PositionFacts&)> change;
        QString hint;
        SpecificationSummaryItemState state;
    };
    const auto window = [](PositionFacts& facts) -> Construction& { return facts.draft.modules[0].construction; };
    const QList<Case> cases{
        {[](PositionFacts& facts) { facts.production.elements.expect(); }, u"Профильные элементы загружаются"_s,
            checking},
        {[](PositionFacts& facts) { facts.production.elements.fail(u"Нет связи"_s); }, u"Позиция требует проверки"_s,
            warning},
        {[](PositionFacts& facts) { facts.host.isExisting = facts.progress.isFillingReached = false; },
            u"Заполните каркас"_s, selected},
        {[&](PositionFacts& facts) { window(facts).glassSnapshot.reset(); }, u"Выберите заполнение"_s, pending},
        {[](PositionFacts& facts) { facts.host.isExisting = facts.progress.isHardwareReached = false; },
            u"Перейдите к фурнитуре"_s, pending},
        {[](PositionFacts& facts) { facts.progress.isHardwareConfirmed = false; }, u"Заполните фурнитуру"_s, pending},
        {[](PositionFacts& facts) { facts.answers.hardware = {}; }, u"Проверяем фурнитуру"_s, checking},
        {[](PositionFacts& facts) {
             facts.answers.hardware = {};
             facts.host.isViewOnly = true; // nothing is asked, so nothing is waited for, and nobody saves
         },
            u"Позиция собрана"_s, selected},
        {[&](PositionFacts& facts) {
             window(facts).glassSnapshot.reset();
             facts.host.isViewOnly = true;
         },
            u"Позиция заполнена не полностью"_s, pending},
        {[&](PositionFacts& facts) {
             window(facts).glassSnapshot.reset();
             facts.progress = {};
             facts.host.isExisting = false; // a new one, in an order that he may no longer change
             facts.host.isViewOnly = true;
         },
            u"Позиция заполнена не полностью"_s, pending},
        {[](PositionFacts& facts) { facts.answers.hardware.error = u"Нет связи"_s; }, u"Позиция требует проверки"_s,
            warning},
        {[](PositionFacts& facts) {
             facts.answers.status.value = {{u"status"_s, u"review"_s}};
         },
            u"Позиция требует проверки"_s, warning},
        {[](PositionFacts& facts) { facts.answers.status.isLoading = true; }, u"Позиция требует проверки"_s, checking},
        {[](PositionFacts& facts) {
             facts.answers.status.isLoading = true;
             facts.opened = facts.construction();
         },
            u"Проверяем позицию"_s, checking},
    };
    for (const Case& one : cases) {
        PositionFacts facts = savedPosition(usualWindow());
        one.change(facts);
        EXPECT_EQ(summaryOf(facts).hint, one.hint);
        EXPECT_EQ(summaryOf(facts).hintState, one.state) << qPrintable(one.hint);
    }
}

TEST(SpecificationSummary, theKitOfOtherSashesSaysNothing)
{
    PositionFacts facts = savedPosition(usualWindow());
    facts.progress.step = SpecStep::frame; // no other kit is asked for here
    facts.answers.hardware.value = {{u"status"_s, u"blocked"_s}};
    EXPECT_EQ(rowOf(facts, u"hardware"_s).state, warning);
    facts.answers.hardware.isCurrent = false;
    EXPECT_EQ(rowOf(facts, u"hardware"_s).state, selected);
    const QJsonObject refused{{u"opening_type"_s, u"turn_tilt"_s}, {u"status"_s, u"blocked"_s}};
    const QJsonObject section{{u"leaf_index"_s, 0}, {u"candidates"_s, QJsonArray{refused}}};
    facts.answers.applicability = {.value = {{u"sections"_s, QJsonArray{section}}}, .isCurrent = true};
    facts.answers.hardware.value = {{u"status"_s, u"ready"_s}};
    EXPECT_EQ(rowOf(facts, u"hardware"_s).state, warning);
}

TEST(SpecificationSummary, fillingsOfSingleAreasAreAChoice)
{
    Construction construction = usualWindow();
    construction.glassSnapshot.reset();
    construction.fillingOverrides.insert(u"section:A"_s, doubleGlazing());
    const SpecificationSummaryItem glass = rowOf(savedPosition(construction), u"glass"_s);
    EXPECT_EQ(glass.value, u"разное по секциям"_s);
    EXPECT_EQ(glass.state, selected);
}

TEST(SpecificationSummary, aDoorNamesWhatItLacks)
{
    Construction door = officeDoor(900, 2100, doorLeaf(u"A"_s));
    door.doorHardwareComponents = {doorComponent(u"handle"_s, u"lever_handle_set"_s, u"Ручка"_s),
        doorComponent(u"hinge"_s, u"surface_hinge"_s, u"Петля"_s),
        doorComponent(u"lock"_s, u"other_lock"_s, u"Замок"_s),
        doorComponent(u"lock"_s, u"other_cylinder"_s, u"Вставка"_s)};
    EXPECT_EQ(rowOf(savedPosition(door), u"hardware"_s).value, u"Не выбрано: вставка замка"_s);
    EXPECT_EQ(rowOf(savedPosition(door), u"threshold"_s).state, defaultValue);
    PositionFacts viewed = savedPosition(door);
    viewed.host.isViewOnly = true;
    EXPECT_EQ(rowOf(viewed, u"hardware"_s).value, u"Не выбрано: вставка замка"_s);
    EXPECT_EQ(rowOf(viewed, u"hardware"_s).note, QString()) << "he has nothing to choose";
    door.doorHardwareComponents.append(doorComponent(u"lock"_s, u" Cylinder_key_key "_s, u"Вставка"_s));
    EXPECT_EQ(rowOf(savedPosition(door), u"hardware"_s).state, selected);
}

TEST(SpecificationSummary, extendersAreListedBySide)
{
    Construction construction = usualWindow();
    construction.additionalProfiles.items = {extender(AdditionalProfileSide::top, 0, 60),
        extender(AdditionalProfileSide::top, 1, 40), extender(AdditionalProfileSide::left, 0, 30)};
    const SpecificationSummaryItem row = rowOf(savedPosition(construction), u"additional-profiles"_s);
    EXPECT_EQ(row.value, u"Монтажный габарит 1330 × 1500 мм"_s);
    EXPECT_EQ(row.details, (QStringList{u"Сверху: 60 мм + 40 мм"_s, u"Слева: 30 мм"_s}));

    PositionFacts facts = savedPosition(construction);
    facts.production = demoProductionData(); // where nobody knows the one on the left
    facts.draft.modules[0].construction.profileSnapshot = ProfileSnapshot{.id = u"system-70"_s};
    for (AdditionalProfileItem& item : facts.draft.modules[0].construction.additionalProfiles.items)
        item.elementId = item.side == AdditionalProfileSide::top ? u"extender-60"_s : u"extender-0"_s;
    EXPECT_EQ(rowOf(facts, u"additional-profiles"_s).details.last(), u"Слева: 30 мм · больше не предлагается"_s);
    EXPECT_EQ(rowOf(facts, u"additional-profiles"_s).details.first(), u"Сверху: 60 мм + 40 мм"_s);
}

TEST(SpecificationSummary, itStandsWhereThereIsPlace)
{
    struct Case {
        QSize area;
        bool hasStrip;
        SummaryPlace place;
        int top;
    };
    const PositionFacts facts = savedPosition(usualWindow());
    for (const Case& one : {Case{{852, 700}, true, SummaryPlace::beside, 252},
             Case{{852, 228}, false, SummaryPlace::beside, 48}, Case{{851, 700}, false, SummaryPlace::below, 0},
             Case{{900, 400}, true, SummaryPlace::hidden, 0}, Case{{519, 900}, false, SummaryPlace::hidden, 0}}) {
        const SummaryPlacement placement = summaryPlacement(facts, one.area, one.hasStrip);
        EXPECT_EQ(placement.place, one.place) << one.area.width() << " x " << one.area.height();
        EXPECT_EQ(placement.top, one.top);
    }
}

TEST(StepBar, savingFollowsTheStatus)
{
    PositionFacts facts = savedPosition(usualWindow());
    SpecStepBarModel bar = buildSaveUnavailableBanner(facts);
    EXPECT_TRUE(bar.canSave && bar.canGoBack);
    EXPECT_FALSE(bar.canGoNext || bar.canSaveDraft || bar.canComplete);

    facts.draft.isAssembly = true;
    facts.draft.modules.append(AssemblyModule{.moduleIndex = 2});
    facts.draft.connections = {{.fromModuleIndex = 1, .toModuleIndex = 2, .profileSystemElementId = u"a"_s}};
    bar = buildSaveUnavailableBanner(facts);
    EXPECT_TRUE(bar.canSaveDraft && bar.canComplete);

    facts.draft.connections.first().profileSystemElementId.clear();
    EXPECT_TRUE(buildSaveUnavailableBanner(facts).canComplete) << "which of their two systems both have comes first";
    PositionFacts alike = facts;
    alike.draft.modules.last() = alike.draft.modules.first();
    bar = buildSaveUnavailableBanner(alike);
    EXPECT_FALSE(bar.canComplete || bar.missingConnectorsNotice.isEmpty());

    facts.answers.status.isLoading = true;
    EXPECT_TRUE(buildSaveUnavailableBanner(facts).canComplete) << "the press that ends a typed size counts";
    facts.answers.status = {.error = u"504"_s};
    bar = buildSaveUnavailableBanner(facts);
    EXPECT_FALSE(bar.canSave || bar.canSaveDraft || bar.canComplete);
    EXPECT_TRUE(bar.isAssembly);
    EXPECT_EQ(bar.saveBlockedNotice, QString());
    facts.host.viewSettings.showPositionStatus = false;
    EXPECT_NE(buildSaveUnavailableBanner(facts).saveBlockedNotice, QString());

    facts.answers.status.error.clear();
    facts.host.isViewOnly = true;
    bar = buildSaveUnavailableBanner(facts);
    EXPECT_FALSE(bar.canSave || bar.isAssembly || bar.canComplete);
}

} // namespace specification_summary_test
