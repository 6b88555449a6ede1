#include "glazing_bars/layout_state.h"

#include "core/json.h"
#include "glazing_bars/plan_changes.h"
#include "glazing_bars/sketch/guides.h"
#include "glazing_bars/sketch/sketch_picture.h"
#include "order_data/order_requests.h"
#include "samples/sample_parts.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace layout_state_test {

using namespace Qt::StringLiterals;

// The sample façade.
class LayoutStateTest : public testing::Test {
protected:
    LayoutStateTest()
    {
        const QJsonObject order = finished(fetchOrderFull(api, orderId));
        const QUrlQuery query{{u"production_id"_s, textOf(order, u"production_id")}};
        state = std::make_unique<GlazingBarLayoutState>(
            api, order, objectsOf(finished(api.getList(u"/api/decorative-bars"_s, query))));
    }
    bool isChecked()
    {
        return waitFor([&] { return state->verified() && state->shown() && !state->shown()->isDraft; });
    }
    void choose(const QString& templateKey)
    {
        state->setPlan(withLayoutTemplate(state->order(), state->plan(), *layoutTemplate(templateKey)));
    }
    QString position(const QString& number) const
    {
        return std::ranges::find(state->order().targets, u"Позиция "_s + number, &GlazingBarLayoutTarget::label)->key;
    }
    void tick(const QString& key, bool isTicked)
    {
        state->setPlan(withTick(state->order(), state->plan(), state->catalog(), key, isTicked));
    }
    qsizetype requests() const { return service.requests("POST", path).size(); }
    // As they are drawn, by the pane.
    qsizetype barsOf(const QString& itemId) const
    {
        qsizetype count = 0;
        for (const QJsonValue& pane : objectOf(state->drawnLayouts().value(itemId), u"panes"))
            count += listOf(pane.toObject(), u"axes").size();
        return count;
    }

    const QString orderId = sampleOrderId(SampleOrder::glazingBars);
    const QString path = orderPath(orderId, u"/decorative-bars/preview"_s);
    DemoService service;
    SignedInClient api{service};
    std::unique_ptr<GlazingBarLayoutState> state;
};

TEST_F(LayoutStateTest, EveryChangeIsAskedOnceAndItsBarsShowAtOnce)
{
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(requests(), 1);
    const QString window = position(u"5"_s);
    EXPECT_EQ(barsOf(window), 3);
    const auto held = service.hold("POST", path);
    choose(u"two_by_two"_s);
    ASSERT_TRUE(waitFor([&] { return barsOf(window) == 4; }));
    EXPECT_TRUE(state->shown()->isDraft);
    held->letGo();
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(barsOf(window), 4);
    EXPECT_EQ(requests(), 2);
    EXPECT_FALSE(state->isPreviewPending()); // what the server has chosen is no new question
}

TEST_F(LayoutStateTest, StoredBarsStayUntilTheMemberWantsOthers)
{
    ASSERT_TRUE(isChecked());
    const QString stored = position(u"2"_s);
    const QJsonObject layout = state->order().items.value(stored).storedLayout;
    ASSERT_FALSE(layout.isEmpty());
    EXPECT_EQ(state->drawnLayouts().value(stored), layout);
    choose(u"one_vertical"_s);
    ASSERT_TRUE(isChecked());
    EXPECT_NE(state->drawnLayouts().value(stored), layout);
}

TEST_F(LayoutStateTest, ARefusalLeavesTheDraftAndCanBeRepeated)
{
    ASSERT_TRUE(isChecked());
    service.answer("POST", path, DemoReply::failure(500, u"Расчёт недоступен"_s));
    choose(u"cross"_s);
    ASSERT_TRUE(waitFor([&] { return !state->errorText().isEmpty(); }));
    EXPECT_TRUE(state->shown()->isDraft);
    EXPECT_TRUE(waitFor([&] { return state->isDraftTold(); }));
    state->tellError({}); // read
    EXPECT_EQ(state->errorText(), QString());
    state->setPlan(withGuideAction(state->order(), state->plan(), position(u"5"_s), GuideAction::top));
    EXPECT_EQ(state->errorText(), QString()); // the guides are no question to the server
    service.answer("POST", path, DemoReply::failure(500, u"Расчёт недоступен"_s));
    EXPECT_FALSE(finished(state->previews().requestLayoutPreview(*state->request())));
    ASSERT_TRUE(waitFor([&] { return !state->errorText().isEmpty(); })); // the same words again
    EXPECT_TRUE(finished(state->previews().requestLayoutPreview(*state->request())));
    EXPECT_TRUE(isChecked());
}

TEST_F(LayoutStateTest, AnOrderThatSomebodyHasChangedIsCheckedAnew)
{
    ASSERT_TRUE(isChecked());
    OrderBars changed = state->order();
    changed.revision = *changed.revision + 1;
    state->replaceOrder(changed, state->plan());
    EXPECT_FALSE(state->verified()); // else bars would be written that nobody has checked on this order
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(requests(), 2);
}

TEST_F(LayoutStateTest, ADoorStandsOnTheThresholdThatItsProductionMakes)
{
    Construction door = officeDoor(900, 2100, doorLeaf(u"A"_s));
    door.doorThreshold = DoorThreshold::aluminum();
    door.profileSnapshot->id = u"system-70"_s;
    door.profileSnapshot->frameElement = ProfileElementSnapshot{.id = u"element-F-70R"_s}; // 24 mm
    QJsonObject& item = service.data<DemoOrders>().find(orderId)->items.first();
    item.insert("configuration"_L1, door.toJson());
    const QString itemId = textOf(item, u"id");
    const QJsonObject order = finished(fetchOrderFull(api, orderId));
    const auto heightIn = [&](const OrderBars& bars) {
        return bars.items.value(itemId).construction.doorThreshold.thresholdHeightMm;
    };

    GlazingBarLayoutState opened(api, order, {});
    SketchPicture picture;
    const auto drawn = [&] {
        return picture.of(opened.order(), *opened.order().targetOfItem(itemId), {}, {}, 1, 1).toImage();
    };
    EXPECT_EQ(heightIn(opened.order()), 20);
    const QImage before = drawn();
    ASSERT_TRUE(waitFor([&] { return heightIn(opened.order()) == 24; }));
    EXPECT_NE(drawn(), before);
    const OrderBars again = finished(opened.readOrder());
    EXPECT_TRUE(hasSameGlass(opened.order(), again, *again.targetOfItem(itemId))) << "nobody has changed it";
}

TEST_F(LayoutStateTest, WithoutATickNothingIsAsked)
{
    ASSERT_TRUE(isChecked());
    for (const GlazingBarLayoutTarget& target : state->order().targets)
        tick(target.key, false);
    EXPECT_FALSE(state->request());
    EXPECT_FALSE(state->isPreviewPending());
    tick(position(u"5"_s), true);
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(state->shown()->items.size(), 1);
}

TEST_F(LayoutStateTest, BarsMovedByHandStayInSightWithoutATick)
{
    ASSERT_TRUE(isChecked());
    const QString window = position(u"5"_s);
    LayoutPlan plan = state->plan();
    const PaneRef pane{window, state->shown()->item(window)->panes.first().paneKey};
    plan.edits[window] = {.axes = {{pane, {{.offsetMm = 300}}}}, .hasAxes = true};
    state->setPlan(plan);
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(barsOf(window), 1);
    tick(window, false);
    ASSERT_TRUE(isChecked());
    EXPECT_EQ(barsOf(window), 1);
}

TEST_F(LayoutStateTest, GlassWhereTheWantedBarsDontFitCanHaveOthers)
{
    ASSERT_TRUE(isChecked());
    const QString window = position(u"5"_s), arch = position(u"9"_s);
    LayoutPlan plan = state->plan();
    const PaneRef pane{window, state->shown()->item(window)->panes.first().paneKey};
    plan.edits[window] = {.axes = {{pane, {{.offsetMm = 300}, {.offsetMm = 310}}}}, .hasAxes = true};
    state->setPlan(plan);
    ASSERT_TRUE(isChecked());
    ASSERT_TRUE(hasObstacle(state->shown()->item(window)->panes.first()));
    EXPECT_TRUE(state->order().items[window].hasGlassForBars);
    EXPECT_FALSE(state->order().items[arch].hasGlassForBars);
}

} // namespace layout_state_test
