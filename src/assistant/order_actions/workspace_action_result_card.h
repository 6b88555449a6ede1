#pragma once

#include "assistant/contracts/workspace_action.h"

#include <QWidget>

class AiAssistantController;
class Button;
class ElidedLabel;

// What became of a draft in the company's orders, and where to go on from there.
class WorkspaceActionResultCard : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceActionResultCard(AiAssistantController& assistant);

    void show(const std::optional<AiWorkspaceActionResult>& result); // without one it is not there
    using QWidget::show;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildButtons();
    void showOpening(); // an offer may take its time

    AiAssistantController& assistant_;
    AiWorkspaceActionResult result_;
    ElidedLabel *title_, *number_, *note_;
    Button *preview_, *offer_, *open_;
};
