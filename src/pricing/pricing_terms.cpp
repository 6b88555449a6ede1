#include "pricing/pricing_terms.h"

#include "core/json.h"
#include "pricing/price_breakdown.h" // formatPercentText

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr auto rulesKey = "category_rules"_L1;
constexpr auto wholeBarsMode = "whole_bars_per_position"_L1;

QJsonObject withMode(const QString& mode)
{
    return {{u"mode"_s, mode}};
}

QJsonObject discountTerms(double percent)
{
    return {{u"enabled"_s, percent > 0}, {u"percent"_s, percent}};
}

std::optional<double> amountIn(const QJsonObject& json, QStringView key)
{
    return parseNumericText(json.value(key));
}

// One that the client does not know goes back as it came.
QJsonObject taxTermsToSend(const QJsonObject& terms)
{
    const TaxMode mode = taxModeOf(terms);
    for (const TaxMode& known : taxModes())
        if (known.code == mode.code)
            return withMode(mode.code);
    return objectOf(terms, u"tax_terms");
}

QString wholeBarsText(const QJsonObject& terms)
{
    return isWholeBarPricing(terms) ? u"да"_s : u"нет"_s;
}

QString markupText(const QJsonObject& terms)
{
    return formatPercentText(amountIn(terms, u"default_markup_percent"));
}

QJsonValue asItCame(const QJsonObject& terms, QStringView key)
{
    const QJsonValue value = terms.value(key);
    return value.isUndefined() ? QJsonValue() : value;
}

QJsonObject objectOr(const QJsonObject& terms, QStringView key, const QJsonObject& fallback)
{
    const QJsonValue value = terms.value(key);
    return value.isObject() ? value.toObject() : fallback;
}

} // namespace

QJsonObject withChanges(QJsonObject terms, const PricingChanges& changes)
{
    if (changes.taxMode)
        terms.insert("tax_terms"_L1, withMode(*changes.taxMode));
    if (changes.offerDiscount && *changes.offerDiscount != offerDiscountOf(terms))
        terms.insert("fake_discount"_L1, discountTerms(*changes.offerDiscount));
    if (changes.wholeBars && *changes.wholeBars != isWholeBarPricing(terms))
        terms.insert("stock_bar_pricing"_L1, withMode(*changes.wholeBars ? wholeBarsMode : "exact_length"_L1));
    if (changes.profileId)
        terms.insert("pricing_profile"_L1, QJsonObject{{u"id"_s, *changes.profileId}});
    if (changes.markups) {
        const QJsonObject rules = objectOf(*changes.markups, u"category_rules");
        const auto markup = amountIn(*changes.markups, u"default_markup_percent");
        terms.insert("default_markup_percent"_L1, asItCame(*changes.markups, u"default_markup_percent"));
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
    for (const TaxMode& mode : taxModes())
        if (mode.code == code)
            return mode;
    const std::optional<double> rate = amountIn(tax, u"rate_percent");
    if (code.isEmpty() && rate.value_or(0) <= 0)
        return taxModes().first();
    return {code, trimmedOrNull(tax, u"label").value_or(u"НДС"_s), rate};
}

double offerDiscountOf(const QJsonObject& terms)
{
    const QJsonObject discount = objectOf(terms, u"fake_discount");
    return isTrue(discount, u"enabled") ? amountIn(discount, u"percent").value_or(0) : 0;
}

QString validateFakeDiscount(double percent)
{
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
    return {{u"default_markup_percent"_s, asItCame(termsWithChanges, u"default_markup_percent")},
        {u"category_rules"_s, objectOf(termsWithChanges, u"category_rules")}};
}

QList<PricingSummaryRow> pricingSummaryRows(const QJsonObject& termsWithChanges, const QJsonObject& preview)
{
    const QJsonObject summary = objectOf(preview, u"pricing_summary");
    const double markup = amountIn(summary, u"adjustment_base_price").value_or(0);
    std::optional<double> cost = amountIn(summary, u"base_total_price");
    if (cost)
        *cost -= markup;
    const TaxMode mode = taxModeOf(termsWithChanges);
    std::optional<double> tax = amountIn(summary, u"tax_amount");
    std::optional<double> total = amountIn(preview, u"total_price");
    if (const auto subtotal = amountIn(summary, u"subtotal_before_tax"); subtotal && mode.ratePercent) {
        tax = *subtotal * *mode.ratePercent / 100;
        total = *subtotal + *tax;
    }
    const double discount = offerDiscountOf(termsWithChanges);

    QList<PricingSummaryRow> rows{{u"Себестоимость"_s, formatRoublesOrDash(cost)},
        {u"Наценка"_s, formatRoublesOrDash(markup)}, {mode.label, formatRoublesOrDash(tax), true}};
    if (discount > 0)
        rows.append({u"Скидка в КП"_s,
            formatRoublesOrDash(total && discount < 100 ? *total * discount / (100 - discount) : 0)});
    rows.append({u"Итого"_s, formatRoublesOrDash(total)});
    return rows;
}

QJsonObject pricingTermsRequestBody(const QJsonObject& termsWithChanges)
{
    return {
        {u"pricing_profile_id"_s, textOrNull(markupProfileIdOf(termsWithChanges))},
        {u"default_markup_percent"_s, asItCame(termsWithChanges, u"default_markup_percent")},
        {u"category_rules"_s, asItCame(termsWithChanges, u"category_rules")},
        {u"total_adjustment"_s,
            objectOr(
                termsWithChanges, u"total_adjustment", {{u"kind"_s, u"none"_s}, {u"percent"_s, 0}, {u"amount"_s, 0}})},
        {u"tax_terms"_s, taxTermsToSend(termsWithChanges)},
        {u"fake_discount"_s, objectOr(termsWithChanges, u"fake_discount", discountTerms(0))},
        {u"stock_bar_pricing"_s, objectOr(termsWithChanges, u"stock_bar_pricing", withMode("exact_length"_L1))},
    };
}

QStringList colleaguesTerms(const QJsonObject& before, const QJsonObject& now, const PricingChanges& changes)
{
    const QJsonObject mine = withChanges(before, changes);
    const auto taxText = [](const QJsonObject& terms) { return taxModeOf(terms).label; };
    const auto discountText = [](const QJsonObject& terms) { return formatPercentText(offerDiscountOf(terms)); };
    const std::pair<QString, std::function<QString(const QJsonObject&)>> facts[] = {{u"НДС"_s, taxText},
        {u"Фиктивная скидка"_s, discountText}, {u"Целые хлысты"_s, wholeBarsText}, {u"Базовая наценка"_s, markupText}};
    QStringList lines;
    for (const auto& [label, textIn] : facts)
        if (const QString his = textIn(now); his != textIn(before) && his != textIn(mine))
            lines << label + u": "_s + his;
    const QString profileId = markupProfileIdOf(now);
    if (profileId != markupProfileIdOf(before) && profileId != changes.profileId)
        lines << u"Профиль наценок: "_s
                + (profileId.isEmpty() ? u"не выбран"_s : textOf(objectOf(now, u"pricing_profile"), u"name"));
    else if (markupText(now) == markupText(before) && now.value(rulesKey) != before.value(rulesKey))
        lines << u"Наценки по группам: изменены"_s;
    return lines;
}
