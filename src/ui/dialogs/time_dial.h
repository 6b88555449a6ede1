#pragma once

#include <QWidget>

// A clock face from which an hour or the minutes are taken by mouse. The keyboard has fields beside it.
class TimeDial : public QWidget {
    Q_OBJECT

public:
    enum class Part { hours, minutes };

    explicit TimeDial(QWidget* parent = nullptr);

    void setValue(Part part, int value);

    QSize sizeHint() const override { return {256, 256}; }

signals:
    void turned(int value); // with every step of the mouse
    void released();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QPointF placeOf(int value) const;
    int valueAt(const QPointF& point) const;
    void turnTo(const QPointF& point);

    Part part_ = Part::hours;
    int value_ = 0;
    bool isTurning_ = false;
};
