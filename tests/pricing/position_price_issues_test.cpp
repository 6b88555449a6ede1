#include "pricing/position_price_issues.h"

#include "core/json.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace position_price_issues_test {

namespace {

PositionPriceIssues issuesOf(const char* result)
{
    return positionPriceIssuesOf({{u"position_number"_s, 3}}, decodeJson(result).toObject());
}

} // namespace

TEST(PositionPriceIssues, AMissingPriceIsSaidOnce)
{
    const PositionPriceIssues issues = issuesOf(R"({"pricing_status": "price_incomplete", "reason": "price_incomplete",
        "pricing_issues": [{"code": "price_missing", "message": "Нет цены: 10-20"},
                           {"code": "price_missing", "message": "Нет цены: 10-200", "source": "прайс"},
                           {"code": "price_missing", "message": "Нет цены: 10-200", "source": "прайс"}],
        "breakdown": {"profiles": [{"role": "frame", "article": "10-20"}, {"role": "sash", "article": "10"}]}})");
    EXPECT_EQ(issues.label, u"3"_s);
    EXPECT_EQ(issues.reason, u"Не хватает обязательных закупочных цен"_s);
    EXPECT_EQ(issues.missingLines, (QStringList{u"рама 10-20"_s, u"створка 10"_s}));
    EXPECT_EQ(issues.messages, QStringList{u"Нет цены: 10-200\nИсточник: прайс"_s}); // another article
    EXPECT_TRUE(issues.mustEnterPrices);
}

TEST(PositionPriceIssues, WhatTheHeaderSaysIsNoMessage)
{
    const PositionPriceIssues issues = issuesOf(R"({"pricing_status": "price_incomplete"})");
    EXPECT_EQ(issues.reason, u"Цена не рассчитана"_s);
    EXPECT_TRUE(issues.messages.isEmpty());
    EXPECT_FALSE(issues.mustEnterPrices);
}

TEST(PositionPriceIssues, APartialPriceTellsWhatWasCounted)
{
    const PositionPriceIssues issues = issuesOf(R"({"pricing_status": "price_partial", "breakdown": {
        "profiles": [{"total": 100}, {"total": -40}, {}], "extras": [{"name": "Уголок"}], "markup": {"total": 50}}})");
    EXPECT_TRUE(issues.isPartial);
    EXPECT_EQ(QString(issues.computedParts.join(u'|')).replace(QChar::Nbsp, u' '),
        u"Профильные элементы: 100 ₽|Наценка: 50 ₽"_s);
    EXPECT_TRUE(issues.messages.isEmpty());
}

} // namespace position_price_issues_test
