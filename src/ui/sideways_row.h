#pragma once

#include <QScrollArea>

class QHBoxLayout;

// A row of chips, tabs or cards that scrolls sideways where it is too long, also by the wheel.
class SidewaysRow : public QScrollArea {
    Q_OBJECT

public:
    explicit SidewaysRow(int gap = 8, QWidget* parent = nullptr);

    QHBoxLayout* row() const { return row_; }
    void bringIntoView(QWidget* child); // after the next layout pass

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    QHBoxLayout* row_;
};
