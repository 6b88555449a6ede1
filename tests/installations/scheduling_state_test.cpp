#include "installations/planning/scheduling_state.h"

#include "core/clock.h"
#include "core/text.h"
#include "demo/installations/installations.h"
#include "order_data/order_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace scheduling_state_test {

using namespace Qt::StringLiterals;

static const QString installations = u"/api/installations"_s;

class Scheduling : public testing::Test {
protected:
    Scheduling() { setHour(6); }
    ~Scheduling() override { currentTime = &QDateTime::currentDateTimeUtc; }
    void setHour(int hour)
    {
        currentTime = [day = today, hour] { return QDateTime(day, QTime(hour, 0)); };
    }
    void open()
    {
        state.reset();
        const QJsonObject order = finished(fetchOrder(api, orderId));
        state = std::make_unique<InstallationSchedulingState>(api, dialogs, dialogs, order);
        ASSERT_TRUE(waitFor([this] { return state->isReady(); }));
    }
    bool saves() { return finished(state->scheduleInstallationForOrder()); }
    const DemoInstallation* planned() { return service.data<DemoInstallations>().ofOrder(orderId); }
    void planAsColleague(QDate day, const std::function<void(InstallationSchedulingState& other)>& choose = {})
    {
        SignedInClient colleague(service, u"owner@rivton.test"_s);
        InstallationSchedulingState other(colleague, dialogs, dialogs, finished(fetchOrder(colleague, orderId)));
        ASSERT_TRUE(waitFor([&] { return other.isReady(); }));
        if (choose)
            choose(other);
        else
            other.chooseStart(day, u"11:00"_s);
        ASSERT_TRUE(finished(other.scheduleInstallationForOrder()));
    }

    DemoService service;
    SignedInClient api{service};
    AnsweredDialogs dialogs;
    const QString orderId = sampleOrderId(SampleOrder::readyForInstallation);
    const QDate today = QDate::currentDate(), monday = today.addDays(8 - today.dayOfWeek());
    std::unique_ptr<InstallationSchedulingState> state;
};

TEST_F(Scheduling, startsWithTheCompanysHours)
{
    const struct {
        QString dayStart;
        int minutes;
        QString end;
        int daysLater;
    } cases[]{
        {u"08:30"_s, 240, u"12:30"_s, 0}, {u"22:00"_s, 240, u"02:00"_s, 1}, {u"09:00"_s, 2 * 1440 + 60, u"10:00"_s, 2}};
    for (const auto& [dayStart, minutes, end, daysLater] : cases) {
        service.answer("GET", installations + u"/schedule-settings"_s, 200,
            QJsonObject{{u"day_start_time"_s, dayStart}, {u"default_duration_minutes"_s, minutes}});
        open();
        const ScheduleChoice expected{
            .startDate = today, .endDate = today.addDays(daysLater), .startTime = dayStart, .endTime = end};
        EXPECT_EQ(state->choice(), expected) << qPrintable(dayStart);
        EXPECT_FALSE(state->hasUnsavedChoice());
    }
}

// In the evening nobody can begin this morning any more.
TEST_F(Scheduling, proposesNoTimeThatHasPassed)
{
    setHour(20);
    const QDate next = today.addDays(today.dayOfWeek() == Qt::Saturday ? 2 : 1); // nobody works on Sundays
    service.answer("GET", installations + u"/availability"_s, 200,
        QJsonObject{{u"slots"_s,
            QJsonArray{QJsonObject{{u"scheduled_start_date"_s, today.toString(Qt::ISODate)}},
                QJsonObject{{u"scheduled_start_date"_s, next.toString(Qt::ISODate)}}}}});
    open();
    EXPECT_EQ(state->choice().startDate, next);
    ASSERT_TRUE(waitFor([this] { return !state->nearestPeriods().isEmpty(); }));
    EXPECT_EQ(state->nearestPeriods().first().startDate, next);
}

TEST_F(Scheduling, takesAsLongAsBeforeButNotLongerIntoTheEvening)
{
    const QDate tuesday = monday.addDays(1), wednesday = monday.addDays(2);
    const struct {
        ScheduleChoice planned;
        QString time;
        ScheduleChoice moved;
    } cases[]{
        {{today, today.addDays(2), u"09:00"_s, u"18:00"_s}, u"14:00"_s, {monday, wednesday, u"14:00"_s, u"18:00"_s}},
        {{today, today, u"09:00"_s, u"18:00"_s}, u"16:00"_s, {monday, monday, u"16:00"_s, u"18:00"_s}},
        {{today, today, u"09:00"_s, u"24:00"_s}, u"20:00"_s, {monday, monday, u"20:00"_s, u"24:00"_s}},
        {{today, today, u"09:00"_s, u"13:00"_s}, u"10:00"_s, {monday, monday, u"10:00"_s, u"14:00"_s}},
        {{today, today, u"09:00"_s, u"15:00"_s}, u"10:00"_s, {monday, monday, u"10:00"_s, u"16:00"_s}},
        {{today, today, u"09:00"_s, u"15:00"_s}, u"13:00"_s, {monday, monday, u"13:00"_s, u"18:00"_s}},
        {{today, today, u"09:00"_s, u"12:00"_s}, u"14:00"_s, {monday, monday, u"14:00"_s, u"17:00"_s}},
        {{today, today.addDays(1), u"22:00"_s, u"02:00"_s}, u"23:00"_s, {monday, tuesday, u"23:00"_s, u"03:00"_s}},
        {{today, {}, u"09:00"_s, {}}, u"10:00"_s, {monday, {}, u"10:00"_s, {}}},
        // It would be over before it starts: it takes the usual time.
        {{today, {}, u"09:00"_s, u"18:00"_s}, u"22:00"_s, {monday, tuesday, u"22:00"_s, u"02:00"_s}},
    };
    for (const auto& [planned, time, moved] : cases) {
        const QJsonObject order{{u"id"_s, u"7"_s},
            {u"installation_state"_s,
                QJsonObject{{u"id"_s, u"5"_s}, {u"scheduled_start_date"_s, planned.startDate.toString(Qt::ISODate)},
                    {u"scheduled_end_date"_s, planned.endDate.toString(Qt::ISODate)},
                    {u"scheduled_start_time"_s, planned.startTime}, {u"scheduled_end_time"_s, planned.endTime}}}};
        state = std::make_unique<InstallationSchedulingState>(api, dialogs, dialogs, order);
        ASSERT_TRUE(waitFor([this] { return state->isReady(); }));
        state->chooseStart(monday, time);
        EXPECT_EQ(state->choice(), moved);
        state->chooseStart(today, planned.startTime); // thought better of it
        EXPECT_EQ(state->choice(), planned);
    }
}

// A new one ends by the company's usual time until somebody has chosen an end.
TEST_F(Scheduling, keepsTheEndThatWasChosen)
{
    open();
    state->chooseStart(monday, u"11:00"_s);
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday, u"11:00"_s, u"15:00"_s}));
    const AvailabilitySlot free{monday, monday, u"09:00"_s, u"18:00"_s}; // longer than usual
    state->choosePeriod(free);
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday, u"09:00"_s, u"18:00"_s}));
    state->chooseStart(monday, u"10:00"_s); // which is of no free period
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday, u"10:00"_s, u"14:00"_s}));
    state->choosePeriod({monday, monday.addDays(1), u"16:00"_s, u"11:00"_s});
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday.addDays(1), u"16:00"_s, u"11:00"_s}));
    state->choosePeriod({monday, monday, u"14:00"_s, u"13:00"_s}); // an end that the server didn't tell
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday, u"14:00"_s, u"18:00"_s}));
    state->chooseEnd(monday.addDays(2), u"18:00"_s);
    state->choosePeriod(free);
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday.addDays(2), u"09:00"_s, u"18:00"_s}));
    state->chooseStart(monday, u"12:00"_s);
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday.addDays(2), u"12:00"_s, u"18:00"_s}));

    const QDate next = monday.addDays(7);
    state->chooseStart(next, u"09:00"_s);
    EXPECT_EQ(state->choice(), (ScheduleChoice{next, next.addDays(2), u"09:00"_s, u"18:00"_s}));
    state->chooseEnd(next, u"17:00"_s);
    state->chooseStart(next, u"15:00"_s);
    state->chooseStart(monday, u"10:00"_s);
    EXPECT_EQ(state->choice(), (ScheduleChoice{monday, monday, u"10:00"_s, u"18:00"_s}));
}

TEST_F(Scheduling, plansAnOrderAndThenMovesItsInstallation)
{
    open();
    ASSERT_TRUE(waitFor([this] { return !state->nearestPeriods().isEmpty(); }));
    const AvailabilitySlot period = state->nearestPeriods().first();
    state->chooseStart(period.startDate, period.startTime);
    ASSERT_TRUE(saves());
    ASSERT_TRUE(planned());
    EXPECT_EQ(planned()->schedule.startDate, period.startDate);
    EXPECT_EQ(planned()->schedule.endTime, period.endTime);
    EXPECT_EQ(dialogs.told.last(), u"Монтаж запланирован на "_s + formatDate(period.startDate));

    const QString id = planned()->id;
    open();
    EXPECT_FALSE(state->isNew());
    EXPECT_EQ(state->choice().startTime, period.startTime);
    state->chooseStart(monday, u"10:00"_s);
    state->chooseInstaller(state->installers().first().id);
    dialogs.answers << true; // should he be busy then
    ASSERT_TRUE(saves());
    EXPECT_EQ(planned()->id, id);
    EXPECT_EQ(planned()->schedule.startDate, monday);
    EXPECT_EQ(planned()->schedule.endTime, u"14:00");
    EXPECT_EQ(planned()->schedule.installer.id, state->installers().first().id);
}

// One that should have started takes as long as before, and whoever does it stays, though the company's list lacks him.
TEST_F(Scheduling, movesAnOverdueInstallationAsAWhole)
{
    QJsonObject order{{u"id"_s, u"7"_s},
        {u"installation_state"_s,
            QJsonObject{{u"id"_s, u"5"_s}, {u"scheduled_start_date"_s, today.addDays(-10).toString(Qt::ISODate)},
                {u"scheduled_end_date"_s, today.addDays(-8).toString(Qt::ISODate)},
                {u"scheduled_start_time"_s, u"9:30"_s}, {u"scheduled_end_time"_s, u"24:00"_s},
                {u"assignee_id"_s, u"gone"_s}, {u"assignee_name"_s, u"Аркадий"_s}}}};
    state = std::make_unique<InstallationSchedulingState>(api, dialogs, dialogs, order);
    ASSERT_TRUE(waitFor([this] { return state->isReady(); }));
    const ScheduleChoice expected{.startDate = today,
        .endDate = today.addDays(2),
        .startTime = u"09:30"_s,
        .endTime = u"24:00"_s,
        .assignee = {.id = u"gone"_s}};
    EXPECT_EQ(state->choice(), expected);
    EXPECT_EQ(state->installers().last().name, u"Аркадий");
}

TEST_F(Scheduling, movesNothingThatHasBegun)
{
    open();
    ASSERT_TRUE(saves());
    open();
    state->chooseStart(monday, u"10:00"_s);
    service.data<DemoInstallations>().installations.last().status = u"in_progress"_s;
    service.answer("POST", installations + u'/' + planned()->id + u"/reschedule"_s,
        DemoReply::failure(409, u"Заказ уже изменён"_s, u"order_revision_conflict"_s));
    EXPECT_FALSE(saves());
    EXPECT_FALSE(saves()); // nor with the next press
    EXPECT_EQ(dialogs.told.last(), u"Не удалось перенести монтаж: В работе");
}

TEST_F(Scheduling, asksOnceWhenTheInstallerIsBusy)
{
    const DemoReply busy = DemoReply::failure(409, u"Рустам занят"_s, u"installation_schedule_conflict"_s);
    open();
    service.answer("POST", installations, busy);
    EXPECT_FALSE(saves()); // thought better of it
    EXPECT_EQ(dialogs.asked, QStringList(u"Пересечение расписания"_s));
    EXPECT_TRUE(dialogs.told.isEmpty());

    service.answer("POST", installations, busy);
    service.answer("POST", installations, busy);
    dialogs.answers << true;
    EXPECT_FALSE(saves());
    EXPECT_EQ(dialogs.asked.size(), 2);
    EXPECT_EQ(dialogs.told, QStringList(u"Рустам занят"_s));

    service.answer("POST", installations, busy);
    dialogs.answers << true;
    EXPECT_TRUE(saves());
    EXPECT_TRUE(service.requests("POST", installations).last().json().value("allow_conflict"_L1).toBool());
}

TEST_F(Scheduling, makesOneInstallationThoughTheAnswerIsLost)
{
    open();
    service.breakOff("POST", installations);
    EXPECT_TRUE(saves());
    EXPECT_EQ(service.requests("POST", installations).size(), 1);

    // Nobody could tell at once whether it had arrived, and the member chose another day since.
    service.data<DemoInstallations>().installations.removeLast();
    open();
    service.breakOff("POST", installations);
    service.answer("GET", u"/api/orders/"_s + orderId, 503, {});
    EXPECT_FALSE(saves());
    EXPECT_TRUE(state->isOrderOutdated());
    state->chooseStart(monday, u"10:00"_s);
    EXPECT_TRUE(saves());
    EXPECT_EQ(service.requests("POST", installations).size(), 2);
    EXPECT_EQ(planned()->schedule.startDate, monday);

    // It had not arrived. Then the order moves on for another reason, which is no failure of the member's.
    service.data<DemoInstallations>().installations.removeLast();
    open();
    service.answer("POST", installations, 503, {});
    EXPECT_FALSE(saves());
    service.answer(
        "POST", installations, DemoReply::failure(409, u"Заказ уже изменён"_s, u"order_revision_conflict"_s));
    EXPECT_TRUE(saves());
}

TEST_F(Scheduling, takesBackAMoveThatArrivesLate)
{
    open();
    ASSERT_TRUE(saves());
    open();
    state->chooseStart(monday, u"11:00"_s);
    service.answer("POST", installations + u'/' + planned()->id + u"/reschedule"_s, 504, {});
    EXPECT_FALSE(saves());
    planAsColleague(monday); // as the late one does
    state->chooseStart(today, u"09:00"_s);
    EXPECT_TRUE(saves());
    EXPECT_EQ(planned()->schedule.startDate, today);
}

TEST(ScheduleChoice, takesAsLongAsBeforeWhenItIsMoved)
{
    const QDate day(2026, 3, 12);
    const struct {
        QDate end;
        QString startTime, endTime, newStart;
        QDate newEnd;
        QString newEndTime;
    } cases[] = {
        {{}, u"09:00"_s, u"13:00"_s, u"11:30"_s, day.addDays(1), u"15:30"_s},
        {day.addDays(2), u"09:00"_s, u"18:00"_s, u"09:00"_s, day.addDays(3), u"18:00"_s},
        {day.addDays(2), u"09:00"_s, u"18:00"_s, u"14:00"_s, day.addDays(3), u"18:00"_s}, // nobody stays until 23:00
        {day.addDays(1), u"22:00"_s, u"02:00"_s, u"09:00"_s, day.addDays(1), u"13:00"_s},
        {{}, u"09:00"_s, u"18:00"_s, u"16:00"_s, {}, u"18:00"_s},
        {{}, u"09:00"_s, u"24:00"_s, u"09:00"_s, {}, u"24:00"_s},
        {{}, {}, u"13:00"_s, u"11:00"_s, {}, u"13:00"_s}, // nobody knows how long it takes
    };
    for (const auto& [end, startTime, endTime, newStart, newEnd, newEndTime] : cases) {
        const ScheduleChoice moved =
            movedTo({.startDate = day, .endDate = end, .startTime = startTime, .endTime = endTime}, day.addDays(1),
                newStart, {});
        EXPECT_EQ(moved.startDate, day.addDays(1));
        EXPECT_EQ(moved.endDate, newEnd);
        EXPECT_EQ(moved.endTime, newEndTime);
    }
}

TEST_F(Scheduling, showsWhatAColleagueHasPlannedMeanwhile)
{
    open();
    planAsColleague(monday);
    EXPECT_FALSE(saves());
    EXPECT_EQ(dialogs.told.last(), u"Заказ уже изменён другим сотрудником");
    EXPECT_TRUE(state->colleaguesPlan().startsWith(
        u"Дата или период: %1, у вас %2\n"_s.arg(formatDate(monday), formatDate(today))));
    EXPECT_EQ(state->choice().startDate, today);
    const QString id = planned()->id;
    EXPECT_TRUE(saves()); // knowingly
    EXPECT_EQ(planned()->id, id);
    EXPECT_EQ(planned()->schedule.startDate, today);

    // Who moves only the date leaves the installer whom a colleague has just assigned.
    open();
    const QString installer = state->installers().last().id;
    dialogs.answers << true << true; // should he be busy then
    planAsColleague({}, [&](InstallationSchedulingState& other) { other.chooseInstaller(installer); });
    state->chooseStart(monday.addDays(7), u"09:00"_s);
    EXPECT_TRUE(saves());
    EXPECT_EQ(planned()->schedule.installer.id, installer);
    EXPECT_EQ(planned()->schedule.startDate, monday.addDays(7));
}

} // namespace scheduling_state_test
