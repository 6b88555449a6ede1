#pragma once

#include <QHash>
#include <QWidget>

class AiAssistantController;
class AiWorkspaceTab;
class QSettings;
class QStackedLayout;
class WorkspaceIdleCard;
class WorkspaceTransitionOverlay;

// The workspace below the tabs: what the tab in front holds, or an invitation to begin.
class WorkspaceStage : public QWidget {
    Q_OBJECT

public:
    WorkspaceStage(AiAssistantController& assistant, QSettings& preferences);

    void refresh();

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* viewOf(AiWorkspaceTab* tab); // or null: it has nothing to show yet
    void removeViewsOfClosedTabs();
    void bringToFront(QWidget* content);

    AiAssistantController& assistant_;
    QSettings& preferences_; // of the constructors
    QWidget* area_; // of the contents: what lies over them keeps its own pace
    QStackedLayout* contents_;
    WorkspaceIdleCard* idle_;
    WorkspaceTransitionOverlay* overlay_;
    QHash<QString, QWidget*> views_; // by the id of their tab
};
