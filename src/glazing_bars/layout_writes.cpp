#include "glazing_bars/layout_writes.h"

#include "core/json.h"
#include "core/text.h"
#include "glazing_bars/plan_changes.h"

#include <QRegularExpression>
#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

Task<QJsonObject> send(ApiClient& api, LayoutWrite write)
{
    switch (write.kind) {
    case LayoutWriteKind::apply:
        return putGlazingBarLayouts(api, write.orderId, write.request, write.revision);
    case LayoutWriteKind::replaceProfile:
        return patchGlazingBarLayoutVariant(api, write.orderId, write.itemIds, write.barId, write.revision);
    case LayoutWriteKind::remove:
        break;
    }
    return sendDeleteGlazingBarLayouts(api, write.orderId, write.itemIds, write.revision);
}

bool isRevisionConflict(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && (refusal->statusCode == 409 || refusal->statusCode == 412 || refusal->statusCode == 428);
}

bool isStoredAndUnchanged(const OrderBars& order, const LayoutPlan& plan, const QString& itemId)
{
    return !order.items.value(itemId).storedLayout.isEmpty() && !isItemLayoutChanged(order, plan, itemId);
}

// With which profile a position that is laid out would have to be written: what was only refined keeps its own.
QString ownBarId(
    const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog, const QString& itemId)
{
    const QString stored = storedBarId(order, itemId);
    return !plan.relayoutItemIds.contains(itemId) && barProfileById(catalog, stored) ? stored : plan.barId;
}

} // namespace

bool hasMixedManualBars(const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog)
{
    QSet<QString> bars;
    for (const QString& itemId : selectedItemIdsForBars(order, plan))
        if (!isStoredAndUnchanged(order, plan, itemId))
            bars.insert(ownBarId(order, plan, catalog, itemId));
    return !plan.isBarChosen && bars.size() > 1;
}

QStringList itemIdsInTheWay(const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog)
{
    const bool isMixed = hasMixedManualBars(order, plan, catalog);
    QStringList itemIds = selectedItemIdsForBars(order, plan);
    itemIds.removeIf([&](const QString& id) {
        const bool isUnchanged = isStoredAndUnchanged(order, plan, id);
        return isMixed ? isUnchanged || ownBarId(order, plan, catalog, id) == plan.barId : !isUnchanged;
    });
    return itemIds;
}

QString doneText(LayoutWriteKind kind)
{
    switch (kind) {
    case LayoutWriteKind::replaceProfile:
        return u"Профиль шпроса заменён"_s;
    case LayoutWriteKind::remove:
        return u"Шпросы удалены"_s;
    case LayoutWriteKind::apply:
        break;
    }
    return u"Раскладка применена"_s;
}

DimensionsWrite dimensionsWriteOf(const GlazingBarLayoutTarget& target, QList<GlazingBarMeasurement> measurements)
{
    const bool isAssembly = target.isAssembly();
    return {.label = target.label,
        .ownerKind =
            isAssembly ? SprossEditorAnnotationOwnerKind::assemblyGroup : SprossEditorAnnotationOwnerKind::orderItem,
        .ownerId = isAssembly ? textOf(target.group, u"id") : target.modules.first().itemId,
        .measurements = std::move(measurements)};
}

Task<LayoutWriteOutcome> writeLayouts(ApiClient& api, LayoutWrite write)
{
    try {
        co_await send(api, write);
    } catch (const std::exception& failure) {
        const bool mustReadOrder = isRevisionConflict(failure) || mayHaveArrived(failure);
        co_return LayoutWriteOutcome{.mustReadOrder = mustReadOrder, .errorText = failureText(failure)};
    }
    LayoutWriteOutcome outcome = co_await writeDimensions(api, write.orderId, write.dimensions);
    if (!outcome.errorText.isEmpty())
        outcome.errorText.prepend(doneText(write.kind) + u", но размеры редактора записаны не полностью: "_s);
    co_return outcome;
}

Task<LayoutWriteOutcome> writeDimensions(ApiClient& api, QString orderId, QList<DimensionsWrite> writes)
{
    LayoutWriteOutcome outcome{.isWritten = true};
    QStringList failures;
    for (const DimensionsWrite& write : writes) {
        if (write.measurements.isEmpty() && write.expectedRevision == 0)
            continue; // there is nothing, and nothing to keep
        try {
            co_await putGlazingBarEditorAnnotation(
                api, orderId, write.ownerKind, write.ownerId, write.expectedRevision, write.measurements);
        } catch (const std::exception& failure) {
            outcome.unwrittenDimensions << write;
            failures << write.label + u": "_s + failureText(failure);
        }
    }
    outcome.errorText = failures.join(u"; "_s);
    co_return outcome;
}

QString refusalToApply(
    const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog, const LayoutResult* answer)
{
    const QStringList itemIds = selectedLayoutItemIds(order, plan);
    if (hasMixedManualBars(order, plan, catalog))
        return u"В выбранных позициях вручную изменены раскладки с разными профилями шпроса. Примените такие позиции "
               "отдельно, чтобы сохранить профиль каждой."_s;
    if (std::ranges::any_of(itemIds, [&](const QString& id) { return isStoredAndUnchanged(order, plan, id); }))
        return u"Снимите чекбоксы с неизменённых сохранённых позиций либо явно выберите для них шаблон или другую "
               "раскладку."_s;
    if (answer && answer->appliedCount.value_or(0) == 0)
        return u"Ни один выбранный стеклопакет не подходит для этой раскладки. Измените параметры или используйте "
               "отдельную кнопку удаления."_s;
    if (answer && answer->unusedLineCount > 0)
        return u"Удалите или сдвиньте общие линии, которые не пересекают ни один выбранный стеклопакет."_s;
    return {};
}

// One layout has one profile. Where the windows have several, nobody has chosen the one that they all get.
static QString otherProfileText(const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog)
{
    QStringList itemIds = selectedLayoutItemIds(order, plan);
    itemIds.removeIf([&](const QString& id) {
        const QString stored = storedBarId(order, id);
        return stored.isEmpty() || stored == plan.barId;
    });
    const BarProfile* bar = barProfileById(catalog, plan.barId);
    return plan.isBarChosen || itemIds.isEmpty() || !bar
        ? QString()
        : u"\n\nПрофиль шпроса будет заменён на %1 в: "_s.arg(barChoiceText(*bar)) + targetTitles(order, itemIds)
            + u'.';
}

QString applyQuestionText(
    const OrderBars& order, const LayoutPlan& plan, const QList<BarProfile>& catalog, const LayoutResult& answer)
{
    QString text;
    const auto proposal = std::ranges::find(answer.proposals, answer.selectedProposalId, &LayoutProposal::id);
    const QString title = proposal != answer.proposals.end() ? proposal->title.trimmed()
        : answer.proposals.isEmpty()                         ? QString()
                                                             : answer.proposals.first().title.trimmed();
    if (!title.isEmpty())
        text = u"Выбранный вариант: "_s + title + (hasTickedManualAxes(plan) ? u" с ручной правкой"_s : QString())
            + u".\n"_s;
    qsizetype excluded = 0;
    for (const ItemResult& item : answer.items)
        excluded += std::ranges::count(item.panes, true, &PaneResult::isExcluded);
    text += u"Шпрос будет применён к: "_s + targetTitles(order, selectedLayoutItemIds(order, plan)) + u".\n\n"_s;
    text += u"Стеклопакетов применится: %1; "_s.arg(answer.appliedCount.value_or(0));
    text += u"останется без шпроса: %1 (прежняя раскладка на них удалится). "_s.arg(answer.skippedCount.value_or(0));
    if (excluded > 0)
        text += u"Не выбрано: %1; прежняя раскладка на них также будет удалена. "_s.arg(excluded);
    text +=
        u"Предыдущая раскладка выбранных позиций будет заменена целиком."_s + otherProfileText(order, plan, catalog);
    const QString others = barsOfOthersText(order, plan);
    return others.isEmpty() ? text : text + u"\n\n"_s + others;
}

QString barsOfOthersText(const OrderBars& order, const LayoutPlan& plan)
{
    QStringList names;
    for (const GlazingBarLayoutTarget& target : order.targets)
        if (const TargetEdit edit = plan.edits.value(target.key);
            edit.barsOfOthers && plan.targetKeys.contains(target.key))
            names << u"%1 (сейчас там %2)"_s.arg(targetTitles(order, itemIdsOf(target)),
                *edit.barsOfOthers == 0 ? u"нет шпросов"_s
                                        : russianCountPhrase(*edit.barsOfOthers, u"шпрос", u"шпроса", u"шпросов"));
    return names.isEmpty() ? QString()
                           : u"Раскладка уже изменена в другом окне или другим сотрудником: "_s + names.join(u", "_s)
            + u". Ваша ручная правка заменит её."_s;
}

ProfileChange profileChangeFor(const OrderBars& order, const LayoutPlan& plan)
{
    const QStringList itemIds = selectedItemIdsForBars(order, plan);
    const auto stored =
        std::ranges::count_if(itemIds, [&](const QString& id) { return isStoredAndUnchanged(order, plan, id); });
    if (stored == 0)
        return ProfileChange::ofNewLayouts;
    return stored == itemIds.size() ? ProfileChange::ofStoredLayouts : ProfileChange::impossible;
}

QString targetTitles(const OrderBars& order, const QStringList& itemIds)
{
    static const QRegularExpression besideNumber(u" (?=\\d)|(?<=\\d) (?=\\p{L})"_s); // where no line may end
    QStringList titles;
    for (const GlazingBarLayoutTarget& target : order.targets)
        if (std::ranges::any_of(itemIdsOf(target), [&](const QString& id) { return itemIds.contains(id); }))
            titles << QString(target.label).replace(besideNumber, QString(QChar::Nbsp));
    QString text = titles.join(u", "_s);
    if (text.endsWith(u'.')) // "2 мод.": the sentence that they end has its own
        text.chop(1);
    return text;
}
