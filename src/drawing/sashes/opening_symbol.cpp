/*
 * Draws how a sash opens, either as lines over the glass or as an arrow for a sliding one. The
 * lines run between corner and edge points, which are read from the rectangle of the glass or, for
 * a sloped sash, searched for on its contour. Full drawings use dashes broken by texts, compact
 * ones thin unbroken lines. The arrow's box is worked out by one function, which also serves
 * callers that must keep texts away from it.
 */
#include "drawing/sashes/opening_symbol.h"

#include "drawing/sashes/sash_side.h"

#include <algorithm>

namespace {

struct SymbolCorners {
    QPointF topLeft;
    QPointF topRight;
    QPointF bottomLeft;
    QPointF bottomRight;
    // Midway between the corners, on the glass's edge.
    QPointF left;
    QPointF top;
    QPointF right;
};

SymbolCorners quadCornersOf(const QRectF& glass)
{
    return {glass.topLeft(), glass.topRight(), glass.bottomLeft(), glass.bottomRight(),
        {glass.left(), glass.center().y()}, {glass.center().x(), glass.top()}, {glass.right(), glass.center().y()}};
}

double squaredDistance(QPointF a, QPointF b)
{
    // Enough for comparing distances, and it saves the square root.
    return QPointF::dotProduct(a - b, a - b);
}

QPointF nearest(const Contour& points, QPointF corner)
{
    // The contour must not be empty, since the result of the search is dereferenced. Of points
    // equally near, the first one wins.
    return *std::ranges::min_element(points, {}, [&](QPointF point) { return squaredDistance(point, corner); });
}

// The upper corners are two different points: under a steep slope one of them is the nearest to both, and the lines
// would lie on each other.
std::pair<QPointF, QPointF> upperCornersOf(const Contour& glass, const QRectF& bounds)
{
    const QPointF left = nearest(glass, bounds.topLeft());
    const QPointF right = nearest(glass, bounds.topRight());
    // A triangle may keep one point for both corners, as it has no fourth point to offer.
    if (left != right || glass.size() < 4)
        return {left, right};
    // Take glass with the points (0,200), (100,0), (100,300) and (0,300). (100,0) is nearest to
    // both upper corners. Without it and the two lower corners (0,200) remains, which lies further
    // left and so becomes the upper left corner.
    Contour others = glass;
    others.removeAll(left);
    others.removeAll(nearest(glass, bounds.bottomLeft()));
    others.removeAll(nearest(glass, bounds.bottomRight()));
    if (others.isEmpty())
        return {left, right};
    const QPointF otherLeft = nearest(others, bounds.topLeft());
    const QPointF otherRight = nearest(others, bounds.topRight());
    return otherLeft.x() < left.x() ? std::pair(otherLeft, right) : std::pair(left, otherRight);
}

SymbolCorners quadCornersOf(const Contour& glass)
{
    const QRectF bounds = boundsOf(glass);
    const auto [topLeft, topRight] = upperCornersOf(glass, bounds);
    SymbolCorners corners{topLeft, topRight, nearest(glass, bounds.bottomLeft()), nearest(glass, bounds.bottomRight())};
    const double leftY = (corners.topLeft.y() + corners.bottomLeft.y()) / 2;
    const double rightY = (corners.topRight.y() + corners.bottomRight.y()) / 2;
    const double topX = (corners.topLeft.x() + corners.topRight.x()) / 2;
    // On a slope the middle between two corners can lie off the edge, so the edge is looked up
    // where a line through that middle crosses it. In the example above left is (0,250), right
    // (100,150) and top (50,100).
    corners.left = {crossings(glass, leftY, Qt::Horizontal).first.position, leftY};
    corners.right = {crossings(glass, rightY, Qt::Horizontal).second.position, rightY};
    corners.top = {topX, crossings(glass, topX, Qt::Vertical).first.position};
    return corners;
}

} // namespace

// In a triangle the lines would run along the edges of the glass, so they keep away from them.
static Contour symbolOutline(const Contour& glass, double scale)
{
    if (glass.size() != 3)
        return glass;
    const QRectF bounds = boundsOf(glass);
    // The inset is 12 % of the shorter side, at most 24 mm. For a triangle 100 by 80 at a scale of
    // 0.2 that is min(9.6, 4.8) = 4.8.
    return offsetPolygon(glass, -std::min(0.12 * std::min(bounds.width(), bounds.height()), 24 * scale));
}

QList<QLineF> openingLines(const SashArea& sash, double scale)
{
    const SymbolCorners at =
        sash.contour ? quadCornersOf(symbolOutline(sash.contour->glass, scale)) : quadCornersOf(sash.visibleGlass);
    QList<QLineF> lines;
    // The two tests are independent: a sash that both turns and tilts gets four lines, and one
    // that does neither gets none.
    if (traitsOf(sash.openingType).isHungAtSide) {
        if (sash.isHandleLeft)
            lines << QLineF(at.topRight, at.left) << QLineF(at.bottomRight, at.left);
        else
            lines << QLineF(at.topLeft, at.right) << QLineF(at.bottomLeft, at.right);
    }
    if (traitsOf(sash.openingType).isTilting)
        lines << QLineF(at.top, at.bottomLeft) << QLineF(at.top, at.bottomRight);
    return lines;
}

static void drawCompactOpeningSymbol(const DrawingContext& context, const SashArea& sash)
{
    QPainter& painter = context.canvas.painter();
    painter.setPen(QPen(context.isPaneDark() ? context.drawing.colors.mutedInkColor : QColor(0x666666), 0.5));
    painter.drawLines(openingLines(sash, context.scale));
}

void drawOpeningSymbol(const DrawingContext& context, const SashArea& sash, const CaptionSpace& texts)
{
    if (context.drawing.compact)
        return drawCompactOpeningSymbol(context, sash);
    // Round ends would look the same and take ten times as long.
    constexpr double width = 0.8;
    QPen pen(context.isPaneDark() ? context.drawing.colors.inkColor : QColor(0x333333), width, Qt::CustomDashLine,
        Qt::FlatCap);
    // Qt counts dashes in pen widths. Each dash is one width longer and each gap one shorter,
    // which leaves the period as it was: at a scale of 0.2 they are 4.75 and 1.5 widths, or 3.8
    // and 1.2, together 5. The least gap of 2 keeps the second number positive.
    pen.setDashPattern({std::max(6 * context.scale, 3.0) / width + 1, std::max(4 * context.scale, 2.0) / width - 1});
    QPainter& painter = context.canvas.painter();
    painter.setPen(pen);
    for (const QLineF& line : openingLines(sash, context.scale))
        painter.drawLines(texts.visibleParts(line));
}

namespace {

struct ArrowHead {
    double length = 0;
    double half = 0;
};

ArrowHead arrowHead(const QRectF& glass)
{
    // Both sizes are capped by the glass, so the least sizes of 8 and 5 cannot make the head too
    // big for a tiny pane. Glass of 200 by 300 gives a length of 24 and a half height of 13.2.
    const double length = std::min(0.12 * glass.width(), std::max(0.08 * glass.height(), 8.0));
    return {length, std::min(std::max(0.55 * length, 5.0), 0.12 * glass.height())};
}

} // namespace

QRectF slideArrowBox(const DrawingContext& context, const QRectF& glass)
{
    const double half = arrowHead(glass).half;
    const double y = glass.top() + 0.36 * glass.height();
    const QRectF box(glass.left() + 0.125 * glass.width(), y - half, 0.75 * glass.width(), 2 * half);
    CaptionSpace space;
    for (const QRectF& bar : context.bars)
        if (bar.width() > bar.height()) // an upright one crosses it anywhere
            space.keepOff(bar);
    // Looks upwards and downwards for a place between the level bars. If there is none, the arrow
    // stays at 36 % of the height and crosses a bar.
    return space.nearestFree(box, {glass, {}}, Qt::Vertical).value_or(box);
}

void drawSlideArrow(const DrawingContext& context, const QRectF& glass, bool isToRight)
{
    const bool isCompact = context.drawing.compact;
    const DrawingColors& colors = context.drawing.colors;
    const QColor ink = isCompact ? colors.mutedInkColor : colors.inkColor;
    const QColor onGlass = isCompact ? 0x666666 : 0x333333;
    // Asking for the same box as the text placement keeps the arrow inside the area reserved for
    // it.
    const QRectF box = slideArrowBox(context, glass);
    const auto [length, half] = arrowHead(glass);
    const QPointF start(isToRight ? box.left() : box.right(), box.center().y());
    const QPointF tip(isToRight ? box.right() : box.left(), box.center().y());
    const QPointF back = tip - QPointF(isToRight ? length : -length, 0);

    QPainter& painter = context.canvas.painter();
    painter.setPen(
        QPen(context.isPaneDark() ? ink : onGlass, isCompact ? 1.2 : 1.8, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawLine(start, tip);
    painter.drawPolyline(QPolygonF({back - QPointF(0, half), tip, back + QPointF(0, half)}));
}
