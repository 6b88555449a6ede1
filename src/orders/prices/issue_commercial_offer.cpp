#include "orders/prices/issue_commercial_offer.h"

#include "core/text.h"
#include "documents/blocked_positions.h"
#include "documents/issue_offer_once.h"
#include "documents/offer_questions.h"
#include "documents/print_dialog/kept_offer.h"
#include "documents/print_dialog/print_requests.h"
#include "order_data/commercial_state.h"

using namespace Qt::StringLiterals;

static bool keepsPartOfOrder(const QJsonObject& savedOptions)
{
    return textOf(objectOf(savedOptions, u"commercial_proposal"), u"scope") == "selected_items"_L1;
}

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

struct Issued {
    QJsonObject answer;
    bool isKept = true; // for printing
};

// The print dialog prints what the order keeps. Of that the text and the choice of positions follow the new offer, also
// when the page has closed meanwhile; the parts and the discount that the member has chosen there stay.
Task<Issued> issueAndKeep(ApiClient& api, OfferIssuing earlier, OfferToIssue offer, QJsonObject savedOptions)
{
    const auto underWay = api.announceWrite(offer.orderId);
    Issued issued{co_await issueOfferOnce(api, earlier, offer)};
    PrintRequest kept = keptOffer(savedOptions, {}); // of the whole order
    const QString footer = offer.issue.footerText.trimmed();
    if (!keepsPartOfOrder(savedOptions) && kept.options.footerText.trimmed() == footer)
        co_return issued;
    kept.options.footerText = footer;
    try {
        co_await putFinancialPrintOptions(api, offer.orderId, printRequestBody(kept, offer.orderId),
            api.revisions().afterOwnWrites(offer.orderId, offer.revision));
    } catch (const std::exception&) { // a colleague was faster, perhaps with other options
        issued.isKept = false;
    }
    co_return issued;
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
    const QJsonObject savedOptions = objectOf(state.order(), u"financial_print_options");
    Issued issued;
    std::exception_ptr failure;
    try {
        issued = co_await issueAndKeep(state.api(), issue->earlier,
            {.orderId = state.orderId(),
                .issue = {.termsMode = *issue->termsMode, .footerText = footer},
                .versionBefore = offerStateOf(state.order()).version,
                .revision = state.orderRevision()},
            savedOptions);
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
    if (epoch != state.operationEpoch())
        co_return true;
    QString message = issuedMessage(issued.answer);
    if (keepsPartOfOrder(savedOptions))
        message += u". В нём все позиции заказа"_s;
    if (!issued.isKept)
        message += u". Для печати остались прежние текст и состав: проверьте их в окне «Параметры печати»"_s;
    state.notices().tell(message, issued.isKept ? TopToastType::success : TopToastType::warning);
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
    if (!issue->termsMode)
        co_return;
    const PrintRequest kept = keptOffer(objectOf(state.order(), u"financial_print_options"), {});
    co_await askOfferFooterText(page, kept.options.footerText,
        [&state, &page, issue](QString footer) { return issueWith(state, page, issue, footer); });
}
