#pragma once

#include <QWidget>

class AiAssistantController;
class AiProductDraftTab;
class DraftDrawing;
class ElidedLabel;
class QStackedLayout;
class StatePanel;
class WorkspaceIdleCard;

// The workspace below the tabs: the draft in front, or an invitation to begin one.
class WorkspaceStage : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceStage(const AiAssistantController& assistant);

    void refresh();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildDraft();
    void showDraft(AiProductDraftTab& tab);

    const AiAssistantController& assistant_;
    QStackedLayout* contents_;
    WorkspaceIdleCard* idle_;
    QWidget* draft_;
    ElidedLabel *title_, *details_;
    QStackedLayout* picture_;
    DraftDrawing* drawing_;
    StatePanel* unsized_;
};
