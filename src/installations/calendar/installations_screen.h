#pragma once

#include "documents/screen_outlet.h"
#include "installations/calendar/installations_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

#include <QPointer>

class Button;
class IconButton;
class InstallationSummaryPanel;
class QStackedWidget;
class TabStrip;
class ThinProgress;

// The installations section: a month of them, and a list of all.
class InstallationsScreen : public Page {
    Q_OBJECT

public:
    // `location` may name an installation that is to be opened: "/installations?installation_id=7".
    InstallationsScreen(const Services& services, const QString& location);

    void locationChanged(const QString& location, const std::any& extra) override;

protected:
    bool event(QEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    void buildBar();
    void buildTabs();
    template <typename View> View* addView();
    void showTab(const QString& key);
    void refresh();

    Task<> openInstallationFromScreen(InstallationSummary installation);
    Task<> openInstallationCard(InstallationSummary installation); // without an id: a new one
    Task<> openInstallationPanel(QString id);
    Task<> readPanelAnew();
    Task<> openMyAssignmentPdf(QString id);
    Task<> rescheduleFromScreen(InstallationSummary installation);
    Task<> pickListPeriod();
    Task<> pickCalendarDate();

    Task<> openInstallationSettingsMenu();
    Task<> openInstallersDialog();
    Task<> openPlanningSettingsDialog();

    Services services_;
    ScreenNotices notices_{*this};
    ScreenOutlet outlet_{*this};
    InstallationsState state_;
    IconButton *settings_, *reload_;
    Button* add_;
    TabStrip* tabs_;
    QStackedWidget* views_;
    ThinProgress* opening_; // an installation is on its way
    QPointer<InstallationSummaryPanel> panel_; // that stands open
};
