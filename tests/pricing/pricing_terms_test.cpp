#include "pricing/pricing_terms.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace pricing_terms_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject json(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

QString summaryText(const QJsonObject& terms, const QJsonObject& preview)
{
    QStringList texts;
    for (const PricingSummaryRow& row : pricingSummaryRows(terms, preview))
        texts << row.label + u' ' + row.amount;
    return texts.join(u", "_s).replace(QChar(0xa0), u' ').replace(QChar(0x202f), u' ');
}

} // namespace

// Also what this client would write otherwise: the server would price the order anew.
TEST(PricingTerms, WhatNobodyTouchedTravelsBackExactly)
{
    const char* kept = R"("total_adjustment": {"kind": "percent", "percent": -5, "amount": -1},
        "tax_terms": {"mode": "vat_20"},
        "fake_discount": {"enabled": true, "percent": 7.333}, "stock_bar_pricing": {"mode": "whole_bars_per_order"},
        "category_rules": {"standard_windows": {"note": 1, "rules": {
            "category_default": {"use_default": false, "markup_percent": 40, "effective_markup_percent": 40},
            "profiles": {"use_default": false, "markup_percent": 12.3456},
            "glass_units": {"use_default": false},
            "doors": {"effective_markup_percent": 5, "source": "server"}}}, "strange": 5}})";
    const QJsonObject terms =
        json(QByteArray(R"({"production_id": "p", "pricing_profile": {"id": 7, "name": "Розница"},)") + kept);
    QJsonObject expected = json(QByteArray(R"({"pricing_profile_id": "7", "default_markup_percent": 0,)") + kept);
    EXPECT_EQ(pricingTermsRequestBody(terms), expected);
    EXPECT_EQ(pricingTermsRequestBody(withChanges(terms, {.offerDiscount = 7.333, .wholeBars = false})), expected)
        << "changed and changed back";
    EXPECT_EQ(markupTermsOfTerms(terms).value("category_rules"_L1), expected.value("category_rules"_L1))
        << "a new profile begins with them";
    expected.insert("fake_discount"_L1, json(R"({"enabled": true, "percent": 10})"));
    EXPECT_EQ(pricingTermsRequestBody(withChanges(terms, {.offerDiscount = 10})), expected);
}

// The server answers numbers as texts, and old orders have a rate without a code: what is paid stays the same.
TEST(PricingTerms, FormerTermsGoOutInThePresentForm)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"default_markup_percent": "30.50", "fake_discount": {"enabled": true, "percent": "7.5"}})",
            R"({"default_markup_percent": 30.5, "fake_discount": {"enabled": true, "percent": 7.5}})"},
        {R"({"tax_terms": {"rate_percent": "22.00"}})", R"({"tax_terms": {"mode": "vat_22"}})"},
        {R"({"tax_terms": {"rate_percent": 20}})", R"({"tax_terms": {"mode": ""}})"},
        {R"({"tax_terms": {"mode": null, "rate_percent": 0}})", R"({"tax_terms": {"mode": "none"}})"},
    };
    for (const auto& [stored, sent] : cases) {
        const QJsonObject body = pricingTermsRequestBody(json(stored)), expected = json(sent);
        for (const QString& key : expected.keys())
            EXPECT_EQ(body.value(key), expected.value(key)) << stored;
    }
}

TEST(PricingTerms, TheSummaryFollowsTheChangesAtOnce)
{
    const char* loaded = R"({"total_price": 90000, "pricing_summary": {"base_total_price": "100000",
        "adjustment_base_price": 40000, "subtotal_before_tax": 100000, "tax_amount": 5}})";
    const char* older = R"({"total_price": 1234.5, "pricing_summary": {"tax_amount": 20}})";
    const struct {
        PricingChanges changes;
        const char* preview;
        QString shown;
    } cases[] = {
        {{}, loaded,
            u"Себестоимость 60 000 ₽, Наценка 40 000 ₽, НДС 20% 20 000 ₽, Итого 120 000 ₽"_s},
        {{.taxMode = u"vat_22"_s}, loaded,
            u"Себестоимость 60 000 ₽, Наценка 40 000 ₽, НДС 22% 22 000 ₽, Итого 122 000 ₽"_s},
        {{.taxMode = u"none"_s, .offerDiscount = 10}, loaded,
            u"Себестоимость 60 000 ₽, Наценка 40 000 ₽, Без НДС 0 ₽, Скидка в КП 11 111 ₽, Итого 100 000 ₽"_s},
        {{.offerDiscount = -5}, older,
            u"Себестоимость — ₽, Наценка 0 ₽, НДС 20% 20 ₽, Итого 1 235 ₽"_s},
        {{.offerDiscount = 100}, "{}",
            u"Себестоимость — ₽, Наценка 0 ₽, НДС 20% — ₽, Скидка в КП 0 ₽, Итого — ₽"_s},
    };
    const QJsonObject terms = json(R"({"tax_terms": {"mode": "vat_20", "label": "НДС 20%", "rate_percent": 20}})");
    for (const auto& [changes, preview, shown] : cases)
        EXPECT_EQ(summaryText(withChanges(terms, changes), json(preview)), shown);
    // An older tax whose rate only the server knows.
    EXPECT_EQ(summaryText(json(R"({"tax_terms": {"mode": "vat_18"}})"), json(loaded)),
        u"Себестоимость 60 000 ₽, Наценка 40 000 ₽, НДС 5 ₽, Итого 90 000 ₽"_s);
}

TEST(PricingTerms, AProfileBringsItsMarkupsOnly)
{
    const QJsonObject terms = json(R"({"default_markup_percent": 50, "fake_discount": {"enabled": true, "percent": 5},
        "category_rules": {"standard_windows": {"rules": {}}}, "tax_terms": {"mode": "vat_22"}})");
    const QJsonObject before = pricingTermsRequestBody(terms);
    const QJsonObject after = pricingTermsRequestBody(withChanges(
        terms, {.profileId = u"dealers"_s, .markups = json(R"({"default_markup_percent": 30, "category_rules": 7})")}));
    EXPECT_EQ(after.value("pricing_profile_id"_L1), "dealers"_L1);
    EXPECT_EQ(after.value("default_markup_percent"_L1), 30);
    EXPECT_EQ(after.value("category_rules"_L1), QJsonObject());
    for (const QLatin1StringView key : {"fake_discount"_L1, "tax_terms"_L1, "stock_bar_pricing"_L1})
        EXPECT_EQ(after.value(key), before.value(key));
}

TEST(PricingTerms, OnlyWhatBothChangedIsNamed)
{
    const QJsonObject before = json(R"({"tax_terms": {"mode": "none"}, "default_markup_percent": 50})");
    const QJsonObject now = json(R"({"tax_terms": {"mode": "usn_vat_5"}, "default_markup_percent": 60,
        "fake_discount": {"enabled": true, "percent": 12.5}})");
    const auto linesFor = [&](const PricingChanges& changes) {
        return colleaguesTerms(before, now, withChanges(before, changes), before);
    };
    EXPECT_EQ(
        linesFor({.taxMode = u"vat_22"_s, .wholeBars = true}), QStringList{u"НДС: УСН + НДС 5%, у вас НДС 22%"_s});
    EXPECT_EQ(linesFor({.taxMode = u"usn_vat_5"_s, .offerDiscount = 10}),
        QStringList{u"Фиктивная скидка: 12,50%, у вас 10%"_s});
    EXPECT_EQ(
        linesFor({.markups = json(R"({"default_markup_percent": 30})")}), QStringList{u"Наценки: 60%, у вас 30%"_s});
}

TEST(PricingTerms, TheOfferDiscountHasLimits)
{
    EXPECT_TRUE(validateFakeDiscount(90).isEmpty());
    EXPECT_EQ(validateFakeDiscount(90.5), u"Фиктивная скидка не может быть больше 90%."_s);
    EXPECT_FALSE(validateFakeDiscount(std::numeric_limits<double>::quiet_NaN()).isEmpty());
    EXPECT_EQ(validateFakeDiscount(-1), u"Фиктивная скидка не может быть отрицательной."_s);
}

} // namespace pricing_terms_test
