#include "orders/prices/change_order_pricing.h"

#include "core/text.h"
#include "pricing/order_pricing_dialog.h"

using namespace Qt::StringLiterals;

static QString savedTermsMessage(const QJsonObject& answer)
{
    const bool keepsOffer = isTrue(answer, u"has_active_commercial_offer");
    const std::optional<double> price = parseNumericText(objectOf(answer, u"preview").value("total_price"_L1));
    QString text = u"Условия сохранены"_s;
    if (price)
        text += (keepsOffer ? u". Новая цена: "_s : u". Заказ пересчитан: "_s) + formatMoney(*price);
    return keepsOffer ? text + u", активное КП не изменено"_s : text;
}

Task<> changeOrderPricing(OrderPageState& state, QWidget& page)
{
    const OrderPageState::OrderOperation hold = state.takeQuantitySaveHold();
    if (!hold || !co_await state.flushPendingQuantities())
        co_return;
    const auto answer = co_await openDialog(page, new OrderPricingDialog(state.api(), state.orderId()));
    if (!answer) {
        if (state.isOutdated()) // a colleague has changed the terms that the dialog was open for
            co_await state.reloadOrderDetail({.keepRecalcResults = true});
        co_return;
    }
    if (answer->isEmpty())
        co_await state.api().finishWrites(); // the order is read after the save that may still be under way
    const OrderDetailLoadOutcome outcome = co_await state.reloadOrderDetail({.keepRecalcResults = !answer->isEmpty()});
    if (answer->isEmpty() || outcome == OrderDetailLoadOutcome::unavailable)
        co_return;
    // With the terms of before, new prices would get the tax of before; and what a colleague has saved since has
    // others.
    if (outcome != OrderDetailLoadOutcome::failed && readRevision(state.order()) <= readRevision(*answer))
        state.showRecalculated(objectOf(*answer, u"preview"), hasActiveOffer(state.order()));
    state.notices().tell(savedTermsMessage(*answer), TopToastType::success);
}
