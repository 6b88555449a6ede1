#include "core/text.h"

#include <gtest/gtest.h>

namespace text_test {

using namespace Qt::StringLiterals;

namespace {
QString spaced(QString text)
{
    return text.replace(QChar::Nbsp, u' ');
}
} // namespace

TEST(Text, numbersAreGroupedAndRoundedAsPeopleExpect)
{
    const struct {
        double value;
        int least, most;
        const char* text;
    } cases[] = {
        {0, 0, 0, "0"},
        {999, 0, 0, "999"},
        {1234567.891, 0, 2, "1 234 567,89"},
        {1200, 2, 2, "1 200,00"},
        {-1234.5, 0, 0, "-1 235"},
        {2.675, 0, 2, "2,68"},
        {0.125, 0, 2, "0,13"},
        {-0.001, 0, 2, "0"},
        {12.50, 0, 2, "12,5"},
        {5000, 0, 10, "5 000"},
    };
    for (const auto& [value, least, most, text] : cases)
        EXPECT_EQ(spaced(formatNumber(value, least, most)), QString::fromUtf8(text)) << value;
    EXPECT_EQ(spaced(formatMoney(12500)), u"12 500 ₽"_s);
    EXPECT_EQ(formatMillimetres(1200.50), u"1200,5"_s);
}

TEST(Text, russianPluralForms)
{
    const struct {
        qint64 count;
        QStringView form;
    } cases[] = {{1, u"окно"}, {2, u"окна"}, {5, u"окон"}, {0, u"окон"}, {11, u"окон"}, {14, u"окон"}, {21, u"окно"},
        {104, u"окна"}, {111, u"окон"}, {-1, u"окно"}};
    for (const auto& [count, form] : cases)
        EXPECT_EQ(pluralOf(count, u"окно", u"окна", u"окон"), form) << count;
}

TEST(Text, datesThatDoNotParseAreNothing)
{
    EXPECT_FALSE(tryParseDateTime(u"31.12.2026"));
    EXPECT_FALSE(tryParseDateTime(u""));
    EXPECT_TRUE(tryParseDateTime(u"2026-12-31T10:00:00.123456Z"));
    EXPECT_TRUE(tryParseDateTime(u"2026-12-31"));
}

} // namespace text_test
