#include "order_data/offer_issue.h"

#include "core/codes.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OfferTermsMode> termsModes[] = {
    {OfferTermsMode::orderTerms, "order_terms"_L1},
    {OfferTermsMode::previousOfferTerms, "previous_offer_terms"_L1},
};
static_assert(isComplete(termsModes));

} // namespace

QString codeOf(OfferTermsMode mode)
{
    return codeOf(termsModes, mode);
}

QString pricingTermsSourceLabel(const QString& modeCode)
{
    const auto mode = memberOf(termsModes, modeCode.trimmed());
    if (!mode)
        return {};
    return *mode == OfferTermsMode::orderTerms ? u"текущие условия"_s : u"условия прошлого КП"_s;
}

QString offerTermsModeSuffix(const QString& modeCode)
{
    const QString label = pricingTermsSourceLabel(modeCode);
    return label.isEmpty() ? QString() : u" ("_s + label + u')';
}

QJsonObject buildIssueOfferBody(const OfferIssue& issue)
{
    const QStringList itemIds = textsOf(QJsonArray::fromStringList(issue.itemIds));
    if (issue.hasSelectedItemsOnly && itemIds.isEmpty())
        throw std::invalid_argument("scope=selected_items requires at least one item id");
    QJsonObject body{{u"pricing_terms_mode"_s, codeOf(issue.termsMode)}};
    if (!itemIds.isEmpty()) {
        body.insert("scope"_L1, issue.hasSelectedItemsOnly ? u"selected_items"_s : u"order"_s);
        body.insert("item_ids"_L1, QJsonArray::fromStringList(itemIds));
    }
    insertIfSet(body, u"print_options", issue.printOptions);
    insertIfSet(body, u"footer_text", issue.footerText.trimmed());
    return body;
}

Task<QJsonObject> postIssueCommercialOffer(
    ApiClient& api, QString orderId, OfferIssue issue, std::optional<int> revision)
{
    return api.write(
        "POST", orderPath(orderId, u"/commercial-offers/issue"_s), {orderId, revision}, buildIssueOfferBody(issue));
}
