#pragma once

#include "order_data/order_record.h"

#include <QDateTime>

// The commercial offer that the client has, and how far the order has moved away from it.
struct OfferState {
    QString offerId; // empty: no offer
    QString version;
    QString status; // "not_issued", "issued", "accepted", "locked", "expired"
    std::optional<QDateTime> issuedAt;
    std::optional<QDateTime> validUntil;
    bool isLocked = false; // the price cannot be changed any more
    QString lockReason;

    bool isExpired() const { return status == QLatin1StringView("expired"); }
};
OfferState offerStateOf(const QJsonObject& order);
QString formatOfferDate(const std::optional<QDateTime>& time); // "—" when it is unknown

bool isIssuedOfferState(const QJsonObject& commercialState);
bool orderHasIssuedOffer(const QJsonObject& order);
bool hasIssuedOfferWithLines(const QJsonObject& commercialState); // there is something to print
bool hasChangedSinceOffer(const QJsonObject& order); // a position is new, changed or removed
