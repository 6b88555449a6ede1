#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/dialogs/date_dialogs.h"

#include <gtest/gtest.h>

namespace date_dialogs_test {

using namespace Qt::StringLiterals;

static const DateRangePick spring{.first = QDate(2026, 1, 1), .last = QDate(2026, 4, 10)};

TEST(DateDialogs, aPeriodIsPickedByKeysAcrossTheEndOfAMonth)
{
    TestWindow window(new QWidget);
    DateRangePick pick = spring;
    pick.initial = DateRange{QDate(2026, 2, 27), QDate(2026, 2, 28)};
    pick.saveText = u"Готово"_s;
    std::optional<DateRange> picked;
    [](QWidget& opener, DateRangePick what, std::optional<DateRange>& result) -> Task<> {
        result = co_await showDateRangeDialog(opener, what);
    }(window, pick, picked);
    ASSERT_TRUE(shows(window, u"27.02.2026 — 28.02.2026"_s));
    EXPECT_TRUE(shows(window, u"Март 2026"_s)); // beside the month in which the period starts

    press(window, Qt::Key_Space);
    for (int i = 0; i < 3; ++i)
        press(window, Qt::Key_Right);
    press(window, Qt::Key_Space);
    click(window, u"Готово"_s);
    ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
    EXPECT_EQ(picked->from, QDate(2026, 2, 27));
    EXPECT_EQ(picked->to, QDate(2026, 3, 2));
}

// Three days moved to another date stay three.
TEST(DateDialogs, aPeriodCanBeMovedAsAWhole)
{
    TestWindow window(new QWidget);
    DateRangePick pick = spring;
    pick.initial = DateRange{QDate(2026, 2, 26), QDate(2026, 2, 28)};
    pick.keepsLength = true;
    std::optional<DateRange> picked;
    [](QWidget& opener, DateRangePick what, std::optional<DateRange>& result) -> Task<> {
        result = co_await showDateRangeDialog(opener, what);
    }(window, pick, picked);
    ASSERT_TRUE(shows(window, u"26.02.2026 — 28.02.2026"_s));
    for (int i = 0; i < 2; ++i)
        press(window, Qt::Key_Right);
    press(window, Qt::Key_Space);
    ASSERT_TRUE(shows(window, u"28.02.2026 — 02.03.2026"_s));
    click(window, u"Выбрать"_s);
    ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
    EXPECT_EQ(picked->to, QDate(2026, 3, 2));
}

TEST(DateDialogs, daysOutsideTheBoundsCannotBePicked)
{
    TestWindow window(new QWidget);
    std::optional<QDate> picked;
    [](QWidget& opener, std::optional<QDate>& result) -> Task<> {
        result = co_await showDatePickerDialog(
            opener, {.first = spring.first, .last = spring.last, .initial = QDate(2026, 4, 9)});
    }(window, picked);
    ASSERT_TRUE(shows(window, u"Апрель 2026"_s));
    for (int i = 0; i < 5; ++i)
        press(window, Qt::Key_Right);
    press(window, Qt::Key_Return); // takes the day,
    press(window, Qt::Key_Return); // and then the answer
    ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
    EXPECT_EQ(*picked, QDate(2026, 4, 10));
}

TEST(DateDialogs, theKeysGoOnInTheMonthThatWasTurnedTo)
{
    TestWindow window(new QWidget);
    std::optional<QDate> picked;
    [](QWidget& opener, std::optional<QDate>& result) -> Task<> {
        result = co_await showDatePickerDialog(
            opener, {.first = QDate(2026, 1, 1), .last = QDate(2026, 12, 31), .initial = QDate(2026, 4, 9)});
    }(window, picked);
    ASSERT_TRUE(shows(window, u"Апрель 2026"_s));
    click(window, u"Следующий месяц"_s);
    press(window, Qt::Key_Tab);
    press(window, Qt::Key_Return); // takes the day,
    press(window, Qt::Key_Return); // and then the answer
    ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
    EXPECT_EQ(*picked, QDate(2026, 5, 9));
}

} // namespace date_dialogs_test
