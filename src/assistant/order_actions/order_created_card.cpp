/*
 * Shows a created order in the chat as a success note with one button that opens it. The
 * constructor keeps a copy of the result, and refresh() builds the whole note from that copy and
 * the present width, so it runs at the start and after each resize.
 */
#include "assistant/order_actions/order_created_card.h"

#include "assistant/assistant_controller.h"
#include "ui/controls/button.h"
#include "ui/element_key.h"

using namespace Qt::StringLiterals;

OrderCreatedCard::OrderCreatedCard(const AiCreateOrderResult& result, AiAssistantController& assistant)
    : result_(result)
{
    setElementKey(this, u"ai-order-created-"_s + result.orderId);
    setElementKey(button(), u"ai-order-created-open-"_s + result.orderId);
    setAccessibleName(u"Заказ %1 создан"_s.arg(result.orderNumberDisplay));
    // The route is copied into the lambda. The controller is the context of the connection, which
    // ends when the controller is destroyed.
    connect(this, &NoteBox::pressed, &assistant,
        [&assistant, route = result.route] { assistant.openAssistantOrderRoute(route); });
    refresh();
}

void OrderCreatedCard::resizeEvent(QResizeEvent* event)
{
    NoteBox::resizeEvent(event);
    refresh();
}

void OrderCreatedCard::refresh()
{
    // At a width of 429 the button goes below the text, at 430 it does not.
    constexpr int roomForButton = 430;
    set({.text = result_.isReplayed ? u"Показан ранее созданный результат — дубль не создан."_s
                                    : u"Клиент, заказ и первая позиция сохранены через Core."_s,
        .title = u"Заказ создан\n"_s + result_.orderNumberDisplay,
        .tone = NoteTone::success,
        .buttonText = u"Открыть заказ"_s,
        .isButtonBelow = width() < roomForButton});
}
