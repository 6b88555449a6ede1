#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "installations/records/installation_record.h"
#include "installations/records/planning_settings.h"
#include "ui/dialogs/notices.h"

class ApiClient;

// How the installation of one ready order gets planned, or moved to another time.
class InstallationSchedulingState : public State {
    Q_OBJECT

public:
    // `order` as a list shows it; it says whether something is planned already.
    InstallationSchedulingState(ApiClient& api, Dialogs& dialogs, Notices& notices, QJsonObject order);

    const QJsonObject& order() const { return order_; }
    bool isNew() const; // nothing is planned yet
    bool isLoading() const { return load_.isRunning(); }
    const QString& loadError() const { return load_.error(); }
    bool isReady() const { return !isLoading() && loadError().isEmpty(); }

    const ScheduleChoice& choice() const { return choice_; }
    bool hasUnsavedChoice() const { return choice_ != offered_; }
    QList<InstallationAssignee> installers() const; // to choose from
    const QList<AvailabilitySlot>& nearestPeriods() const { return nearestPeriods_; } // free ones
    bool arePeriodsLoading() const { return periodsLoad_.isRunning(); }
    bool isChosen(const AvailabilitySlot& period) const;
    // What a colleague has planned since the panel was opened and saving would replace; empty: nothing.
    const QString& colleaguesPlan() const { return colleaguesPlan_; }
    bool isOrderOutdated() const { return isOrderOutdated_; } // as the list shows it

    Task<> loadSchedulingData();
    // It takes as long as before, and the usual time while nobody has chosen an end that can hold.
    void chooseStart(QDate day, const QString& time);
    void choosePeriod(const AvailabilitySlot& period); // a new one also ends with it, unless an end was chosen
    void chooseEnd(QDate day, const QString& time);
    void chooseInstaller(const QString& id); // empty: later

    // True: it has been saved. Otherwise the member knows why, and everything is as he chose it.
    Task<bool> scheduleInstallationForOrder();

private:
    void initInstallationScheduling();
    Task<> loadAvailabilitySlots();
    void fillEndFromDefaultDuration();
    QDate nextDayFor(const QString& time) const; // today, unless that hour has passed
    AssigneeRef installerWithId(const QString& id) const;
    Task<bool> save();
    Task<InstallationRecord> send(ScheduleChoice choice, bool allowConflict);
    Task<> readOrderAnew();

    ApiClient& api_;
    Dialogs& dialogs_;
    Notices& notices_;
    QJsonObject order_;
    InstallationSummary present_; // what was planned when the order was read
    ScheduleChoice choice_;
    ScheduleChoice agreed_; // with the end that was chosen last, and the start of then: that is how long it takes
    ScheduleChoice offered_; // before the member chose anything
    NewestLoad load_, periodsLoad_;
    QList<InstallationAssignee> known_;
    PlanningSettings settings_;
    QList<AvailabilitySlot> nearestPeriods_;
    QList<ScheduleChoice> lost_; // sent, and nobody knows what became of it
    QString colleaguesPlan_;
    bool isOrderOutdated_ = false;
    bool mustReadOrder_ = false; // before anything else is sent: nobody knows what the last write did
};
