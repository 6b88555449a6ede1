/*
 * Works the main data of an installation card the way a user does: it clicks on texts and presses
 * keys in a test window, then waits until the draft of the card's state has followed. The state is
 * the real one, so a test covers the way from the widget into the draft, and from the draft back
 * to the text on the screen. Nothing is saved here.
 */
#include "installations/card/card_main_data.h"

#include "core/text.h"
#include "installations/card/installation_card_state.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/fields/field_frame.h"

#include <gtest/gtest.h>

namespace card_main_data_test {

using namespace Qt::StringLiterals;

// Must stand above threeDays, which is computed from it at start-up. The dates move with the day
// of the run, so expected texts are built with formatDate.
static const QDate firstDay = QDate::currentDate().addDays(2);
static const ScheduleChoice threeDays{.startDate = firstDay,
    .endDate = firstDay.addDays(2),
    .startTime = u"09:30"_s,
    .endTime = u"24:00"_s,
    .assignee = {u"external"_s, u"8"_s}};

// A new installation: nothing of it is on the server.
class CardMainDataTest : public testing::Test {
protected:
    // The members are built before this body runs, so the widget is already there when the card is
    // loaded.
    CardMainDataTest() { finished(card.loadInstallationCard()); }
    const ScheduleChoice& schedule() const { return card.draft().schedule; }

    DemoService service;
    SignedInClient api{service};
    AnsweredDialogs dialogs;
    InstallationCardState card{api, dialogs, dialogs,
        {.clientPhone = u"+7 900"_s, .schedule = threeDays, .assigneeName = u"Аркадий"_s},
        {{.id = u"3"_s, .name = u"Рустам"_s}}};
    TestWindow window{new CardMainData(card)};
};

// He is not among those who can be chosen any more.
TEST_F(CardMainDataTest, showsTheInstallerWhoHasLeft)
{
    click(window, u"Аркадий"_s);
    click(window, u"Не назначен"_s);
    ASSERT_TRUE(waitFor([&] { return schedule().assignee == AssigneeRef(); }));
    click(window, u"Не назначен"_s);
    // The list given to the card holds only id 3, so after "nobody" was chosen id 8 can be offered
    // again only if the field remembers him.
    click(window, u"Аркадий"_s);
    EXPECT_TRUE(waitFor([&] { return schedule().assignee == threeDays.assignee; }));
}

// Three days that begin on another one are still three, until their last day is chosen, too.
TEST_F(CardMainDataTest, aPeriodOfOneDayIsADay)
{
    click(window, formatDate(firstDay) + u" — "_s + formatDate(firstDay.addDays(2)));
    ASSERT_TRUE(shows(window, u"Период монтажа"_s));
    press(window, Qt::Key_Space); // the day that is marked
    EXPECT_TRUE(shows(window,
        formatDate(firstDay) + u" — "_s + formatDate(firstDay.addDays(2)) + u", или выберите другой последний день"_s));
    // The same day again, now as the last one. One day is kept as a start with no valid endDate,
    // not as two equal dates.
    press(window, Qt::Key_Space);
    click(window, u"Выбрать"_s);
    ASSERT_TRUE(waitFor([&] { return !schedule().endDate.isValid(); }));
    EXPECT_EQ(schedule().startDate, firstDay);

    click(window, formatDate(firstDay));
    ASSERT_TRUE(shows(window, u"Период монтажа"_s));
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Right, Qt::Key_Space})
        press(window, key);
    click(window, u"Выбрать"_s);
    click(window, formatDate(firstDay) + u" — "_s + formatDate(firstDay.addDays(1)));
    ASSERT_TRUE(shows(window, u"Период монтажа"_s));
    // One Space now leaves a single day, while the three days that the card came with kept their
    // length above.
    press(window, Qt::Key_Space);
    click(window, u"Выбрать"_s);
    EXPECT_TRUE(waitFor([&] { return !schedule().endDate.isValid(); })) << "two days that were never saved don't stick";
}

TEST_F(CardMainDataTest, withoutADateThereIsNoTime)
{
    EXPECT_TRUE(shows(window, u"Не указано"_s)); // no clock shows 24:00, but it travels back
    EXPECT_EQ(schedule().endTime, u"24:00");
    click(window, u"Очистить"_s); // the date's comes first
    ASSERT_TRUE(shows(window, u"Не назначено"_s));
    // The date takes both times and the last day with it; the assignee stays.
    EXPECT_EQ(schedule(), (ScheduleChoice{.assignee = threeDays.assignee}));
}

TEST_F(CardMainDataTest, asksForTheUsualHoursFirst)
{
    // Nothing is changed in the picker, so the hour it opens with goes into the draft: 18:00
    // instead of 24:00.
    click(window, u"Не указано"_s);
    ASSERT_TRUE(shows(window, u"Выбрать"_s));
    click(window, u"Выбрать"_s);
    EXPECT_TRUE(waitFor([&] { return schedule().endTime == u"18:00"; }));
}

TEST_F(CardMainDataTest, standsInAsManyColumnsAsFit)
{
    const QList<FieldFrame*> fields = window.findChildren<FieldFrame*>();
    // Widths on both sides of each step: 619 gives one column, 620 two, 900 three. Fields at the
    // height of the first are counted, itself included, which makes the count the number of
    // columns.
    for (const auto& [width, columns] : {std::pair(619, 1), {620, 2}, {899, 2}, {900, 3}}) {
        window.resize(width, 1200);
        const auto isBesideTheFirst = [&](const FieldFrame* field) { return field->y() == fields.first()->y(); };
        EXPECT_TRUE(waitFor([&] { return std::ranges::count_if(fields, isBesideTheFirst) == columns; })) << width;
    }
}

} // namespace card_main_data_test
