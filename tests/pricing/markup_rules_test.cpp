#include "pricing/markup_rules.h"

#include "core/json.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace markup_rules_test {

TEST(MarkupRules, TheBaseMarkupReachesEveryCategoryAndLeavesTheRestAlone)
{
    const QJsonObject before = decodeJson(R"({"standard_windows": {"note": "own", "rules": {
        "profiles": {"use_default": false, "markup_percent": 12.3456}}}, "strange": 5, "bare": {"x": 1}})")
                                   .toObject();
    const QJsonObject after = withDefaultMarkup(before, 30, u"order"_s);
    const QJsonObject rules = objectOf(objectOf(after, u"standard_windows"), u"rules");
    EXPECT_EQ(objectOf(rules, u"category_default").value("effective_markup_percent"_L1), 30);
    EXPECT_EQ(
        rules.value("profiles"_L1), objectOf(objectOf(before, u"standard_windows"), u"rules").value("profiles"_L1));
    EXPECT_EQ(after.value("strange"_L1), 5);
    EXPECT_EQ(after.value("bare"_L1), before.value("bare"_L1));
}

TEST(MarkupRules, NumbersAreReadAndShownAsPeopleWriteThem)
{
    EXPECT_EQ(parseDecimalInput(u" 12,5 "_s), 12.5);
    EXPECT_EQ(parseDecimalInput(u"abc"_s), 0);
    EXPECT_EQ(formatMarkupPercent(12.5), u"12.50"_s);
    EXPECT_EQ(formatMarkupPercent(u"15"_s), u"15"_s);
    EXPECT_EQ(formatRoublesOrDash({}), u"— ₽"_s);
}

} // namespace markup_rules_test
