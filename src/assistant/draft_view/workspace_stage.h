#pragma once

#include <QHash>
#include <QWidget>

class AiAssistantController;
class AiWorkspaceTab;
class QStackedLayout;
class WorkspaceIdleCard;

// The workspace below the tabs: what the tab in front holds, or an invitation to begin.
class WorkspaceStage : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceStage(AiAssistantController& assistant);

    void refresh();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* viewOf(AiWorkspaceTab* tab); // or null: it has nothing to show yet
    void removeViewsOfClosedTabs();

    AiAssistantController& assistant_;
    QStackedLayout* contents_;
    WorkspaceIdleCard* idle_;
    QHash<QString, QWidget*> views_; // by the id of their tab
};
