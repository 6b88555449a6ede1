#include "documents/offer_versions/offer_version.h"

#include "core/strict_json.h"
#include "core/text.h"
#include "documents/pdf_requests.h"
#include "order_data/commercial_state.h"
#include "order_data/offer_issue.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

OfferVersion OfferVersion::fromJson(const QJsonObject& json)
{
    const QJsonValue isCurrent = json.value("is_current"_L1);
    return {
        .id = trimmedTextOf(json, u"offer_id"),
        .version = textOr(json.value("version"_L1), u"—"_s),
        .isCurrent = isCurrent.isBool() ? std::optional(isCurrent.toBool()) : std::nullopt,
        .lineCount = parseLooseInt(firstOf(json, {"line_count"_L1, "lineCount"_L1})),
        .status = textOf(json, u"status"),
        .totalAmount = parseNumericText(json.value("total_amount"_L1)),
        .hasSelectedItemsOnly = textOf(json, u"scope") == "selected_items"_L1,
        .termsMode = textOf(json, u"pricing_terms_mode"),
        .issuedAt = tryParseDateTime(textOf(json, u"issued_at")),
        .validUntil = tryParseDateTime(textOf(json, u"valid_until")),
    };
}

QString offerStatusLabel(const QString& status)
{
    static const QHash<QString, QString> labels{{u"issued"_s, u"выдано"_s}, {u"superseded"_s, u"предыдущая"_s},
        {u"accepted"_s, u"принято"_s}, {u"locked"_s, u"зафиксировано"_s}, {u"expired"_s, u"просрочено"_s},
        {u""_s, u"—"_s}};
    return labels.value(status, status);
}

QString formatOfferAmount(std::optional<double> roubles)
{
    return roubles ? formatMoney(*roubles) : u"—"_s;
}

QString offerLineCountLabel(std::optional<qint64> count)
{
    return count ? u"%1 поз."_s.arg(*count) : u"кол-во не указано"_s;
}

QString describeOfferVersion(const OfferVersion& version)
{
    const QString dot = u" · "_s;
    const QString terms = pricingTermsSourceLabel(version.termsMode);
    return offerStatusLabel(version.status) + dot + formatOfferAmount(version.totalAmount) + dot
        + (version.hasSelectedItemsOnly ? u"выбранные позиции"_s : u"весь заказ"_s)
        + (terms.isEmpty() ? QString() : dot + terms) + u"\nВыдано "_s + formatOfferDate(version.issuedAt) + u" · до "_s
        + formatOfferDate(version.validUntil) + dot + offerLineCountLabel(version.lineCount);
}

Task<QList<OfferVersion>> fetchCommercialOffers(ApiClient& api, QString orderId)
{
    const QJsonObject answer = co_await api.get(orderPath(orderId, u"/commercial-offers"_s));
    co_return recordsOf<OfferVersion>(strictList(answer.value("offers"_L1)));
}

Task<DownloadedFile> fetchCommercialOfferPdf(ApiClient& api, QString orderId, QString offerId)
{
    return fetchPdf(api, commercialOfferPdfUrl(orderId, offerId), {}, u"commercial-proposal.pdf"_s);
}
