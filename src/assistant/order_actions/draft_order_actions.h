#pragma once

#include <QWidget>

class AiAssistantController;
class ElidedLabel;
class OrderButtons;

// The same among the details of the draft in front: the buttons, and what stands in their way.
class DraftOrderActions : public QWidget {
    Q_OBJECT

public:
    explicit DraftOrderActions(AiAssistantController& assistant);

    void refresh();

private:
    AiAssistantController& assistant_;
    OrderButtons* buttons_;
    ElidedLabel* reason_;
};
