#pragma once

#include "installations/calendar/installations_state.h"

#include <QWidget>

// All installations, with filters for status and period.
class InstallationListView : public QWidget {
    Q_OBJECT

public:
    explicit InstallationListView(InstallationsState& state);

signals:
    void openWanted(const InstallationSummary& installation);
    void rescheduleWanted(const InstallationSummary& installation); // only from members who may manage
    void periodWanted(); // asks for one

private:
    void refresh();

    InstallationsState& state_;
};
