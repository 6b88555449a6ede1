/*
 * Paints two decorations: a ring of blended colours along the edge of a tab, and a star of seven
 * points whose place depends on phase. Each paint restores the painter when it has drawn. placeIn
 * and the star's paint both build on starRadius, so the limits in placeIn must follow any change
 * to the reach or dots in paint.
 */
#include "drawing/pictograms/workspace_decoration.h"

#include "drawing/canvas/palette.h"

#include <QPainter>

#include <array>
#include <cmath>
#include <numbers>

void WorkspaceTabHighlightPainter::paint(QPainter& painter, QSizeF size) const
{
    const QRectF tab({}, size);
    // Qt's angles run against the clock, the ring's colours with it.
    QConicalGradient ring(tab.center(), 0);
    // The first colour stands at both 0 and 1, so the ring closes without a seam.
    ring.setColorAt(0, withOpacity(firstAccent, 0.92));
    ring.setColorAt(1.0 / 3, withOpacity(secondAccent, 0.9));
    ring.setColorAt(2.0 / 3, withOpacity(thirdAccent.value_or(secondAccent), 0.82));
    ring.setColorAt(1, withOpacity(firstAccent, 0.92));

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(ring, 1.6));
    painter.setBrush(Qt::NoBrush);
    // Half of the pen's width is taken off each side to keep the stroke inside the tab, and off
    // the radius too: 12 - 0.8 = 11.2.
    painter.drawRoundedRect(tab.adjusted(0.8, 0.8, -0.8, -0.8), 11.2, 11.2);
    painter.restore();
}

static double starRadius(QSizeF size)
{
    return 0.34 * std::min(size.width(), size.height());
}

QRectF WorkspaceStageAnimationPainter::placeIn(QSizeF size)
{
    // 0.96 is the greatest factor in paint (0.78 + 0.18), and 4 covers the largest dot (2.2 +
    // 1.2). For 200 by 100 the radius is 34, the reach 36.64 and the square 73.28 wide.
    constexpr double mostReach = 0.96, dot = 4;
    const double reach = mostReach * starRadius(size) + dot;
    return {size.width() / 2 - reach, size.height() / 2 - reach, 2 * reach, 2 * reach};
}

void WorkspaceStageAnimationPainter::paint(QPainter& painter, QSizeF size) const
{
    if (!(size.width() > 0 && size.height() > 0))
        return;
    constexpr int count = 7;
    // Phases 0 and 1 give the same picture, because the sines below differ by whole turns.
    const double turn = 2 * std::numbers::pi * phase;
    const double radius = starRadius(size);
    std::array<QPointF, count> points;
    for (int i = 0; i < count; ++i) {
        const double angle = turn + 2 * std::numbers::pi * i / count;
        const double reach = radius * (0.78 + 0.18 * std::sin(2 * angle + i));
        points[size_t(i)] = {size.width() / 2 + std::cos(angle) * reach, size.height() / 2 + std::sin(angle) * reach};
    }

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(withOpacity(lineColor, 0.18), 1.1));
    // Steps of two through seven points make one closed path: 0, 2, 4, 6, 1, 3, 5, 0.
    for (int i = 0; i < count; ++i)
        painter.drawLine(points[size_t(i)], points[size_t((i + 2) % count)]);
    painter.setPen(Qt::NoPen);
    for (int i = 0; i < count; ++i) {
        const double dot = 2.2 + 1.2 * std::abs(std::sin(i + turn));
        painter.setBrush(withOpacity(blended(endColor, startColor, double(i) / count), 0.34));
        painter.drawEllipse(points[size_t(i)], dot, dot);
    }
    painter.restore();
}
