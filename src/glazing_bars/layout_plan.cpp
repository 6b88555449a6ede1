#include "glazing_bars/layout_plan.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString countWords(int count, const QString& none, const QString& one, const QString& some)
{
    return count == 0 ? none : count == 1 ? one : QString::number(count) + some;
}

LayoutPlan firstLayoutPlan(const OrderBars& order, const QList<BarProfile>& catalog)
{
    LayoutPlan plan;
    for (const GlazingBarLayoutTarget& target : order.targets)
        plan.targetKeys.insert(target.key);
    if (!order.targets.isEmpty()) {
        plan.reference.itemId = order.targets.first().modules.first().itemId;
        plan.guideBaseTargetKey = order.targets.first().key;
    }
    const QStringList all = order.items.keys();
    plan.referenceMode =
        order.commonStoredLayoutValue(all, u"referenceMode", {u"bottom"_s, u"top"_s}).value_or(plan.referenceMode);
    plan.layoutMode = order.commonStoredLayoutValue(all, u"layoutMode", {u"per_pane"_s, u"continuous"_s})
                          .value_or(plan.layoutMode); // "individual" lays out no other window
    plan.barId = firstBarId(order, selectedLayoutItemIds(order, plan), catalog);
    return plan;
}

QStringList selectedLayoutItemIds(const OrderBars& order, const LayoutPlan& plan)
{
    QStringList ids;
    for (const GlazingBarLayoutTarget& target : order.targets)
        if (plan.targetKeys.contains(target.key))
            ids << itemIdsOf(target);
    ids.removeDuplicates();
    return ids;
}

QStringList selectedItemIdsForBars(const OrderBars& order, const LayoutPlan& plan)
{
    QStringList ids = selectedLayoutItemIds(order, plan);
    ids.removeIf([&](const QString& id) {
        const ItemBars item = order.items.value(id);
        return item.storedLayout.isEmpty() && !item.hasGlassForBars;
    });
    return ids;
}

bool keepsBar(const OrderBars& order, const LayoutPlan& plan, const QString& barId)
{
    const QStringList itemIds = selectedItemIdsForBars(order, plan);
    return !itemIds.isEmpty() && std::ranges::all_of(itemIds, [&](const QString& id) {
        return storedBarId(order, id) == barId && !plan.relayoutItemIds.contains(id);
    });
}

bool isItemLayoutChanged(const OrderBars& order, const LayoutPlan& plan, const QString& itemId)
{
    const GlazingBarLayoutTarget* target = order.targetOfItem(itemId);
    const auto hasOwnCount = [&](const PaneRef& pane) { return pane.itemId == itemId; };
    return plan.relayoutItemIds.contains(itemId) || (target && plan.edits.value(target->key).hasAxes)
        || std::ranges::any_of(plan.horizontalCounts.keys(), hasOwnCount);
}

const QList<GlazingBarLayoutTemplate>& glazingBarLayoutTemplates()
{
    static const QList<GlazingBarLayoutTemplate> templates{
        {u"one_vertical"_s, u"Одна вертикаль"_s, 1, 0},
        {u"one_horizontal"_s, u"Одна горизонталь"_s, 0, 1},
        {u"cross"_s, u"Крест"_s, 1, 1},
        {u"two_vertical"_s, u"Две вертикали"_s, 2, 0},
        {u"two_horizontal"_s, u"Две горизонтали"_s, 0, 2},
        {u"two_by_one"_s, u"Сетка 2 × 1"_s, 2, 1},
        {u"one_by_two"_s, u"Сетка 1 × 2"_s, 1, 2},
        {u"two_by_two"_s, u"Сетка 2 × 2"_s, 2, 2},
    };
    return templates;
}

const GlazingBarLayoutTemplate* layoutTemplate(const QString& key)
{
    const auto& templates = glazingBarLayoutTemplates();
    const auto found = std::ranges::find(templates, key, &GlazingBarLayoutTemplate::key);
    return found == templates.end() ? nullptr : &*found;
}

QString describeLayoutTemplateCounts(const GlazingBarLayoutTemplate& layout)
{
    return countWords(layout.verticalCount, u"без вертикалей"_s, u"1 вертикаль"_s, u" вертикали"_s) + u" · "_s
        + countWords(layout.horizontalCount, u"без горизонталей"_s, u"1 горизонталь"_s, u" горизонтали"_s);
}
