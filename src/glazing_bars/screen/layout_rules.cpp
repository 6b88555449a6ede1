#include "glazing_bars/screen/layout_rules.h"

#include "core/json.h"
#include "core/text.h"
#include "glazing_bars/layout_writes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QStringList tickedItemIds(const GlazingBarLayoutState& state)
{
    return selectedLayoutItemIds(state.order(), state.plan());
}

QString currentBarKind(const GlazingBarLayoutState& state)
{
    if (const BarProfile* bar = barProfileById(state.catalog(), state.plan().barId))
        return bar->kind;
    return state.catalog().isEmpty() ? u"between_glass"_s : state.catalog().first().kind;
}

QList<Choice> barChoices(const GlazingBarLayoutState& state)
{
    QList<Choice> choices;
    for (const BarProfile& bar : state.catalog())
        if (bar.kind == currentBarKind(state))
            choices << Choice{.key = bar.id,
                .text = barChoiceText(bar),
                .isEnabled = bar.isOffered || keepsBar(state.order(), state.plan(), bar.id)};
    return choices;
}

QString barColorText(const GlazingBarLayoutState& state)
{
    if (currentBarKind(state) == "overlay"_L1)
        return u"Цвет: по отделке профиля каждой позиции, отдельно снаружи и изнутри."_s;
    const BarProfile* bar = barProfileById(state.catalog(), state.plan().barId);
    return u"Цвет: "_s + (bar ? textOr(bar->json.value("color"_L1), u"—"_s) : u"—"_s);
}

QString applyButtonText(const GlazingBarLayoutState& state)
{
    const qsizetype targets = state.plan().targetKeys.size(), positions = tickedItemIds(state).size();
    return targets == positions ? u"Применить к %1"_s.arg(targets)
                                : u"Применить: %1 констр. · %2 поз."_s.arg(targets).arg(positions);
}

QString applyHint(const GlazingBarLayoutState& state)
{
    if (state.plan().barId.isEmpty())
        return u"В справочнике нет активного шпроса"_s;
    if (state.replacement() && !state.isReplacementReady())
        return u"Проверяется замена профиля без изменения осей"_s;
    if (state.isReplacementReady())
        return u"Изменится только профиль; геометрия раскладки останется прежней"_s;
    if (hasMixedManualBars(state.order(), state.plan(), state.catalog()))
        return u"В выбранных ручных правках разные профили шпроса — примените позиции отдельно"_s;
    if (profileChangeFor(state.order(), state.plan()) != ProfileChange::ofNewLayouts)
        return u"Снимите с выбора неизменённые сохранённые позиции либо явно измените их раскладку"_s;
    if (state.isPreviewStale())
        return state.isPreviewPending() ? u"Дождитесь проверки текущего черновика"_s
                                        : u"Черновик не проверен — нажмите «Повторить»"_s;
    if (const LayoutResult* answer = state.verified()) {
        if (answer->appliedCount.value_or(0) == 0)
            return u"Ни один выбранный стеклопакет не подходит"_s;
        if (answer->unusedLineCount > 0)
            return u"Одна или несколько общих линий не пересекают выбранные стеклопакеты"_s;
    }
    return u"Покажет список позиций и попросит подтверждение"_s;
}

// The panel shows a bar as the catalog has it by now. These windows keep it as it was when they were laid out.
static QString formerBarText(const GlazingBarLayoutState& state, const QStringList& itemIds)
{
    for (const QString& itemId : itemIds) {
        const BarProfile former = storedBar(state.order(), itemId);
        const BarProfile* bar = barProfileById(state.catalog(), former.id);
        const bool isKnown = !former.kind.isEmpty(); // an old layout may name the id alone
        if (bar && bar->isOffered && isKnown && barChoiceText(*bar) != barChoiceText(former))
            return u". Шпрос в справочнике с тех пор изменён, в заказе остался прежний: %1. Чтобы заменить его, "
                   "оставьте отмеченными только окна с ним и выберите его ещё раз в списке «Ширина / артикул»."_s.arg(
                       barChoiceText(former));
    }
    return {};
}

QString applyObstacle(const GlazingBarLayoutState& state)
{
    constexpr int mostNamed = 6;
    if (mayApply(state) || state.isBusy() || state.isWritten() || state.replacement() || !state.request())
        return {};
    const QStringList itemIds = itemIdsInTheWay(state.order(), state.plan(), state.catalog());
    QStringList names;
    for (const GlazingBarLayoutTarget& target : state.order().targets)
        if (std::ranges::any_of(itemIdsOf(target), [&](const QString& id) { return itemIds.contains(id); }))
            names << target.label.section(u" · "_s, 0, 0).replace(u' ', QChar::Nbsp);
    if (names.isEmpty())
        return state.verified() ? applyHint(state) : QString();
    const qsizetype more = names.size() - mostNamed;
    return applyHint(state) + u": "_s + names.mid(0, mostNamed).join(u", "_s)
        + (more > 0 ? u" и ещё %1"_s.arg(more) : QString()) + formerBarText(state, itemIds);
}

bool mayApply(const GlazingBarLayoutState& state)
{
    if (state.isBusy() || state.isWritten() || !state.request())
        return false;
    if (state.replacement())
        return state.isReplacementReady();
    const LayoutResult* answer = state.verified();
    return answer && refusalToApply(state.order(), state.plan(), state.catalog(), answer).isEmpty();
}

bool mayDelete(const GlazingBarLayoutState& state)
{
    return !state.isBusy() && !state.isWritten() && !tickedItemIds(state).isEmpty();
}

QString selectionSummary(const GlazingBarLayoutState& state)
{
    const qsizetype count = state.plan().targetKeys.size();
    return count == 0 ? u"Позиции не отмечены"_s : u"Отмечено: %1"_s.arg(count);
}

QString appliedSummary(const GlazingBarLayoutState& state)
{
    if (state.isDraftTold())
        return state.isPreviewPending() ? u"Проверяем раскладку…"_s : u"Раскладка не проверена"_s;
    const LayoutResult* shown = state.request() ? state.shown() : nullptr;
    QString text = u"Получат шпросы: %1"_s.arg(shown ? shown->appliedCount.value_or(0) : 0);
    if (const int skipped = shown ? shown->skippedCount.value_or(0) : 0; skipped > 0)
        text += u" · без шпросов: %1"_s.arg(skipped);
    return text;
}

int countSelectedItemsWithStoredBars(const GlazingBarLayoutState& state)
{
    const auto hasBars = [&](const GlazingBarLayoutModule& module) {
        return !state.order().items.value(module.itemId).storedLayout.isEmpty();
    };
    return int(std::ranges::count_if(state.order().targets, [&](const GlazingBarLayoutTarget& target) {
        return state.plan().targetKeys.contains(target.key) && std::ranges::any_of(target.modules, hasBars);
    }));
}

bool hasUnconfirmedPaneGeometry(const GlazingBarLayoutState& state)
{
    const LayoutResult* answer = state.verified();
    if (!answer || state.plan().layoutMode != "continuous"_L1)
        return false;
    return std::ranges::any_of(answer->items, [](const ItemResult& item) {
        return std::ranges::any_of(
            item.panes, [](const PaneResult& pane) { return !pane.isExcluded && hasUnknownGeometry(pane); });
    });
}

QString mismatchText(const GlazingBarLayoutState& state, const HorizontalMismatch& mismatch)
{
    const GlazingBarLayoutTarget* target = state.order().target(mismatch.targetKey);
    return (target ? target->label : QString())
        + u": горизонтальные шпросы находятся на разной высоте (расхождение до %1 мм). Откройте и подправьте вручную."_s
              .arg(qRound(mismatch.differenceMm));
}
