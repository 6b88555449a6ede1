#pragma once

#include "assistant/order_actions/order_addition.h"
#include "ui/dialogs/dialog.h"

class AiDialogSection;
class BusyRing;
class NoteBox;

// What adding a draft to an order would change, and the button that does it.
class AiAddToOrderConfirmation : public DialogOf<AiWorkspaceActionResult> {
    Q_OBJECT

public:
    explicit AiAddToOrderConfirmation(std::shared_ptr<OrderAddition> addition);

    bool hasUnsavedWork() const override; // nobody knows yet whether the position was added
    Task<> leave() override;
    void cancel() override;

private:
    void buildBody();
    void buildButtons();
    Task<> add();
    void leaveOutdated();
    void refresh();

    std::shared_ptr<OrderAddition> addition_; // its opener looks at it afterwards
    BusyRing* ring_;
    QWidget* content_;
    AiDialogSection *order_, *product_, *price_, *effect_;
    NoteBox *blockers_, *notice_;
    Button *prepare_, *add_;
    bool isOutdated_ = false;
};
