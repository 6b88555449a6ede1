/*
 * Lays an overlay on an area and, at each animation step, fits it to the area's current size and
 * repaints it more transparent. It schedules its own deletion at the end, so the creator need not
 * keep the pointer.
 */
#include "assistant/draft_view/fading_picture.h"

#include "ui/theme/animate.h"
#include "ui/theme/colors.h"

#include <QPainter>

FadingPicture::FadingPicture(QWidget* area, const QPixmap& before, int milliseconds) : QWidget(area), before_(before)
{
    setAttribute(Qt::WA_TransparentForMouseEvents); // what has come can be used already
    // A child added to a visible parent stays hidden until it is shown.
    show();
    raise();
    animate(this, milliseconds, [this](qreal share) {
        share_ = share;
        setGeometry(parentWidget()->rect());
        update();
        if (share_ >= 1)
            deleteLater();
    });
}

void FadingPicture::paintEvent(QPaintEvent* /*event*/)
{
    constexpr qreal shrinking = 0.015;
    QPainter painter(this);
    painter.setOpacity(1 - share_);
    painter.fillRect(rect(), colorsOf(this).surface);
    if (before_.isNull())
        return;
    const QPointF centre = QRectF(rect()).center();
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(centre);
    // Shrinks about the centre, down to 98.5 % at the end.
    painter.scale(1 - shrinking * share_, 1 - shrinking * share_);
    painter.drawPixmap(-centre, before_);
}
