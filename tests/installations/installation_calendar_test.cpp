/*
 * Runs the calendar and the list of installations against the demo service, each in a window of
 * its own over a shared kind of state. A test opens a view as some member, plants answers or
 * failures in the service, and then acts through clicks, keys or the state itself. What it checks
 * is the text on the screen, the selected day and the signals sent out. Loading takes time, so
 * most steps wait for a text or a flag before the next one. The last test needs no service and
 * fills a single event card directly.
 */
#include "installations/calendar/installation_calendar_view.h"

#include "core/clock.h"
#include "core/text.h"
#include "demo/installations/installations.h"
#include "installations/calendar/installation_event_card.h"
#include "installations/calendar/installation_list_view.h"
#include "installations/calendar/installations_by_day.h"
#include "installations/calendar/month_days.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/lists/lazy_rows.h"

#include <QScrollBar>
#include <QTest>

#include <gtest/gtest.h>

namespace installation_calendar_test {

using namespace Qt::StringLiterals;

class InstallationCalendarTest : public testing::Test {
protected:
    // Signs in as the given member and shows a new View that has finished loading. The old window
    // goes first, then the state its view refers to, then the member whose api and session that
    // state uses; another order would leave one of them with a dead reference. A reference from an
    // earlier call must not be used after the next one.
    template <typename View> View& open(const QString& email = u"owner@rivton.test"_s)
    {
        window.reset();
        state.reset();
        member = std::make_unique<PageServices>(service, email);
        state = std::make_unique<InstallationsState>(member->api, member->session, notices);
        auto* view = new View(*state);
        window = std::make_unique<TestWindow>(view);
        state->reloadInstallationsScreen();
        EXPECT_TRUE(waitFor([&] { return !state->isCalendarLoading() && !state->isListLoading(); }));
        return *view;
    }
    // The accessible name begins with the selected day's date; a comma and the count follow only
    // once the month is known.
    QString spokenDay(const QWidget& view) { return view.findChild<MonthDays*>()->accessibleName(); }
    QDate today = currentTime().toLocalTime().date();

    DemoService service;
    std::unique_ptr<PageServices> member;
    std::unique_ptr<InstallationsState> state;
    QWidget screen;
    AnsweredDialogs notices;
    std::unique_ptr<TestWindow> window;
};

TEST_F(InstallationCalendarTest, aMonthThatCouldNotBeLoadedNeverLooksFree)
{
    auto& view = open<InstallationCalendarView>();
    service.answer("GET", u"/api/installations"_s, 500, {}); // one of two: its month, or what comes later
    click(view, u"Следующий месяц"_s);
    ASSERT_TRUE(shows(view, u"Повторить"_s));
    // A failed load leaves no installations to show, and that must not read as a free day.
    EXPECT_FALSE(findShown(view, u"На этот день монтажей нет"_s));
    const QDate first = firstDayOfMonth(today).addMonths(1);
    EXPECT_EQ(spokenDay(view), formatDate(first)); // and no count

    // The planted 500 is used up, so this attempt reaches the demo service and the count comes
    // back.
    click(view, u"Повторить"_s);
    EXPECT_TRUE(waitFor([&] { return spokenDay(view).startsWith(formatDate(first) + u", "_s); }));
    EXPECT_TRUE(hides(view, u"Повторить"_s));
}

TEST_F(InstallationCalendarTest, whatASearchLeftIsNotTakenForTheMonth)
{
    auto& view = open<InstallationCalendarView>();
    state->searchCalendar(state->monthInstallations().value(0).orderNumber);
    ASSERT_TRUE(waitFor([&] { return !state->isCalendarLoading(); }));
    ASSERT_FALSE(state->monthInstallations().isEmpty());
    // The hits of the search are still in the state when the whole month fails to load. Clearing
    // the search must lead to the offer to repeat, not to a month that seems to have only these
    // hits.
    service.answer("GET", u"/api/installations"_s, 500, {});
    state->searchCalendar({});
    EXPECT_TRUE(shows(view, u"Повторить"_s));
}

TEST_F(InstallationCalendarTest, isWalkedThroughByKeys)
{
    auto& view = open<InstallationCalendarView>();
    state->selectCalendarDay({2026, 3, 12});
    ASSERT_TRUE(shows(view, longDayText({2026, 3, 12})));
    view.findChild<MonthDays*>()->setFocus();
    // Each step starts where the last one ended. Down adds a week, 13 to 20 March; Left from 1
    // March crosses into February; PageDown from 31 January stops at 28 February, as there is no
    // 31st.
    const std::pair<int, QDate> steps[] = {{Qt::Key_Right, {2026, 3, 13}}, {Qt::Key_Down, {2026, 3, 20}},
        {Qt::Key_Home, {2026, 3, 1}}, {Qt::Key_Left, {2026, 2, 28}}, {Qt::Key_PageUp, {2026, 1, 28}},
        {Qt::Key_End, {2026, 1, 31}}, {Qt::Key_PageDown, {2026, 2, 28}}};
    for (const auto& [key, day] : steps) {
        press(view, key);
        EXPECT_EQ(state->selectedDay(), day);
        ASSERT_TRUE(shows(view, longDayText(day)));
    }
}

// A day of the next month shows that month, and yet another one's days come to lie under the pointer.
TEST_F(InstallationCalendarTest, aDoubleClickGoesNoFurtherThanAClick)
{
    const auto planned = [](const QString& day) {
        return QJsonObject{{u"id"_s, day}, {u"status"_s, u"planned"_s}, {u"scheduled_start_date"_s, day}};
    };
    // Answers the same two whatever period is asked for, so with March on the screen both are
    // still to come.
    service.on("GET", u"/api/installations"_s, [planned](const DemoRequest&) -> DemoReply {
        return {.json = QJsonArray{planned(u"2026-05-12"_s), planned(u"2026-06-12"_s)}};
    });
    auto& view = open<InstallationCalendarView>();
    state->selectCalendarDay({2026, 3, 12});
    ASSERT_TRUE(shows(view, longDayText({2026, 3, 12})));
    const auto* days = view.findChild<MonthDays*>();
    // The clicks go to the window at a place, not to the target widget. The second one therefore
    // reaches whatever lies under the pointer after the first.
    const auto doubleClick = [&view](const QWidget* target, QPoint place) {
        QTest::mouseDClick(view.window()->windowHandle(), Qt::LeftButton, {}, target->mapTo(view.window(), place));
    };
    // The last cell of March 2026, in weeks from Monday, is 5 April. The first click turns the
    // page to April, where the same corner is a day of May; the selection must not move on to it.
    doubleClick(days, days->rect().bottomRight() - QPoint(9, 9));
    EXPECT_EQ(state->selectedDay(), QDate(2026, 4, 5));

    ASSERT_TRUE(shows(view, u"Май · 1"_s));
    QCoreApplication::processEvents(); // it finds its place
    const QWidget* may = findShown(view, u"Май · 1"_s);
    doubleClick(may, may->rect().center());
    // A click on a later month selects its first day, not the 12th on which something is planned.
    // Staying in May shows that the second click did not hit June.
    EXPECT_EQ(state->selectedDay(), QDate(2026, 5, 1));
}

TEST_F(InstallationCalendarTest, aFullDayIsReadFromItsBeginning)
{
    service.on("GET", u"/api/installations"_s, [](const DemoRequest&) -> DemoReply {
        QJsonArray planned;
        // Odd numbers fall on the 12th and even ones on the 13th, ten on each day.
        for (int i = 0; i < 20; ++i)
            planned.append(QJsonObject{{u"id"_s, QString::number(i)}, {u"status"_s, u"planned"_s},
                {u"scheduled_start_date"_s, i % 2 ? u"2026-03-12"_s : u"2026-03-13"_s}});
        return {.json = planned};
    });
    auto& view = open<InstallationCalendarView>();
    state->selectCalendarDay({2026, 3, 12});
    ASSERT_TRUE(shows(view, u"10 монтажей"_s));
    QScrollBar* bar = view.findChild<LazyRows*>()->verticalScrollBar();
    bar->setValue(bar->maximum());
    // Makes sure that ten cards overflow the view; otherwise the bar would be at 0 anyway and the
    // last check would prove nothing.
    ASSERT_GT(bar->value(), 0);
    state->selectCalendarDay({2026, 3, 13});
    EXPECT_TRUE(waitFor([bar] { return bar->value() == 0; }));
}

TEST_F(InstallationCalendarTest, opensAndMovesWhatIsPlanned)
{
    auto& view = open<InstallationCalendarView>();
    const auto* sample = service.data<DemoInstallations>().find(sampleInstallationId(SampleInstallation::overlap));
    state->selectCalendarDay(sample->schedule.startDate);
    QStringList wanted;
    QObject::connect(&view, &InstallationCalendarView::openWanted, &view,
        [&](const InstallationSummary& one) { wanted << u"open "_s + one.id; });
    QObject::connect(&view, &InstallationCalendarView::rescheduleWanted, &view,
        [&](const InstallationSummary& one) { wanted << u"move "_s + one.id; });
    // The sample may lie in another month than the one first loaded, and until that month is there
    // installationWithId has nothing to give.
    ASSERT_TRUE(waitFor([&] { return state->installationWithId(sample->id) && !state->isCalendarLoading(); }));
    const QString order = u"Заказ "_s + state->installationWithId(sample->id)->orderNumber;
    ASSERT_TRUE(shows(view, order));
    click(view, order);
    // Climbs from the order's text to the card around it. Looking for the button inside this card
    // keeps the test from pressing that of another installation on the same day.
    QWidget* card = findShown(view, order)->parentWidget();
    while (!qobject_cast<InstallationEventCard*>(card))
        card = card->parentWidget();
    static_cast<QAbstractButton*>(findShown(*card, u"Назначить или перенести"_s))->click();
    EXPECT_EQ(wanted.value(0), u"open "_s + sample->id);
    EXPECT_TRUE(wanted.value(1).startsWith(u"move "_s));
}

// The same member is tried in both views: the list names the installer but no margin, and the
// calendar offers neither a choice of installers nor a way to reschedule.
TEST_F(InstallationCalendarTest, installersSeeNoMoneyAndNobodyElse)
{
    auto& list = open<InstallationListView>(u"installer@rivton.test"_s);
    ASSERT_TRUE(shows(list, u"Рустам Галиев"_s));
    EXPECT_FALSE(findShown(list, u"Маржа"_s));
    auto& calendar = open<InstallationCalendarView>(u"installer@rivton.test"_s);
    EXPECT_FALSE(findShown(calendar, u"Монтажник"_s));
    EXPECT_FALSE(findShown(calendar, u"Назначить или перенести"_s));
}

// Else somebody names a price that lacks a material.
TEST_F(InstallationCalendarTest, aPriceThatIsNotWholeSaysSoInTheListToo)
{
    InstallationEventCard card({.showsDate = true, .showsMoney = true});
    card.show();
    card.refresh({.totalSale = 5000, .isPricingComplete = false, .unpricedLineCount = 1}, true, {});
    EXPECT_TRUE(findShown(card, u"Без цены: 1"_s));
    card.refresh({.totalSale = 5100}, true, {});
    // With no unpriced line the note has to vanish, not to count zero.
    EXPECT_FALSE(findShown(card, u"Без цены: 0"_s));
}

} // namespace installation_calendar_test
