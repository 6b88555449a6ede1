#include "documents/print_dialog/offer_operations.h"

#include "core/answer.h"
#include "documents/print_dialog/print_requests.h"
#include "order_data/lost_write.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "ui/dialogs/notices.h"

using namespace Qt::StringLiterals;

OfferOperations::OfferOperations(ApiClient& api, Notices& notices, EditedDocument& document)
    : api_(api), notices_(notices), document_(document)
{
    saveTimer_.setSingleShot(true);
    connect(&document, &EditedDocument::edited, this, [this] { saveTimer_.start(saveDelay); });
    connect(&saveTimer_, &QTimer::timeout, this, [this] { startSave(); });
}

std::optional<int> OfferOperations::revision() const
{
    return api_.revisions().afterOwnWrites(document_.args().orderId, document_.args().revision);
}

// The options that the order keeps.

Task<bool> OfferOperations::startSave()
{
    if (!saving_ || saving_->isReady())
        saving_ = save();
    return *saving_;
}

// Nobody is told when it fails: the next edit, and closing, try again, and whatever is printed carries its own options.
Task<bool> OfferOperations::save()
{
    bool wasOld = false;
    while (document_.isKeptWithOrder() && document_.hasUnkeptEdits() && colleaguesText_.isEmpty()) {
        const int edits = document_.edits();
        const PrintRequest offer = document_.request();
        bool isOld = false;
        attempts_ << offer;
        try {
            co_await keepWithOrder();
        } catch (const std::exception& failure) {
            if (!isOrderRevisionConflict(failure) || std::exchange(wasOld, true))
                co_return false;
            isOld = true;
        }
        if (isOld) {
            const QString offerBefore = document_.args().offerVersion;
            const int revisionBefore = revision().value_or(0);
            if (!co_await readOrderAgain())
                co_return false;
            // Nobody else is blamed for the offer whose answer was lost.
            const bool hasOwnOfferOnly = issuing_->find && document_.args().offerVersion != offerBefore
                && document_.args().revision == revisionBefore + 1;
            hasUnseenOrder_ |= !hasOwnOfferOnly;
            continue;
        }
        hasChangedOrder_ = true;
        document_.noteKept(offer, edits);
        attempts_.clear();
    }
    co_return true;
}

Task<QJsonObject> OfferOperations::keepWithOrder()
{
    const QString orderId = document_.args().orderId;
    const QJsonObject body = printRequestBody(document_.offerToKeep(), orderId);
    const auto send = [=, &api = api_](std::optional<int> revision) {
        return putFinancialPrintOptions(api, orderId, body, revision);
    };
    // What was there before tells nothing: the order may have moved on by a colleague's change, which nobody has seen.
    const bool isNew = printRequestBody(document_.kept(), orderId) != body;
    const auto isThere = [=](const QJsonObject& order) {
        const QJsonObject options = objectOf(order, u"financial_print_options");
        return isNew && printRequestBody(keptOffer(options, itemIdsOf(orderItemsOf(order))), orderId) == body;
    };
    // Goes on to its end although the dialog has gone.
    return writeOnce(api_, api_, orderId, document_.args().revision, {.send = send, .isThere = isThere});
}

Task<> OfferOperations::saveNow()
{
    saveTimer_.stop();
    colleaguesText_.clear(); // he has read it and goes on
    touch();
    if (!(co_await within(savePatience, startSave())).value_or(false))
        hasChangedOrder_ = true; // perhaps it is kept
}

// Each version that is issued.

Task<> OfferOperations::issueOffer(OfferTermsMode terms)
{
    co_await saveNow();
    QString problem = u"заказ уже изменён в другом окне или другим сотрудником. Проверьте состав КП и повторите."_s;
    if (!std::exchange(hasUnseenOrder_, false)) {
        bool isOutdated = true;
        try {
            const QJsonObject answer = co_await issueOfferOnce(api_, issuing_, offerWith(terms));
            hasIssued_ = true;
            document_.noteIssued(textOf(answer, u"version"));
            co_return notices_.tell(u"КП v"_s + textOr(answer.value("version"_L1), u"—"_s) + u" выдано"_s
                    + offerTermsModeSuffix(textOf(answer, u"pricing_terms_mode")) + u'.',
                TopToastType::success);
        } catch (const std::exception& failure) {
            if (!isOrderRevisionConflict(failure)) {
                problem = failureText(failure);
                isOutdated = mayHaveArrived(failure);
            }
        }
        if (isOutdated) {
            hasIssued_ = true; // perhaps: the page looks
            co_await readOrderAgain();
        }
    }
    notices_.tell(u"Не удалось выдать КП: "_s + problem, TopToastType::error);
}

OfferToIssue OfferOperations::offerWith(OfferTermsMode terms) const
{
    const PrintRequest& offer = document_.request();
    return {.orderId = document_.args().orderId,
        .issue = {.termsMode = terms,
            .footerText = offer.options.footerText,
            .itemIds = offer.namedItemIds(),
            .hasSelectedItemsOnly = !offer.isWholeOrder(),
            .printOptions = printOptionsJson(offer.options)},
        .versionBefore = document_.args().offerVersion,
        .revision = revision()};
}

// A colleague has changed the order, or an answer was lost: the member goes on with what there is now.
Task<bool> OfferOperations::readOrderAgain()
{
    QJsonObject order;
    try {
        order = co_await fetchOrderFull(api_, document_.args().orderId);
    } catch (const std::exception&) {
        co_return false;
    }
    hasChangedOrder_ = true; // the page shows the old one, too
    colleaguesText_ = document_.takeOrder(order, attempts_).join(u'\n');
    touch();
    co_return true;
}
