#pragma once

#include "pricing/markup_rules.h"

// How an order is priced. Two things are edited: the server's record as it came, and beside it only what the member
// changed. What is shown and sent is both together. So what nobody touched travels back exactly, also what this client
// doesn't know, and no price changes unasked. When a colleague has saved, his newer record takes its place under the
// member's changes.

struct PricingChanges {
    std::optional<QString> taxMode = {};
    std::optional<double> offerDiscount = {}; // per cent; NaN: what was typed is no number
    std::optional<bool> wholeBars = {};
    std::optional<QString> profileId = {};
    std::optional<QJsonObject> markups = {}; // of a profile: "default_markup_percent" and "category_rules"
};
QJsonObject withChanges(QJsonObject terms, const PricingChanges& changes);

struct TaxMode {
    QString code;
    QString label;
    std::optional<double> ratePercent = 0; // nothing: only the server knows it
};
// The present ones. An order of another year keeps a mode that is not among them, with the server's label and rate,
// until the member chooses.
const QList<TaxMode>& taxModes();
TaxMode taxModeOf(const QJsonObject& terms);

// Offers show a higher price and this discount; the order costs the same.
double offerDiscountOf(const QJsonObject& terms); // per cent
QString validateFakeDiscount(double percent); // what is wrong with it, or nothing

bool isWholeBarPricing(const QJsonObject& terms); // profiles are bought and paid as whole bars
QString pricingTermsProductionId(const QJsonObject& terms); // whose profiles apply; empty: none
QString markupProfileIdOf(const QJsonObject& terms); // the one applied last; empty: none
// "default_markup_percent" and "category_rules", as they are sent with the order.
QJsonObject markupTermsOfTerms(const QJsonObject& termsWithChanges);

struct PricingSummaryRow {
    QString label;
    QString amount;
    bool isTax = false; // opens the choice of the tax
};
// `preview` is what the server calculated for the saved terms. Tax, total and discount follow the changes at once; what
// a changed markup makes of the price is known after saving.
QList<PricingSummaryRow> pricingSummaryRows(const QJsonObject& termsWithChanges, const QJsonObject& preview);

QJsonObject pricingTermsRequestBody(QJsonObject termsWithChanges);

// What a colleague has changed in the record meanwhile and the member, too, but to something else: the next save
// replaces it. `sent`: what the member's own save may have brought there; `before`: there was none. All are whole
// terms.
QStringList colleaguesTerms(
    const QJsonObject& before, const QJsonObject& now, const QJsonObject& mine, const QJsonObject& sent);
