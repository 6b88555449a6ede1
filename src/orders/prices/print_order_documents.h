#pragma once

#include "documents/print_dialog/document_type.h"
#include "orders/open_order/order_page_state.h"

// Opens the print dialog for the documents of the shown order. `mayPrice`: issue offers, and give a discount in them.
Task<> openOrderPrintDialog(OrderPageState& state, QWidget& page, DocumentFamily family, bool mayPrice);
