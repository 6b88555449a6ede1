#pragma once

#include "assistant/contracts/create_order.h"
#include "ui/controls/note_box.h"

class AiAssistantController;

// Tells in the chat of an order that was made of a draft.
class OrderCreatedCard : public NoteBox {
    Q_OBJECT

public:
    OrderCreatedCard(const AiCreateOrderResult& result, AiAssistantController& assistant);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();

    AiCreateOrderResult result_;
};
