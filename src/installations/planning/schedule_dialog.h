#pragma once

#include "installations/records/installation_record.h"
#include "ui/dialogs/sending_dialog.h"

class DropdownField;
class PickerField;

// Moves one installation, straight from the calendar or the list. It applies no rules: the server knows them.
class InstallationScheduleDialog : public SendingDialog<ScheduleChoice> {
    Q_OBJECT

public:
    // With `sending` it stays open until the server has taken the choice.
    InstallationScheduleDialog(const InstallationSummary& installation, const QList<InstallationAssignee>& known,
        Sending<ScheduleChoice> sending = {});

    void showInstallers(const QList<InstallationAssignee>& known);
    bool hasUnsavedWork() const override { return choice_ != opened_; }

private:
    void buildTimes();
    void refresh();
    Task<> pickSchedulePeriod();
    Task<> pickScheduleStartTime();
    Task<> pickScheduleEndTime();

    const InstallationAssignee present_;
    QList<InstallationAssignee> installers_;
    ScheduleChoice choice_, opened_;
    PickerField *period_, *startTime_, *endTime_;
    DropdownField* installer_;
};
