#pragma once

#include <QWidget>

class NoteBox;
class OrderPageState;
class PositionOperations;
class PositionsSectionBody;
class PositionsSectionHeader;
class QVBoxLayout;
class StatePanel;

// The positions of the open order: heading with its actions, and every single and assembled position.
class PositionsSection : public QWidget {
    Q_OBJECT

public:
    explicit PositionsSection(OrderPageState& state, QWidget* parent = nullptr);

    void setMayPrice(bool mayPrice) { mayPrice_ = mayPrice; } // before the refresh
    void showGlazingBarsOpening(bool isOpening); // it ends with the operation at the latest
    void refresh(); // after every `changed` of the state; quantities come through its `quantityChanged`

signals:
    void pricingPressed();
    void glazingBarsPressed();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void chooseLook(); // for the width of the window
    void refreshNumbering();

    OrderPageState& state_;
    PositionOperations* actions_;
    PositionsSectionHeader* header_;
    NoteBox* numbering_;
    StatePanel* empty_;
    QVBoxLayout* column_;
    PositionsSectionBody* body_ = nullptr;
    bool mayPrice_ = false;
};
