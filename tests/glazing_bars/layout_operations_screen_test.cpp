#include "glazing_bars/plan_changes.h"
#include "glazing_bars/screen/layout_operations.h"
#include "glazing_bars/screen/layout_rules.h"

#include "core/json.h"
#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"
#include "order_data/order_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace layout_operations_screen_test {

using namespace Qt::StringLiterals;

// A member has the sample façade before him and ticks single windows.
class WritingLayoutsTest : public testing::Test {
protected:
    WritingLayoutsTest() { open(); }
    ~WritingLayoutsTest() override { actions.reset(); }

    void open()
    {
        actions.reset();
        const QJsonObject order = finished(fetchOrderFull(api, orderId));
        const QUrlQuery query{{u"production_id"_s, textOf(order, u"production_id")}};
        state = std::make_unique<GlazingBarLayoutState>(
            api, order, objectsOf(finished(api.getList(u"/api/decorative-bars"_s, query))));
        actions = std::make_unique<LayoutOperations>(*state, *page, window.preferences.settings, u"7"_s);
        QObject::connect(actions.get(), &LayoutOperations::closed, page, [this] { ++closed; });
    }
    QString position(int number) const
    {
        return std::ranges::find(state->order().targets, u"Позиция %1"_s.arg(number), &GlazingBarLayoutTarget::label)
            ->key;
    }
    void tickOnly(int number)
    {
        LayoutPlan plan = state->plan();
        plan.targetKeys = {position(number)};
        state->setPlan(withValidReference(state->order(), plan));
    }
    QJsonObject storedLayout(int number)
    {
        return OrderBars::fromOrder(finished(fetchOrderFull(api, orderId))).items[position(number)].storedLayout;
    }
    bool isClosed() const { return closed == 1; }
    // Moves the first upright bar.
    void refine(int number)
    {
        ASSERT_TRUE(waitFor([&] { return state->verified(); }));
        const ItemResult result = *state->verified()->item(position(number));
        LayoutPlan plan = state->plan();
        TargetEdit& edit = plan.edits[position(number)];
        edit.hasAxes = true;
        for (const PaneResult& pane : result.panes)
            edit.axes.insert({result.itemId, pane.paneKey}, pane.axes);
        edit.axes.first().first().offsetMm += 20;
        state->setPlan(plan);
    }
    void tick(int number)
    {
        state->setPlan(withTick(state->order(), state->plan(), state->catalog(), position(number), true));
    }
    void applyAndConfirm()
    {
        actions->applyGlazingBarLayout();
        click(window, u"Да, применить"_s);
    }
    // The width of the window, as the editor opens with it.
    void measure(int number, bool isPinned)
    {
        GlazingBarMeasurement width{.id = u"measurement-0"_s, .pinned = isPinned};
        width.firstAnchor = {.kind = SprossMeasurementAnchorKind::outerFrameEdge,
            .itemId = position(number),
            .edge = SprossMeasurementAnchorEdge::left};
        width.secondAnchor = width.firstAnchor;
        width.secondAnchor.edge = SprossMeasurementAnchorEdge::right;
        LayoutPlan plan = state->plan();
        plan.edits[position(number)].pinnedMeasurements = {width};
        state->setPlan(plan);
    }
    void changeDimensionInEditor(int number, const QString& entry)
    {
        ASSERT_TRUE(waitFor([&] { return !state->isPreviewPending(); }));
        actions->openGlazingBarPositionEditor(position(number));
        click(window, u"spross-user-measurement-measurement-0"_s, Qt::RightButton);
        click(window, entry);
        click(window, u"Сохранить правку"_s);
        ASSERT_TRUE(hides(window, u"Сохранить правку"_s));
    }
    qsizetype keptDimensions()
    {
        qsizetype count = 0;
        for (const GlazingBarEditorAnnotation& one : finished(fetchEditorAnnotations(api, orderId)))
            count += one.measurements.size();
        return count;
    }

    const QString orderId = sampleOrderId(SampleOrder::glazingBars);
    const QString layoutsPath = orderPath(orderId, u"/decorative-bars/layouts"_s);
    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page, {1280, 800}};
    std::unique_ptr<GlazingBarLayoutState> state;
    std::unique_ptr<LayoutOperations> actions;
    int closed = 0;
};

TEST_F(WritingLayoutsTest, whatIsDrawnIsWritten)
{
    tickOnly(5);
    const BarProfile onGlass = barProfilesOfKind(state->catalog(), u"overlay"_s).value(0);
    finished(actions->chooseBar(onGlass.id));
    actions->applyGlazingBarLayout();
    click(window, u"Да, применить"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_FALSE(objectOf(storedLayout(5), u"panes").isEmpty());
    EXPECT_EQ(storedLayout(5).value("variant"_L1), state->drawnLayouts()[position(5)].value("variant"_L1));
    EXPECT_TRUE(state->isWritten());
}

TEST_F(WritingLayoutsTest, aBarForASinglePaneMovesNoneInTheWindowsBeside)
{
    tickOnly(5);
    tick(3);
    refine(5);
    ASSERT_TRUE(waitFor([&] { return state->verified(); }));
    const auto barsIn = [](const QJsonObject& layout) {
        QStringList bars;
        const QJsonObject panes = objectOf(layout, u"panes");
        for (const QString& key : panes.keys())
            for (const QJsonObject& bar : objectsOf(listOf(objectOf(panes, key), u"axes")))
                bars << key + QString::fromUtf8(encodeJson(bar));
        bars.sort();
        return bars;
    };
    const QStringList beside = barsIn(state->drawnLayouts()[position(3)]);
    ASSERT_FALSE(beside.isEmpty());
    LayoutPlan plan = state->plan();
    plan.edits[position(5)].layoutMode = u"individual"_s;
    state->setPlan(plan);
    state->setPlan(withTick(state->order(), state->plan(), state->catalog(), position(3), false));
    ASSERT_TRUE(waitFor([&] { return state->verified(); }));
    tick(3); // there and back
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    const QJsonObject sent = service.requests("PUT", layoutsPath).last().json();
    EXPECT_EQ(sent.value("layout_mode"_L1), u"individual"_s);
    EXPECT_EQ(barsIn(storedLayout(3)), beside);
}

TEST_F(WritingLayoutsTest, aWindowRefinedByHandWaitsWhileAnotherOneIsApplied)
{
    refine(5);
    refine(4);
    const BarAxes refined = state->plan().edits[position(4)].axes;
    tickOnly(5);
    applyAndConfirm();
    ASSERT_TRUE(shows(window, u"Раскладка применена. Отметьте следующую позицию с правкой, чтобы применить её."_s));
    EXPECT_FALSE(isClosed() || storedLayout(5).isEmpty());
    EXPECT_EQ(state->plan().edits[position(4)].axes, refined);
    EXPECT_FALSE(state->plan().edits.contains(position(5)));
    tick(4);
    applyAndConfirm();
    EXPECT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_FALSE(storedLayout(4).isEmpty());
}

TEST_F(WritingLayoutsTest, whenTheOrderCannotBeReadAfterwardsNothingIsLostOrWrittenTwice)
{
    refine(5);
    refine(4);
    measure(5, true);
    tickOnly(5);
    service.answer("GET", orderPath(orderId, u"/full"_s), DemoReply::failure(500, u"Сервер перезагружается"_s));
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return state->errorText().startsWith(u"Изменения сохранены"_s); }));
    applyAndConfirm();
    ASSERT_TRUE(shows(window, u"Раскладка применена. Отметьте следующую позицию с правкой, чтобы применить её."_s));
    EXPECT_TRUE(state->plan().edits[position(4)].hasAxes);
    EXPECT_EQ(finished(fetchOrderFull(api, orderId)).value("revision"_L1).toInt(), *state->order().revision);
    EXPECT_FALSE(actions->owesDimensions());
    EXPECT_EQ(keptDimensions(), 1);
}

TEST_F(WritingLayoutsTest, newBarsLeaveTheDimensionsOfAnEarlierSession)
{
    measure(5, true);
    const GlazingBarMeasurement width = state->plan().edits[position(5)].pinnedMeasurements->first();
    state->setPlan(firstLayoutPlan(state->order(), state->catalog()));
    finished(putGlazingBarEditorAnnotation(
        api, orderId, SprossEditorAnnotationOwnerKind::orderItem, position(5), 0, {width}));
    tickOnly(5);
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(keptDimensions(), 1);
}

TEST_F(WritingLayoutsTest, aHouseGetsAnotherColourThoughSomeOfItsWindowsCannotHaveBars)
{
    ASSERT_TRUE(waitFor([&] { return state->verified(); }));
    constexpr int trapezoid = 8, arch = 9;
    tickOnly(1);
    tick(trapezoid);
    tick(arch);
    const QString other = state->catalog()[1].id;
    finished(actions->chooseBar(other));
    ASSERT_TRUE(state->isReplacementReady()) << state->errorText().toStdString();
    actions->applyGlazingBarLayout();
    click(window, u"Да, заменить профиль"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(objectOf(storedLayout(1), u"variant").value("id"_L1), other);
    EXPECT_TRUE(storedLayout(arch).isEmpty());
}

TEST_F(WritingLayoutsTest, aRefinedWindowKeepsItsColourBesideSomeThatCannotHaveBars)
{
    ASSERT_TRUE(waitFor([&] { return state->verified(); }));
    constexpr int brown = 2, arch = 9;
    tickOnly(brown);
    tick(arch);
    const QString stored = state->plan().barId;
    EXPECT_EQ(objectOf(storedLayout(brown), u"variant").value("id"_L1), stored);
    refine(brown);
    EXPECT_FALSE(hasMixedManualBars(state->order(), state->plan(), state->catalog()));
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(objectOf(storedLayout(brown), u"variant").value("id"_L1), stored);
}

TEST_F(WritingLayoutsTest, aLostAnswerIsNoReasonToWriteAgain)
{
    tickOnly(5);
    measure(5, true);
    service.breakOff("PUT", layoutsPath);
    actions->applyGlazingBarLayout();
    click(window, u"Да, применить"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(service.requests("PUT", layoutsPath).size(), 1);
    EXPECT_EQ(keptDimensions(), 1);
}

TEST_F(WritingLayoutsTest, aFailureIsNotTakenForAColleaguesChange)
{
    tickOnly(5);
    service.answer("PUT", layoutsPath, DemoReply::failure(500, u"Сервер перезагружается"_s));
    actions->applyGlazingBarLayout();
    click(window, u"Да, применить"_s);
    EXPECT_TRUE(waitFor([&] { return state->errorText() == u"Сервер перезагружается"_s; }));
}

TEST_F(WritingLayoutsTest, removedBarsAreNotRemovedAgainAfterALostAnswer)
{
    tickOnly(2);
    service.breakOff("DELETE", layoutsPath);
    actions->deleteGlazingBarLayouts();
    click(window, u"Удалить"_s);
    EXPECT_TRUE(waitFor([&] { return isClosed(); }));
}

TEST_F(WritingLayoutsTest, pinnedDimensionsThatWereNotWrittenAreWrittenLater)
{
    const QString records = orderPath(orderId, u"/decorative-bars/editor-annotations/order_item/"_s);
    for (const int number : {1, 2}) {
        measure(number, false);
        service.answer("PUT", records + position(number), DemoReply::failure(500, u"Нет места"_s));
        changeDimensionInEditor(number, u"Закрепить размер"_s);
        ASSERT_TRUE(waitFor([&] { return state->errorText().startsWith(u"Закреплённые размеры не записаны"_s); }));
    }
    EXPECT_EQ(keptDimensions(), 0);
    finished(actions->retryEditorAnnotationWrites());
    EXPECT_EQ(keptDimensions(), 2);
    EXPECT_FALSE(actions->owesDimensions());

    changeDimensionInEditor(1, u"Сделать временным"_s); // a new revision of the same record
    EXPECT_TRUE(waitFor([&] { return keptDimensions() == 1; }));
    EXPECT_EQ(state->errorText(), QString());
}

TEST_F(WritingLayoutsTest, dimensionsThatOnlyANewerClientKnowsStopNoBars)
{
    const QJsonObject record{{u"owner_kind"_s, u"facade"_s}, {u"owner_id"_s, u"1"_s}};
    auto& kept = service.data<DemoOrders>().find(orderId)->barDimensions;
    kept.insert(u"facade/1"_s, record);
    tickOnly(5);
    applyAndConfirm();
    EXPECT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(kept.value(u"facade/1"_s), record);
}

TEST_F(WritingLayoutsTest, dimensionsOfTwoMembersStandBesideEachOther)
{
    measure(1, false);
    GlazingBarMeasurement theirs = state->plan().edits[position(1)].pinnedMeasurements->first();
    theirs.pinned = true;
    theirs.dimensionLineOffsetMm = 90; // theirs has the same id
    const auto isKept = [&](qsizetype count) { return waitFor([&] { return keptDimensions() == count; }); };
    finished(putGlazingBarEditorAnnotation(
        api, orderId, SprossEditorAnnotationOwnerKind::orderItem, position(1), 0, {theirs}));
    changeDimensionInEditor(1, u"Закрепить размер"_s);
    EXPECT_TRUE(isKept(2));
    EXPECT_EQ(state->errorText(), QString());

    refine(5);
    measure(5, true);
    finished(putGlazingBarEditorAnnotation(
        api, orderId, SprossEditorAnnotationOwnerKind::orderItem, position(5), 0, {theirs}));
    tickOnly(5);
    applyAndConfirm(); // takes the records away, and writes them anew
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_TRUE(isKept(4));
}

TEST_F(WritingLayoutsTest, afterAColleaguesChangeTheNextAttemptWorks)
{
    SignedInClient colleague{service, u"owner@rivton.test"_s};
    finished(fetchOrder(colleague, orderId));
    finished(sendDeleteGlazingBarLayouts(colleague, orderId, {position(1)}, std::nullopt));
    tickOnly(5);
    actions->applyGlazingBarLayout();
    click(window, u"Да, применить"_s);
    ASSERT_TRUE(waitFor([&] { return state->errorText().startsWith(u"За время подтверждения"_s); }));
    EXPECT_TRUE(storedLayout(5).isEmpty());
    EXPECT_TRUE(state->order().items[position(1)].storedLayout.isEmpty()); // the colleague's change is in sight
    actions->applyGlazingBarLayout();
    click(window, u"Да, применить"_s);
    EXPECT_TRUE(waitFor([&] { return isClosed(); }));
}

// Else the next press would leave them out, with other bars than the rest of the house.
TEST_F(WritingLayoutsTest, windowsThatAColleagueJoinsOrTakesApartStayTicked)
{
    DemoOrder& there = *service.data<DemoOrders>().find(orderId);
    const GlazingBarLayoutTarget assembled = state->order().targets.first();
    ASSERT_GT(assembled.modules.size(), 1);
    const auto tickedAfter = [&](const QList<QJsonObject>& groups) {
        there.groups = groups;
        ++there.revision;
        state->tellError({});
        applyAndConfirm();
        EXPECT_TRUE(waitFor([&] { return state->errorText().startsWith(u"За время подтверждения"_s); }));
        return state->plan().targetKeys;
    };
    LayoutPlan plan = state->plan();
    plan.targetKeys = {assembled.key};
    state->setPlan(withLayoutTemplate(state->order(), plan, glazingBarLayoutTemplates().first()));
    const QList<QJsonObject> groups = there.groups;
    const QStringList parts = itemIdsOf(assembled);
    EXPECT_EQ(tickedAfter({}), QSet<QString>(parts.begin(), parts.end()));
    EXPECT_EQ(tickedAfter(groups), QSet<QString>{assembled.key});
}

TEST_F(WritingLayoutsTest, barsMovedByHandOutliveAColleaguesChangeThatMovesNoGlass)
{
    constexpr int recoloured = 5, laidAnew = 2, resized = 4, reglazed = 3;
    for (const int number : {recoloured, laidAnew, resized, reglazed})
        refine(number);
    DemoOrder& there = *service.data<DemoOrders>().find(orderId);
    for (QJsonObject& item : there.items) {
        QJsonObject window = objectOf(item, u"configuration");
        if (textOf(item, u"id") == position(recoloured))
            window.insert("lamination"_L1, u"golden_oak"_s);
        if (textOf(item, u"id") == position(laidAnew))
            window.remove("decorativeBars"_L1);
        if (textOf(item, u"id") == position(reglazed)) {
            QJsonObject glass = objectOf(window, u"glassSnapshot");
            glass.insert("id"_L1, u"another"_s);
            window.insert("glassSnapshot"_L1, glass);
        }
        if (textOf(item, u"id") == position(resized)) {
            window.insert("width"_L1, numberOf(window, u"width") + 100);
            item.insert("width_mm"_L1, numberOf(item, u"width_mm") + 100);
        }
        item.insert("configuration"_L1, window);
    }
    ++there.revision;
    LayoutPlan plan = state->plan();
    plan.targetKeys = {position(recoloured)};
    state->setPlan(withValidReference(state->order(), plan));
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return state->errorText().startsWith(u"За время подтверждения"_s); }));
    EXPECT_TRUE(state->errorText().contains(u"изменились сами окна: Позиция\u00a03, Позиция\u00a04."_s));
    EXPECT_TRUE(state->plan().edits[position(recoloured)].hasAxes);
    EXPECT_TRUE(state->plan().edits[position(laidAnew)].hasAxes);
    tick(laidAnew);
    EXPECT_TRUE(barsOfOthersText(state->order(), state->plan()).contains(u"Позиция\u00a02 (сейчас там нет шпросов)"_s));
}

TEST_F(WritingLayoutsTest, storedBarsGetAnotherProfileAndStayInTheirPlaces)
{
    tickOnly(1);
    const QString other = state->catalog()[1].id;
    service.answer("POST", layoutsPath + u"/variant-preview"_s, 200, QJsonObject{{u"items"_s, QJsonArray()}});
    finished(actions->chooseBar(other));
    EXPECT_EQ(state->errorText(), u"Сервер вернул неполный предпросмотр замены профиля шпроса."_s);
    EXPECT_NE(state->plan().barId, other);

    const QJsonObject before = storedLayout(1);
    finished(actions->chooseBar(other));
    ASSERT_TRUE(state->isReplacementReady());
    EXPECT_FALSE(state->isPreviewStale() || (state->shown() && state->shown()->isDraft)); // nothing is left to check
    actions->applyGlazingBarLayout();
    click(window, u"Да, заменить профиль"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    const QJsonObject after = storedLayout(1);
    EXPECT_EQ(objectOf(after, u"variant").value("id"_L1), other);
    EXPECT_EQ(after.value("panes"_L1), before.value("panes"_L1));
}

TEST_F(WritingLayoutsTest, aTemplateForWindowsWithDifferentBarsNamesTheOneThatAllWillGet)
{
    constexpr int white = 1, brown = 2;
    LayoutPlan plan = state->plan();
    plan.targetKeys = {position(white), position(brown)};
    const auto question = [&] {
        state->setPlan(withLayoutTemplate(state->order(), plan, *layoutTemplate(u"cross"_s)));
        EXPECT_TRUE(waitFor([&] { return state->verified(); }));
        return applyQuestionText(state->order(), state->plan(), state->catalog(), *state->verified());
    };
    EXPECT_TRUE(question().endsWith(u"будет заменён на G-18 · 18 мм · Белый в: Позиция\u00a02."_s));
    plan.isBarChosen = true; // by the member, who sees it
    EXPECT_FALSE(question().contains(u"будет заменён на"_s));
}

TEST_F(WritingLayoutsTest, refinedWindowsWithDifferentBarsGetTheOneInSightWhenItIsChosen)
{
    LayoutPlan plan = state->plan();
    plan.targetKeys = {position(1), position(2)};
    for (const QString& key : std::as_const(plan.targetKeys))
        plan.edits[key].hasAxes = true;
    state->setPlan(plan);
    ASSERT_TRUE(hasMixedManualBars(state->order(), state->plan(), state->catalog()));
    finished(actions->chooseBar(state->plan().barId));
    EXPECT_FALSE(hasMixedManualBars(state->order(), state->plan(), state->catalog()));
}

TEST_F(WritingLayoutsTest, aWindowKeepsABarThatIsSwitchedOff)
{
    constexpr int brown = 2;
    const QString stored = storedBarId(state->order(), position(brown));
    for (QJsonObject& bar : service.data<DemoCatalogs>().glazingBars)
        if (textOf(bar, u"id") == stored)
            bar.insert("is_active"_L1, false);
    open();
    const auto isOffered = [&] {
        const QList<Choice> choices = barChoices(*state);
        const auto choice = std::ranges::find(choices, stored, &Choice::key);
        EXPECT_TRUE(choice->text.endsWith(u"выключен"_s));
        return choice->isEnabled;
    };
    EXPECT_FALSE(isOffered()); // there are windows that would get new bars
    LayoutPlan plan = state->plan();
    plan.targetKeys.clear();
    state->setPlan(plan);
    tick(brown);
    EXPECT_EQ(state->plan().barId, stored);
    EXPECT_TRUE(isOffered());
    finished(actions->chooseBar(usualBarId(state->catalog())));
    EXPECT_TRUE(state->isReplacementReady());
    finished(actions->chooseBar(stored)); // and back
    EXPECT_FALSE(state->replacement());
    refine(brown);
    applyAndConfirm();
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_EQ(objectOf(storedLayout(brown), u"variant").value("id"_L1), stored);
}

TEST_F(WritingLayoutsTest, barsAreRemoved)
{
    tickOnly(2);
    actions->deleteGlazingBarLayouts();
    click(window, u"Удалить"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed(); }));
    EXPECT_TRUE(storedLayout(2).isEmpty());
}

} // namespace layout_operations_screen_test
