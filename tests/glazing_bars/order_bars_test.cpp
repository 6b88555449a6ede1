#include "glazing_bars/layout_request.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace order_bars_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject item(int id, const QJsonObject& layout = {})
{
    QJsonObject configuration = Construction{}.toJson();
    if (!layout.isEmpty())
        configuration.insert("decorativeBars"_L1, layout);
    return {{u"id"_s, id}, {u"position_number"_s, id}, {u"width_mm"_s, 900}, {u"height_mm"_s, 1400},
        {u"configuration"_s, configuration}};
}

QJsonObject orderWith(const QJsonArray& items, const QJsonArray& groups = {})
{
    return {{u"id"_s, u"o"_s}, {u"revision"_s, 4}, {u"items"_s, items}, {u"assembly_groups"_s, groups}};
}

} // namespace

TEST(OrderBars, AssembledPositionsComeFirstAndKeepTheirModules)
{
    const QJsonObject assembly{{u"id"_s, u"g"_s}, {u"name"_s, u" СБОРНАЯ позиция "_s},
        {u"modules"_s,
            QJsonArray{QJsonObject{{u"order_item_id"_s, 9}}, // no longer in the order
                QJsonObject{{u"order_item_id"_s, 2}, {u"x_mm"_s, 900}}, QJsonObject{{u"order_item_id"_s, 3}}}}};
    const QJsonObject empty{{u"id"_s, u"e"_s}, {u"modules"_s, QJsonArray{QJsonObject{{u"order_item_id"_s, 8}}}}};
    const OrderBars order = OrderBars::fromOrder(orderWith({item(1), item(2), item(3)}, {empty, assembly}));
    ASSERT_EQ(order.targets.size(), 2);
    EXPECT_EQ(order.targets[0].label, u"Сборная позиция 2 · поз. 2, 3 · 1800×1400 мм · 2 мод."_s);
    EXPECT_EQ(order.targets[0].modules[0].index, 0);
    EXPECT_EQ(order.targets[1].key, u"1"_s);
    EXPECT_EQ(order.widestTargetMm(), 1800);
}

TEST(OrderBars, TheScreenOpensWithWhatAllStoredLayoutsShare)
{
    const QList<BarProfile> catalog{BarProfile::fromJson({{u"id"_s, u"usual"_s}, {u"is_default"_s, true}}),
        BarProfile::fromJson({{u"id"_s, u"wide"_s}})};
    const auto stored = [](const QString& bar, const QString& reference) {
        return QJsonObject{{u"variant"_s, QJsonObject{{u"id"_s, bar}}}, {u"referenceMode"_s, reference},
            {u"layoutMode"_s, u"continuous"_s}};
    };
    const struct {
        QJsonArray items;
        QString bar, reference;
    } cases[] = {
        {{item(1), item(2)}, u"usual"_s, u"bottom"_s},
        {{item(1, stored(u"wide"_s, u"top"_s)), item(2)}, u"wide"_s, u"top"_s},
        {{item(1, stored(u"gone"_s, u"uniform"_s))}, u"usual"_s, u"bottom"_s},
        {{item(1, stored(u"wide"_s, u"top"_s)), item(2, stored(u"usual"_s, u"bottom"_s))}, u"usual"_s, u"bottom"_s},
    };
    for (const auto& [items, bar, reference] : cases) {
        const LayoutPlan plan = firstLayoutPlan(OrderBars::fromOrder(orderWith(items)), catalog);
        EXPECT_EQ(plan.barId, bar);
        EXPECT_EQ(plan.referenceMode, reference);
    }
}

TEST(LayoutRequest, NamesOnlyWhatIsTicked)
{
    const OrderBars order = OrderBars::fromOrder(orderWith({item(1), item(2)}));
    LayoutPlan plan = firstLayoutPlan(order, {BarProfile::fromJson({{u"id"_s, u"b"_s}})});
    plan.horizontalCounts = {{{u"1"_s, u"section:A"_s}, 3}, {{u"2"_s, u"section:A"_s}, 4}};
    plan.targetKeys.remove(u"2"_s);
    const auto request = buildLayoutPreviewRequest(order, plan);
    ASSERT_TRUE(request);
    EXPECT_EQ(request->body.value("item_ids"_L1), (QJsonArray{u"1"_s}));
    EXPECT_EQ(request->body["horizontal_counts_by_item"_L1].toObject().keys(), QStringList{u"1"_s});
    plan.verticalCount = plan.horizontalCount = 0;
    EXPECT_FALSE(buildLayoutPreviewRequest(order, plan));
}

} // namespace order_bars_test
