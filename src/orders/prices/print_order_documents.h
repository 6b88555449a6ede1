#pragma once

#include "documents/print_dialog/document_type.h"
#include "orders/open_order/order_page_state.h"

// Opens the print dialog for the documents of the shown order.
Task<> openOrderPrintDialog(OrderPageState& state, QWidget& page, DocumentFamily family);
