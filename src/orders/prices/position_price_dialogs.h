#pragma once

#include "orders/open_order/order_page_state.h"

// What stands behind the price of a position of the open order. Where no recalculation has told it yet, they ask for
// one.

Task<> showItemPriceBreakdown(OrderPageState& state, QWidget& page, QString itemId);
Task<> showAssemblyPriceBreakdown(OrderPageState& state, QWidget& page, QString groupId, int displayNumber);
Task<> showItemErrorDetail(OrderPageState& state, QWidget& page, QString itemId); // why it has none
