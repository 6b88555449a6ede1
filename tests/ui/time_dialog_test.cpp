#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/dialogs/time_dial.h"
#include "ui/dialogs/time_dialog.h"

#include <gtest/gtest.h>

namespace time_dialog_test {

using namespace Qt::StringLiterals;

static Task<> pickTime(QWidget& opener, QString initial, std::optional<QString>& picked)
{
    picked = co_await showTimePickerDialog(opener, {.initial = initial});
}

TEST(TimeDialog, aTimeIsTypedAsPeopleWriteIt)
{
    const struct {
        QString initial, keys, picked;
    } cases[]{{u"09:00"_s, u"1430"_s, u"14:30"_s}, {u"09:00"_s, u"9:05"_s, u"09:05"_s},
        {u"09:00"_s, u"1.45"_s, u"01:45"_s}, {u"09:15"_s, u"26"_s, u"02:15"_s}, // there is no 26th hour
        {u"24:00"_s, u""_s, u"00:00"_s}, {u"13:20"_s, u"8"_s, u"08:20"_s}, {u"09:00"_s, u"10\t30"_s, u"10:30"_s},
        {u"09:00"_s, u"1\t45"_s, u"01:45"_s}};
    for (const auto& [initial, keys, expected] : cases) {
        SCOPED_TRACE(qPrintable(keys));
        TestWindow window(new QWidget);
        std::optional<QString> picked;
        pickTime(window, initial, picked);
        ASSERT_TRUE(shows(window, u"Выберите время"_s));
        for (const QString& part : keys.split(u'\t')) {
            typeKeys(window, part);
            if (part.size() < keys.size() && !keys.endsWith(part))
                press(window, Qt::Key_Tab);
        }
        press(window, Qt::Key_Return);
        ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
        EXPECT_EQ(*picked, expected);
    }
}

TEST(TimeDialog, theDialTakesTheHourAndThenTheMinutes)
{
    TestWindow window(new QWidget);
    std::optional<QString> picked;
    pickTime(window, u"09:00"_s, picked);
    ASSERT_TRUE(shows(window, u"Выберите время"_s));
    const auto* dial = window.findChild<TimeDial*>();
    const auto at = [&](int x, int y) { return dial->mapTo(&window, dial->rect().center() + QPoint(x, y)); };
    clickAt(window, at(68, 0)); // the inner ring: three in the afternoon
    clickAt(window, at(0, 104));
    click(window, u"Выбрать"_s);
    ASSERT_TRUE(waitFor([&] { return picked.has_value(); }));
    EXPECT_EQ(*picked, u"15:30"_s);
}

} // namespace time_dialog_test
