#include "pricing/markup_rules.h"

#include "core/json.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace markup_rules_test {

TEST(MarkupRules, TheBaseMarkupReachesEveryCategoryAndLeavesTheRestAlone)
{
    const QJsonObject before = decodeJson(R"({"standard_windows": {"note": "own", "rules": {
        "profiles": {"use_default": false, "markup_percent": 12.3456}, "sills": {"effective_markup_percent": 9}}},
        "doors": {"rules": {"category_default": {"use_default": false, "markup_percent": 40}, "profiles": {}}},
        "strange": 5, "bare": {"x": 1}})")
                                   .toObject();
    const QJsonObject after = rulesInForce(before, 30, u"order"_s);
    const QJsonObject rules = objectOf(objectOf(after, u"standard_windows"), u"rules");
    EXPECT_EQ(objectOf(rules, u"category_default").value("effective_markup_percent"_L1), 30);
    EXPECT_EQ(
        rules.value("profiles"_L1), objectOf(objectOf(before, u"standard_windows"), u"rules").value("profiles"_L1));
    EXPECT_EQ(objectOf(rules, u"sills").value("effective_markup_percent"_L1), 30);
    const QJsonObject doors = objectOf(objectOf(after, u"doors"), u"rules");
    EXPECT_EQ(objectOf(doors, u"category_default").value("markup_percent"_L1), 40) << "a category's own one";
    EXPECT_EQ(objectOf(doors, u"profiles").value("effective_markup_percent"_L1), 40);
    EXPECT_EQ(after.value("strange"_L1), 5);
    EXPECT_EQ(after.value("bare"_L1), before.value("bare"_L1));
}

TEST(MarkupRules, NumbersAreReadAndShownAsPeopleWriteThem)
{
    EXPECT_EQ(formatMarkupPercent(12.5), u"12.50"_s);
    EXPECT_EQ(formatMarkupPercent(u"15"_s), u"15"_s);
    EXPECT_EQ(formatRoublesOrDash({}), u"— ₽"_s);
}

} // namespace markup_rules_test
