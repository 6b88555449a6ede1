#include "glazing_bars/layout_requests.h"

#include "core/json.h"
#include "order_data/order_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace layout_operations_test {

using namespace Qt::StringLiterals;

class LayoutOperationsTest : public testing::Test {
protected:
    void read()
    {
        const QJsonObject json = finished(fetchOrderFull(api, orderId));
        order = OrderBars::fromOrder(json);
        catalog.clear();
        for (const QJsonObject& bar : objectsOf(finished(
                 api.getList(u"/api/decorative-bars"_s, {{u"production_id"_s, textOf(json, u"production_id")}}))))
            catalog << BarProfile::fromJson(bar);
        plan = firstLayoutPlan(order, catalog);
    }

    const QString orderId = sampleOrderId(SampleOrder::glazingBars);
    DemoService service;
    SignedInClient api{service};
    OrderBars order;
    QList<BarProfile> catalog;
    LayoutPlan plan;
};

// What people see while they wait is what they get.
TEST_F(LayoutOperationsTest, theDraftIsTheServersAnswer)
{
    read();
    ASSERT_FALSE(catalog.isEmpty());
    const LayoutRequest first = *buildLayoutPreviewRequest(order, plan);
    const LayoutResult known = finished(postLayoutPreview(api, orderId, first.body));
    ASSERT_GT(known.appliedCount.value_or(0), 10);
    EXPECT_GT(known.skippedCount.value_or(0), 3); // slanted ones, a panel, a small one
    const QString transom = std::ranges::find(order.targets, u"Позиция 3"_s, &GlazingBarLayoutTarget::label)->key;
    for (const QString& mode : {u"continuous"_s, u"per_pane"_s}) {
        plan.layoutMode = mode;
        plan.verticalCount = 1;
        plan.horizontalCount = 3;
        const LayoutRequest wanted = *buildLayoutPreviewRequest(order, plan);
        const LayoutResult draft = buildLocalLayoutDraft(order, known, first, wanted, catalog.first());
        const LayoutResult answer = finished(postLayoutPreview(api, orderId, wanted.body));
        for (const ItemResult& item : answer.items)
            for (const PaneResult& pane : item.panes) {
                if (mode == "continuous"_L1 && item.itemId == transom)
                    continue; // no upright line fits all its panes: only the server finds some
                if (pane.status != "applied"_L1)
                    continue;
                const PaneResult* drafted = draft.item(item.itemId)->pane(pane.paneKey);
                ASSERT_EQ(drafted->axes.size(), pane.axes.size()) << qPrintable(mode + pane.paneKey);
                for (qsizetype i = 0; i < pane.axes.size(); ++i)
                    EXPECT_NEAR(drafted->axes[i].offsetMm, pane.axes[i].offsetMm, 0.011);
            }
    }
}

TEST_F(LayoutOperationsTest, aWrittenLayoutComesBackWithTheOrder)
{
    read();
    const QString itemId = std::ranges::find(order.targets, u"Позиция 5"_s, &GlazingBarLayoutTarget::label)->key;
    plan.targetKeys = {itemId};
    const LayoutRequest request = *buildLayoutPreviewRequest(order, plan);
    finished(putGlazingBarLayouts(api, orderId, request.body, order.revision));
    EXPECT_THROW(finished(putGlazingBarLayouts(api, orderId, request.body, order.revision)), ApiException); // stale
    read();
    EXPECT_EQ(objectOf(order.items.value(itemId).storedLayout, u"variant").value("id"_L1), plan.barId);
    finished(sendDeleteGlazingBarLayouts(api, orderId, {itemId}, order.revision));
    read();
    EXPECT_TRUE(order.items.value(itemId).storedLayout.isEmpty());
}

TEST_F(LayoutOperationsTest, dimensionsHaveRevisionsOfTheirOwn)
{
    const auto put = [&](int revision) {
        return finished(putGlazingBarEditorAnnotation(
            api, orderId, SprossEditorAnnotationOwnerKind::assemblyGroup, u"g 1"_s, revision, {}));
    };
    EXPECT_EQ(put(0).revision, 1);
    EXPECT_EQ(put(1).revision, 2);
    EXPECT_THROW(put(1), ApiException);
    const QList<GlazingBarEditorAnnotation> known = finished(fetchEditorAnnotations(api, orderId));
    ASSERT_EQ(known.size(), 1);
    EXPECT_EQ(known.first().targetKey(), u"group:g 1"_s);
}

} // namespace layout_operations_test
