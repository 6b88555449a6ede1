#pragma once

#include "api/api_client.h"

#include <QDateTime>

// One issue of an order's commercial offer. The server keeps them all.
struct OfferVersion {
    QString id; // empty: it cannot be opened
    QString version;
    std::optional<bool> isCurrent; // nothing: the server does not tell
    std::optional<qint64> lineCount; // positions
    QString status; // "issued", "superseded" …
    std::optional<double> totalAmount;
    bool hasSelectedItemsOnly = false;
    QString termsMode;
    std::optional<QDateTime> issuedAt;
    std::optional<QDateTime> validUntil;

    static OfferVersion fromJson(const QJsonObject& json);
    bool canBeOpened() const { return !id.isEmpty() && lineCount.value_or(1) > 0; }
};

QString offerStatusLabel(const QString& status);
QString formatOfferAmount(std::optional<double> roubles);
QString offerLineCountLabel(std::optional<qint64> count);
QString describeOfferVersion(const OfferVersion& version); // what it costs and contains, and below that its dates

Task<QList<OfferVersion>> fetchCommercialOffers(ApiClient& api, QString orderId);
Task<DownloadedFile> fetchCommercialOfferPdf(ApiClient& api, QString orderId, QString offerId);
