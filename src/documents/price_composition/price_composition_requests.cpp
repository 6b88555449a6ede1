#include "documents/price_composition/price_composition_requests.h"

#include "documents/pdf_requests.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

static QString pathFor(const QString& orderId, const QString& itemId, const QString& operation)
{
    return orderPath(orderId, u"/items/"_s + encodeUriComponent(itemId) + u"/price-composition/"_s + operation);
}

PriceSourceOption PriceSourceOption::fromJson(const QJsonObject& json)
{
    const bool isOffer = textOf(json, u"kind") == "commercial_offer"_L1;
    return {.offerId = isOffer ? trimmedTextOf(json, u"offer_id") : QString(),
        .label = textOr(json.value("label"_L1), u"Источник"_s),
        .isEnabled = boolOf(json, u"enabled", true)};
}

ComponentGroup ComponentGroup::fromJson(const QJsonObject& json)
{
    return {.key = trimmedTextOf(json, u"key"),
        .label = textOr(json.value("label"_L1), u"Группа"_s),
        .lineCount = integerOf(json, u"line_count"),
        .hasMissingPrice = isTrue(json, u"has_missing_price")};
}

PriceCompositionDialogState PriceCompositionDialogState::fromJson(const QJsonObject& json)
{
    return {.options = objectOf(json, u"options"),
        .sourceOptions = recordsOf<PriceSourceOption>(listOf(json, u"source_options")),
        .availableGroups = recordsOf<ComponentGroup>(listOf(json, u"available_groups")),
        .mandatoryWarnings = textsOf(listOf(json, u"mandatory_warning_messages")),
        .sourceLabel = trimmedTextOf(json, u"source_label"),
        .canExportPdf = boolOf(json, u"can_export_pdf", true)};
}

QStringList PriceCompositionDialogState::groupKeys() const
{
    QStringList keys;
    for (const ComponentGroup& group : availableGroups)
        if (!group.key.isEmpty())
            keys << group.key;
    return keys;
}

Task<PriceCompositionDialogState> fetchPriceCompositionDialogState(
    ApiClient& api, QString orderId, QString itemId, QJsonObject body)
{
    co_return PriceCompositionDialogState::fromJson(
        co_await api.calculate(pathFor(orderId, itemId, u"print-dialog-state"_s), body));
}

Task<DownloadedFile> exportPriceCompositionPdf(ApiClient& api, QString orderId, QString itemId, QJsonObject body)
{
    return fetchPdf(api, pathFor(orderId, itemId, u"export-pdf"_s), body, u"position-price-composition.pdf"_s);
}
