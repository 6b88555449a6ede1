/*
 * Shows the dialogs for scheduling installations and for the planning settings over a blank page.
 * Exhibits that need a service share one sample planner, made on first use, and openPanel builds
 * the order that the scheduling view is opened with.
 */
#include "demo/orders/orders.h"
#include "installations/planning/schedule_dialog.h"
#include "installations/planning/scheduling_dialog.h"
#include "installations/settings/planning_settings_dialog.h"
#include "installations/settings/planning_settings_panel.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

using namespace Qt::StringLiterals;

namespace {

SampleMember& planner()
{
    static SampleMember member;
    return member;
}

QWidget* planningPage()
{
    return new QWidget;
}

// An empty installation leaves the key out altogether instead of adding an empty object. That is
// the difference between "planning-new" and "planning-moved".
void openPanel(QWidget& page, const QJsonObject& installation)
{
    QJsonObject order{{u"id"_s, sampleOrderId(SampleOrder::readyForInstallation)},
        {u"order_number_display"_s, u"№ 2041"_s}, {u"client"_s, QJsonObject{{u"name"_s, u"Северная Ольга Петровна"_s}}},
        {u"address"_s, u"Казань, улица Лесная, 7, корпус 2, подъезд со двора"_s}};
    if (!installation.isEmpty())
        order.insert("installation_state"_L1, installation);
    openInstallationScheduling(page, Services(planner()).api, order);
}

const Exhibit planningNew(u"planning-new"_s, planningPage, [](QWidget& page) { openPanel(page, {}); });
const Exhibit planningMoved(u"planning-moved"_s, planningPage, [](QWidget& page) {
    // Counted from today, so the visit lies ahead whenever the gallery runs: on 12 March it would
    // start on the 15th and end on the 17th. Pictures of this exhibit therefore change from day to
    // day, unlike those with fixed dates below.
    const QDate start = QDate::currentDate().addDays(3);
    openPanel(page,
        {{u"id"_s, u"1"_s}, {u"status"_s, u"planned"_s}, {u"scheduled_start_date"_s, start.toString(Qt::ISODate)},
            {u"scheduled_end_date"_s, start.addDays(2).toString(Qt::ISODate)}, {u"scheduled_start_time"_s, u"10:30"_s},
            {u"assignee_id"_s, u"gone"_s}, {u"assignee_name"_s, u"Аркадий Семёнов"_s}});
});

// Needs no service: the summary is filled in by hand with a visit of three days, 12 to 14 March.
const Exhibit planningSchedule(u"planning-schedule"_s, planningPage, [](QWidget& page) {
    InstallationSummary installation;
    installation.orderNumber = u"2041"_s;
    installation.schedule = {.startDate = QDate(2026, 3, 12), .endDate = QDate(2026, 3, 14), .startTime = u"09:30"_s};
    openDialog(page, new InstallationScheduleDialog(installation, {}));
});

const Exhibit planningSettings(u"planning-settings"_s, planningPage, [](QWidget& page) {
    openDialog(page, new PlanningSettingsPanel(Services(planner()).api, QDate(2026, 3, 12), true));
});
// Sets only the working days, the end of the day and the default duration; the other settings keep
// the defaults of their type.
const Exhibit planningForm(u"planning-form"_s, planningPage, [](QWidget& page) {
    openDialog(page,
        new PlanningSettingsDialog(
            {.workingDays = {1, 2, 3, 4, 5}, .dayEnd = u"08:00"_s, .defaultDurationMinutes = 29}, {}));
});

} // namespace
