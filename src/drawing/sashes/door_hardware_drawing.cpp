/*
 * Sorts an office door's hardware into slots and draws handle, keyhole, hinges and closer as
 * symbols on the sash. drawDoorHardware moves the painter to the handle's place, where handle and
 * keyhole are drawn around the origin, then puts the old transform back, because hinges and closer
 * find their places from sash coordinates. The scale turns mm into canvas units. doorLeverBox and
 * doorHingePositions work with the same sizes as the drawing code, so a size changed in one must
 * be changed in the other.
 */
#include "drawing/sashes/door_hardware_drawing.h"

#include "drawing/sashes/sash_side.h"

#include <QPainterPath>

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace Qt::StringLiterals;

namespace {

constexpr QRgb metalColor = 0xFF8B9095;
constexpr QRgb metalEdge = 0xFF5E6469;

// Sizes are in mm. In full drawings they have a least size on the canvas, so that the symbols can be read.
class Marks {
public:
    Marks(const DrawingContext& context, const SashArea& sash)
        : painter_(context.canvas.painter()), sash_(sash), scale_(context.scale), isCompact_(context.drawing.compact),
          isOnDark_(context.profileColor.lightness() < 110)
    {
    }

    double size(double mm, double leastOnFull) const
    {
        // At a scale of 0.1 the lever's 18 mm would be 1.8 thick. With its least size of 3.2 a
        // full drawing makes it 3.2, while a compact one keeps 1.8.
        return isCompact_ ? mm * scale_ : std::max(mm * scale_, leastOnFull);
    }
    double stroke(double mm, double leastOnCompact, double leastOnFull) const
    {
        return std::max(mm * scale_, isCompact_ ? leastOnCompact : leastOnFull);
    }
    QPen edgePen(QRgb color) const { return QPen(QColor(color), stroke(0.9, 0.45, 0.7)); }

    void drawDoorHandle(const QString& componentKind); // its middle at the origin
    void drawKeyholeRosette(); // below it
    void drawDoorHinge(double y);
    void drawDoorCloser();

private:
    void drawBarHandle(double breadthMm, double lengthMm);
    void drawLeverHandle();
    void drawPlate(const QRectF& rect, double radius) { painter_.drawRoundedRect(rect, radius, radius); }

    double inwards() const { return sash_.isHandleLeft ? 1 : -1; } // from the handle to the leaf's middle

    QPainter& painter_;
    const SashArea& sash_;
    double scale_;
    bool isCompact_;
    bool isOnDark_;
};

void Marks::drawBarHandle(double breadthMm, double lengthMm)
{
    const double breadth = size(breadthMm, 3.5);
    const double length = lengthMm * scale_;
    painter_.setPen(edgePen(metalEdge));
    // The two brackets go first, since the bar painted afterwards covers their ends at x = 0.
    for (double side : {-0.32, 0.32}) {
        const QPointF from(0, side * length);
        painter_.drawLine(from, from + QPointF(inwards() * size(24, 6), 0));
    }
    painter_.setBrush(QColor(metalColor));
    drawPlate({-breadth / 2, -length / 2, breadth, length}, breadth / 2);
}

void Marks::drawLeverHandle()
{
    painter_.setPen(edgePen(metalEdge));
    painter_.setBrush(QColor(metalColor));
    const QSizeF plate(size(32, 5), size(220, 28));
    drawPlate({{-plate.width() / 2, -plate.height() / 2}, plate}, size(8, 2));
    // doorLeverBox repeats the lever's 118 and 18 mm and their least sizes to keep texts off it.
    // Change both together.
    const double thickness = size(18, 3.2);
    const QPointF end(inwards() * size(118, 16), thickness / 2);
    drawPlate(QRectF(QPointF(0, -thickness / 2), end).normalized(), thickness / 2);
    drawKeyholeRosette();
}

void Marks::drawDoorHandle(const QString& componentKind)
{
    const QString kind = componentKind.trimmed().toLower();
    if (kind == "office_pull_handle"_L1 || kind == "decorative_handle"_L1)
        drawBarHandle(22, 320);
    else if (kind == "stainless_tube_handle"_L1)
        drawBarHandle(18, 520);
    else
        drawLeverHandle();
}

void Marks::drawKeyholeRosette()
{
    // The offset has no least size, unlike the radius: at a scale of 0.1 a full drawing has the
    // centre 7.8 below the handle's middle and a radius of 2.2.
    const QPointF center(0, 78 * scale_);
    const double radius = size(7.5, 2.2);
    painter_.setPen(QPen(QColor(0x202020), stroke(0.8, 0.35, 0.6)));
    painter_.setBrush(QColor(0xE2E5E7));
    painter_.drawEllipse(center, radius, radius);
    painter_.setPen(Qt::NoPen);
    painter_.setBrush(QColor(0x25282A));
    const double hole = std::max(0.34 * radius, isCompact_ ? 0.16 : 0.65);
    painter_.drawEllipse(center - QPointF(0, 0.18 * radius), hole, hole);
    const QSizeF slot(
        std::max(0.42 * radius, isCompact_ ? 0.18 : 0.7), std::max(0.95 * radius, isCompact_ ? 0.36 : 1.5));
    drawPlate({center + QPointF(-slot.width() / 2, 0.28 * radius - slot.height() / 2), slot}, 0.2 * slot.width());
}

// Drawn for the left edge of the leaf, with x growing into the leaf; mirrored for the right one.
void Marks::drawDoorHinge(double y)
{
    // The floor of 0.125 must match the one in doorHingePositions, which spaces the hinges by this
    // height. It makes the barrel at least 3 by 13.125 in a full drawing.
    const double k = isCompact_ ? scale_ : std::max(scale_, 0.125);
    const QSizeF barrel(24 * k, 105 * k);
    const bool isLeft = !sash_.isHandleLeft;
    const SashProfilePlace place = placeOnSide(sash_, isLeft, y);
    const double profile = place.breadth();
    const QSizeF plate(profile > barrel.width() ? std::min(88 * k, profile) : 88 * k, 52 * k); // never on the glass
    const double round = std::min(26 * k, plate.width() / 2);
    const double top = -barrel.height() / 2;

    // Barrel and plate share one outline: the barrel lies outside the leaf at negative x, the
    // plate reaches inwards from x = 0 and takes the upper 52 of the barrel's 105 parts.
    QPainterPath outline(QPointF(-barrel.width(), top));
    outline.lineTo(plate.width() - round, top);
    outline.quadTo(plate.width(), top, plate.width(), top + plate.height() / 2);
    outline.quadTo(plate.width(), top + plate.height(), plate.width() - round, top + plate.height());
    outline.lineTo(0, top + plate.height());
    outline.lineTo(0, -top);
    outline.lineTo(-barrel.width(), -top);
    outline.closeSubpath();

    const QTransform before = painter_.worldTransform();
    painter_.translate(place.outer);
    painter_.rotate(place.angle);
    if (!isLeft)
        painter_.scale(-1, 1);
    QPen edge = edgePen(0xFF353535);
    edge.setJoinStyle(Qt::RoundJoin);
    painter_.setPen(edge);
    painter_.setBrush(QColor(0x777777));
    painter_.drawPath(outline);
    painter_.setPen(QPen(QColor(0xAFAFAF), stroke(0.7, 0.35, 0.5)));
    painter_.drawLine(QLineF(0, top + 1.5 * scale_, 0, top + plate.height() - 1.5 * scale_));
    painter_.drawLine(QLineF(-barrel.width(), 0, 0, 0));
    if (barrel.width() >= 6) {
        painter_.setPen(edge);
        painter_.setBrush(Qt::NoBrush);
        const double radius = std::max(2.2 * scale_, 1.0);
        for (double share : {-0.26, 0.26})
            painter_.drawEllipse(QPointF(-barrel.width() / 2, share * barrel.height()), radius, radius);
    }
    painter_.setWorldTransform(before);
}

// On the top edge, which begins where the side with the hinges ends. Drawn with x growing along that edge, from the
// middle of the closer on.
void Marks::drawDoorCloser()
{
    const double width = sash_.outer.width();
    const bool isLeft = !sash_.isHandleLeft;
    const double into = isLeft ? 1 : -1; // from the hinges into the leaf
    const double hinges = placeOnSide(sash_, isLeft, sideExtent(sash_, isLeft).top).outer.x();

    const QSizeF body(std::min(size(240, 28), 0.42 * width), size(58, 9));
    const double inset = size(100, 0.15 * body.width());
    // The closer's middle does not pass the middle of the leaf. In a full drawing at a scale of
    // 0.2, with a leaf 180 wide, the body is 48 wide and the inset 20, so the middle lies 44 from
    // the hinges.
    const double fromHinges = std::min(inset + body.width() / 2, width / 2);
    SashProfilePlace place = placeOnTop(sash_, hinges + into * fromHinges);
    if (std::abs(place.angle) > 60) // a triangle has no top edge: there it stands near the apex
        place = placeOnTop(sash_, hinges + into * fromHinges * std::cos(place.angle * std::numbers::pi / 180));
    // With 0.55 of the body's height as the least distance, the body's upper edge stays just
    // inside the leaf, even on a thin profile.
    const QPointF center(0, 0.55 * std::max(place.breadth(), body.height()));

    const double railY = -size(14, 3);
    // The origin is the closer's middle, so distances from the hinges are reduced by fromHinges.
    // In the example above the rail runs from 16 - 44 = -28 to 64 - 44 = 20.
    const QPointF railStart(into * (size(80, 10) - fromHinges), railY);
    const QPointF railEnd(into * (size(320, 42) - fromHinges), railY);

    const QTransform before = painter_.worldTransform();
    painter_.translate(place.outer);
    painter_.rotate(place.angle);
    painter_.setPen(QPen(isOnDark_ ? QColor(0xA7ABAE) : QColor(0x2F2F2F), size(7, 1.4), Qt::SolidLine, Qt::RoundCap));
    painter_.drawLine(railStart, railEnd);
    painter_.drawLine(center - QPointF(0, body.height() / 2), railEnd);
    painter_.setPen(edgePen(0xFF2F2F2F));
    painter_.setBrush(QColor(0x666666));
    drawPlate({center - QPointF(body.width() / 2, body.height() / 2), body}, size(6, 2));
    painter_.setWorldTransform(before);
}

// From the handle's own place, upright, to the one on its side of the leaf. A side that ends low has it lower.
QTransform toHandle(const SashArea& sash, double scale)
{
    constexpr double longestHalf = 280; // of a handle, with a little air
    const SideExtent side = sideExtent(sash, sash.isHandleLeft);
    // Measured upwards from the lower end of the side. At a scale of 0.2 a leaf 420 high gets 0.46
    // * 420 = 193.2, and one 480 high is held at 1000 mm, which is 200.
    const double usual = std::min(1000 * scale, std::max(0.46 * sash.outer.height(), 20 * scale));
    // Leaves 280 mm free above the handle, or allows half the height where the side is shorter
    // than 560 mm.
    const double highest = std::max(side.height() - longestHalf * scale, side.height() / 2);
    const SashProfilePlace place = placeOnSide(sash, sash.isHandleLeft, side.bottom - std::min(usual, highest));
    QPointF at = place.center();
    if (place.breadth() <= 1) {
        const double half = std::min(36 * scale, 0.14 * sash.outer.width()) / 2;
        at = place.outer + QPointF(sash.isHandleLeft ? half : -half, 0);
    }
    return QTransform::fromTranslate(at.x(), at.y()).rotate(place.angle);
}

} // namespace

DoorHardwareBySlot groupDoorHardwareBySlot(const QList<DoorHardwareComponent>& components)
{
    DoorHardwareBySlot hardware;
    // The first component of a slot wins, in the order of the list. The pointers go stale if the
    // list is destroyed or altered.
    const auto keepFirst = [](const DoorHardwareComponent*& slot, const DoorHardwareComponent& component) {
        if (!slot)
            slot = &component;
    };
    for (const DoorHardwareComponent& component : components) {
        switch (doorHardwareSlot(component.componentGroup, component.componentKind)) {
        case DoorHardwarePresentationSlot::handle:
            keepFirst(hardware.handle, component);
            break;
        case DoorHardwarePresentationSlot::hinge:
            keepFirst(hardware.hinge, component);
            break;
        case DoorHardwarePresentationSlot::lock:
            keepFirst(hardware.lock, component);
            break;
        case DoorHardwarePresentationSlot::cylinder:
            keepFirst(hardware.cylinder, component);
            break;
        case DoorHardwarePresentationSlot::closer:
            keepFirst(hardware.closer, component);
            break;
        case DoorHardwarePresentationSlot::custom:
            hardware.custom.append(&component);
            break;
        }
    }
    return hardware;
}

int hingeCount(const DoorHardwareBySlot& hardware)
{
    // No hinge, or a quantity of zero or less, gives 0. The cap comes before the conversion to
    // int, which a huge value would overflow. 2.5 becomes 3 and 0.4 becomes 0.
    const double count = hardware.hinge ? hardware.hinge->quantityPerDoor : 0;
    return count > 0 ? int(std::round(std::min(count, 100.0))) : 0;
}

QList<double> doorHingePositions(
    const SashArea& sash, int count, const HingePlacement& placement, double scale, bool isCompact)
{
    const SideExtent side = sideExtent(sash, !sash.isHandleLeft);
    const double height = 105 * (isCompact ? scale : std::max(scale, 0.125));
    // The 0.7 leaves room for half a hinge and a little more. At a scale of 0.2, with a side from
    // 0 to 420, hinges are 21 high, the first centre is at 36 and the last at 370.
    const double first = side.top + std::max(180 * scale, 0.7 * height);
    const double last = side.bottom - std::max(250 * scale, 0.7 * height);
    const int shown = std::clamp(count, 1, 6);
    // When the side is too short for two ends, one mark in the middle stands for the whole count.
    if (shown == 1 || first >= last)
        return {(side.top + side.bottom) / 2};
    if (shown == 3 && placement.pattern == DoorHingePlacementPattern::upperPair) {
        // In the example above the gap is 22.05 and the second hinge goes to 36 + 400 * 0.2 = 116.
        // The check below also gives std::clamp a lower limit under its upper one; if it fails,
        // the hinges are spaced evenly.
        const double gap = std::max(1.05 * height, 80 * scale);
        const double second = first + placement.pairSpacingMm.value_or(400) * scale;
        if (last - gap > first + gap)
            return {first, std::clamp(second, first + gap, last - gap), last};
    }
    QList<double> positions;
    // shown is at least 2 here, so the divisor is not zero. Three hinges in the example stand at
    // 36, 203 and 370.
    for (int i = 0; i < shown; ++i)
        positions.append(first + (last - first) * i / (shown - 1));
    return positions;
}

void drawDoorHardware(const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware)
{
    // Written as a negation, so that NaN is turned away too.
    if (!(context.scale > 0))
        return;
    Marks marks(context, sash);
    QPainter& painter = context.canvas.painter();
    const QTransform before = painter.worldTransform();
    painter.setWorldTransform(toHandle(sash, context.scale), true);
    if (hardware.handle)
        marks.drawDoorHandle(hardware.handle->componentKind);
    // The lever brings its own rosette, and this one falls on the same spot. A bar handle, or a
    // door without a handle, gets its keyhole only here.
    if (hardware.cylinder)
        marks.drawKeyholeRosette();
    painter.setWorldTransform(before);
    if (const int count = hingeCount(hardware))
        for (double y :
            doorHingePositions(sash, count, hardware.hinge->hingePlacement, context.scale, context.drawing.compact))
            marks.drawDoorHinge(y);
    if (hardware.closer)
        marks.drawDoorCloser();
}

QRectF doorLeverBox(const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware)
{
    if (!hardware.handle)
        return {};
    const Marks marks(context, sash);
    const double reach = marks.size(118, 16);
    // The 2 is a margin in canvas units above and below the lever. The box has the lever's size
    // for bar handles too.
    const double half = marks.size(18, 3.2) / 2 + 2;
    return toHandle(sash, context.scale).mapRect(QRectF(sash.isHandleLeft ? 0 : -reach, -half, reach, 2 * half));
}
