#include "orders/prices/position_price.h"

#include "pricing/pricing_issues.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace position_price_test {

using namespace Qt::StringLiterals;

namespace {

QString plain(QString text)
{
    return text.replace(QChar::Nbsp, u' ');
}

QJsonObject unpriced(const QString& status, const QJsonObject& breakdown = {})
{
    return {{u"pricing_status"_s, status}, {u"unit_price"_s, 900}, {u"breakdown"_s, breakdown}};
}

} // namespace

TEST(PositionPrice, multipliesWhatIsNotRounded)
{
    EXPECT_EQ(plain(lookOf({.unitPrice = 1000.6, .quantity = 3, .factor = 1.2}).text), u"1 201 × 3 = 3 602 ₽"_s);
    EXPECT_EQ(plain(lookOf({.unitPrice = 1000.6, .factor = 0}).text), u"1 001 ₽"_s);
}

TEST(PositionPrice, saysHowFarItHolds)
{
    const QJsonObject current{{u"unit_price"_s, 10000}};
    const QJsonObject skipped{{u"unit_price"_s, 10000}, {u"skipped"_s, true}};
    const PositionPrice changed{.unitPrice = 500, .changeMarker = u"changed"_s, .offerVersion = u"2"_s};
    PositionPrice recalculated = changed;
    recalculated.recalculated = current;
    recalculated.unitPriceOfOffer = 9999.4;
    PositionPrice unchanged = recalculated;
    unchanged.unitPriceOfOffer = 10000.4;
    const std::tuple<PositionPrice, QString, QString> cases[] = {
        {{.unitPrice = 500}, u"500 ₽"_s, {}},
        {changed, u"500 ₽"_s, u"цена по КП v2"_s},
        {recalculated, u"10 000 ₽"_s, u"по КП v2 9 999 ₽"_s},
        {unchanged, u"10 000 ₽"_s, {}},
        {{.unitPrice = 500, .recalculated = unpriced(u"price_partial"_s)}, u"900 ₽"_s, u"Частичный расчёт"_s},
        {{.unitPrice = 500, .stored = unpriced(u"price_partial"_s)}, u"500 ₽"_s, u"Частичный расчёт"_s},
        {{.unitPrice = 500, .recalculated = unpriced(u"price_incomplete"_s)}, u"Расчёт заблокирован"_s,
            u"Цена не рассчитана"_s},
        {{.unitPrice = 500, .stored = unpriced(u"price_incomplete"_s)}, u"500 ₽"_s, u"Расчёт заблокирован"_s},
        {{.unitPrice = 500, .changeMarker = u"new"_s}, u"500 ₽"_s, {}}, // no offer has a price for it
        {{.recalculated = skipped, .changeMarker = u"new"_s}, u"Расчёт заблокирован"_s, u"Цена не рассчитана"_s},
        {{.changeMarker = u"new"_s}, u"Нужно рассчитать"_s, {}},
        {{}, u"Не рассчитано"_s, {}},
    };
    for (const auto& [price, text, detail] : cases) {
        EXPECT_EQ(plain(lookOf(price).text), text);
        EXPECT_EQ(plain(lookOf(price).detail), detail);
    }
}

TEST(PricingIssues, nameWhatHasNoPrice)
{
    const auto lines = [](std::initializer_list<QJsonObject> all) {
        QJsonArray list;
        for (const QJsonObject& line : all)
            list.append(line);
        return list;
    };
    const QJsonObject sash{{u"role"_s, u"sash"_s}, {u"article"_s, u"S-1"_s}};
    const QJsonObject priced{{u"role"_s, u"frame"_s}, {u"unit_price"_s, 5}};
    const QJsonObject glass{{u"filling_type_name"_s, u"Сэндвич"_s}, {u"filling_color_name"_s, u"белый"_s}};
    const QJsonObject lock{{u"group_key"_s, u"door_hardware"_s}, {u"component_family_code"_s, u"latch_lock"_s}};
    const QJsonObject handle{{u"display_name"_s, u"Ручка"_s}, {u"article"_s, u"H-2"_s}};

    QJsonObject breakdown{{u"profiles"_s, lines({priced, sash, sash})}, {u"glass_units"_s, lines({glass})}};
    const auto described = [&] { return describePricingIssuesLine(unpriced(u"price_partial"_s, breakdown)); };
    EXPECT_EQ(described(), u"створка S-1, заполнение Сэндвич, белый"_s);
    breakdown.insert("hardware"_L1, lines({lock, handle}));
    EXPECT_EQ(described(), u"створка S-1, заполнение Сэндвич, белый и ещё 2"_s);
    EXPECT_EQ(orderItemPriceLines({{u"breakdown"_s, breakdown}}).mid(2),
        QStringList({u"Замок с фалевой защёлкой"_s, u"Ручка · H-2"_s}));
    EXPECT_EQ(describePricingIssuesLine(unpriced(u"price_ready"_s, breakdown)), std::nullopt);
}

TEST(PricingIssues, takeTheFirstReasonThatTheServerGives)
{
    QJsonObject result = unpriced(u"price_partial"_s);
    result.insert("reason"_L1, u"price_incomplete"_s);
    EXPECT_EQ(describePricingIssuesLine(result), u"Не хватает обязательных закупочных цен"_s);
    const QJsonObject missing{{u"code"_s, u"price_missing"_s}, {u"related_role"_s, u"sash"_s}};
    const QJsonObject told{{u"message"_s, u"Нет наценки"_s}};
    result.insert("pricing_issues"_L1, QJsonArray{1, missing, told});
    EXPECT_EQ(describePricingIssuesLine(result), u"нет цены: створка"_s);
    result.insert("pricing_issues"_L1, QJsonArray{told, missing});
    EXPECT_EQ(describePricingIssuesLine(result), u"Нет наценки"_s);
}

TEST(PricingIssues, nameTheTax)
{
    const auto order = [](const QJsonObject& tax) {
        return QJsonObject{{u"pricing_terms"_s, QJsonObject{{u"tax_terms"_s, tax}}}};
    };
    EXPECT_EQ(pricingTermsSummaryText(order({{u"label"_s, u" НДС 20%, сверху "_s}})), u"НДС 20%, сверху"_s);
    EXPECT_EQ(pricingTermsSummaryText(order({{u"rate_percent"_s, 20.5}})), u"НДС 21%"_s);
    EXPECT_EQ(pricingTermsSummaryText(order({{u"rate_percent"_s, 0}})), std::nullopt);
}

} // namespace position_price_test
