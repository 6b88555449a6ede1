#include "glazing_bars/layout_result.h"

#include "construction/geometry/glazing_bar_geometry.h"
#include "core/json.h"

#include <algorithm>
#include <functional>

using namespace Qt::StringLiterals;

namespace {

std::optional<int> countOf(const QJsonObject& json, QStringView key)
{
    const auto count = parseLooseInt(json.value(key));
    return count ? std::optional(int(*count)) : std::nullopt;
}

PaneResult paneResultOf(const QJsonObject& json)
{
    PaneResult pane{.paneKey = textOf(json, u"pane_key"),
        .status = textOf(json, u"status"),
        .isExcluded = textOf(json, u"selection_status") == "excluded"_L1,
        .reason = trimmedTextOf(json, u"reason"),
        .reasonCode = textOf(json, u"reason_code"),
        .sectionLabel = textOf(json, u"section_label"),
        .sizeMm = {numberOf(json, u"width_mm"), numberOf(json, u"height_mm")},
        .boundsMm = paneFrameBounds(json, 1),
        .horizontalCount = integerOf(json, u"horizontal_count")};
    for (const QJsonObject& axis : objectsOf(listOf(json, u"axes"))) {
        const bool isLevel = textOf(axis, u"orientation") == "horizontal"_L1;
        pane.axes.append(GlazingBarAxisRecord::fromJson(
            axis, BarEdge::bottom, isLevel ? pane.sizeMm.width() : pane.sizeMm.height()));
    }
    return pane;
}

QList<ItemResult> itemResultsOf(const QJsonArray& list)
{
    QList<ItemResult> items;
    for (const QJsonObject& json : objectsOf(list)) {
        ItemResult item{.itemId = textOf(json, u"item_id"),
            .appliedCount = countOf(json, u"applied_count"),
            .skippedCount = countOf(json, u"skipped_count"),
            .totalCount = countOf(json, u"total_count")};
        for (const QJsonObject& pane : objectsOf(listOf(json, u"panes")))
            if (!textOf(pane, u"pane_key").isEmpty())
                item.panes.append(paneResultOf(pane));
        if (!item.itemId.isEmpty())
            items.append(item);
    }
    return items;
}

QJsonValue boundsJson(const std::optional<QRectF>& bounds)
{
    if (!bounds)
        return {};
    return QJsonObject{{u"x_mm"_s, bounds->x()}, {u"y_mm"_s, bounds->y()}, {u"width_mm"_s, bounds->width()},
        {u"height_mm"_s, bounds->height()}};
}

} // namespace

const PaneResult* ItemResult::pane(const QString& key) const
{
    const auto found = std::ranges::find(panes, key, &PaneResult::paneKey);
    return found == panes.end() ? nullptr : &*found;
}

const ItemResult* LayoutResult::item(const QString& itemId) const
{
    const auto found = std::ranges::find(items, itemId, &ItemResult::itemId);
    return found == items.end() ? nullptr : &*found;
}

// A pane's shape and filling stay the same while bars are laid out: a draft that showed some where the server has
// refused them would only make them vanish again.
bool hasObstacle(const PaneResult& pane)
{
    return pane.status == "not_applicable"_L1 && !pane.isExcluded;
}

bool hasUnknownGeometry(const PaneResult& pane)
{
    return pane.reasonCode == "spross_pane_geometry_unresolved"_L1
        || pane.reasonCode == "spross_aluminum_threshold_geometry_unconfirmed"_L1;
}

// The server gives one answer for bars that stand too close and for glass that can have none.
bool canHaveBars(const ItemBars& item, const PaneResult& pane)
{
    return !hasObstacle(pane) || !(hasUnknownGeometry(pane) || item.areasWithoutBars.contains(pane.paneKey));
}

static GlazingBarPane placedPane(const PaneResult& pane, const GlazingBarLayoutModule& module, const QRectF& extent)
{
    GlazingBarPane placed{.ref = {module.itemId, pane.paneKey}, .sizeMm = pane.sizeMm};
    if (!pane.boundsMm)
        return placed;
    const QRectF box = pane.boundsMm->translated(module.placeMm.topLeft() - extent.topLeft());
    placed.bounds = {box.left(), extent.height() - box.bottom(), box.right(), extent.height() - box.top()};
    return placed;
}

static QList<BarTarget> targetsWith(const OrderBars& order, const QList<ItemResult>& items,
    const std::function<bool(const ItemBars&, const PaneResult&)>& isWanted)
{
    QList<BarTarget> targets;
    for (const GlazingBarLayoutTarget& target : order.targets) {
        const QRectF extent = target.extentMm();
        BarTarget wanted{.key = target.key, .sizeMm = extent.size()};
        for (const GlazingBarLayoutModule& module : target.modules) {
            const auto item = std::ranges::find(items, module.itemId, &ItemResult::itemId);
            if (item != items.end())
                for (const PaneResult& pane : item->panes)
                    if (isWanted(order.items.value(module.itemId), pane))
                        wanted.panes << placedPane(pane, module, extent);
        }
        if (!wanted.panes.isEmpty())
            targets << wanted;
    }
    return targets;
}

QList<BarTarget> barTargetsOf(const OrderBars& order, const QList<ItemResult>& items)
{
    return targetsWith(order, items, [](const ItemBars&, const PaneResult& pane) { return !hasObstacle(pane); });
}

QList<BarTarget> editableTargetsOf(const OrderBars& order, const QList<ItemResult>& items)
{
    return targetsWith(order, items, canHaveBars);
}

LayoutResult LayoutResult::fromJson(const QJsonObject& json)
{
    LayoutResult result{.items = itemResultsOf(listOf(json, u"items")),
        .bar = BarProfile::fromJson(objectOf(json, u"decorative_bar")),
        .selectedProposalId = textOf(json, u"selected_proposal_id"),
        .reference = {textOf(json, u"reference_item_id"), textOf(json, u"reference_pane_key")},
        .appliedCount = countOf(json, u"applied_count"),
        .skippedCount = countOf(json, u"skipped_count"),
        .unusedLineCount = int(listOf(json, u"unused_horizontal_axes_mm").size())};
    for (const QJsonObject& proposal : objectsOf(listOf(json, u"proposals")))
        result.proposals.append({.id = textOf(firstOf(proposal, {"proposal_id"_L1, "id"_L1})),
            .title = textOf(proposal, u"title"),
            .items = itemResultsOf(listOf(proposal, u"items")),
            .appliedCount = countOf(proposal, u"applied_count"),
            .skippedCount = countOf(proposal, u"skipped_count")});
    return result;
}

QJsonObject storedLayoutOf(
    const Construction& construction, const ItemResult& item, const LayoutResult& result, const LayoutPlan& plan)
{
    QJsonObject panes;
    for (const PaneResult& pane : item.panes) {
        const bool hasBars = result.isDraft ? !pane.isExcluded && !pane.axes.isEmpty() : pane.status == "applied"_L1;
        if (!hasBars)
            continue;
        QJsonArray axes;
        for (const GlazingBarAxisRecord& axis : pane.axes)
            axes.append(axis.toStoredJson());
        panes.insert(pane.paneKey,
            QJsonObject{{u"widthMm"_s, pane.sizeMm.width()}, {u"heightMm"_s, pane.sizeMm.height()},
                {u"frameBoundsMm"_s, boundsJson(pane.boundsMm)}, {u"axes"_s, axes}});
    }
    return {{u"schemaVersion"_s, 1}, {u"variant"_s, glazingBarVariant(result.bar.json, construction)},
        {u"referenceMode"_s, plan.referenceMode}, {u"layoutMode"_s, plan.layoutMode}, {u"panes"_s, panes}};
}
