#include "construction/position_record.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace demo_glazing_bars_test {

using namespace Qt::StringLiterals;

// The first profile keeps 50 mm from the edge, and 100 mm from the next bar.
TEST(DemoGlazingBars, standWhereTheirProfileAllowsIt)
{
    const DemoService service;
    SignedInClient manager(service);
    const QString order = u"/api/orders/"_s + sampleOrderId(SampleOrder::glazingBars);
    const QJsonValue itemId = listOf(finished(manager.get(order + u"/full"_s)), u"items")[0]["id"_L1];
    QJsonObject wish{{u"item_ids"_s, QJsonArray{itemId}}, {u"decorative_bar_id"_s, u"bar-1"_s},
        {u"vertical_count"_s, 1}, {u"reference_mode"_s, u"bottom"_s}, {u"layout_mode"_s, u"individual"_s}};
    const auto firstPane = [&] {
        return listOf(finished(manager.post(order + u"/decorative-bars/preview"_s, wish)), u"items")[0]["panes"_L1][0];
    };
    const QString pane = firstPane()["pane_key"_L1].toString();
    const std::pair<QList<double>, QString> cases[] = {{{60, 170}, u"applied"_s}, {{0}, u"not_applicable"_s},
        {{49}, u"not_applicable"_s}, {{100, 190}, u"not_applicable"_s}};
    for (const auto& [offsets, status] : cases) {
        QJsonArray axes;
        for (const double offset : offsets)
            axes.append(QJsonObject{{u"orientation"_s, u"vertical"_s}, {u"offset_mm"_s, offset}});
        wish.insert("manual_axes_by_item"_L1, QJsonObject{{itemId.toString(), QJsonObject{{pane, axes}}}});
        const QJsonValue answer = firstPane();
        EXPECT_EQ(answer["status"_L1], status) << offsets.first();
        EXPECT_EQ(answer["reason"_L1].toString().isEmpty(), status == "applied"_L1);
    }
    wish.remove("manual_axes_by_item"_L1);
    wish.insert("vertical_count"_L1, 12);
    EXPECT_EQ(firstPane()["status"_L1], "not_applicable");
}

TEST(DemoGlazingBars, stayInGlass)
{
    DemoService service;
    SignedInClient manager(service);
    DemoOrder& order = *service.data<DemoOrders>().find(sampleOrderId(SampleOrder::glazingBars));
    QJsonObject& item = order.items.first();
    Construction window = constructionFromPositionRecord(item);
    const auto statusWith = [&](const std::optional<GlassSnapshot>& glass) {
        window.glassSnapshot = glass;
        item.insert("configuration"_L1, window.toJson());
        const QJsonObject wish{{u"item_ids"_s, QJsonArray{item["id"_L1]}}, {u"decorative_bar_id"_s, u"bar-1"_s},
            {u"vertical_count"_s, 1}, {u"reference_mode"_s, u"bottom"_s}, {u"layout_mode"_s, u"individual"_s}};
        const QString path = u"/api/orders/%1/decorative-bars/preview"_s.arg(order.id);
        return textOf(listOf(finished(manager.post(path, wish)), u"items")[0]["panes"_L1][0]["status"_L1]);
    };
    EXPECT_EQ(statusWith(std::nullopt), u"not_applicable"_s);
    EXPECT_EQ(statusWith(GlassSnapshot{.id = u"frosted"_s, .fillingTypeSystemCode = u"single_glass"_s}), u"applied"_s);
    EXPECT_EQ(
        statusWith(GlassSnapshot{.id = u"panel"_s, .fillingTypeSystemCode = u"sandwich_panel"_s}), u"not_applicable"_s);
}

} // namespace demo_glazing_bars_test
