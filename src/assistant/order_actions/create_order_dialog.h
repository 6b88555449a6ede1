#pragma once

#include "assistant/order_actions/order_creation.h"
#include "ui/dialogs/dialog.h"

class NewOrderFields;
class NoteBox;
class OrderToCreate;

// Asks for whom a draft is ordered, shows what the server would create, and has it created.
class AiCreateOrderDialog : public DialogOf<AiCreateOrderResult> {
    Q_OBJECT

public:
    explicit AiCreateOrderDialog(std::shared_ptr<OrderCreation> creation);

    bool hasUnsavedWork() const override;
    bool isAllBeingSaved() const override { return false; } // what is prepared is not kept
    Task<> leave() override;
    void cancel() override;
    void leaveOutdated(); // the draft has changed or gone: closes, unless an order may have been created

private:
    void buildButtons();
    void prepare();
    Task<> create();
    Task<> leaveUnanswered();
    void refresh();

    std::shared_ptr<OrderCreation> creation_; // its opener looks at it afterwards
    NewOrderFields* fields_;
    OrderToCreate* order_;
    NoteBox* notice_;
    Button *cancel_, *back_, *prepare_, *create_;
    bool isOutdated_ = false, hasPreparation_ = false;
};
