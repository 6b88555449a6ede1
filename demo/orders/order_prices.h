#pragma once

#include "demo/orders/orders.h"

// What the client pays. A position costs what goes into it, part by part, and each part gets the markup that the terms
// of the order have for its price group. The parts are whole roubles and stay with the position as "price_parts" until
// it is priced anew, so that everything that shows its price shows the same one.

// [{"group_key": "profiles", "base": cost, "markup_percent", "markup_amount"}]; empty: a purchase price is missing.
QJsonArray pricePartsOf(const QJsonObject& position);
double costOfPart(const QJsonObject& position, const QString& priceGroup);
double costOfConnector(const QJsonObject& connection); // in an assembled position
inline const QString materialsGroup = QStringLiteral("default"); // fixings and the like
QJsonObject breakdownOf(const QJsonObject& position); // the parts in single lines

// By the lists of the suppliers; `level` is how high their prices stand, 1 for today's.
void priceItem(QJsonObject& item, const QJsonObject& terms, double level = 1);
void leaveWithoutPrice(QJsonObject& position);
void changeQuantity(QJsonObject& position, int quantity); // at the same price
void priceAssemblies(DemoOrder& order); // they cost what their modules and connectors cost
const QJsonObject& newestTermsOf(const DemoOrder& order);
void priceAnew(DemoOrder& order); // by the newest terms; positions without a purchase price stay without one

struct DemoTotals {
    int positions = 0;
    double cost = 0;
    double subtotal = 0; // after the discounts, before the tax
    double taxPercent = 0;
    double discount = 0; // all of it, with its tax, as the client would have paid it
    double customerDiscount = 0; // what the last offer has granted of it

    double withTax(double amount) const { return amount + amount * taxPercent / 100; }
    double price() const { return withTax(subtotal); }
};
DemoTotals totalsOf(const DemoOrder& order);

// The terms of an order as `GET /pricing-terms` tells them.
inline const QString retailProfileId = QStringLiteral("f4000000-0000-0000-0000-000000000001");
// {"default_markup_percent", "category_rules"}: the same on everything. `source` says whose base markup that is.
QJsonObject evenMarkups(double percent, const QString& source = QStringLiteral("profile.default_markup_percent"));
QJsonObject usualPricingTerms(); // 56.25 % on everything, no tax
std::optional<QJsonObject> taxTermsOf(const QString& mode); // {"mode", "label", "rate_percent"}; of the present modes
QJsonObject pricesOf(DemoService& service, const DemoMember& reader, DemoOrder& order); // what a calculation answers
