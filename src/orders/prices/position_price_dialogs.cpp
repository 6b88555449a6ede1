#include "orders/prices/position_price_dialogs.h"

#include "core/json.h"
#include "documents/price_composition/price_composition_print_dialog.h"
#include "order_data/commercial_state.h"
#include "orders/prices/recalculate_order.h"
#include "pricing/price_breakdown_dialog.h"
#include "pricing/pricing_issues.h"
#include "pricing/pricing_issues_dialog.h"

using namespace Qt::StringLiterals;

namespace {

bool hasBreakdown(const QJsonObject& result)
{
    return result.value("breakdown"_L1).isObject();
}

bool hasIssues(const QJsonObject& result)
{
    return describePricingIssuesLine(result).has_value();
}

QJsonObject itemWith(const QJsonObject& order, const QString& id)
{
    return findMapById(order.value("items"_L1), id).value_or(QJsonObject());
}

QJsonObject groupWith(const QJsonObject& order, const QString& id)
{
    return findMapById(order.value("assembly_groups"_L1), id).value_or(QJsonObject());
}

// What was last calculated for a position, with its single parts: since the order was loaded, or what came with it.
// Only where neither is there the order has to be calculated, which is a write.
QJsonObject pricingOf(const OrderPageState& state, const QString& itemId)
{
    if (state.lastRecalcResults().contains(itemId))
        return state.lastRecalcResults().value(itemId);
    const QJsonObject item = itemWith(state.order(), itemId);
    return hasBreakdown(item) ? item : QJsonObject();
}

Task<std::optional<bool>> openBreakdown(
    OrderPageState& state, QWidget& page, QString title, QJsonObject position, QJsonObject result, bool canPrint)
{
    const QJsonObject& order = state.order();
    const PriceBreakdown breakdown =
        priceBreakdownOf(position, result, taxMultiplierOf(order), pricingTermsSummaryText(order).value_or(QString()));
    co_return co_await openDialog(page, new PriceBreakdownDialog(title, breakdown, canPrint));
}

// Whoever may not change the order begins with the prices that the client has been offered.
Task<> printPriceComposition(OrderPageState& state, QWidget& page, QString itemId)
{
    if (!co_await state.flushPendingQuantities())
        co_return;
    const QJsonObject& order = state.order();
    const bool isOffered = lineStatesByItemId(order).value(itemId) != "new"_L1; // else the offer has no price for it
    const PriceCompositionPrintArgs args{.orderId = state.orderId(),
        .itemId = itemId,
        .positionLabel = shownNumberOf(itemWith(order, itemId)),
        .startingOfferId = !state.canEdit() && isOffered ? offerStateOf(order).offerId : QString()};
    co_await openDialog(page, new PriceCompositionPrintDialog(state.api(), args));
}

} // namespace

Task<> showItemPriceBreakdown(OrderPageState& state, QWidget& page, QString itemId)
{
    if (itemId.isEmpty())
        co_return;
    if (!hasBreakdown(pricingOf(state, itemId)))
        co_await recalculateOrder(state, CompositionQuestion{itemId, hasBreakdown});
    const QJsonObject result = pricingOf(state, itemId);
    if (!hasBreakdown(result)) {
        state.notices().tell(u"Расшифровка цены пока недоступна"_s, TopToastType::warning);
        co_return;
    }
    const QJsonObject item = itemWith(state.order(), itemId);
    const auto wantsPrint = co_await openBreakdown(state, page, priceBreakdownTitle(item), item, result, true);
    if (wantsPrint.value_or(false))
        co_await printPriceComposition(state, page, itemId);
}

Task<> showAssemblyPriceBreakdown(OrderPageState& state, QWidget& page, QString groupId, int displayNumber)
{
    if (groupId.isEmpty())
        co_return;
    if (!hasBreakdown(groupWith(state.order(), groupId)))
        co_await recalculateOrder(state, CompositionQuestion{groupId, hasBreakdown});
    const QJsonObject group = groupWith(state.order(), groupId);
    if (!hasBreakdown(group)) {
        state.notices().tell(u"Расшифровка цены сборной позиции пока недоступна"_s, TopToastType::warning);
        co_return;
    }
    const QString number = displayNumber > 0 ? u" %1"_s.arg(displayNumber) : QString();
    co_await openBreakdown(state, page, u"Состав цены сборной позиции"_s + number, group, group, false);
}

Task<> showItemErrorDetail(OrderPageState& state, QWidget& page, QString itemId)
{
    if (itemId.isEmpty())
        co_return;
    if (!hasIssues(pricingOf(state, itemId)))
        co_await recalculateOrder(state, CompositionQuestion{itemId, hasIssues});
    QJsonObject result = pricingOf(state, itemId);
    if (!hasIssues(result))
        result = itemWith(state.order(), itemId); // tells less, but it is there
    if (!hasIssues(result)) {
        state.notices().tell(u"Подробность ошибки пока недоступна"_s, TopToastType::warning);
        co_return;
    }
    co_await openDialog(page, new PricingIssuesDialog(positionPriceIssuesOf(itemWith(state.order(), itemId), result)));
}
