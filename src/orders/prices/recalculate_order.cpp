#include "orders/prices/recalculate_order.h"

#include "core/text.h"
#include "order_data/lost_write.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

namespace {

QString recalcPreviewReasonText(const QJsonValue& reason)
{
    if (!reason.isArray())
        return reason.toString().trimmed();
    QStringList reasons = textsOf(reason.toArray());
    reasons.removeDuplicates();
    return reasons.join(u"; "_s);
}

QString recalcPreviewMessage(const QJsonObject& answer)
{
    const QJsonObject difference = objectOf(answer, u"diff");
    QString text = u"Текущая стоимость: "_s + formatMoney(numberOf(answer, u"total_price"));
    if (const double delta = numberOf(difference, u"delta"); delta != 0)
        text += (delta > 0 ? u" (+"_s : u" ("_s) + formatMoney(delta) + u" к КП)"_s;
    if (const QString reason = recalcPreviewReasonText(difference.value("reason_display"_L1)); !reason.isEmpty())
        text += u". Причина: "_s + reason;
    return text;
}

QString messageOfRecalculation(const QJsonObject& answer, const RecalcCompleteness& found, bool isPreview)
{
    if (found.hasNoResults)
        return u"Расчёт не завершён: сервер не вернул результаты"_s;
    if (found.isStale)
        return u"Расчёт требует проверки: сервер вернул неактуальный путь расчёта"_s;
    if (isPreview)
        return recalcPreviewMessage(answer);
    if (found.missing > 0)
        return u"Расчёт не завершён: есть отсутствующие цены"_s;
    return found.partial > 0 ? u"Стоимость заказа пересчитана частично"_s : u"Стоимость заказа пересчитана"_s;
}

// What a recalculation leaves as it was.
QJsonArray contentOf(const QJsonObject& order, const std::function<int(const QJsonObject&)>& quantityOf)
{
    QJsonArray content;
    for (const auto& key : {"status"_L1, "substatus_id"_L1, "installation_required"_L1, "responsible_manager"_L1,
             "production_id"_L1, "address"_L1, "notes"_L1, "client"_L1, "pricing_terms"_L1})
        content.append(order.value(key));
    for (const QJsonObject& item : orderItemsOf(order)) {
        for (const auto& key : {"id"_L1, "position_display_label"_L1, "notes"_L1, "configuration"_L1})
            content.append(item.value(key));
        content.append(quantityOf(item));
    }
    return content;
}

// The prices that the order has now. When the answer gets lost, a preview tells them.
Task<QJsonObject> recalculate(OrderPageState& state)
{
    ApiClient& api = state.api();
    const QString id = state.orderId();
    const QJsonArray before =
        contentOf(state.order(), [&](const QJsonObject& item) { return state.shownQuantityOf(item); });
    const QJsonObject answer = co_await writeOnce(state, api, id, readRevision(state.order()),
        {.send = [&api, id](std::optional<int> revision) { return postRecalculate(api, id, revision); },
            .isThere =
                [before, shown = state.orderRevision()](const QJsonObject& order) {
                    const auto stored = [](const QJsonObject& item) { return quantityOf(item).value_or(1); };
                    return readRevision(order) > shown && contentOf(order, stored) == before;
                }});
    if (orderStatusOf(answer).isEmpty())
        co_return answer;
    QJsonObject prices = co_await postRecalculatePreview(api, id);
    prices.insert("revision"_L1, answer.value("revision"_L1));
    co_return prices;
}

struct Calculation {
    QJsonObject answer;
    bool isPreview = false;
    std::optional<int> revision; // of the order that was calculated
};

Task<Calculation> calculate(OrderPageState& state)
{
    // Whoever may only read gets an answer, too: a preview writes nothing.
    const bool isPreview = hasActiveOffer(state.order()) || !state.canEdit();
    const std::optional<int> shown = state.orderRevision();
    const QJsonObject answer =
        isPreview ? co_await postRecalculatePreview(state.api(), state.orderId()) : co_await recalculate(state);
    const std::optional<int> revision = readRevision(answer);
    co_return {answer, isPreview, revision ? revision : shown};
}

bool isAnswered(const CompositionQuestion& question, const QJsonObject& answer)
{
    for (const auto& [list, key] : {std::pair{u"items", u"item_id"}, {u"assembly_groups", u"assembly_group_id"}})
        for (const QJsonObject& result : objectsOf(listOf(answer, list)))
            if (textOf(result, key) == question.positionId)
                return question.isAnsweredBy(result);
    return false;
}

// The prices of the order that the page shows. A colleague may save between the calculation and the look at the order:
// the sum of one must never stand under the positions of the other. Nothing: what came is worth nothing to anybody, or
// the member has been told why he sees none.
Task<std::optional<Calculation>> calculateAsShown(
    OrderPageState& state, int epoch, std::optional<CompositionQuestion> question)
{
    constexpr int mostAttempts = 3;
    for (int attempt = 0; attempt < mostAttempts; ++attempt) {
        const Calculation calculation = co_await calculate(state);
        if (epoch != state.operationEpoch())
            co_return std::nullopt;
        if (question && calculation.isPreview && !isAnswered(*question, calculation.answer))
            co_return std::nullopt;
        const OrderDetailLoadOutcome outcome = co_await state.reloadOrderDetail({.keepRecalcResults = true});
        if (outcome == OrderDetailLoadOutcome::unavailable || epoch != state.operationEpoch())
            co_return std::nullopt;
        const bool isOfShownOrder = state.orderRevision() == calculation.revision;
        if (outcome == OrderDetailLoadOutcome::failed && !(isOfShownOrder && readRevision(calculation.answer)))
            co_return std::nullopt; // the page says that it shows an old order, and offers to read it again
        if (isOfShownOrder)
            co_return calculation;
    }
    if (!question)
        state.notices().tell(
            u"Заказ изменили, пока он рассчитывался. Нажмите «Рассчитать» ещё раз."_s, TopToastType::warning);
    co_return std::nullopt;
}

} // namespace

Task<> recalculateOrder(OrderPageState& state, std::optional<CompositionQuestion> question)
{
    OrderPageState::OrderOperation hold = state.takeQuantitySaveHold();
    const int epoch = state.operationEpoch(); // a position that the editor saves meanwhile makes the answer worthless
    if (!hold || !co_await state.flushPendingQuantities())
        co_return;
    const BusyGuard calculating = state.markCalculating();
    std::optional<Calculation> calculation;
    std::exception_ptr failure;
    try {
        calculation = co_await calculateAsShown(state, epoch, question);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (failure && epoch == state.operationEpoch()) {
        hold.reset();
        co_await state.tellFailure(failure,
            {.prefix = u"Ошибка пересчёта: "_s,
                .withoutReason = u"Ошибка пересчёта стоимости"_s,
                .isSilent = question.has_value()});
    }
    if (!calculation)
        co_return;
    const auto& [answer, isPreview, revision] = *calculation;
    state.showRecalculated(answer, isPreview);
    if (question)
        co_return;
    const RecalcCompleteness found = completenessOf(recalcItemsOf(answer));
    state.notices().tell(messageOfRecalculation(answer, found, isPreview),
        found.isComplete() ? TopToastType::success : TopToastType::warning);
}
