#include "ui/display/thin_progress.h"

#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QPainter>

ThinProgress::ThinProgress(int height, QWidget* parent) : QWidget(parent), spinner_(this)
{
    setFixedHeight(height);
    setAttribute(Qt::WA_TransparentForMouseEvents);
}

void ThinProgress::setValue(std::optional<qreal> share)
{
    value_ = share;
    spinner_.setActive(!value_ && isVisible());
    update();
}

void ThinProgress::showEvent(QShowEvent* event)
{
    spinner_.setActive(!value_);
    QWidget::showEvent(event);
}

void ThinProgress::hideEvent(QHideEvent* event)
{
    spinner_.setActive(false);
    QWidget::hideEvent(event);
}

void ThinProgress::paintEvent(QPaintEvent* /*event*/)
{
    const QColor& ink = colorsOf(this).main;
    const qreal radius = height() > 3 ? height() / 2.0 : 0;
    const qreal phase = spinner_.phase(rect());
    if (!value_ && !spinner_.isShown())
        return;
    QPainter painter(this);
    drawBox(painter, rect(), radius, faded(ink, 0.16));
    constexpr qreal length = 0.35;
    QRectF part = rect();
    part.setWidth(width() * (value_ ? std::clamp(*value_, 0.0, 1.0) : length));
    if (!value_)
        part.moveLeft(width() * (phase * (1 + length) - length));
    drawBox(painter, part, radius, ink);
}
