#include "specification/specification_panel.h"

#include "construction/profiles/chosen_profiles.h"
#include "demo/catalogs/catalogs.h"
#include "demo/catalogs/offered_production.h"
#include "order_data/orders_page.h"
#include "samples/sample_parts.h"
#include "specification/filling/area_filling_dialog.h"
#include "specification/filling/filling_groups.h"
#include "specification/profiles/profile_gallery.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>
#include <QSlider>
#include <QTest>

namespace specification_panel_test {

using namespace Qt::StringLiterals;

namespace {

class SpecificationPanelTest : public testing::Test {
protected:
    void open(const Construction& construction)
    {
        position.production().setCatalogs(demoMainProduction, demoProductionData().catalogs);
        position.open(singlePositionDraft(construction));
        position.setHost({.productionId = demoMainProduction, .isExisting = true});
        state.open(SpecStep::frame); // a saved position opens with its hardware
    }
    const Construction& construction() const { return position.store().construction(); }

    DemoService service;
    SignedInClient api{service};
    EditedPosition position{api};
    AnsweredDialogs dialogs;
    SpecificationState state{position, dialogs, dialogs};
    TestPreferences preferences;
    TestWindow screen{new SpecificationPanel(state, &preferences.settings), {340, 900}};
};

} // namespace

TEST_F(SpecificationPanelTest, aCommonFillingAsksBeforeItReplacesThoseOfAreas)
{
    Construction twoPanes = window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)}));
    twoPanes.fillingOverrides.insert(u"section:A"_s, sandwichPanel());
    open(twoPanes);
    click(screen, u"Заполнение"_s);
    ASSERT_TRUE(shows(screen, u"Различные"_s));
    dialogs.answers << false << true;
    for (const bool isReplaced : {false, true}) {
        click(screen, u"Различные"_s);
        click(screen, u"Без заполнения"_s);
        ASSERT_TRUE(waitFor([&] { return dialogs.asked.size() == 1 + isReplaced; }));
        EXPECT_EQ(construction().fillingOverrides.isEmpty(), isReplaced);
    }
    ASSERT_TRUE(shows(screen, u"Без заполнения"_s));
    position.store().undoEdit();
    EXPECT_EQ(construction().fillingOverrides.size(), 1);
}

TEST_F(SpecificationPanelTest, theListOfAllFillingsHasWhatWasAddedForAWaitingCustomer)
{
    open(window(1300, 1400, fixedPane(u"A"_s)));
    click(screen, u"Заполнение"_s);
    QList<QJsonObject>& fillings = service.data<DemoCatalogs>().fillings;
    ProductionLoader& production = position.production();
    finished(production.renewFillings());
    const QList<ConstructorCatalogItem> shown = production.data().catalogs.glassTypes;
    fillings.first().insert("order_usage_count"_L1, 1000);
    finished(production.renewFillings());
    EXPECT_EQ(production.data().catalogs.glassTypes, shown) << "a row would move under the pointer";
    fillings.first().insert("formula"_L1, u"6М1-10-4М1-8-6И"_s);
    finished(production.renewFillings());
    EXPECT_EQ(production.data().catalogs.glassTypes.first().formula, u"6М1-10-4М1-8-6И"_s) << "it was corrected";

    QJsonObject added =
        *std::ranges::find(fillings, u"glass-32"_s, [](const QJsonObject& one) { return one["id"_L1].toString(); });
    added.insert("id"_L1, u"added"_s);
    added.insert("formula"_L1, u"6М1-10-4М1-8-4И"_s); // by which it is called
    fillings.prepend(added);
    click(screen, u"Все"_s);
    ASSERT_TRUE(waitFor([this] { return fillingWithId(state.filling().offered, u"added"_s); }));
    click(screen, fillingWithId(state.filling().offered, u"added"_s)->label);
    EXPECT_TRUE(waitFor([this] { return construction().glassSnapshot->id == "added"_L1; }));
}

TEST_F(SpecificationPanelTest, anotherSystemAsksForItsExtendersAndIsOneStep)
{
    Construction extended = window(1300, 1400, fixedPane(u"A"_s));
    extended.additionalProfiles.items = {extender(AdditionalProfileSide::top, 0, 40)};
    open(extended);
    click(screen, u"Каркас"_s);
    dialogs.answers << false << true;
    for (const bool isChanged : {false, true}) {
        click(screen, u"Профиль 70 мм"_s);
        click(screen, u"Онега 72"_s);
        ASSERT_TRUE(waitFor([&] { return dialogs.asked.size() == 1 + isChanged; }));
        EXPECT_EQ(profileSystemIdOf(construction()), isChanged ? u"system-72"_s : u"system-70"_s);
        EXPECT_EQ(construction().additionalProfiles.items.isEmpty(), isChanged);
        ASSERT_TRUE(shows(screen, isChanged ? u"Онега 72"_s : u"Профиль 70 мм"_s));
    }
    position.store().undoEdit();
    EXPECT_EQ(construction(), extended);
}

TEST_F(SpecificationPanelTest, overlayBarsThatAnAcrylicFrameLeavesWhiteAreToldOnce)
{
    Construction barred = window(1300, 1400, fixedPane(u"A"_s));
    barred.decorativeBars = {{u"variant"_s, QJsonObject{{u"finishMode"_s, u"matching_frame"_s}}}};
    open(barred);
    for (const QString& code : {u"acrylic_silver"_s, u"acrylic_bronze"_s})
        state.frameActions().setProfileFinish(
            ProfileFinishOption{.code = code, .finishType = ProfileFinishType::acrylicCoating});
    EXPECT_EQ(dialogs.told.count(u"Накладные шпросы будут белыми: в цвет рамы они бывают только с плёнкой."_s), 1);
}

TEST_F(SpecificationPanelTest, slidingADiameterIsOneStepAndStoresWhatIsShown)
{
    open(window(1200, 1200, fixedPane(u"A"_s)));
    state.frameActions().changeOuterShape(circleOuterShape(1200));
    click(screen, u"Каркас"_s);
    ASSERT_TRUE(shows(screen, u"1200 мм"_s));
    auto* slider = findShown(screen, u"circle-diameter-slider"_s)->findChild<QSlider*>();
    slider->setSliderDown(true);
    for (const int mm : {1400, 1700, 2000})
        slider->setSliderPosition(mm);
    slider->setSliderDown(false);
    const double shown = construction().width;
    ASSERT_TRUE(shows(screen, u"%1 мм"_s.arg(shown)));
    EXPECT_EQ(construction().outerShape, circleOuterShape(shown));
    position.store().undoEdit();
    EXPECT_EQ(construction().width, 1200);
}

TEST_F(SpecificationPanelTest, anOutlineTakenBackLeavesNothingToBeChosenAgain)
{
    open(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt)));
    ASSERT_TRUE(waitFor([this] { return position.facts().host.isExisting; }));
    state.open(SpecStep::hardware);
    state.open(SpecStep::frame);
    const auto isConfirmed = [this] { return position.facts().progress.isHardwareConfirmed; };
    ASSERT_TRUE(isConfirmed());
    for (int times = 0; times < 2; ++times) {
        times == 0 ? state.frameActions().changeOuterShape(circleOuterShape(1200)) : void(position.store().redoEdit());
        ASSERT_TRUE(waitFor([&] { return position.facts().construction().outerShape.kind == OuterShapeKind::circle; }));
        EXPECT_FALSE(isConfirmed());
        position.store().undoEdit();
        ASSERT_TRUE(waitFor([&] { return position.facts().construction().outerShape.kind == OuterShapeKind::rect; }));
        EXPECT_TRUE(isConfirmed());
    }
    state.frameActions().changeOuterShape(circleOuterShape(1200));
    state.frameActions().changeOuterShape({.kind = OuterShapeKind::triangle});
    ASSERT_TRUE(waitFor([&] { return position.facts().construction().outerShape.kind == OuterShapeKind::triangle; }));
    position.store().undoEdit(); // both before anything is shown anew
    position.store().undoEdit();
    EXPECT_TRUE(isConfirmed());
}

TEST_F(SpecificationPanelTest, aProfileIsReplacedFromItsGallery)
{
    open(window(1300, 1400, fixedPane(u"A"_s)));
    ASSERT_TRUE(waitFor([this] { return position.facts().production.elementsOf(u"system-70"_s); }));
    const auto frameId = [this] { return construction().profileSnapshot->frameElement->id; };
    const QString before = frameId();
    showProfileChoiceDialog(
        screen, state, buildProfileChoiceRows(position.facts().draft, position.facts().production)[0]);
    click(screen, u"profile-gallery-item-frame-element-F-70U"_s);
    ASSERT_TRUE(shows(screen, u"Текущий выбор: F-70U"_s));
    EXPECT_EQ(frameId(), before); // until it is confirmed
    click(screen, u"Выбрать"_s);
    ASSERT_TRUE(waitFor([&] { return frameId() == u"element-F-70U"_s; }));
    position.store().undoEdit();
    EXPECT_EQ(frameId(), before);
}

TEST_F(SpecificationPanelTest, nothingMovesWhileAPositionIsCheckedAgain)
{
    open(window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)})));
    PositionHost host = position.facts().host;
    host.orderId = textOf(finished(fetchOrdersPage(api, {})).items.first(), u"id");
    position.setHost(host);
    ASSERT_TRUE(shows(screen, u"statics-details-button"_s));
    const auto* statics = findShown(screen, u"order-item-statics-panel"_s);
    const auto place = [&] { return QRect(statics->mapTo(&screen, QPoint()), statics->size()); };
    ASSERT_TRUE(waitFor([&] { return !position.facts().answers.status.isLoading; }));
    QTest::qWait(100); // the layout has come to rest
    const QRect before = place();
    for (const int width : {1310, 1320}) {
        position.store().edit(u"Ширина"_s, [&](Construction window) {
            window.width = width;
            return window;
        });
        ASSERT_TRUE(shows(screen, u"Ожидаем актуальный результат проверки позиции."_s));
        QTest::qWait(100);
        EXPECT_EQ(place(), before);
    }
}

TEST_F(SpecificationPanelTest, whatALaterStepLacksIsNotCalledFinished)
{
    open(window(1300, 1400, fixedPane(u"A"_s)));
    state.open(SpecStep::hardware);
    state.open(SpecStep::frame);
    PositionHost host = position.facts().host;
    host.savedStatus = {{u"status"_s, u"ready"_s}};
    position.setHost(host);
    EXPECT_TRUE(shows(screen, u"Позиция собрана без замечаний."_s));
    host.savedStatus = {{u"status"_s, u"input_required"_s}, {u"reasons"_s, QJsonArray{u"Выберите замок"_s}},
        {u"reason_codes"_s, QJsonArray{u"hardware_lock"_s}}};
    position.setHost(host);
    EXPECT_TRUE(shows(screen, u"Замечаний пока нет."_s));
}

TEST_F(SpecificationPanelTest, profilesThatFailedToLoadAreAskedForAgain)
{
    open(window(1300, 1400, fixedPane(u"A"_s)));
    PositionHost host = position.facts().host;
    host.savedStatus = {{u"status"_s, u"ready"_s}};
    position.setHost(host);
    service.answer(
        "GET", u"/api/constructor/profile-systems/system-72/elements"_s, DemoReply::failure(500, u"Нет связи"_s));
    state.frameActions().changeProfileSystemRemovingExtenders(*demoProductionData().profileSystem(u"system-72"_s));
    ASSERT_TRUE(shows(screen, u"Повторить подбор"_s));
    state.checkAgain();
    EXPECT_TRUE(waitFor([this] { return position.facts().production.elementsOf(u"system-72"_s); }));
}

TEST_F(SpecificationPanelTest, whatANewWindowWaitsForIsNamedOnceAndComesAfterTheRetry)
{
    service.answer("GET", u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction),
        DemoReply::failure(500, u"Склад закрыт"_s));
    position.production().setCatalogs(demoMainProduction, demoProductionData().catalogs);
    position.open(singlePositionDraft(
        {.glassApplicability = ConfigApplicability::notApplicable, .rootSection = sash(u"A"_s, OpeningType::turn)}));
    position.setHost({.productionId = demoMainProduction});
    const QString failure = u"Не удалось загрузить системы фурнитуры: Склад закрыт"_s;
    ASSERT_TRUE(shows(screen, failure));
    state.open(SpecStep::hardware);
    ASSERT_TRUE(waitFor([this] { return position.facts().progress.step == SpecStep::hardware; }));
    EXPECT_TRUE(state.hardware().systemsError.isEmpty()) << "it stands in the position's status";
    EXPECT_FALSE(construction().hardwareSelection);
    EXPECT_TRUE(state.hardware().shownSystem.isEmpty()) << "nor is another one shown for it";
    click(screen, u"Повторить подбор"_s);
    ASSERT_TRUE(waitFor([this] { return construction().hardwareSelection.has_value(); }));
    EXPECT_EQ(construction().hardwareSelection->systemCode, u"maco-multi-matic-v1"_s);
    EXPECT_TRUE(waitFor([&] { return !findShown(screen, failure); }));
}

// Else the production would seem to make white windows only.
TEST_F(SpecificationPanelTest, coloursThatFailedToLoadAreNamedWhereTheyAreChosen)
{
    const QString path = u"/api/constructor/profile-systems/system-70/finish-options"_s;
    const QString failure = u"Не удалось загрузить цвета профиля: Склад закрыт"_s;
    for (const LaminationColor color : {LaminationColor::none, LaminationColor::mahogany})
        for (const bool isStatusShown : {true, false}) {
            service.answer("GET", path, DemoReply::failure(500, u"Склад закрыт"_s));
            position.production().want({}); // whatever came before
            Construction made = window(1300, 1400, fixedPane(u"A"_s));
            made.lamination = color;
            made.laminationType = color == LaminationColor::none ? LaminationType::none : LaminationType::both;
            open(made);
            PositionHost host = position.facts().host;
            host.viewSettings.showPositionStatus = isStatusShown;
            position.setHost(host);
            ASSERT_TRUE(shows(screen, failure));
            click(screen, u"Повторить"_s);
            EXPECT_TRUE(waitFor([&] { return !findShown(screen, failure); }));
            EXPECT_TRUE(shows(screen, u"Антрацит"_s));
        }
}

TEST_F(SpecificationPanelTest, aColourThatIsSoldNoLongerStaysInSightAndWhenItIsPressed)
{
    service.data<DemoCatalogs>().finishes.removeIf(
        [](const QJsonObject& finish) { return textOf(finish, u"color_code") == "mahogany"_L1; });
    Construction red = window(1300, 1400, fixedPane(u"A"_s));
    red.lamination = LaminationColor::mahogany;
    red.laminationType = LaminationType::both;
    open(red);
    click(screen, u"Махагон · больше не предлагается"_s);
    position.store().edit(u"Ширина"_s, [](Construction window) {
        window.width += 10;
        return window;
    });
    EXPECT_EQ(construction().lamination, LaminationColor::mahogany);
}

TEST_F(SpecificationPanelTest, theSummaryLeadsToTheThresholdItself)
{
    screen.resize(340, 300); // far less than the step needs
    open(officeDoor(900, 2100, doorLeaf(u"A"_s)));
    ASSERT_TRUE(waitFor([this] { return state.frame().isDoor; }));
    const QList<SpecificationSummaryItem> rows = state.summary().items;
    const auto row = std::ranges::find(rows, u"constructor-spec-threshold"_s, &SpecificationSummaryItem::key);
    ASSERT_NE(row, rows.end());
    const auto* threshold = screen.findChild<QWidget*>(row->place);
    ASSERT_TRUE(threshold);
    ASSERT_TRUE(waitFor([&] { return threshold->isVisible() && threshold->visibleRegion().isEmpty(); }));
    state.open(SpecStep::hardware);
    ASSERT_TRUE(waitFor([&] { return !threshold->isVisible(); }));
    state.openAt(*row->opens, row->place);
    EXPECT_TRUE(waitFor([&] { return threshold->visibleRegion().boundingRect().height() == threshold->height(); }));
}

TEST_F(SpecificationPanelTest, aSingleAreaTakesAFillingOfItsOwnAndTheCommonOneAgain)
{
    open(window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)})));
    ASSERT_TRUE(waitFor([this] { return state.filling().offered.size() > 3; }));
    const OfferedFillings offered = state.filling().offered;
    const QString label = offered[groupFillings(offered, compareFillingsByLabel(offered))[0].items[1]].label;
    for (const bool isOwn : {true, false}) {
        chooseAreaFilling(screen, state, {.leafId = u"B"_s}, u"Глухая часть 2"_s);
        ASSERT_TRUE(shows(screen, u"Глухая часть 2"_s));
        click(screen, isOwn ? label : u"Использовать общее заполнение"_s);
        ASSERT_TRUE(waitFor([&] { return construction().fillingOverrides.size() == isOwn; }));
        if (isOwn)
            EXPECT_EQ(construction().fillingOverrides.first().label, label);
    }
}

} // namespace specification_panel_test
