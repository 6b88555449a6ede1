#pragma once

#include <QWidget>

class OrderPageState;

// The positions of the open order: heading with its actions, and every single and assembled position.
class PositionsSection : public QWidget {
    Q_OBJECT

public:
    explicit PositionsSection(OrderPageState& state, QWidget* parent = nullptr);

    void refresh(); // after every `changed` of the state; quantities come through its `quantityChanged`

private:
    OrderPageState& state_;
};
