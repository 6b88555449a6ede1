#pragma once

#include <QBasicTimer>
#include <QColor>
#include <QObject>
#include <QRegion>

class QPainter;
class QWidget;

// The turning ring inside a control that works on something. It appears after a moment only: what is done at once
// must not flicker.
class Spinner : public QObject {
    Q_OBJECT

public:
    static constexpr int delay = 150; // ms

    explicit Spinner(QWidget* owner);

    void setActive(bool isActive);
    bool isActive() const { return timer_.isActive(); }
    bool isShown() const { return isShown_; }
    void draw(QPainter& painter, const QRectF& place, const QColor& color, qreal stroke = 2);
    // For other things that move while work goes on: 0 to 1 in a second and a bit. The place is painted again soon.
    qreal phase(const QRectF& place);

signals:
    void shownChanged();

protected:
    void timerEvent(QTimerEvent* event) override;

private:
    QWidget* owner_;
    QBasicTimer timer_;
    QRegion drawn_; // since the last turn
    bool isShown_ = false;
};
