#pragma once

#include "installations/planning/scheduling_state.h"
#include "ui/dialogs/sending_dialog.h"

#include <array>

class ChoiceChip;
class DropdownField;
class LoadView;
class MonthPicker;
class PickerField;
class QBoxLayout;

// The panel beside the orders list in which a ready order gets its date, its hours and its installer.
class InstallationSchedulingDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    InstallationSchedulingDialog(ApiClient& api, const QJsonObject& order);

    bool hasUnsavedWork() const override { return state_.hasUnsavedChoice(); }
    void cancel() override;

private:
    QWidget* buildForm();
    QWidget* buildOrder();
    QWidget* buildNearestPeriods();
    void buildTimes(QBoxLayout* form);
    void refresh();
    void refreshNearestPeriods();
    Task<> pickStartTime();
    Task<> pickEndDate();
    Task<> pickEndTime();
    Task<> save();

    ScreenDialogs dialogs_;
    ScreenNotices notices_;
    InstallationSchedulingState state_;
    ColleaguesText colleagues_;
    QWidget* nearest_;
    std::array<ChoiceChip*, 4> periods_;
    QList<AvailabilitySlot> shownPeriods_;
    MonthPicker* days_;
    QDate shownDay_;
    DropdownField* installer_;
    PickerField *startTime_, *endDate_, *endTime_;
    LoadView* view_;
    Button* save_;
};

// True: the order has changed, or may have; its list is to be read again.
Task<bool> openInstallationScheduling(QWidget& opener, ApiClient& api, QJsonObject order);
