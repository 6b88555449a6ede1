#pragma once

#include "core/task.h"

class OrderPageState;
class QWidget;

// Gives the open order to another manager, whom the member picks over the screen.
Task<> setResponsibleManager(OrderPageState& state, QWidget& screen);
