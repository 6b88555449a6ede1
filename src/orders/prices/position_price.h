#pragma once

#include <QJsonObject>
#include <QString>

#include <optional>

// What is known about the price of a position.
struct PositionPrice {
    double unitPrice = 0;
    int quantity = 1;
    double factor = 1; // for the tax; every shown price is multiplied by it
    QJsonObject stored = {}; // the position itself: the order says what its price lacks
    std::optional<QJsonObject> recalculated = {}; // what the last recalculation said about it since
    QString changeMarker = {}; // against the commercial offer: "changed", "new"...
    QString offerVersion = {};
    double unitPriceOfOffer = 0; // where a recalculation replaced it

    bool operator==(const PositionPrice&) const = default;
};

enum class PriceTone {
    usual,
    muted,
    stale, // the position changed after its price was made
    alert
};

// How the price is shown. A text may be empty.
struct PositionPriceLook {
    bool hasPrice = false;
    QString text = {};
    PriceTone tone = PriceTone::usual;
    QString detail = {}; // below
    PriceTone detailTone = PriceTone::muted;
    bool isDetailStruckOut = false; // a price that no longer holds
    QString hint = {};
    QString issueHint = {}; // of the button that explains what is missing
    QString staleHint = {}; // of the sign for an outdated price

    bool operator==(const PositionPriceLook&) const = default;
};

PositionPriceLook lookOf(const PositionPrice& price);
QString moneyText(double unitAmount, int quantity); // "1 201 × 3 = 3 602 ₽"
