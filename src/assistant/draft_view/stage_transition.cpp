/*
 * Covers the stage with a picture of its former content, which fades and shrinks a little until
 * the widget deletes itself.
 */
#include "assistant/draft_view/stage_transition.h"

#include "ui/theme/animate.h"
#include "ui/theme/colors.h"

#include <QPainter>

StageTransition::StageTransition(QWidget* stage, const QPixmap& before) : QWidget(stage), before_(before)
{
    setAttribute(Qt::WA_TransparentForMouseEvents); // what has come can be used already
    setGeometry(stage->rect());
    show();
    animate(this, stageTransitionMs, [this](qreal share) {
        share_ = share;
        update();
        if (share_ >= 1)
            deleteLater();
    });
}

void StageTransition::paintEvent(QPaintEvent* /*event*/)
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
    // With share_ at 0.5 the cover is half transparent and the picture has 0.9925 of its size; at
    // the end it would have 0.985.
    painter.scale(1 - shrinking * share_, 1 - shrinking * share_);
    painter.drawPixmap(-centre, before_);
}
