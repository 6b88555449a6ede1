/*
 * Paints the switch, the tick box and the radio circle out of drawBox calls. Each function saves
 * the painter, lowers its opacity when disabled, draws the outer box, puts the knob, icon or dot
 * on top, and restores the painter. Nothing is kept between calls, so an animated switch is simply
 * drawn again with another position.
 */
#include "ui/theme/marks.h"

#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static QColor quietEdge(const UiColors& colors)
{
    return mixed(colors.surface, colors.text, 0.45);
}

void drawSwitch(QPainter& painter, const QRectF& place, qreal position, const UiColors& colors, bool isEnabled)
{
    const qreal radius = place.height() / 2;
    painter.save();
    // Multiplying keeps a fade the caller has already set: 0.5 becomes 0.19 when disabled.
    if (!isEnabled)
        painter.setOpacity(painter.opacity() * disabledShare);
    const QColor off = mixed(colors.surface, colors.text, 0.08);
    drawBox(painter, place, radius, mixed(off, colors.main, position), mixed(quietEdge(colors), colors.main, position));
    // In a place 24 high the knob is 14 wide when off and 16 when on.
    const qreal size = place.height() - 10 + 2 * position; // the knob grows a little when it is on
    QRectF knob(0, 0, size, size);
    const qreal left = place.left() + radius, right = place.right() - radius;
    // The centre travels between the centres of the two rounded ends: from 12 to 28 in a place 40
    // by 24.
    knob.moveCenter({left + (right - left) * position, place.center().y()});
    drawBox(painter, knob, size / 2, mixed(quietEdge(colors), colors.onMain, position));
    painter.restore();
}

void drawTick(QPainter& painter, const QRectF& place, Qt::CheckState state, const UiColors& colors, bool isEnabled)
{
    painter.save();
    if (!isEnabled)
        painter.setOpacity(painter.opacity() * disabledShare);
    const QRectF box = place.adjusted(1, 1, -1, -1);
    const bool isOff = state == Qt::Unchecked;
    drawBox(painter, box, 4, isOff ? colors.field : colors.main, isOff ? quietEdge(colors) : colors.main, 1.5);
    if (!isOff)
        drawIcon(painter, box.adjusted(1, 1, -1, -1), state == Qt::Checked ? u"check"_s : u"remove"_s, colors.onMain);
    painter.restore();
}

void drawRadio(QPainter& painter, const QRectF& place, bool isChosen, const UiColors& colors, bool isEnabled)
{
    painter.save();
    if (!isEnabled)
        painter.setOpacity(painter.opacity() * disabledShare);
    const QRectF circle = place.adjusted(1, 1, -1, -1);
    drawBox(painter, circle, circle.width() / 2, colors.field, isChosen ? colors.main : quietEdge(colors), 1.5);
    // Used as inset and as radius, this makes the dot a circle half as wide: a place of 20 gives a
    // circle of 18 and a dot of 9.
    const qreal inset = circle.width() / 4;
    if (isChosen)
        drawBox(painter, circle.adjusted(inset, inset, -inset, -inset), inset, colors.main);
    painter.restore();
}
