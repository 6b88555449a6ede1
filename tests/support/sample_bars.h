#pragma once

#include "core/json.h"
#include "demo/orders/glazing_bars.h"
#include "glazing_bars/plan_changes.h"

// A sample order, with bars wherever they can be laid.
struct SampleBars {
    explicit SampleBars(SampleOrder which)
    {
        using namespace Qt::StringLiterals;
        DemoOrder& sample = *orders.find(sampleOrderId(which));
        QJsonArray ids, items, groups;
        for (const QJsonObject& item : std::as_const(sample.items))
            ids.append(item["id"_L1]);
        const DemoCatalogs catalogs;
        storeGlazingBars(catalogs, sample,
            {{u"item_ids"_s, ids}, {u"decorative_bar_id"_s, catalogs.glazingBars[0]["id"_L1]}, {u"vertical_count"_s, 2},
                {u"horizontal_count"_s, 2}, {u"reference_mode"_s, u"bottom"_s}, {u"layout_mode"_s, u"continuous"_s}});
        for (const QJsonObject& item : std::as_const(sample.items))
            items.append(item);
        for (const QJsonObject& group : std::as_const(sample.groups))
            groups.append(group);
        order = OrderBars::fromOrder({{u"id"_s, sample.id}, {u"items"_s, items}, {u"assembly_groups"_s, groups}});
        for (const QJsonObject& bar : catalogs.glazingBars)
            catalog << BarProfile::fromJson(bar);
    }

    EditorOpening opening(const GlazingBarLayoutTarget& target) const
    {
        QHash<QString, QJsonObject> drawn;
        for (auto item = order.items.begin(); item != order.items.end(); ++item)
            drawn.insert(item.key(), item->storedLayout);
        EditorOpening opening =
            *editorOpeningFor(order, firstLayoutPlan(order, catalog), catalog, drawn, {}, {}, target);
        opening.scene.guideHeightMm = opening.scene.sizeMm.height();
        for (const GlazingBarLayoutTarget& other : order.targets)
            if (other.key != target.key)
                opening.scene.referenceFrames.append(
                    {.targetKey = other.key, .label = other.label, .barHeightsMm = {420, 910}});
        return opening;
    }

    DemoOrders orders;
    OrderBars order;
    QList<BarProfile> catalog;
};
