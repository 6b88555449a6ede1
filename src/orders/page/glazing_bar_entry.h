#pragma once

#include "orders/open_order/order_page_state.h"

#include <functional>

// Shows the layout of glazing bars for the whole order over the window. Answers whether it changed the order.
using GlazingBarLayout = std::function<Task<bool>(QList<QJsonObject> bars)>;

// Opens the layout, or explains why it cannot be opened: the window is too narrow, or the order's production has no
// glazing bars to lay out.
Task<> openGlazingBarLayout(OrderPageState& state, QWidget& page, GlazingBarLayout showLayout);
