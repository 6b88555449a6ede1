#include "glazing_bars/layout_request.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// {item: {pane: value}}, for the requested items only.
template <typename Value, typename ToJson>
QJsonObject byItemAndPane(const QMap<PaneRef, Value>& values, const QStringList& itemIds, ToJson toJson)
{
    QJsonObject json;
    for (auto value = values.begin(); value != values.end(); ++value) {
        const auto& [itemId, paneKey] = value.key();
        if (!itemIds.contains(itemId))
            continue;
        QJsonObject panes = objectOf(json, itemId);
        panes.insert(paneKey, toJson(*value));
        json.insert(itemId, panes);
    }
    return json;
}

QJsonObject selectedPanesJson(const LayoutPlan& plan, const QStringList& itemIds)
{
    QJsonObject json;
    for (const QString& itemId : itemIds) {
        if (!plan.selectedPanes.contains(itemId))
            continue;
        QStringList keys = plan.selectedPanes.value(itemId).values();
        keys.sort();
        json.insert(itemId, QJsonArray::fromStringList(keys));
    }
    return json;
}

QJsonArray axesJson(QList<GlazingBarAxisRecord> axes)
{
    std::ranges::sort(axes, compareGlazingBarAxes);
    return listToJson(axes);
}

struct Modes {
    QString reference, layout;
};

// The plan's modes lay out the windows that nobody has refined: refining another one must not move their bars. They
// can't where a bar is meant for a single pane: then those bars are sent as they stand.
Modes modesOf(const OrderBars& order, const LayoutPlan& plan)
{
    const Modes ofPlan{plan.referenceMode, plan.layoutMode};
    Modes ofEdits = ofPlan;
    bool areAllRefined = true;
    for (const GlazingBarLayoutTarget& target : order.targets) {
        if (!plan.targetKeys.contains(target.key))
            continue;
        const TargetEdit edit = plan.edits.value(target.key);
        areAllRefined &= edit.hasAxes;
        ofEdits.reference = edit.referenceMode.value_or(ofPlan.reference);
        if (ofEdits.layout != "individual"_L1)
            ofEdits.layout = edit.layoutMode.value_or(ofPlan.layout);
    }
    if (areAllRefined)
        return ofEdits;
    return {ofPlan.reference, ofEdits.layout == "individual"_L1 ? ofEdits.layout : ofPlan.layout};
}

} // namespace

std::optional<LayoutRequest> buildLayoutPreviewRequest(const OrderBars& order, const LayoutPlan& plan)
{
    const QStringList itemIds = selectedLayoutItemIds(order, plan);
    if (plan.barId.isEmpty() || itemIds.isEmpty() || (plan.verticalCount == 0 && plan.horizontalCount == 0))
        return std::nullopt;
    const Modes modes = modesOf(order, plan);
    BarAxes manual = modes.layout == "individual"_L1 ? plan.placed : BarAxes();
    for (const TargetEdit& edit : plan.edits)
        if (edit.hasAxes)
            manual.insert(edit.axes);
    QJsonObject body{{u"item_ids"_s, QJsonArray::fromStringList(itemIds)}, {u"decorative_bar_id"_s, plan.barId},
        {u"vertical_count"_s, plan.verticalCount}, {u"horizontal_count"_s, plan.horizontalCount},
        {u"reference_mode"_s, modes.reference}, {u"layout_mode"_s, modes.layout}};
    insertIfSet(body, u"reference_item_id", plan.reference.itemId);
    insertIfSet(body, u"reference_pane_key", plan.reference.paneKey);
    insertIfSet(body, u"proposal_id", plan.proposalId);
    if (!plan.selectedPanes.isEmpty())
        body.insert("selected_pane_keys_by_item"_L1, selectedPanesJson(plan, itemIds));
    if (!plan.horizontalCounts.isEmpty())
        body.insert("horizontal_counts_by_item"_L1,
            byItemAndPane(plan.horizontalCounts, itemIds, [](int count) { return count; }));
    if (!manual.isEmpty())
        body.insert("manual_axes_by_item"_L1, byItemAndPane(manual, itemIds, axesJson));
    return LayoutRequest{body, order.revision};
}
