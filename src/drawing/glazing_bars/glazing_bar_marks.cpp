/*
 * Paints three small aids for editing glazing bars: a pair of dashed guides, a mark for the
 * distance between two heights, and a pictogram of a bar template. Each painter works only from
 * its own fields and the box it is given. Positions and sizes are limited first, so that small
 * boxes or stray values still give usable shapes or nothing at all.
 */
#include "drawing/glazing_bars/glazing_bar_marks.h"

#include "drawing/canvas/canvas.h"
#include "drawing/canvas/palette.h"

#include <algorithm>

namespace {

void drawDashedGuide(const Canvas& canvas, double y, double width, const QColor& color)
{
    // Dashes of 5 with gaps of 4, the last one cut at the edge: a width of 20 gives 0 to 5, 9 to
    // 14 and 18 to 20.
    for (double x = 0; x < width; x += 9)
        canvas.line({x, y}, {std::min(x + 5, width), y}, withOpacity(color, 0.7), 1.5);
}

void fillRounded(const Canvas& canvas, const QRectF& rect, double radius, const QColor& fill, const QPen& pen)
{
    canvas.painter().setBrush(fill);
    canvas.painter().setPen(pen);
    canvas.painter().drawRoundedRect(rect, radius, radius);
}

double shorterSide(QSizeF size)
{
    return std::min(size.width(), size.height());
}

} // namespace

void GuideLinesPainter::paint(QPainter& painter, QSizeF box) const
{
    const Canvas canvas(painter);
    // At least 1, because std::clamp needs its upper limit not to lie below the lower one.
    const double lowest = std::max(box.height() - 1, 1.0);
    drawDashedGuide(canvas, std::clamp(bottomGuideY, 1.0, lowest), box.width(), bottomGuideColor);
    drawDashedGuide(canvas, std::clamp(topGuideY, 1.0, lowest), box.width(), topGuideColor);
}

void GuideDistanceMarkPainter::paint(QPainter& painter, QSizeF box) const
{
    const Canvas canvas(painter);
    const QColor ink = withOpacity(color, 0.9);
    constexpr double width = 1.1;
    const double height = std::max(box.height(), 0.0);
    // The two heights may come in either order.
    const double top = std::clamp(std::min(firstY, secondY), 0.0, height);
    const double bottom = std::clamp(std::max(firstY, secondY), 0.0, height);
    canvas.line({8, top}, {8, bottom}, ink, width);
    for (const double y : {top, bottom}) {
        canvas.line({0, y}, {16, y}, ink, width);
        // A slanted stroke through the crossing at x = 8, as on dimension lines.
        canvas.line({4.5, y + 3.5}, {11.5, y - 3.5}, ink, width);
    }
}

void GlazingBarTemplatePictogram::paint(QPainter& painter, QSizeF box) const
{
    const double side = shorterSide(box);
    // A side of 100 gets a margin of 8, a side of 40 the minimum of 5.
    const double margin = std::max(0.08 * side, 5.0);
    const QRectF outer = QRectF({}, box).adjusted(margin, margin, -margin, -margin);
    if (outer.width() <= 0 || outer.height() <= 0)
        return;
    const Canvas canvas(painter);
    const double frameWidth = std::clamp(0.055 * side, 2.0, 5.0);
    // The frame's stroke reaches half its width inwards, so a strip of 0.95 frame widths remains
    // up to the edge of the glass.
    const double inset = 1.45 * frameWidth;
    const QRectF inner = outer.adjusted(inset, inset, -inset, -inset);
    fillRounded(canvas, outer, std::min(0.08 * shorterSide(outer.size()), 8.0),
        withOpacity(frameColor, isSelected ? 0.22 : 0.12), QPen(frameColor, frameWidth));
    if (inner.width() <= 0 || inner.height() <= 0)
        return;
    fillRounded(canvas, inner, std::min(0.05 * shorterSide(inner.size()), 4.0), glassColor,
        QPen(withOpacity(frameColor, 0.72), 1.4));

    const double barWidth = std::clamp(0.045 * side, 2.5, 4.5);
    // Divides the glass into equal fields: two bars in a width of 90 stand at 30 and 60. A count
    // of zero draws none.
    for (int bar = 1; bar <= layout.verticalCount; ++bar) {
        const double x = inner.left() + bar * inner.width() / (layout.verticalCount + 1);
        canvas.line({x, inner.top()}, {x, inner.bottom()}, barColor, barWidth, Qt::SquareCap);
    }
    for (int bar = 1; bar <= layout.horizontalCount; ++bar) {
        const double y = inner.top() + bar * inner.height() / (layout.horizontalCount + 1);
        canvas.line({inner.left(), y}, {inner.right(), y}, barColor, barWidth, Qt::SquareCap);
    }
}
