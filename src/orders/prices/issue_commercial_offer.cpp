#include "orders/prices/issue_commercial_offer.h"

#include "core/text.h"
#include "documents/blocked_positions.h"
#include "documents/issue_offer_once.h"
#include "documents/offer_questions.h"
#include "documents/print_dialog/kept_offer.h"
#include "documents/print_dialog/print_requests.h"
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

// The print dialog would print this offer with the text and the choice of positions of an earlier one.
Task<> keepIssued(OrderPageState& state, QString footer)
{
    const QJsonObject saved = objectOf(state.order(), u"financial_print_options");
    PrintRequest kept = keptOffer(saved, {}); // of the whole order
    const bool isOfWhole = textOf(objectOf(saved, u"commercial_proposal"), u"scope") != "selected_items"_L1;
    if (isOfWhole && kept.options.footerText.trimmed() == footer.trimmed())
        co_return;
    kept.options.footerText = footer;
    try {
        co_await putFinancialPrintOptions(
            state.api(), state.orderId(), printRequestBody(kept, state.orderId()), state.orderRevision());
    } catch (const std::exception&) {
        // The offer is issued all the same.
    }
}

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
    co_await keepIssued(state, footer);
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
