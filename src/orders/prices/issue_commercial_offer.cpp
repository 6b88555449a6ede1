#include "orders/prices/issue_commercial_offer.h"

#include "core/text.h"
#include "documents/blocked_positions.h"
#include "documents/issue_offer_once.h"
#include "documents/offer_questions.h"
#include "order_data/commercial_state.h"

using namespace Qt::StringLiterals;

static QString issuedMessage(const QJsonObject& answer)
{
    return u"КП v"_s + textOr(answer.value("version"_L1), u"—"_s) + u" выдано"_s
        + offerTermsModeSuffix(textOf(answer, u"pricing_terms_mode")) + u", действительно до "_s
        + formatOfferDate(tryParseDateTime(textOf(answer, u"valid_until")));
}

namespace {

// What is being issued, over all attempts.
struct Issue {
    OrderPageState::OrderOperation hold; // of the whole order; none between two attempts
    bool hadActiveOffer = false;
    std::optional<OfferTermsMode> termsMode = {};
    OfferIssuing earlier = newOfferIssuing();
};

// True: the question about the text may go.
Task<bool> issueWith(OrderPageState& state, QWidget& page, std::shared_ptr<Issue> issue, QString footer)
{
    if (!issue->hold)
        issue->hold = state.takeQuantitySaveHold();
    const int epoch = state.operationEpoch();
    if (!issue->hold || !co_await state.flushPendingQuantities()) {
        issue->hold.reset();
        co_return false;
    }
    // A colleague has issued one since, unless it is the one whose answer was lost.
    const bool hasOffer = hasActiveOffer(state.order());
    if (!issue->earlier->find && (std::exchange(issue->hadActiveOffer, hasOffer) != hasOffer || !issue->termsMode))
        issue->termsMode = co_await chooseOfferTermsMode(page, hasOffer);
    if (!issue->termsMode)
        co_return false;
    QJsonObject answer;
    std::exception_ptr failure;
    try {
        answer = co_await issueOfferOnce(state.api(), issue->earlier,
            {.orderId = state.orderId(),
                .issue = {.termsMode = *issue->termsMode, .footerText = footer},
                .versionBefore = offerStateOf(state.order()).version,
                .revision = state.orderRevision()});
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (epoch != state.operationEpoch())
        co_return true; // issued all the same, but the page has moved on
    if (failure) {
        issue->hold.reset();
        co_await state.tellFailure(failure, {.prefix = u"Не удалось выдать КП: "_s});
        co_return false;
    }
    co_await state.reloadOrderDetail({.keepRecalcResults = true});
    if (epoch == state.operationEpoch())
        state.notices().tell(issuedMessage(answer), TopToastType::success);
    co_return true;
}

} // namespace

Task<> issueCommercialOffer(OrderPageState& state, QWidget& page)
{
    auto issue = std::make_shared<Issue>(state.takeQuantitySaveHold(), hasActiveOffer(state.order()));
    if (!issue->hold)
        co_return;
    if (!co_await confirmBlockedPositions(page, orderItemsOf(state.order()), u"Всё равно выдать"_s))
        co_return;
    issue->termsMode = co_await chooseOfferTermsMode(page, issue->hadActiveOffer);
    if (issue->termsMode)
        co_await askOfferFooterText(
            page, [&state, &page, issue](QString footer) { return issueWith(state, page, issue, footer); });
}
