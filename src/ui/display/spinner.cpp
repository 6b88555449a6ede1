/*
 * Times and draws a ring for a widget. One timer has two stages: a single wait of delay, then
 * short frames once the ring is shown. Each paint notes the area it used, and the next frame
 * repaints only that, so the turning lasts as long as the owner keeps drawing.
 */
#include "ui/display/spinner.h"

#include <QElapsedTimer>
#include <QPainter>
#include <QWidget>

static qreal currentPhase() // one clock, so that all rings turn together
{
    static const QElapsedTimer clock = [] {
        QElapsedTimer started;
        started.start();
        return started;
    }();
    constexpr int period = 1100; // ms
    // 550 ms into a period give 0.5.
    return qreal(clock.elapsed() % period) / period;
}

Spinner::Spinner(QWidget* owner) : QObject(owner), owner_(owner) { }

void Spinner::setActive(bool isActive)
{
    if (isActive == timer_.isActive())
        return;
    if (isActive) {
        timer_.start(delay, this);
        return;
    }
    timer_.stop();
    // When work ends within the delay nothing was shown, so there is neither a repaint nor a
    // signal.
    if (std::exchange(isShown_, false)) {
        owner_->update();
        emit shownChanged();
    }
}

void Spinner::timerEvent(QTimerEvent* /*event*/)
{
    if (!std::exchange(isShown_, true)) {
        constexpr int frame = 16; // ms
        timer_.start(frame, this);
        owner_->update();
        emit shownChanged();
    } else if (owner_->isVisible()) {
        // The area is emptied as it is handed over; the paint that follows fills it again.
        owner_->update(std::exchange(drawn_, {}));
    }
}

qreal Spinner::phase(const QRectF& place)
{
    drawn_ |= place.toAlignedRect();
    return currentPhase();
}

void Spinner::draw(QPainter& painter, const QRectF& place, const QColor& color, qreal stroke)
{
    const qreal turn = phase(place.adjusted(-1, -1, 1, 1));
    if (!isShown_)
        return;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(color, stroke, Qt::SolidLine, Qt::RoundCap));
    painter.setBrush(Qt::NoBrush);
    constexpr int sixteenths = 16; // Qt counts angles in 1/16 degree
    // Qt counts angles counter-clockwise, so the minus turns the ring clockwise: a phase of 0.25
    // starts at -1440, a quarter turn.
    painter.drawArc(place.adjusted(stroke / 2, stroke / 2, -stroke / 2, -stroke / 2), qRound(-turn * 360 * sixteenths),
        270 * sixteenths);
    painter.restore();
}
