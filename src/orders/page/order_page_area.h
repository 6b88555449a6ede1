#pragma once

#include <QScrollArea>

// What stands below the bar of an order's page: the positions, which scroll by themselves, between what heads and what
// ends the order. Where all that leaves them too little room, as on a laptop with large letters, the page scrolls as
// well and the positions get the whole height.
class OrderPageArea : public QScrollArea {
    Q_OBJECT

public:
    OrderPageArea(QWidget* head, QWidget* positions, QWidget* foot, QWidget* parent = nullptr);
    ~OrderPageArea() override;

    bool isLow() const { return isLow_; }
    void showPositions(); // all of their height

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void arrange();

    QWidget *head_, *positions_, *foot_;
    bool isLow_ = false;
};
