#include "orders/prices/issue_commercial_offer.h"

#include "core/text.h"
#include "documents/offer_questions.h"

using namespace Qt::StringLiterals;

static QString issuedMessage(const QJsonObject& answer)
{
    const std::optional<QDateTime> validUntil = tryParseDateTime(textOf(answer, u"valid_until"));
    return u"КП v"_s + textOr(answer.value("version"_L1), u"—"_s) + u" выдано"_s
        + offerTermsModeSuffix(textOf(answer, u"pricing_terms_mode")) + u", действительно до "_s
        + (validUntil ? formatDate(*validUntil) : u"—"_s);
}

Task<> issueCommercialOffer(OrderPageState& state, QWidget& page)
{
    OrderPageState::OrderOperation hold = state.takeQuantitySaveHold();
    if (!hold)
        co_return;
    const int epoch = state.operationEpoch();
    const std::optional<OfferTermsMode> mode = co_await chooseOfferTermsMode(page, hasActiveOffer(state.order()));
    const std::optional<QString> footer = mode ? co_await askOfferFooterText(page) : std::nullopt;
    if (!footer || !co_await state.flushPendingQuantities())
        co_return;
    QJsonObject answer;
    std::exception_ptr failure;
    try {
        answer = co_await postIssueCommercialOffer(
            state.api(), state.orderId(), {.termsMode = *mode, .footerText = *footer}, state.orderRevision());
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (epoch != state.operationEpoch())
        co_return; // issued all the same, but the page has moved on
    if (failure) {
        hold.reset();
        co_await state.tellFailure(failure, {.prefix = u"Не удалось выдать КП: "_s});
        co_return;
    }
    co_await state.reloadOrderDetail({.keepRecalcResults = true});
    if (epoch == state.operationEpoch())
        state.notices().tell(issuedMessage(answer), TopToastType::success);
}
