#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "installations/calendar/installation_month.h"
#include "installations/records/installation_requests.h"
#include "ui/dialogs/date_dialogs.h"

#include <QTimer>

class SessionController;

// A move of one installation, however many presses it takes.
struct Rescheduling {
    InstallationSummary shown; // as the server has it
    ScheduleChoice opened = shown.schedule; // what the form was filled with
    QList<ScheduleChoice> sent = {};
    QList<ReplacedValue> told = {}; // what of a colleague's the next save replaces,
    QString colleaguesText = {}; // and the newest of it in words

    // On top of what a colleague has planned since.
    MergedSchedule with(const ScheduleChoice& typed) const
    {
        return mergedSchedule(opened, typed, shown.schedule, sent, told);
    }
};

// The installations that the member may see: a month of them, and a list with its filters. Month and list are loaded
// apart from each other, the list only when it is in sight: it holds all years. The installer is chosen among what is
// loaded.
class InstallationsState : public State {
    Q_OBJECT

public:
    InstallationsState(ApiClient& api, const SessionController& session, Notices& notices);

    bool isInstaller() const; // sees his own installations, without money
    bool mayManage() const; // plans them, and sees their settings

    // The calendar. The selected day always lies in the shown month.
    QDate selectedDay() const { return selectedDay_; }
    QDate shownMonth() const { return firstDayOfMonth(selectedDay_); }
    // False: the shown month is on its way or has failed, and what follows is still another one's.
    bool isMonthLoaded() const { return loadedMonth_ == shownMonth(); }
    QList<InstallationSummary> monthInstallations() const; // of the chosen installer
    QList<FutureMonthCount> futureMonths() const; // of the chosen installer
    bool isCalendarLoading() const { return calendarLoad_.isRunning(); }
    const QString& calendarError() const { return calendarLoad_.error(); }
    QList<InstallationAssignee> installerChoices() const; // empty for an installer
    const QString& installerFilter() const { return installerFilter_; } // an id; empty: all

    void selectCalendarDay(QDate day);
    void shiftCalendarMonth(int step); // to the first day of the month before or after
    void showToday();
    void followToday(); // who looked at today does so after midnight, too
    void changeInstallerFilter(const QString& installerId);
    void searchCalendar(const QString& text);
    Task<> loadInstallationCalendar();

    // The list, in the server's order.
    QList<InstallationSummary> listInstallations() const;
    bool isListLoading() const { return listLoad_.isRunning(); }
    const QString& listError() const { return listLoad_.error(); }
    const QString& statusFilter() const { return statusFilter_; } // "planned"; empty: all
    const std::optional<DateRange>& listPeriod() const { return listPeriod_; }

    void changeListStatusFilter(const QString& status);
    void setListPeriod(DateRange period);
    void clearListPeriod();
    void searchList(const QString& text);
    Task<> loadInstallationList();
    void setListInSight(bool isInSight);

    Task<> reloadInstallationsScreen(); // what is in sight, and who installs
    Task<> readAgain(); // likewise; should it fail, what is there stays without a word
    Task<> reloadAfterWrite(); // likewise; should it fail, nobody goes on with what stood there before
    const QList<InstallationAssignee>& knownAssignees() const { return knownAssignees_; } // by name
    // Of them, those whom the company lists: nobody else can be given an installation. All, while that isn't known.
    const QList<InstallationAssignee>& listedAssignees() const
    {
        return listedAssignees_.isEmpty() ? knownAssignees_ : listedAssignees_;
    }
    void reloadAssignees(); // somebody may have been added
    const InstallationSummary* installationWithId(const QString& id) const; // among all that is loaded

    // False: refused, and the member has been told why. Of what a colleague has planned meanwhile the next press
    // replaces only what the member has chosen himself.
    Task<bool> applyReschedule(std::shared_ptr<Rescheduling> move, ScheduleChoice choice);

    // A link to one installation. It is looked for in what is loaded, then on the server; empty: no longer wanted.
    void openRouteInstallation(const QString& id);

signals:
    void routeInstallationFound(const InstallationSummary& installation); // once for each link

protected:
    void settle() override;

private:
    struct CalendarLoadResult {
        QList<InstallationSummary> month, later;
    };

    Task<CalendarLoadResult> fetchCalendarMonth(QDate month, QString search);
    Task<> loadAssigneesOnce();
    Task<> findRouteInstallation();
    QList<InstallationSummary> filterByInstaller(QList<InstallationSummary> installations) const;

    ApiClient& api_;
    const SessionController& session_;
    Notices& notices_;

    QTimer everyMinute_;
    QDate today_;
    QDate selectedDay_;
    QDate loadedMonth_; // null: none yet
    std::optional<QString> loadedSearch_; // what it was narrowed by; nothing: it is out of date
    QList<InstallationSummary> month_, later_;
    QString installerFilter_;
    QString calendarSearch_;
    NewestLoad calendarLoad_;
    bool isPlanMissed_ = false; // by a reading that failed without a word: the next minute brings another

    QList<InstallationSummary> list_;
    std::optional<InstallationsQuery> listed_; // what the list answers; nothing: it is out of date
    QString statusFilter_;
    std::optional<DateRange> listPeriod_;
    QString listSearch_;
    NewestLoad listLoad_;
    bool isListInSight_ = false;
    bool isListDue_ = true; // to be loaded as soon as it comes into sight

    QList<InstallationAssignee> knownAssignees_, listedAssignees_;
    bool areAssigneesRequested_ = false;
    QString routeInstallationId_; // wanted, and not looked for yet
    NewestLoad link_; // the newest one that was followed
};
