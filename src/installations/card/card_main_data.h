/*
 * The draft inside the card is the state that these methods share: the slots write to it, and
 * refresh with its show methods reads it back.
 */
#pragma once

#include "installations/card/card_section.h"
#include "installations/card/installation_draft.h"

class DropdownField;
class InstallationCardState;
class NumberField;
class PickerField;
class TextField;

// Who installs, when, and what differs at the object from what the order says.
class CardMainData : public CardSection {
    Q_OBJECT

public:
    explicit CardMainData(InstallationCardState& card);

private:
    void buildFields();
    void connectPickers();
    // Covers the way from the field to the draft; the way back is in refresh, so a new text needs
    // a line there as well.
    void connectText(TextField* field, QString InstallationDraft::*text);
    void refresh();
    void showInstallers();
    void showSchedule();
    void showProblems();
    void leadToProblem();
    void chooseCardAssignee(const QString& id);
    Task<> openCardOrderPicker();
    Task<> pickInstallationPeriod();
    void clearInstallationSchedule();
    // The dialog starts at `usual` when the draft holds no readable time.
    Task<> pickInstallationTime(QString ScheduleChoice::*time, QString helpText, QString usual);
    void clearInstallationTime(QString ScheduleChoice::*time);
    void chooseElevatorOverride(const QString& key);

    // Not owned, and has to outlive the section.
    InstallationCardState& card_;
    PickerField *order_, *period_, *startTime_, *endTime_;
    DropdownField *installer_, *elevator_;
    TextField *address_, *phone_, *notes_;
    NumberField* floor_;
};
