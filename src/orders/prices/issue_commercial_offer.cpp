#include "orders/prices/issue_commercial_offer.h"

#include "core/text.h"
#include "documents/offer_questions.h"
#include "order_data/commercial_state.h"
#include "orders/positions/blocked_positions.h"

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
    bool isUnanswered = false; // an attempt may have been successful
    QString offerBefore = {}; // and has replaced this one then
};

bool hasArrived(const OrderPageState& state, const Issue& issue)
{
    const QString offer = offerStateOf(state.order()).offerId;
    return issue.isUnanswered && !offer.isEmpty() && offer != issue.offerBefore;
}

Task<QJsonObject> issueOnce(OrderPageState& state, std::shared_ptr<Issue> issue, QString footer)
{
    if (!issue->isUnanswered)
        issue->offerBefore = offerStateOf(state.order()).offerId;
    std::exception_ptr failure;
    try {
        co_return co_await postIssueCommercialOffer(state.api(), state.orderId(),
            {.termsMode = *issue->termsMode, .footerText = footer}, state.orderRevision());
    } catch (const std::exception& refusal) {
        failure = std::current_exception();
        issue->isUnanswered |= mayHaveArrived(refusal);
    }
    if (issue->isUnanswered)
        co_await state.reloadOrderDetail({.keepRecalcResults = true});
    if (!hasArrived(state, *issue))
        std::rethrow_exception(failure);
    co_return commercialStateOf(state.order());
}

// True: the question about the text may go.
Task<bool> issueWith(OrderPageState& state, QWidget& page, std::shared_ptr<Issue> issue, QString footer)
{
    if (!issue->hold)
        issue->hold = state.takeQuantitySaveHold();
    const int epoch = state.operationEpoch();
    if (issue->hold && issue->isUnanswered)
        co_await state.reloadOrderDetail({.keepRecalcResults = true});
    if (!issue->hold || !co_await state.flushPendingQuantities()) {
        issue->hold.reset();
        co_return false;
    }
    if (hasArrived(state, *issue)) {
        state.notices().tell(issuedMessage(commercialStateOf(state.order())), TopToastType::success);
        co_return true;
    }
    const bool hasOffer = hasActiveOffer(state.order());
    if (std::exchange(issue->hadActiveOffer, hasOffer) != hasOffer || !issue->termsMode)
        issue->termsMode = co_await chooseOfferTermsMode(page, hasOffer); // a colleague has issued one since
    if (!issue->termsMode)
        co_return false;
    QJsonObject answer;
    std::exception_ptr failure;
    try {
        answer = co_await issueOnce(state, issue, footer);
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
    if (!co_await confirmBlockedPositions(page, state.order(), u"Всё равно выдать"_s))
        co_return;
    issue->termsMode = co_await chooseOfferTermsMode(page, issue->hadActiveOffer);
    if (issue->termsMode)
        co_await askOfferFooterText(
            page, [&state, &page, issue](QString footer) { return issueWith(state, page, issue, footer); });
}
