#include "drawing/sashes/window_handle.h"

#include "drawing/sashes/handle_heights.h"
#include "drawing/sashes/sash_side.h"

#include <QTransform>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// All sizes follow from the height of the whole handle: 112.5 mm, less on a small sash.
constexpr double leverShare = 29.0 / 45;
constexpr double rosetteShare = 16.0 / 45;
constexpr double rosetteBreadth = 0.4375; // of its length
constexpr double leverBreadth = 5.0 / 7; // of the rosette's

double handleSize(double sashLength, double scale)
{
    return std::min(112.5 * scale, 0.3 * sashLength);
}

// The centre of the rosette. A height at which the handle would not fit is no height: it goes to the middle.
double handleYPosition(const SideExtent& side, bool isCentered, double heightMm, const HandlePlace& sizes, double scale)
{
    const double middle = (side.top + side.bottom) / 2;
    const double highest = side.top + sizes.rosetteLength / 2 + 2 * scale;
    const double lowest = side.bottom - sizes.leverLength - sizes.rosetteLength / 2 - 2 * scale;
    if (isCentered || lowest <= highest)
        return middle;
    const double y = side.bottom - heightMm * scale;
    return y >= highest && y <= lowest ? y : std::clamp(middle, highest, lowest);
}

HandlePlace tiltHandlePlace(const SashArea& sash, std::optional<double> distanceMm, double scale)
{
    const QRectF& outer = sash.outer;
    const double size = handleSize(outer.width(), scale);
    HandlePlace place{.rosetteLength = rosetteShare * size, .leverLength = leverShare * size};
    const double margin = std::max(scale, 0.5);
    const double least = outer.left() + place.rosetteLength / 2 + margin;
    const double most = outer.right() - place.leverLength - place.rosetteLength / 2 - margin;
    const double wanted = distanceMm ? outer.left() + *distanceMm * scale : outer.center().x();
    const double x = most >= least ? std::clamp(wanted, least, most) : outer.center().x();
    // Under the apex of a triangle it moves on to one of the edges.
    const double bend = placeOnTop(sash, x + size / 2).angle - placeOnTop(sash, x - size / 2).angle;
    const SashProfilePlace onTop = placeOnTop(sash, std::abs(bend) > 30 ? x + size / 2 : x);
    place.center = onTop.center();
    place.angle = onTop.angle - 90; // the lever lies to the right
    return place;
}

} // namespace

HandlePlace handlePlace(const SashArea& sash, std::optional<double> heightMm, bool isCentered, double scale)
{
    if (traitsOf(sash.openingType).hasHandleOnTop())
        return tiltHandlePlace(sash, heightMm, scale);

    const SideExtent side = sideExtent(sash, sash.isHandleLeft);
    const double size = handleSize(side.height(), scale);
    HandlePlace place{.rosetteLength = rosetteShare * size, .leverLength = leverShare * size};
    const double height = heightMm.value_or(defaultHandleHeightMm(side.height() / std::max(scale, 0.0001)));
    const double y = handleYPosition(side, isCentered, height, place, scale);
    const SashProfilePlace onSide = placeOnSide(sash, sash.isHandleLeft, y);
    place.center = onSide.center();
    place.angle = onSide.angle;
    return place;
}

QRectF HandlePlace::box() const
{
    const double half = rosetteLength * rosetteBreadth / 2;
    const QRectF upright(-half, -rosetteLength / 2, 2 * half, rosetteLength + leverLength);
    return QTransform().translate(center.x(), center.y()).rotate(angle).mapRect(upright);
}

void drawHandleMark(const DrawingContext& context, const HandlePlace& place)
{
    const double scale = context.scale;
    const double length = place.rosetteLength;
    const double breadth = rosetteBreadth * length;
    const double leverWide = leverBreadth * breadth;
    const QRectF rosette(-breadth / 2, -length / 2, breadth, length);
    const QRectF lever(-leverWide / 2, length / 2, leverWide, place.leverLength);

    // A dark handle would vanish on a dark profile.
    const bool isOnDark = context.profileColor.lightness() < 110;
    const QColor metal = isOnDark ? 0xC9CCCE : 0x4A4A4A;
    const QColor edge = isOnDark ? 0x8A8E91 : 0x303030;
    const QColor relief = isOnDark ? 0x9EA2A5 : 0x6A6A6A;

    QPainter& painter = context.canvas.painter();
    const QTransform before = painter.worldTransform();
    painter.translate(place.center);
    painter.rotate(place.angle);
    const auto plate = [&](const QRectF& rect, double radius) { painter.drawRoundedRect(rect, radius, radius); };

    if (!context.drawing.compact) {
        // Three layers on each other make the soft edge of a shadow. Opaque ones take less time than translucent ones.
        const double soft = std::max(scale, 0.5);
        painter.setPen(Qt::NoPen);
        double depth = 0;
        for (const double grown : {1.3 * soft, 0.3 * soft, -0.7 * soft}) {
            depth += 0.05;
            painter.setBrush(blended(Qt::black, context.profileColor, depth));
            for (const QRectF& part : {rosette, lever})
                plate(part.translated(scale, scale).adjusted(-grown, -grown, grown, grown), 0.4 * breadth + grown);
        }
    }
    painter.setBrush(metal);
    painter.setPen(QPen(edge, std::max(0.8 * scale, 0.6)));
    plate(rosette, 0.35 * breadth);
    plate(lever, 0.45 * leverWide);
    if (!context.drawing.compact) {
        painter.setBrush(Qt::NoBrush);
        painter.setPen(QPen(relief, std::max(0.5 * scale, 0.4)));
        plate({-0.3 * breadth, -0.325 * length, 0.6 * breadth, 0.45 * length}, 0.3 * breadth);
        painter.setPen(QPen(relief, std::max(0.4 * scale, 0.3)));
        for (double y = 0.1; y < 0.9; y += std::max(4 * scale, 2.0) / place.leverLength) {
            const double from = length / 2 + y * place.leverLength;
            painter.drawLine(QLineF(0, from, 0, from + std::max(2 * scale, 1.0)));
        }
    }
    painter.setWorldTransform(before);
}

static void drawHinge(const DrawingContext& context, const QRectF& mark, bool isUpright)
{
    const double scale = context.scale;
    QPainter& painter = context.canvas.painter();
    const double radius = 0.28 * std::min(mark.width(), mark.height());
    painter.setBrush(QColor(0x777777));
    painter.setPen(QPen(QColor(0x4D4D4D), std::max(0.7 * scale, 0.5)));
    painter.drawRoundedRect(mark, radius, radius);
    const QPointF half = isUpright ? QPointF(0.22 * mark.width(), 0) : QPointF(0, 0.22 * mark.height());
    context.canvas.line(mark.center() - half, mark.center() + half, 0x9A9A9A, std::max(0.5 * scale, 0.35));
}

static void drawSideHinges(const DrawingContext& context, const SashArea& sash)
{
    const double scale = context.scale;
    const bool isLeft = !sash.isHandleLeft;
    const SideExtent side = sideExtent(sash, isLeft);
    const double thickness = std::min(8 * scale, 0.05 * sash.outer.width());
    const double length = std::min(62 * scale, (side.height() - 34 * scale) / 2);
    if (!(length > 0 && thickness > 0))
        return;
    QPainter& painter = context.canvas.painter();
    for (double y : {side.top + 10 * scale + length / 2, side.bottom - length / 2}) {
        const SashProfilePlace place = placeOnSide(sash, isLeft, y);
        const QRectF mark(isLeft ? -thickness : 0, -length / 2, thickness, length);
        if (place.angle == 0) {
            drawHinge(context, mark.translated(place.outer), true);
            continue;
        }
        const QTransform before = painter.worldTransform();
        painter.translate(place.outer);
        painter.rotate(place.angle);
        drawHinge(context, mark, true);
        painter.setWorldTransform(before);
    }
}

// Below the sash's edge, which may be round.
static void drawBottomHinge(const DrawingContext& context, const SashArea& sash, double x, const QRectF& mark)
{
    if (!sash.contour)
        return drawHinge(context, mark.translated(x, sash.outer.bottom()), false);
    const Crossing edge = crossings(sash.contour->outer, x, Qt::Vertical).second;
    const double right = edge.way.x() < 0 ? -1 : 1;
    QPainter& painter = context.canvas.painter();
    const QTransform before = painter.worldTransform();
    painter.translate(x, edge.position);
    painter.rotate(std::atan2(right * edge.way.y(), right * edge.way.x()) * 180 / std::numbers::pi);
    drawHinge(context, mark, false);
    painter.setWorldTransform(before);
}

static void drawBottomHinges(const DrawingContext& context, const SashArea& sash)
{
    const double scale = context.scale;
    const QRectF& outer = sash.outer;
    const double thickness = std::min(8 * scale, 0.05 * outer.width());
    const double length = std::min(62 * scale, 0.22 * outer.width());
    const double widthMm = outer.width() / scale;
    if (!(length > 0 && thickness > 0))
        return;
    const double last = outer.right() - length;
    const double from = std::clamp(outer.left() + 100 * scale, outer.left(), last);
    const double to = std::clamp(outer.right() - 100 * scale - length, outer.left(), last);
    const int count = std::abs(to - from) <= length / 2 ? 1 : widthMm > 1800 ? 4 : widthMm > 1300 ? 3 : 2;
    for (int i = 0; i < count; ++i) {
        const double x = count == 1 ? from : from + (to - from) * i / (count - 1);
        drawBottomHinge(context, sash, x + length / 2, {-length / 2, 0, length, thickness});
    }
}

void drawHingeMarks(const DrawingContext& context, const SashArea& sash)
{
    const bool isHidden = context.drawing.hardware.hiddenHingeSashes.contains(sash.number);
    if (context.drawing.compact || isHidden || !(context.scale > 0))
        return;
    if (traitsOf(sash.openingType).hasHandleOnTop())
        drawBottomHinges(context, sash);
    else
        drawSideHinges(context, sash);
}
