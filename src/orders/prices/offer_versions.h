#pragma once

#include "orders/open_order/order_page_state.h"

// The versions of the order's offer, to look through and to open.
Task<> openCommercialOfferPreview(OrderPageState& state, QWidget& page);
// The PDF of one of them, in the system's own program.
Task<> openCommercialOfferPdf(OrderPageState& state, QString offerId);
