#pragma once

#include "ui/controls/button.h"

class AiAssistantController;

// "Открыть" on a card of the chat; it takes no presses when the route leads anywhere but to an order.
Button* openOrderButton(
    const QString& route, const QString& orderName, ButtonKind kind, AiAssistantController& assistant);
