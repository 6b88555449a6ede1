/*
 * Derives from the plan and the layout on show what a card tells about its target: tick, badge,
 * reason and title. The functions keep no state, and those that read results go through
 * resultsOf(), which leaves out modules without one and turns a null layout into an empty list.
 */
#include "glazing_bars/sketch/sketch_status.h"

using namespace Qt::StringLiterals;

namespace {

QList<const ItemResult*> resultsOf(const LayoutResult* shown, const GlazingBarLayoutTarget& target)
{
    QList<const ItemResult*> results;
    for (const GlazingBarLayoutModule& module : target.modules)
        if (const ItemResult* item = shown ? shown->item(module.itemId) : nullptr)
            results << item;
    return results;
}

} // namespace

// One pane missing from an item's selection makes the tick partial. Items without a selection
// entry count as complete, so a ticked target without results is fully checked.
Qt::CheckState tickOfTarget(const LayoutPlan& plan, const LayoutResult* shown, const GlazingBarLayoutTarget& target)
{
    if (!plan.targetKeys.contains(target.key))
        return Qt::Unchecked;
    for (const ItemResult* item : resultsOf(shown, target)) {
        const auto selected = plan.selectedPanes.constFind(item->itemId);
        if (selected == plan.selectedPanes.constEnd())
            continue;
        for (const PaneResult& pane : item->panes)
            if (!selected->contains(pane.paneKey))
                return Qt::PartiallyChecked;
    }
    return Qt::Checked;
}

CardBadge cardBadgeOf(
    const LayoutPlan& plan, const LayoutResult* shown, bool isPending, const GlazingBarLayoutTarget& target)
{
    // Comes before the results, so that a manual edit on an unticked target is announced even when
    // a layout is on show.
    if (!plan.targetKeys.contains(target.key) && plan.edits.value(target.key).hasAxes)
        return {.text = u"Правка"_s,
            .hint = u"Есть ручная правка. Отметьте чекбокс, чтобы применить её."_s,
            .tone = CardBadgeTone::some,
            .key = u"spross-card-unselected-draft-"_s + target.key};
    const QList<const ItemResult*> results = resultsOf(shown, target);
    // An empty list also covers a null `shown`, which the next step dereferences.
    if (results.isEmpty())
        return {};
    if (shown->isDraft)
        return {.text = isPending ? u"Проверяем"_s : u"Черновик"_s,
            .icon = isPending ? u"hourglass_empty"_s : u"edit_note"_s,
            .key = u"spross-card-draft-status-"_s + target.key};
    int applied = 0, total = 0;
    for (const ItemResult* item : results) {
        applied += item->appliedCount.value_or(0);
        total += item->totalCount.value_or(0);
    }
    return {.text = u"%1/%2"_s.arg(applied).arg(total),
        .hint = u"Шпросы будут на %1 из %2 стеклопакетов"_s.arg(applied).arg(total),
        .tone = applied == 0   ? CardBadgeTone::none
            : applied == total ? CardBadgeTone::all
                               : CardBadgeTone::some};
}

QString firstNotApplicableReason(const LayoutResult* shown, const GlazingBarLayoutTarget& target)
{
    // A draft gives no reasons. Otherwise the first pane with an obstacle and a text wins, in the
    // order of the modules.
    if (!shown || shown->isDraft)
        return {};
    for (const ItemResult* item : resultsOf(shown, target))
        for (const PaneResult& pane : item->panes)
            if (hasObstacle(pane) && !pane.reason.isEmpty())
                return pane.reason;
    return {};
}

// Shortens only as far as needed: "Позиция 3 · Кухня · 1200" loses its prefix, then its last parts
// one by one down to "3". That last form is returned even if it does not fit.
QString fittingTitle(const GlazingBarLayoutTarget& target, const std::function<bool(const QString&)>& fits)
{
    const QString prefix = u"Позиция "_s, separator = u" · "_s;
    QString title = target.label;
    if (!fits(title) && title.startsWith(prefix))
        title.remove(0, prefix.size());
    while (!fits(title) && title.contains(separator))
        title.truncate(title.lastIndexOf(separator));
    // Only a title that lost its prefix no longer starts the label. If a lone "3" is left, the
    // prefix returns where "Позиция 3" fits.
    const bool isBareNumber = !target.label.startsWith(title) && !title.contains(separator);
    return isBareNumber && fits(prefix + title) ? prefix + title : title;
}
