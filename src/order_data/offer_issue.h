#pragma once

#include "api/api_client.h"

// Issuing a commercial offer. The server freezes the positions in it; a later offer is a new version.

enum class OfferTermsMode {
    orderTerms, // calculated by the order's present terms
    previousOfferTerms // by those of the offer before
};
QString codeOf(OfferTermsMode mode);
QString pricingTermsSourceLabel(const QString& modeCode); // "текущие условия"; empty for an unknown code
QString offerTermsModeSuffix(const QString& modeCode); // " (текущие условия)", or empty

struct OfferIssue {
    OfferTermsMode termsMode = OfferTermsMode::orderTerms;
    QString footerText = {}; // closes the document
    QStringList itemIds = {};
    bool hasSelectedItemsOnly = false; // then there must be some
    std::optional<QJsonObject> printOptions = {};
};
QJsonObject buildIssueOfferBody(const OfferIssue& issue); // throws std::invalid_argument when a selection is empty

// The answer holds `version`, `valid_until` and `pricing_terms_mode`.
Task<QJsonObject> postIssueCommercialOffer(
    ApiClient& api, QString orderId, OfferIssue issue, std::optional<int> revision);
