#pragma once

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/draft_orders.h"
#include "ui/navigation.h"
#include "ui/services.h"

class IconButton;
class QBoxLayout;
class SupervisorChatPanel;
class WorkspaceStage;
class WorkspaceTabStrip;

// Where a member describes a window in his own words and sees it drawn: the workspace beside the conversation, or above
// it where there is little room.
class AssistantPage : public Page {
    Q_OBJECT

public:
    explicit AssistantPage(const Services& services);

    bool hasUnsavedWork() const override { return assistant_.hasUnsavedWork(); }
    void seenAgain() override { assistant_.welcomeActiveTab(); }

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void followSession();
    void refresh();
    void arrange();

    Services services_;
    ScreenDialogs dialogs_;
    ScreenNotices notices_;
    AiAssistantController assistant_;
    DraftOrders orders_;
    IconButton* menu_;
    QWidget* menuBar_;
    QBoxLayout* panes_;
    QWidget* workspace_;
    WorkspaceTabStrip* tabs_;
    WorkspaceStage* stage_;
    SupervisorChatPanel* chat_;
    bool hasAppeared_ = false;
};
