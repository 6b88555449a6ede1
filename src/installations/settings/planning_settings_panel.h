#pragma once

#include "core/newest_load.h"
#include "installations/records/planning_settings.h"
#include "ui/dialogs/dialog.h"

#include <QDate>

class ApiClient;
class FlowLayout;
class LoadView;

// Shows when the company installs. True: the member wants to see `day` in the calendar.
class PlanningSettingsPanel : public DialogOf<bool> {
    Q_OBJECT

public:
    PlanningSettingsPanel(ApiClient& api, QDate day, bool mayEdit);

private:
    QWidget* buildContent(bool mayEdit);
    Task<> load();
    void refresh();
    Task<> editPlanningSettings();

    ApiClient& api_;
    PlanningSettings settings_;
    NewestLoad load_;
    QWidget* days_;
    ElidedLabel *hours_, *duration_, *step_;
    LoadView* view_;
};
