#pragma once

#include <QHash>
#include <QWidget>

class AiAssistantController;
class AiWorkspaceTab;
class QSettings;
class QStackedLayout;
class WorkspaceIdleCard;

// The workspace below the tabs: what the tab in front holds, or an invitation to begin.
class WorkspaceStage : public QWidget {
    Q_OBJECT

public:
    WorkspaceStage(AiAssistantController& assistant, QSettings& preferences);

    void refresh();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* viewOf(AiWorkspaceTab* tab); // or null: it has nothing to show yet
    void removeViewsOfClosedTabs();

    AiAssistantController& assistant_;
    QSettings& preferences_; // of the constructors
    QStackedLayout* contents_;
    WorkspaceIdleCard* idle_;
    QHash<QString, QWidget*> views_; // by the id of their tab
};
