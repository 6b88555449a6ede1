#pragma once

#include "order_data/order_recalculation.h"
#include "orders/open_order/order_page_state.h"

// What somebody wants to know about one price.
struct CompositionQuestion {
    QString positionId; // of a position or an assembly
    bool (*isAnsweredBy)(const QJsonObject& result);
};

// Asks the server to price the whole order again and shows the answer. Where an offer has been issued it is a preview
// only. While something else holds the order nothing happens. For the sake of a question it says nothing, and a preview
// that doesn't answer it changes nothing: not everybody is told what a price is made of.
Task<> recalculateOrder(OrderPageState& state, std::optional<CompositionQuestion> question = {});
