#include "orders/prices/print_order_documents.h"

#include "documents/print_dialog/print_options_dialog.h"
#include "order_data/commercial_state.h"

using namespace Qt::StringLiterals;

static PrintOptionsDialogArgs argsFor(const OrderPageState& state, DocumentFamily family, bool mayPrice)
{
    PrintOptionsDialogArgs args{
        .orderId = state.orderId(), .family = family, .isReadOnly = !state.canEdit(), .mayPrice = mayPrice};
    args.take(state.order());
    args.revision = state.orderRevision();
    return args;
}

Task<> openOrderPrintDialog(OrderPageState& state, QWidget& page, DocumentFamily family, bool mayPrice)
{
    const OrderPageState::OrderOperation operation = state.beginOrderOperation();
    if (!operation || !co_await state.flushPendingQuantities())
        co_return;
    if (orderItemsOf(state.order()).isEmpty()) {
        state.notices().tell(u"Сначала добавьте хотя бы одну позицию"_s, TopToastType::warning);
        co_return;
    }
    const auto outcome =
        co_await openDialog(page, new PrintOptionsDialog(state.api(), argsFor(state, family, mayPrice)));
    if (outcome && outcome->mustReadOrder)
        co_await state.reloadOrderDetail({.keepRecalcResults = true, .keepPreview = !outcome->offerIssued});
}
