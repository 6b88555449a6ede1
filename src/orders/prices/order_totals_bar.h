#pragma once

#include <QWidget>

class Button;
class IconButton;
class OrderPageState;
class OrderTotalsColumn;
class OrderTotalsCompactLine;

// The lower edge of an order's page: how much there is in it, what it costs, and its documents.
class OrderTotalsBar : public QWidget {
    Q_OBJECT

public:
    explicit OrderTotalsBar(OrderPageState& state, QWidget* parent = nullptr);

    void refresh();
    void setMayPrice(bool mayPrice) { mayPrice_ = mayPrice; }
    bool mayPrice() const { return mayPrice_; }

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    OrderPageState& state_;
    bool mayPrice_ = false; // else its documents take no discount, and no offer is issued there
    OrderTotalsColumn* column_;
    Button* documents_;
    OrderTotalsCompactLine* compactLine_; // the two of a narrow page
    IconButton* compactDocuments_;
};
