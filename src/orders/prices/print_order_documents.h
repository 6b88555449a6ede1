#pragma once

#include "orders/open_order/order_page_state.h"

enum class OrderDocumentGroup { production, financial };

// Opens the print dialog for the documents of the shown order.
Task<> openOrderPrintDialog(OrderPageState& state, QWidget& page, OrderDocumentGroup group);
