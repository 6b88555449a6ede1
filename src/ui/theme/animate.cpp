/*
 * Two ways to move something along the same easing curve: a callback driven by an animation that
 * deletes itself, and a value that keeps its animation for reuse. Both go straight to the end when
 * less motion is wanted.
 */
#include "ui/theme/animate.h"

#include <QApplication>

bool systemWantsLessMotion()
{
    const QString platform = QGuiApplication::platformName();
    if (platform == u"windows") // the only one whose setting Qt knows
        return !QApplication::isEffectEnabled(Qt::UI_AnimateMenu);
    return platform == u"offscreen"; // nobody looks on
}

void animate(QWidget* owner, int milliseconds, std::function<void(qreal)> step)
{
    // Here the callback runs with 1 before the function returns, and no animation is made.
    if (isMotionReduced() || milliseconds <= 0)
        return step(1);
    step(0);
    auto* animation = new QVariantAnimation(owner);
    animation->setStartValue(0.0);
    animation->setEndValue(1.0);
    animation->setDuration(milliseconds);
    animation->setEasingCurve(QEasingCurve::OutCubic);
    // The owner is both parent and receiver, so the callback is not called once the widget is
    // gone.
    QObject::connect(animation, &QVariantAnimation::valueChanged, owner,
        [step = std::move(step)](const QVariant& at) { step(at.toReal()); });
    animation->start(QAbstractAnimation::DeleteWhenStopped);
}

GlidingValue::GlidingValue(QWidget* widget, int milliseconds, qreal value) : widget_(widget), value_(value)
{
    animation_.setDuration(milliseconds);
    animation_.setEasingCurve(QEasingCurve::OutCubic);
    QObject::connect(&animation_, &QVariantAnimation::valueChanged, widget, [this](const QVariant& at) {
        value_ = at.toReal();
        widget_->update();
    });
}

void GlidingValue::glideTo(qreal target)
{
    if (isMotionReduced() || !widget_->isVisible())
        return jumpTo(target);
    // Sending it to the same target again must not restart the clock, or repeated calls would keep
    // delaying the arrival.
    if (animation_.state() == QAbstractAnimation::Running && animation_.endValue().toReal() == target)
        return;
    animation_.stop();
    // Starts from the value shown now: turned round at 0.6, it glides back from 0.6 without a
    // leap.
    animation_.setStartValue(value_);
    animation_.setEndValue(target);
    animation_.start();
}

void GlidingValue::jumpTo(qreal target)
{
    // Stopped even if the value already fits, since a running glide would carry it away again.
    animation_.stop();
    if (value_ == target)
        return;
    value_ = target;
    widget_->update();
}
