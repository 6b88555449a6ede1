#pragma once

#include <QWidget>

class AiAssistantController;
class ElidedLabel;
class OrderButtons;
class WorkspaceActionResultCard;

// Ordering the draft in front, among its details: the buttons, what stands in their way, and what became of it.
class DraftOrderActions : public QWidget {
    Q_OBJECT

public:
    explicit DraftOrderActions(AiAssistantController& assistant);

    void refresh();

private:
    AiAssistantController& assistant_;
    OrderButtons* buttons_;
    ElidedLabel* reason_;
    WorkspaceActionResultCard* result_;
};
