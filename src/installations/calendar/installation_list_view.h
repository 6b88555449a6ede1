#pragma once

#include "installations/calendar/installations_state.h"

#include <QWidget>

class LazyRows;
class ListFilterBar;
class LoadView;

// All installations, with filters for status and period.
class InstallationListView : public QWidget {
    Q_OBJECT

public:
    explicit InstallationListView(InstallationsState& state);

signals:
    void openWanted(const InstallationSummary& installation);
    void rescheduleWanted(const InstallationSummary& installation); // only from members who may manage
    void periodWanted(); // asks for one

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void refresh();

    InstallationsState& state_;
    ListFilterBar* filters_;
    LazyRows* cards_;
    LoadView* view_;
};
