#include "orders/positions_section.h"

#include "orders/order_page_state.h"

PositionsSection::PositionsSection(OrderPageState& state, QWidget* parent) : QWidget(parent), state_(state) { }

void PositionsSection::refresh() { }
