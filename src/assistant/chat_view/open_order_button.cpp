/*
 * Makes the button that leads from a chat card to its order.
 */
#include "assistant/chat_view/open_order_button.h"

#include "assistant/assistant_controller.h"

using namespace Qt::StringLiterals;

Button* openOrderButton(
    const QString& route, const QString& orderName, ButtonKind kind, AiAssistantController& assistant)
{
    auto* open = new Button({.text = u"Открыть"_s, .kind = kind});
    open->setAccessibleName(u"Открыть заказ "_s + orderName);
    // "/orders/15" enables the button; "/orders" without the final slash does not, nor does an
    // empty route.
    open->setEnabled(route.startsWith("/orders/"_L1));
    QObject::connect(
        open, &Button::clicked, &assistant, [&assistant, route] { assistant.openAssistantOrderRoute(route); });
    return open;
}
