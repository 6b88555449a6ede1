#include "demo/installations/installations.h"
#include "installations/planning/schedule_dialog.h"
#include "installations/planning/scheduling_dialog.h"
#include "installations/settings/planning_settings_panel.h"
#include "order_data/order_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace planning_dialogs_test {

using namespace Qt::StringLiterals;

static const QString settingsPath = u"/api/installations/schedule-settings"_s;

static Task<> chooseSchedule(
    QWidget& opener, InstallationSummary installation, std::optional<ScheduleChoice>& chosen, bool& isClosed)
{
    chosen = co_await openDialog(
        opener, new InstallationScheduleDialog(installation, {{.id = u"1"_s, .name = u"Рустам"_s}}));
    isClosed = true;
}

TEST(PlanningDialogs, moveAnInstallationAndLeaveTheRestAsItWas)
{
    TestWindow window(new QWidget);
    InstallationSummary installation;
    installation.orderNumber = u"2041"_s;
    installation.assigneeName = u"Аркадий"_s; // he has left the company's list
    installation.schedule = {.startDate = QDate::currentDate(),
        .endDate = QDate::currentDate().addDays(2),
        .startTime = u"09:30"_s,
        .endTime = u"24:00"_s,
        .assignee = {.id = u"gone"_s}};
    std::optional<ScheduleChoice> chosen;
    bool isClosed = false;
    chooseSchedule(window, installation, chosen, isClosed);
    ASSERT_TRUE(shows(window, u"Планирование 2041"_s));
    EXPECT_TRUE(shows(window, u"Аркадий"_s));
    EXPECT_TRUE(shows(window, u"Не указано"_s)); // no clock shows 24:00
    click(window, u"09:30"_s);
    type(window, u"Часы"_s, u"16"_s);
    click(window, u"Выбрать"_s);
    ASSERT_TRUE(shows(window, u"16:30"_s)); // the end stays as it is
    click(window, u"Очистить время"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return isClosed; }));
    ScheduleChoice expected = installation.schedule;
    expected.startTime.clear();
    EXPECT_EQ(chosen, expected);
}

static Task<> plan(QWidget& opener, ApiClient& api, std::optional<bool>& answer)
{
    const QJsonObject order = co_await fetchOrder(api, sampleOrderId(SampleOrder::readyForInstallation));
    answer = co_await openInstallationScheduling(opener, api, order);
}

TEST(PlanningDialogs, planNothingBeforeTheCompanysHoursAreKnown)
{
    DemoService service;
    SignedInClient api(service);
    TestWindow window(new QWidget);
    service.answer("GET", settingsPath, DemoReply::failure(503, u"Сервер обновляется"_s));
    std::optional<bool> answer;
    plan(window, api, answer);
    ASSERT_TRUE(shows(window, u"Сервер обновляется"_s));
    EXPECT_FALSE(findShown(window, u"Запланировать"_s)->isEnabled());
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Ближайшие даты"_s));
    click(window, u"Запланировать"_s);
    ASSERT_TRUE(waitFor([&] { return answer.has_value(); }));
    EXPECT_TRUE(*answer);
    EXPECT_TRUE(service.data<DemoInstallations>().ofOrder(sampleOrderId(SampleOrder::readyForInstallation)));
}

TEST(PlanningDialogs, planNothingByAHastyEnter)
{
    DemoService service;
    SignedInClient api(service);
    TestWindow window(new QWidget);
    std::optional<bool> answer;
    plan(window, api, answer);
    ASSERT_TRUE(shows(window, u"Исполнитель (необязательно)"_s));
    press(window, Qt::Key_Return);
    ASSERT_TRUE(waitFor([&] { return answer.has_value(); }));
    EXPECT_FALSE(*answer);
    EXPECT_TRUE(service.requests("POST", u"/api/installations"_s).isEmpty());
}

TEST(PlanningDialogs, changeTheCompanysHoursBesideAColleague)
{
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    TestWindow window(new QWidget);
    openDialog(window, new PlanningSettingsPanel(api, QDate(2026, 3, 12), true));
    ASSERT_TRUE(shows(window, u"4 ч"_s));
    click(window, u"Изменить настройки"_s);
    for (const QString& refused : {u"29"_s, u"30,5"_s}) {
        type(window, u"Типовая длительность"_s, refused);
        EXPECT_FALSE(findShown(window, u"Сохранить"_s)->isEnabled()) << qPrintable(refused);
    }
    type(window, u"Типовая длительность"_s, u"90"_s);
    click(window, u"Сб"_s);

    SignedInClient colleague(service, u"senior@rivton.test"_s);
    QJsonObject theirs = planningSettingsToJson({.dayStart = u"08:00"_s});
    finished(colleague.put(settingsPath, theirs));
    service.answer("PUT", settingsPath, DemoReply::failure(503, u"Сервер обновляется"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Сервер обновляется"_s));
    click(window, u"Сохранить"_s); // what was typed is still there
    ASSERT_TRUE(shows(window, u"Настройки планирования сохранены"_s));
    EXPECT_TRUE(shows(window, u"1 ч 30 мин"_s));
    const QJsonObject sent = service.requests("PUT", settingsPath).last().json();
    EXPECT_EQ(sent.value("working_days"_L1), QJsonValue(QJsonArray{1, 2, 3, 4, 5}));
    EXPECT_EQ(textOf(sent, u"day_start_time"), u"08:00");

    // Both have changed the days.
    click(window, u"Изменить настройки"_s);
    click(window, u"Пт"_s);
    theirs.insert("working_days"_L1, QJsonArray{1, 2});
    finished(colleague.put(settingsPath, theirs));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Рабочие дни: Пн, Вт, у вас Пн, Вт, Ср, Чт"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] {
        return service.requests("PUT", settingsPath).last().json()["working_days"_L1] == QJsonArray{1, 2, 3, 4};
    }));
}

} // namespace planning_dialogs_test
