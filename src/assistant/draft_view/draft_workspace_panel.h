#pragma once

#include <QPointer>
#include <QWidget>

class AiAssistantController;
class AiProductDraftTab;
class CalculationSummary;
class DraftCalculateActions;
class ElidedLabel;
class WorkspaceActionBar;
class WorkspaceActionResultCard;
class WorkspaceLinkChip;

// Above the drawing of a draft: what the calculator thinks of it, what it costs, and what can be done with it. It stays
// low, for the drawing needs the room.
class DraftWorkspacePanel : public QWidget {
    Q_OBJECT

public:
    DraftWorkspacePanel(AiAssistantController& assistant, AiProductDraftTab& tab);

    void refresh(); // while its tab is in front

private:
    void openCoreDialog();
    void openSourcesDialog();

    AiAssistantController& assistant_;
    QPointer<AiProductDraftTab> tab_; // ends before its view does
    WorkspaceLinkChip *core_, *sources_;
    ElidedLabel* notice_; // what went wrong last
    CalculationSummary* calculation_;
    DraftCalculateActions* calculateButtons_;
    WorkspaceActionBar* actions_;
    WorkspaceActionResultCard* orderResult_;
};
