/*
 * Reads and changes the pricing terms of an order, which stay JSON all the way. `withChanges` lays
 * the member's changes over the server's record, and its result feeds the readers, the summary and
 * the request body. The readers turn missing or odd entries into plain values, and changes are
 * detected by comparing those values, not the raw JSON. `colleaguesTerms` uses the same readers to
 * tell which changes of two people collide.
 */
#include "pricing/pricing_terms.h"

#include "core/json.h"
#include "core/replaced_words.h"
#include "core/whole_body.h"
#include "pricing/price_breakdown.h" // formatPercentText

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr auto wholeBarsMode = "whole_bars_per_position"_L1;

QJsonObject withMode(const QString& mode)
{
    return {{u"mode"_s, mode}};
}

QJsonObject discountTerms(double percent)
{
    // `enabled` follows from the number: 10 gives an enabled discount, 0 a disabled one, which
    // `offerDiscountOf` reads back as 0.
    return {{u"enabled"_s, percent > 0}, {u"percent"_s, percent}};
}

std::optional<double> amountIn(const QJsonObject& json, QStringView key)
{
    return parseNumericText(json.value(key));
}

QString wholeBarsText(const QJsonObject& terms)
{
    return isWholeBarPricing(terms) ? u"да"_s : u"нет"_s;
}

QJsonValue asItCame(const QJsonObject& terms, QStringView key)
{
    const QJsonValue value = terms.value(key);
    // Inserting an undefined value into a `QJsonObject` removes the key. Null keeps it there, as
    // an entry without a value.
    return value.isUndefined() ? QJsonValue() : value;
}

} // namespace

// Each part is replaced only if the change differs from what the record already means. Choosing
// the old value again thus leaves the server's object as it is, with any keys that are unknown
// here.
QJsonObject withChanges(QJsonObject terms, const PricingChanges& changes)
{
    if (changes.taxMode && *changes.taxMode != taxModeOf(terms).code)
        terms.insert("tax_terms"_L1, withMode(*changes.taxMode));
    // NaN differs from every number and so gets in, but as a disabled discount that reads back as
    // 0. The message about it can therefore come only from `validateFakeDiscount` on the change
    // itself.
    if (changes.offerDiscount && *changes.offerDiscount != offerDiscountOf(terms))
        terms.insert("fake_discount"_L1, discountTerms(*changes.offerDiscount));
    if (changes.wholeBars && *changes.wholeBars != isWholeBarPricing(terms))
        terms.insert("stock_bar_pricing"_L1, withMode(*changes.wholeBars ? wholeBarsMode : "exact_length"_L1));
    // The new object holds only the id, so `markupsText` finds no profile name in it and shows the
    // percentage alone.
    if (changes.profileId && *changes.profileId != markupProfileIdOf(terms))
        terms.insert("pricing_profile"_L1, QJsonObject{{u"id"_s, *changes.profileId}});
    if (changes.markups && *changes.markups != markupTermsOfTerms(terms)) {
        const QJsonObject rules = objectOf(*changes.markups, u"category_rules");
        const auto markup = amountIn(*changes.markups, u"default_markup_percent");
        terms.insert("default_markup_percent"_L1, asItCame(*changes.markups, u"default_markup_percent"));
        // Without a readable default markup there is no number to give to `rulesInForce`, and the
        // rules go in as they came.
        terms.insert("category_rules"_L1,
            markup ? rulesInForce(rules, *markup, u"order.pricing_terms.default_markup_percent"_s) : rules);
    }
    return terms;
}

const QList<TaxMode>& taxModes()
{
    static const QList<TaxMode> modes{{u"none"_s, u"Без НДС"_s, 0}, {u"usn_vat_5"_s, u"УСН + НДС 5%"_s, 5},
        {u"usn_vat_7"_s, u"УСН + НДС 7%"_s, 7}, {u"vat_22"_s, u"НДС 22%"_s, 22}};
    return modes;
}

TaxMode taxModeOf(const QJsonObject& terms)
{
    const QJsonObject tax = objectOf(terms, u"tax_terms");
    const QString code = textOf(tax, u"mode");
    const std::optional<double> rate = amountIn(tax, u"rate_percent");
    // The code decides if there is one; otherwise the rate does. A rate of 5 without a code finds
    // "usn_vat_5", and neither code nor rate counts as 0 and finds "none". A rate of 20 without a
    // code matches nothing and comes back with an empty code.
    for (const TaxMode& mode : taxModes())
        if (code.isEmpty() ? rate.value_or(0) == mode.ratePercent : mode.code == code)
            return mode;
    return {code, trimmedOrNull(tax, u"label").value_or(u"НДС"_s), rate};
}

double offerDiscountOf(const QJsonObject& terms)
{
    const QJsonObject discount = objectOf(terms, u"fake_discount");
    // A percentage that is kept in a disabled discount counts as 0.
    return isTrue(discount, u"enabled") ? amountIn(discount, u"percent").value_or(0) : 0;
}

QString validateFakeDiscount(double percent)
{
    // This has to be asked first: comparisons with NaN are false, so it would pass both tests
    // below as valid. 0 and 90 themselves are allowed.
    if (std::isnan(percent))
        return u"Фиктивная скидка должна быть числом от 0 до 90."_s;
    if (percent < 0)
        return u"Фиктивная скидка не может быть отрицательной."_s;
    return percent > 90 ? u"Фиктивная скидка не может быть больше 90%."_s : QString();
}

bool isWholeBarPricing(const QJsonObject& terms)
{
    return objectOf(terms, u"stock_bar_pricing").value("mode"_L1) == wholeBarsMode;
}

QString pricingTermsProductionId(const QJsonObject& terms)
{
    return trimmedTextOf(terms, u"production_id");
}

QString markupProfileIdOf(const QJsonObject& terms)
{
    return textOf(objectOf(terms, u"pricing_profile"), u"id");
}

QJsonObject markupTermsOfTerms(const QJsonObject& termsWithChanges)
{
    QJsonObject markups = wholeBody({{u"default_markup_percent"_s, 0}}, termsWithChanges);
    // Inserted also when the terms have no rules, so that the results, which are compared as whole
    // objects, have this key in any case.
    markups.insert("category_rules"_L1, objectOf(termsWithChanges, u"category_rules"));
    return markups;
}

QList<PricingSummaryRow> pricingSummaryRows(const QJsonObject& termsWithChanges, const QJsonObject& preview)
{
    const QJsonObject summary = objectOf(preview, u"pricing_summary");
    const double markup = amountIn(summary, u"adjustment_base_price").value_or(0);
    std::optional<double> cost = amountIn(summary, u"base_total_price");
    // The base total includes the markup: 12 000 with a markup of 2 000 shows a cost of 10 000.
    // Without a base total the cost stays empty, while a missing markup counts as 0.
    if (cost)
        *cost -= markup;
    const TaxMode mode = taxModeOf(termsWithChanges);
    std::optional<double> tax = amountIn(summary, u"tax_amount");
    std::optional<double> total = amountIn(preview, u"total_price");
    // The test is whether a rate is known, not whether it is above 0. A subtotal of 100 000 at 22%
    // gives a tax of 22 000 and a total of 122 000; at 0% the total is the subtotal. Without a
    // rate the server's own amounts stay.
    if (const auto subtotal = amountIn(summary, u"subtotal_before_tax"); subtotal && mode.ratePercent) {
        tax = *subtotal * *mode.ratePercent / 100;
        total = *subtotal + *tax;
    }
    const double discount = offerDiscountOf(termsWithChanges);

    QList<PricingSummaryRow> rows{{u"Себестоимость"_s, formatRoublesOrDash(cost)},
        {u"Наценка"_s, formatRoublesOrDash(markup)}, {mode.label, formatRoublesOrDash(tax), true}};
    // The percentage is of the higher price before the discount, not of the total: 100 000 at 10%
    // gives 100 000 * 10 / 90, about 11 111. The check against 100 keeps the divisor above zero.
    if (discount > 0)
        rows.append({u"Скидка в КП"_s,
            formatRoublesOrDash(total && discount < 100 ? *total * discount / (100 - discount) : 0)});
    rows.append({u"Итого"_s, formatRoublesOrDash(total)});
    return rows;
}

// A tax of another year that has a rate but no code goes out without one: refused, it is chosen anew, while "none"
// would take it off the price unasked.
QJsonObject pricingTermsRequestBody(QJsonObject termsWithChanges)
{
    // The record has the profile as an object, the request as a bare id, so the id is taken out
    // before the body is put together.
    termsWithChanges.insert("pricing_profile_id"_L1, textOrNull(markupProfileIdOf(termsWithChanges)));
    return wholeBody(
        {{u"pricing_profile_id"_s, {}}, {u"default_markup_percent"_s, 0}, {u"category_rules"_s, {}},
            {u"total_adjustment"_s, QJsonObject{{u"kind"_s, u"none"_s}, {u"percent"_s, 0}, {u"amount"_s, 0}}},
            {u"tax_terms"_s, withMode(taxModeOf(termsWithChanges).code)}, {u"fake_discount"_s, discountTerms(0)},
            {u"stock_bar_pricing"_s, withMode("exact_length"_L1)}},
        termsWithChanges);
}

// The markups of an order are one thing: they come from a profile.
static QString markupsText(const QJsonObject& terms)
{
    const QString profile = trimmedTextOf(objectOf(terms, u"pricing_profile"), u"name");
    const QString base = formatPercentText(amountIn(terms, u"default_markup_percent"));
    return profile.isEmpty() ? base : profile + u", "_s + base;
}

QStringList colleaguesTerms(
    const QJsonObject& before, const QJsonObject& now, const QJsonObject& mine, const QJsonObject& sent)
{
    const auto taxText = [](const QJsonObject& terms) { return taxModeOf(terms).label; };
    const auto discountText = [](const QJsonObject& terms) { return formatPercentText(offerDiscountOf(terms)); };
    const std::pair<QString, std::function<QString(const QJsonObject&)>> facts[] = {
        {u"НДС"_s, taxText}, {u"Фиктивная скидка"_s, discountText}, {u"Целые хлысты"_s, wholeBarsText}};
    // `sent` keeps the member's own save from passing for a colleague's. With "none" before and
    // sent, 22% now and 5% in `mine`, the tax is listed; if `mine` were 22% as well, nothing would
    // be lost and no line appears.
    const auto haveBothChanged = [&](const auto& in) {
        const bool hasColleague = in(now) != in(before) && in(now) != in(sent);
        const bool hasMember = in(mine) != in(before) || in(sent) != in(before);
        return hasColleague && hasMember && in(now) != in(mine);
    };
    QStringList lines;
    for (const auto& [label, textIn] : facts)
        if (haveBothChanged(textIn))
            lines << replacedText(label, textIn(now), textIn(mine));
    if (haveBothChanged(markupTermsOfTerms)) {
        // The comparison covers all rules, but the text has only the profile and the default
        // percentage. If just the rules of a group changed, the text would look the same as
        // before, so words take its place.
        const bool isBySight = markupsText(now) != markupsText(before);
        lines << replacedText(u"Наценки"_s, isBySight ? markupsText(now) : u"изменены по группам"_s, markupsText(mine));
    }
    return lines;
}
