/*
 * Declares a dialog that edits one set of planning settings and passes the result to the Send
 * function it was given.
 */
#pragma once

#include "installations/records/planning_settings.h"
#include "ui/dialogs/record_dialog.h"

class ChoiceChip;
class ElidedLabel;
class NumberField;
class PickerField;

// Changes the hours in which the company installs.
class PlanningSettingsDialog : public RecordDialog {
    Q_OBJECT

public:
    PlanningSettingsDialog(const PlanningSettings& settings, Send send);

    bool hasUnsavedWork() const override;

private:
    void buildWorkingDays();
    void buildTimes();
    void buildNumbers();
    void toggleDay(int day);
    void refresh();
    Task<> pickPlanningTime(QString PlanningSettings::*end);

    // typed_ follows the controls, opened_ stays as it came in; their difference is the unsaved
    // work.
    PlanningSettings typed_, opened_;
    QList<ChoiceChip*> days_; // Monday first
    ElidedLabel* dayMissing_;
    PickerField *dayStart_, *dayEnd_;
    NumberField *duration_, *step_; // minutes
    Button* save_;
};
