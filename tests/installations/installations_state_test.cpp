#include "installations/calendar/installations_state.h"

#include "api/session_controller.h"
#include "core/clock.h"
#include "demo/demo_service.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

namespace installations_state_test {

using namespace Qt::StringLiterals;

static const QString all = u"/api/installations"_s, mine = u"/api/installations/my"_s;

static QJsonObject installation(const QString& id, const QString& day, const QString& installer = u"Рустам"_s)
{
    return {{u"id"_s, id}, {u"order_id"_s, u"7"_s}, {u"order_revision"_s, 3}, {u"order_number"_s, u"ФП-"_s + id},
        {u"status"_s, u"planned"_s}, {u"scheduled_start_date"_s, day}, {u"scheduled_start_time"_s, u"10:00"_s},
        {u"assignee"_s, QJsonObject{{u"id"_s, installer}, {u"name"_s, installer}, {u"kind"_s, u"external"_s}}}};
}

struct LastDayOfMarch {
    LastDayOfMarch()
    {
        currentTime = [] { return QDateTime(QDate(2026, 3, 31), QTime(12, 0)); };
    }
    ~LastDayOfMarch() { currentTime = &QDateTime::currentDateTimeUtc; }
};

// The server has two installations in each month that it is asked for.
class Installations : public testing::Test {
protected:
    explicit Installations(const QString& email = u"manager@rivton.test"_s)
    {
        const auto answer = [](const DemoRequest& request) -> DemoReply {
            const QString month = request.query.queryItemValue(u"date_from"_s).left(8);
            return {.json = QJsonArray{installation(month + u'1', month + u"05"_s),
                        installation(month + u'2', month + u"12"_s, u"Бригада"_s)}};
        };
        service.on("GET", all, answer);
        service.on("GET", mine, answer);
        finished(session.signIn(email, u"rivton"_s));
    }
    void load()
    {
        state.setListInSight(true);
        finished(state.reloadInstallationsScreen());
        service.forgetRequests();
    }
    QStringList inMonth() const
    {
        QStringList ids;
        for (const InstallationSummary& one : state.monthInstallations())
            ids << one.id;
        return ids;
    }
    bool settles()
    {
        return waitFor([this] { return !state.isCalendarLoading() && !state.isListLoading(); });
    }

    const LastDayOfMarch today;
    DemoService service;
    ApiClient api{service.url()};
    SessionController session{api};
    AnsweredDialogs notices;
    InstallationsState state{api, session, notices};
};

class InstallationsOfAnInstaller : public Installations {
protected:
    InstallationsOfAnInstaller() : Installations(u"installer@rivton.test"_s) { }
};

class InstallationsOfAReader : public Installations {
protected:
    InstallationsOfAReader() : Installations(u"measurer@rivton.test"_s) { }
};

// It holds all years: whoever looks at the month does not wait for it.
TEST_F(Installations, areListedWhenTheirTabIsOpened)
{
    const auto isListed = [this] {
        return std::ranges::any_of(
            service.requests("GET", all), [](const DemoRequest& request) { return request.query.isEmpty(); });
    };
    finished(state.reloadInstallationsScreen());
    EXPECT_FALSE(isListed());
    state.setListInSight(true);
    EXPECT_TRUE(state.isListLoading());
    ASSERT_TRUE(settles());
    EXPECT_TRUE(isListed());
    service.forgetRequests();
    state.setListInSight(false);
    state.setListInSight(true);
    ASSERT_TRUE(settles());
    EXPECT_FALSE(isListed()); // it is known
    finished(state.reloadInstallationsScreen());
    EXPECT_TRUE(isListed());
}

// He may read no installation alone.
TEST_F(InstallationsOfAReader, areFoundByTheirLinkInTheList)
{
    QString found;
    QObject::connect(&state, &InstallationsState::routeInstallationFound, &state,
        [&](const InstallationSummary& one) { found = one.id; });
    finished(state.reloadInstallationsScreen());
    state.openRouteInstallation(u"1"_s); // of no month
    EXPECT_TRUE(waitFor([&] { return found == u"1"_s; }));
}

TEST_F(Installations, showTheMonthThatWasAskedForLast)
{
    load();
    EXPECT_EQ(inMonth(), QStringList({u"2026-03-1"_s, u"2026-03-2"_s}));
    const auto april = service.hold("GET", all);
    state.shiftCalendarMonth(1);
    EXPECT_EQ(state.selectedDay(), QDate(2026, 4, 1));
    EXPECT_FALSE(state.isMonthLoaded());
    ASSERT_TRUE(waitFor([&] { return april->hasArrived(); }));
    state.shiftCalendarMonth(1);
    ASSERT_TRUE(settles());
    april->letGo();
    finished(state.loadInstallationList());
    EXPECT_TRUE(state.isMonthLoaded());
    EXPECT_EQ(inMonth(), QStringList({u"2026-05-1"_s, u"2026-05-2"_s}));
}

TEST_F(Installations, neverTakeAFailedMonthForAFreeOne)
{
    load();
    const DemoReply refusal = DemoReply::failure(503, u"Сервер обновляется"_s);
    service.answer("GET", all, refusal);
    finished(state.loadInstallationCalendar()); // the same month again: it stays in sight
    EXPECT_EQ(notices.told, QStringList(u"Сервер обновляется"_s));
    EXPECT_TRUE(state.isMonthLoaded());
    service.answer("GET", all, refusal);
    state.shiftCalendarMonth(1);
    ASSERT_TRUE(settles());
    EXPECT_FALSE(state.isMonthLoaded());
    EXPECT_EQ(state.calendarError(), u"Сервер обновляется");
    EXPECT_EQ(notices.told.size(), 1);
    finished(state.loadInstallationCalendar());
    EXPECT_TRUE(state.isMonthLoaded());
    EXPECT_EQ(state.calendarError(), QString());
}

TEST_F(Installations, thatAreOutOfDateGiveWayToTheReason)
{
    load();
    const DemoReply refusal = DemoReply::failure(503, u"Сервер обновляется"_s);
    const auto failLoads = [&](int count) {
        for (int i = 0; i < count; ++i)
            service.answer("GET", all, refusal);
    };
    failLoads(1);
    state.changeListStatusFilter(u"completed"_s); // planned ones would stand under it
    ASSERT_TRUE(settles());
    EXPECT_TRUE(state.listInstallations().isEmpty());
    EXPECT_EQ(state.listError(), u"Сервер обновляется");

    load();
    failLoads(3);
    finished(state.reloadAfterWrite());
    EXPECT_FALSE(state.isMonthLoaded());
    EXPECT_TRUE(state.listInstallations().isEmpty());
    EXPECT_TRUE(notices.told.isEmpty()); // the reason stands in their place
}

TEST_F(Installations, areFilteredByInstallerWithoutTheServer)
{
    load();
    state.changeInstallerFilter(u"Бригада"_s);
    EXPECT_EQ(inMonth(), QStringList(u"2026-03-2"_s));
    EXPECT_EQ(state.futureMonths(), QList<FutureMonthCount>({{QDate(2026, 4, 1), 1}}));
    EXPECT_TRUE(service.requests("GET", all).isEmpty());
}

TEST_F(Installations, areListedAgainForEachNewChoiceOnly)
{
    load();
    state.changeListStatusFilter(u"planned"_s);
    state.changeListStatusFilter(u"planned"_s);
    state.clearListPeriod();
    ASSERT_TRUE(settles());
    state.setListPeriod({QDate(2026, 3, 1), QDate(2026, 3, 31)});
    ASSERT_TRUE(settles());
    const QList<DemoRequest> sent = service.requests("GET", all);
    ASSERT_EQ(sent.size(), 2);
    EXPECT_EQ(sent[1].query.toString(), u"status=planned&date_from=2026-03-01&date_to=2026-03-31");
}

TEST_F(InstallationsOfAnInstaller, areSearchedHere)
{
    load();
    state.searchCalendar(u"2026-03-2 "_s);
    EXPECT_EQ(inMonth(), QStringList(u"2026-03-2"_s));
    state.searchList(u"никто"_s);
    EXPECT_TRUE(state.listInstallations().isEmpty());
    EXPECT_TRUE(state.installerChoices().isEmpty());
    EXPECT_TRUE(service.requests("GET", mine).isEmpty());
}

TEST_F(Installations, areMovedUnderTheRevisionThatWasShown)
{
    const QString path = all + u"/5/reschedule"_s;
    const auto move = std::make_shared<Rescheduling>(
        Rescheduling{.shown = parseInstallationSummary(installation(u"5"_s, u"2026-03-12"_s))});
    ScheduleChoice choice = move->opened;
    choice.startTime.clear();
    choice.startDate = QDate(2026, 3, 20);

    // A colleague was faster: the next press knows what he did.
    QJsonObject moved = installation(u"5"_s, u"2026-03-15"_s);
    moved.insert("order_revision"_L1, 4);
    service.answer("POST", path, DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s));
    service.answer("GET", all + u"/5"_s, 200, moved);
    EXPECT_FALSE(finished(state.applyReschedule(move, choice)));
    EXPECT_EQ(notices.told.last(), u"Не удалось перенести монтаж: Заказ изменился");
    EXPECT_EQ(move->shown.schedule.startDate, QDate(2026, 3, 15));

    // The answer gets lost, but not the move. The server gives one day an end, too.
    moved = installation(u"5"_s, u"2026-03-20"_s);
    moved.insert("scheduled_end_date"_L1, u"2026-03-20"_s);
    moved.insert("scheduled_start_time"_L1, u"09:00"_s);
    service.breakOff("POST", path);
    service.answer("GET", all + u"/5"_s, 200, moved);
    EXPECT_TRUE(finished(state.applyReschedule(move, choice)));
    EXPECT_EQ(notices.told.last(), u"Монтаж ФП-5 перенесён");
    const QList<DemoRequest> sent = service.requests("POST", path);
    ASSERT_EQ(sent.size(), 2);
    EXPECT_EQ(sent[0].headers.value("if-match"), "3");
    EXPECT_EQ(sent[1].headers.value("if-match"), "4");
    EXPECT_EQ(sent[1].json(),
        QJsonObject({{u"scheduled_start_date"_s, u"2026-03-20"_s}, {u"scheduled_start_time"_s, u"09:00"_s},
            {u"assignee"_s, QJsonObject{{u"id"_s, u"Рустам"_s}, {u"kind"_s, u"external"_s}}},
            {u"allow_conflict"_s, false}}));
}

TEST_F(Installations, areNotMovedOnceTheyHaveBegun)
{
    const auto move = std::make_shared<Rescheduling>(
        Rescheduling{.shown = parseInstallationSummary(installation(u"5"_s, u"2026-03-12"_s))});
    ScheduleChoice choice = move->opened;
    choice.startDate = QDate(2026, 3, 20);
    QJsonObject begun = installation(u"5"_s, u"2026-03-12"_s);
    begun.insert("status"_L1, u"in_progress"_s);
    service.answer(
        "POST", all + u"/5/reschedule"_s, DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s));
    service.answer("GET", all + u"/5"_s, 200, begun);
    EXPECT_FALSE(finished(state.applyReschedule(move, choice)));
    EXPECT_EQ(notices.told.last(), u"Не удалось перенести монтаж: В работе");
    EXPECT_EQ(service.requests("POST", all + u"/5/reschedule"_s).size(), 1);
}

// Nothing that the member chose himself is in the way.
TEST_F(Installations, keepTheInstallerWhomAColleagueHasJustAssigned)
{
    const auto move = std::make_shared<Rescheduling>(
        Rescheduling{.shown = parseInstallationSummary(installation(u"5"_s, u"2026-03-12"_s))});
    ScheduleChoice choice = move->opened;
    choice.startDate = QDate(2026, 3, 20);
    service.answer(
        "POST", all + u"/5/reschedule"_s, DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s));
    service.answer("GET", all + u"/5"_s, 200, installation(u"5"_s, u"2026-03-12"_s, u"Бригада"_s));
    service.answer("POST", all + u"/5/reschedule"_s, 200, installation(u"5"_s, u"2026-03-20"_s, u"Бригада"_s));
    EXPECT_TRUE(finished(state.applyReschedule(move, choice)));
    const QJsonObject sent = service.requests("POST", all + u"/5/reschedule"_s).last().json();
    EXPECT_EQ(textOf(objectOf(sent, u"assignee"), u"id"), u"Бригада");
    EXPECT_EQ(textOf(sent, u"scheduled_start_date"), u"2026-03-20");
}

TEST_F(Installations, nameTheInstallerWhomNoListKnowsYet)
{
    const auto move = std::make_shared<Rescheduling>(
        Rescheduling{.shown = parseInstallationSummary(installation(u"5"_s, u"2026-03-12"_s))});
    ScheduleChoice choice = move->opened;
    choice.assignee = {};
    service.answer(
        "POST", all + u"/5/reschedule"_s, DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s));
    service.answer("GET", all + u"/5"_s, 200, installation(u"5"_s, u"2026-03-12"_s, u"Бригада"_s));
    EXPECT_FALSE(finished(state.applyReschedule(move, choice)));
    EXPECT_EQ(move->colleaguesText, u"Монтажник: Бригада, у вас Не назначен");
}

TEST_F(Installations, goBackToTheDayOfBeforeWhenTheMemberSaysSo)
{
    const QString path = all + u"/5/reschedule"_s;
    const auto move = std::make_shared<Rescheduling>(
        Rescheduling{.shown = parseInstallationSummary(installation(u"5"_s, u"2026-03-12"_s))});
    ScheduleChoice choice = move->opened;
    choice.startDate = QDate(2026, 3, 20);
    service.answer("POST", path, DemoReply::failure(409, u"Заказ изменился"_s, u"order_revision_conflict"_s));
    service.answer("GET", all + u"/5"_s, 200, installation(u"5"_s, u"2026-03-15"_s));
    EXPECT_FALSE(finished(state.applyReschedule(move, choice)));
    service.answer("POST", path, 200, installation(u"5"_s, u"2026-03-12"_s));
    EXPECT_TRUE(finished(state.applyReschedule(move, move->opened)));
    EXPECT_EQ(textOf(service.requests("POST", path).last().json(), u"scheduled_start_date"), u"2026-03-12");
}

TEST_F(Installations, followTheCalendarAfterMidnight)
{
    load();
    const QDate today = state.selectedDay();
    currentTime = [] { return QDateTime(QDate(2026, 4, 1), QTime(8, 0)); };
    state.followToday();
    EXPECT_EQ(state.selectedDay(), today.addDays(1));
    state.selectCalendarDay(QDate(2026, 4, 9)); // chosen: it stays
    ASSERT_TRUE(settles());
    service.forgetRequests();
    currentTime = [] { return QDateTime(QDate(2026, 4, 2), QTime(8, 0)); };
    state.followToday();
    EXPECT_EQ(state.selectedDay(), QDate(2026, 4, 9));
    EXPECT_TRUE(waitFor([&] { return !service.requests("GET", all).isEmpty(); })) << "what was planned since";
    ASSERT_TRUE(settles());

    service.answer("GET", all, 503, {});
    currentTime = [] { return QDateTime(QDate(2026, 4, 3), QTime(8, 0)); };
    state.followToday();
    ASSERT_TRUE(settles());
    EXPECT_FALSE(inMonth().isEmpty() || !state.isMonthLoaded()) << "a computer wakes up before its network does";
    EXPECT_TRUE(notices.told.isEmpty());
    for (const bool isMissed : {true, false}) { // a minute later, and another one
        service.forgetRequests();
        state.followToday();
        ASSERT_TRUE(settles());
        EXPECT_EQ(!service.requests("GET", all).isEmpty(), isMissed);
    }
}

TEST_F(Installations, areFoundByTheirLinkOnce)
{
    QStringList found;
    QObject::connect(&state, &InstallationsState::routeInstallationFound, &state,
        [&](const InstallationSummary& one) { found << one.id; });
    const auto held = service.hold("GET", all);
    state.openRouteInstallation(u"88"_s);
    state.reloadInstallationsScreen();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(service.requests("GET", all + u"/88"_s).isEmpty()); // it may still be among them
    service.answer("GET", all + u"/88"_s, 200, installation(u"88"_s, u"2024-03-12"_s));
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return found == QStringList(u"88"_s); }));
    load();
    EXPECT_EQ(found.size(), 1);

    state.openRouteInstallation(u"2026-03-2"_s); // in the month
    EXPECT_TRUE(waitFor([&] { return found.last() == u"2026-03-2"_s; }));
    EXPECT_TRUE(service.requests("GET", all).isEmpty());

    state.openRouteInstallation(u"89"_s);
    service.answer("GET", all + u"/89"_s, DemoReply::failure(404, u"Монтаж не найден"_s));
    EXPECT_TRUE(waitFor([&] { return notices.told == QStringList(u"Не удалось открыть монтаж: Монтаж не найден"_s); }));
}

TEST(LaterInstallations, areCountedByMonth)
{
    const auto with = [](QDate day, const QString& status = u"planned"_s) {
        return InstallationSummary{.schedule = {.startDate = day}, .status = status};
    };
    const QDate march(2026, 3, 1);
    QList<InstallationSummary> later{with(QDate(2026, 3, 31)), with(QDate(2027, 1, 9)), with(QDate(2026, 4, 1)),
        with(QDate(2026, 4, 30), u" In_Progress "_s), with(QDate(2026, 5, 1), u"completed"_s),
        with(QDate(2026, 5, 1), u"cancelled"_s), with({})};
    EXPECT_EQ(
        countFutureMonths(later, march), QList<FutureMonthCount>({{QDate(2026, 4, 1), 2}, {QDate(2027, 1, 1), 1}}));
    for (int month = 1; month <= 12; ++month)
        later << with(QDate(2028, month, 1));
    EXPECT_EQ(countFutureMonths(later, march).size(), 8);
    EXPECT_EQ(countFutureMonths(later, march).last().month, QDate(2028, 6, 1));
}

TEST(KnownInstallers, canBeChosenUnlessTheyAreSwitchedOff)
{
    const InstallationAssignee rustam{.id = u"1"_s}, left{.id = u"2"_s, .isActive = false}, gone{.id = u"3"_s};
    EXPECT_EQ(installerChoices({rustam, left}, {}), QList{rustam});
    EXPECT_EQ(installerChoices({rustam, left}, left), (QList{rustam, left})); // he is the present one
    EXPECT_EQ(installerChoices({rustam, left}, gone), (QList{rustam, gone}));
}

TEST(KnownInstallers, growAndAreReplacedByTheCompanysList)
{
    const InstallationAssignee rustam{.id = u"1"_s, .name = u"Рустам"_s, .phone = u"+7"_s};
    const auto by = [](const AssigneeRef& who, const QString& name) {
        return InstallationSummary{.schedule = {.assignee = who}, .assigneeName = name};
    };
    const auto known = mergeAssigneesFromInstallations({rustam},
        {by({u"external"_s, u"2"_s}, u" Бригада "_s), by({u"member"_s, u"1"_s}, u"Р. Галиев"_s), by({}, u"Никто"_s),
            by({u"member"_s, u"3"_s}, {})});
    const InstallationAssignee crew{.id = u"2"_s, .name = u"Бригада"_s, .kind = u"external"_s};
    EXPECT_EQ(known, QList<InstallationAssignee>({crew, rustam}));
    const InstallationAssignee renamed{.id = u"2"_s, .name = u"Юг-Монтаж"_s, .kind = u"external"_s};
    EXPECT_EQ(mergeFetchedAssignees(known, {renamed}), QList<InstallationAssignee>({rustam, renamed}));
}

} // namespace installations_state_test
