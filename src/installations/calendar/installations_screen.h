#pragma once

#include "installations/calendar/installations_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class IconButton;
class QStackedWidget;
class TabStrip;

// The first page of the installations section.
class InstallationsScreen : public Page {
    Q_OBJECT

public:
    explicit InstallationsScreen(const Services& services);

private:
    void buildBar();
    void buildTabs();
    void refresh();

    Task<> openInstallationFromScreen(InstallationSummary installation);
    Task<> rescheduleFromScreen(InstallationSummary installation);
    Task<> pickListPeriod();
    Task<> pickCalendarDate();

    Services services_;
    ScreenNotices notices_{*this};
    InstallationsState state_;
    IconButton *settings_, *reload_;
    TabStrip* tabs_;
    QStackedWidget* views_;
};
