#pragma once

#include "installations/calendar/installations_state.h"

#include <QWidget>

// A month of installations, and those of the selected day.
class InstallationCalendarView : public QWidget {
    Q_OBJECT

public:
    explicit InstallationCalendarView(InstallationsState& state);

signals:
    void openWanted(const InstallationSummary& installation);
    void rescheduleWanted(const InstallationSummary& installation); // only from members who may manage

private:
    void refresh();

    InstallationsState& state_;
};
