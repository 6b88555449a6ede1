#include "core/json.h"

#include <gtest/gtest.h>

namespace json_test {

using namespace Qt::StringLiterals;

TEST(Json, readsNumbersAsNumbersAndAsTypedTexts)
{
    const struct {
        QJsonValue value;
        std::optional<double> number;
    } cases[] = {
        {12.5, 12.5},
        {u" 12,5 "_s, 12.5},
        {u"-3"_s, -3.0},
        {u"12,5 мм"_s, std::nullopt},
        {QJsonValue::Null, std::nullopt},
        {true, std::nullopt},
        {u""_s, std::nullopt},
        {u"inf"_s, std::nullopt},
        {u"nan"_s, std::nullopt},
    };
    for (const auto& [value, number] : cases)
        EXPECT_EQ(parseNumeric(value), number) << qPrintable(textOf(value));
}

TEST(Json, wholeNumbersRefuseFractionsAndWords)
{
    EXPECT_EQ(parseInteger(u"12"_s), 12);
    EXPECT_EQ(parseInteger(12), 12);
    EXPECT_EQ(parseInteger(3.5), std::nullopt);
    EXPECT_EQ(parseInteger(u"3.5"_s), std::nullopt);
    EXPECT_EQ(parseInteger(1e300), std::nullopt);
    for (const QJsonValue& tooLarge :
        {QJsonValue(1e12), QJsonValue(2147483648.0), QJsonValue(u"-9223372036854775808"_s)})
        EXPECT_EQ(parseInt(tooLarge), std::nullopt) << qPrintable(textOf(tooLarge));
    EXPECT_EQ(integerOf({{u"n"_s, 1e12}}, u"n", 7), 7);
}

TEST(Json, writesValuesAsPeopleDo)
{
    const QJsonValue value = decodeJson(R"({"a": [1, 2.5, "x", null], "b": {"c": true}})");
    EXPECT_EQ(textOf(value), u"{a: [1, 2.5, x, null], b: {c: true}}"_s);
    EXPECT_EQ(textOf(QJsonValue(QJsonValue::Null)), QString());
}

TEST(Json, decodesScalarsAndRefusesBrokenText)
{
    EXPECT_EQ(decodeJson("5"), QJsonValue(5));
    EXPECT_EQ(decodeJson("\"x\""), QJsonValue(u"x"_s));
    EXPECT_EQ(encodeJson(u"a\"b"_s), "\"a\\\"b\"");
    for (const char* broken : {"", "{", "1, 2", "<html>", "{\"a\": }"})
        EXPECT_THROW(decodeJson(broken), FormatError) << broken;
}

} // namespace json_test
