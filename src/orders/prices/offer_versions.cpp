#include "orders/prices/offer_versions.h"

#include "documents/files/document_files.h"
#include "documents/offer_versions/offer_versions_dialog.h"
#include "order_data/commercial_state.h"

using namespace Qt::StringLiterals;

Task<> openCommercialOfferPreview(OrderPageState& state, QWidget& page)
{
    if (state.offerDocumentBusy())
        co_return;
    if (!orderHasIssuedOffer(state.order())) {
        state.notices().tell(u"Сначала нужно выдать КП"_s, TopToastType::warning);
        co_return;
    }
    const auto open = [&state](const QString& offerId) { return openCommercialOfferPdf(state, offerId); };
    co_await openDialog(page,
        new CommercialOfferVersionsDialog(state.api(), state.orderId(), offerStateOf(state.order()).offerId, open));
}

Task<> openCommercialOfferPdf(OrderPageState& state, QString offerId)
{
    const OrderPageState::OrderOperation opening = state.beginOfferDocument();
    if (!opening)
        co_return;
    std::optional<ApiException> refusal;
    QString reason;
    try {
        if (!co_await openPdfTemporarily(co_await fetchCommercialOfferPdf(state.api(), state.orderId(), offerId)))
            state.notices().tell(u"Не удалось открыть файл"_s, TopToastType::error);
        co_return;
    } catch (const ApiException& failure) {
        refusal = failure;
        reason = failure.message;
    } catch (const std::exception& failure) {
        reason = failureText(failure);
    }
    if (!refusal || !co_await state.handleOrderApiError(*refusal))
        state.notices().tell(u"Не удалось открыть КП: "_s + reason, TopToastType::error);
}
