#include "glazing_bars/plan_changes.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QStringList referenceModes{u"bottom"_s, u"top"_s};
const QStringList layoutModes{u"per_pane"_s, u"continuous"_s, u"individual"_s};

// The positions are laid out by the plan again, whatever was stored or edited.
void startAnew(const OrderBars& order, LayoutPlan& plan, const QStringList& itemIds)
{
    for (const QString& itemId : itemIds) {
        plan.relayoutItemIds.insert(itemId);
        if (const GlazingBarLayoutTarget* target = order.targetOfItem(itemId);
            target && plan.edits.contains(target->key)) {
            TargetEdit& edit = plan.edits[target->key];
            edit = {.pinnedMeasurements = edit.pinnedMeasurements, .openedMeasurements = edit.openedMeasurements};
        }
    }
    plan.placed.clear();
    plan.proposalId.clear();
}

std::optional<QString> storedMode(
    const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target, QStringView key)
{
    const QStringList itemIds = itemIdsOf(target);
    const bool isAnew = std::ranges::any_of(itemIds, [&](const QString& id) {
        const auto isOfItem = [&](const PaneRef& pane) { return pane.itemId == id; };
        return plan.relayoutItemIds.contains(id) || std::ranges::any_of(plan.horizontalCounts.keys(), isOfItem);
    });
    return isAnew ? std::nullopt
                  : order.commonStoredLayoutValue(itemIds, key, key == u"layoutMode" ? layoutModes : referenceModes);
}

QJsonObject boundsJson(const QRectF& box)
{
    return {{u"xMm"_s, box.x()}, {u"yMm"_s, box.y()}, {u"widthMm"_s, box.width()}, {u"heightMm"_s, box.height()}};
}

// Whether nothing is ticked but stored bars that stay. New ones would change their colour with each tick.
bool keepsStoredBars(const OrderBars& order, const LayoutPlan& plan)
{
    return std::ranges::all_of(selectedItemIdsForBars(order, plan), [&](const QString& id) {
        return !order.items.value(id).storedLayout.isEmpty() && !plan.relayoutItemIds.contains(id);
    });
}

// With a place for bars in every pane that can have some. Where the member's own don't fit they are not drawn: he finds
// them here, and can move them.
QJsonObject withKnownPanes(QJsonObject layout, const ItemBars& item, const ItemResult& result, const BarAxes& byHand)
{
    QJsonObject panes = objectOf(layout, u"panes");
    for (const PaneResult& pane : result.panes) {
        const auto own = byHand.constFind({result.itemId, pane.paneKey});
        if (panes.contains(pane.paneKey) || !pane.boundsMm || (own == byHand.constEnd() && !canHaveBars(item, pane)))
            continue;
        QJsonArray axes;
        if (own != byHand.constEnd())
            for (const GlazingBarAxisRecord& axis : *own)
                axes.append(axis.toStoredJson());
        panes.insert(pane.paneKey,
            QJsonObject{{u"widthMm"_s, pane.sizeMm.width()}, {u"heightMm"_s, pane.sizeMm.height()},
                {u"frameBoundsMm"_s, boundsJson(*pane.boundsMm)}, {u"axes"_s, axes}});
    }
    layout.insert("panes"_L1, panes);
    return layout;
}

} // namespace

LayoutPlan withLayoutTemplate(const OrderBars& order, LayoutPlan plan, const GlazingBarLayoutTemplate& layout)
{
    const QStringList itemIds = selectedLayoutItemIds(order, plan);
    startAnew(order, plan, itemIds);
    plan.templateKey = layout.key;
    plan.verticalCount = layout.verticalCount;
    plan.horizontalCount = layout.horizontalCount;
    const bool hasLevels = layout.horizontalCount > 0;
    plan.layoutMode = hasLevels ? u"continuous"_s : u"per_pane"_s;
    plan.referenceMode = hasLevels ? u"bottom"_s : u"uniform"_s;
    plan.horizontalCounts.removeIf([&](const auto& count) { return itemIds.contains(count.key().itemId); });
    return plan;
}

LayoutPlan withLocalGrid(const OrderBars& order, LayoutPlan plan)
{
    const QStringList itemIds = selectedLayoutItemIds(order, plan);
    startAnew(order, plan, itemIds);
    plan.layoutMode = u"per_pane"_s;
    plan.referenceMode = u"uniform"_s;
    plan.horizontalCounts.removeIf([&](const auto& count) { return itemIds.contains(count.key().itemId); });
    return plan;
}

LayoutPlan withFreshLayout(const OrderBars& order, LayoutPlan plan)
{
    const QString proposalId = plan.proposalId;
    startAnew(order, plan, selectedLayoutItemIds(order, plan));
    plan.proposalId = proposalId;
    return plan;
}

bool hasManualAxes(const LayoutPlan& plan)
{
    return std::ranges::any_of(plan.edits, &TargetEdit::hasAxes);
}

bool hasTickedManualAxes(const LayoutPlan& plan)
{
    return std::ranges::any_of(plan.targetKeys, [&](const QString& key) { return plan.edits.value(key).hasAxes; });
}

LayoutPlan afterWriting(const OrderBars& order, LayoutPlan plan)
{
    for (const QString& itemId : selectedLayoutItemIds(order, plan))
        plan.relayoutItemIds.remove(itemId);
    for (const QString& key : std::as_const(plan.targetKeys))
        plan.edits.remove(key);
    plan.targetKeys.clear();
    plan.isBarChosen = false; // for those that are written: the next one keeps its own profile
    plan.proposalId.clear();
    return withValidReference(order, plan);
}

LayoutPlan withValidReference(const OrderBars& order, LayoutPlan plan)
{
    const QStringList itemIds = selectedLayoutItemIds(order, plan);
    if (!itemIds.contains(plan.reference.itemId))
        plan.reference = {itemIds.value(0), {}};
    return plan;
}

LayoutPlan withTick(
    const OrderBars& order, LayoutPlan plan, const QList<BarProfile>& catalog, const QString& targetKey, bool isTicked)
{
    const GlazingBarLayoutTarget* target = order.target(targetKey);
    if (!target)
        return plan;
    if (isTicked) {
        plan.targetKeys.insert(targetKey);
        for (const QString& itemId : itemIdsOf(*target)) {
            plan.selectedPanes.remove(itemId); // all of them again
            if (!plan.relayoutItemIds.isEmpty())
                plan.relayoutItemIds.insert(itemId); // as the others are laid out
        }
    } else {
        plan.targetKeys.remove(targetKey);
    }
    plan.proposalId.clear();
    if (!plan.isBarChosen && keepsStoredBars(order, plan))
        if (const QString bar = commonStoredBarVariantId(order, selectedLayoutItemIds(order, plan), catalog);
            !bar.isEmpty())
            plan.barId = bar;
    return withValidReference(order, plan);
}

QString targetReferenceMode(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target)
{
    if (const auto edited = plan.edits.value(target.key).referenceMode)
        return *edited;
    return storedMode(order, plan, target, u"referenceMode").value_or(plan.referenceMode);
}

QString targetLayoutMode(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target)
{
    if (const auto edited = plan.edits.value(target.key).layoutMode)
        return *edited;
    return storedMode(order, plan, target, u"layoutMode").value_or(plan.layoutMode);
}

std::optional<EditorOpening> editorOpeningFor(const OrderBars& order, const LayoutPlan& plan,
    const QList<BarProfile>& catalog, const QHash<QString, QJsonObject>& drawn, const QList<ItemResult>& known,
    const QList<GlazingBarMeasurement>& storedDimensions, const GlazingBarLayoutTarget& target)
{
    const bool isAnew = std::ranges::any_of(
        itemIdsOf(target), [&](const QString& itemId) { return plan.relayoutItemIds.contains(itemId); });
    const QString common =
        plan.isBarChosen || isAnew ? QString() : commonStoredBarVariantId(order, itemIdsOf(target), catalog);
    const QString barId = common.isEmpty() ? plan.barId : common;
    const QRectF extent = target.extentMm();
    QList<GlazingBarEditorModule> modules;
    for (const GlazingBarLayoutModule& module : target.modules) {
        const auto item = order.items.constFind(module.itemId);
        if (item == order.items.constEnd())
            continue;
        GlazingBarEditorModule opened{.itemId = module.itemId,
            .construction = item->construction,
            .cornerMm = module.placeMm.topLeft() - extent.topLeft(),
            .sizeMm = module.placeMm.size(),
            .label = u"Позиция "_s
                + textOr(firstOf(module.item, {"position_display_label"_L1, "position_number"_L1}), u"—"_s)};
        QJsonObject layout = drawn.value(module.itemId);
        const auto result = std::ranges::find(known, module.itemId, &ItemResult::itemId);
        if (result != known.end())
            layout = withKnownPanes(layout, *item, *result, plan.edits.value(target.key).axes);
        opened.construction.decorativeBars = layout;
        modules << opened;
    }
    if (modules.isEmpty())
        return std::nullopt;

    const BarProfile* bar = barProfileById(catalog, barId);
    EditorOpening opening{.referenceMode = targetReferenceMode(order, plan, target),
        .layoutMode = targetLayoutMode(order, plan, target),
        .barId = barId};
    const BarEdge edge = opening.referenceMode == "top"_L1 ? BarEdge::top : BarEdge::bottom;
    opening.scene = barSceneOf(target.label, modules, bar ? *bar : BarProfile(), edge);
    opening.document =
        firstBarDocument(opening.scene, plan.edits.value(target.key).pinnedMeasurements.value_or(storedDimensions),
            opening.layoutMode == "individual"_L1);
    return opening;
}

LayoutPlan withEditorResult(const OrderBars& order, LayoutPlan plan, const QList<ItemResult>& known,
    const GlazingBarLayoutTarget& target, const EditorOpening& opened, const GlazingBarEditorResult& result)
{
    TargetEdit& edit = plan.edits[target.key];
    if (!edit.pinnedMeasurements)
        edit.openedMeasurements = opened.document.measurements;
    edit.pinnedMeasurements = result.measurements;
    if (!result.axesChanged)
        return plan;
    edit.hasAxes = true;
    edit.axes.insert(result.axes); // a pane that the editor didn't show keeps its own
    edit.referenceMode = opened.referenceMode;
    edit.layoutMode = result.individualEditRequired ? u"individual"_s : opened.layoutMode;
    // The editor counts from the bottom of those modules that have a drawing.
    const double lift = target.extentMm().height() - opened.scene.sizeMm.height();
    for (const BarTarget& frames : editableTargetsOf(order, known))
        for (const GlazingBarPane& pane : frames.panes) {
            const GlazingBarPane* edited = opened.scene.pane(pane.ref);
            if (!edited || pane.bounds.width() <= 0 || !edit.axes.contains(pane.ref))
                continue;
            for (GlazingBarAxisRecord& axis : edit.axes[pane.ref]) {
                const bool isUpright = axis.orientation == SplitDirection::vertical;
                const double place =
                    paneToConstructionOffset(*edited, axis.orientation, axis.referenceEdge, axis.offsetMm)
                    + (isUpright ? 0 : lift);
                axis.offsetMm =
                    roundTo001Mm(constructionToPaneOffset(pane, axis.orientation, axis.referenceEdge, place));
                axis.constructionOffsetMm = roundTo001Mm(place);
                axis.lengthMm = isUpright ? pane.sizeMm.height() : pane.sizeMm.width();
            }
        }
    if (!plan.targetKeys.contains(target.key))
        return plan; // a draft until somebody ticks it
    if (!plan.isBarChosen && keepsStoredBars(order, plan))
        plan.barId = opened.barId;
    plan.templateKey.clear();
    plan.proposalId.clear();
    return withValidReference(order, plan);
}
