#pragma once

#include "api/api_client.h"
#include "finance/markups/default_markups.h"

Task<QJsonObject> fetchPricingRules(ApiClient& api, QString productionId, QString categoryKey);
Task<QJsonObject> fetchPricingReadiness(ApiClient& api, QString productionId);
Task<QJsonObject> putPricingRules(
    ApiClient& api, QString categoryKey, QString productionId, QJsonArray rows, double defaultMarkup);

// Asks for the readiness, which nothing here shows: so it delays nothing, and its failure is nobody's.
Task<> touchPricingReadiness(ApiClient& api, QString productionId);

// Why a markup was not even sent, in a sentence of its own.
class MarkupRefusal : public std::runtime_error {
public:
    explicit MarkupRefusal(const QString& text) : std::runtime_error(text.toStdString()) { }
};

// The server takes the rules of a category only as a whole. They are read again right before, so that the markups of a
// colleague stay as he has just set them. Where he has set the same one since the member saw it, `known`, that is told
// first.
Task<DefaultMarkups> changeDefaultMarkup(ApiClient& api, QString productionId, QString categoryKey,
    DefaultMarkupRule changed, std::optional<DefaultMarkups> known);
