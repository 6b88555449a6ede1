#pragma once

#include <QEasingCurve>
#include <QPointer>
#include <QVariantAnimation>
#include <QWidget>

#include <functional>

bool systemWantsLessMotion();
// True when the person asked the system for less motion; then everything is at its end at once. A test turns the
// motion on, nobody else assigns this.
inline std::function<bool()> isMotionReduced = &systemWantsLessMotion;

// Leads `step` from 0 to 1 along an ease-out cubic curve, and ends with its owner. No state ever waits for it.
void animate(QWidget* owner, int milliseconds, std::function<void(qreal)> step);

// A value that glides to where it is sent and repaints its widget on the way: a switch's knob, a hover.
class GlidingValue {
public:
    GlidingValue(QWidget* widget, int milliseconds, qreal value = 0);
    operator qreal() const { return value_; }
    void glideTo(qreal target);
    void jumpTo(qreal target);

private:
    QWidget* widget_;
    QVariantAnimation animation_;
    qreal value_;
};
