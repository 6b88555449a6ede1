/*
 * Lays extenders around the frame and paints them. `additionalProfileRects` first takes the whole
 * width on each side, because an extender that runs through a corner must reach as far as the
 * neighbouring side does. It then stacks the profiles of each side outwards.
 * `drawAdditionalProfiles` fills and outlines these rectangles and, outside of compact drawings,
 * writes their widths.
 */
#include "drawing/frame/extenders.h"

#include "core/numbers.h"
#include "drawing/frame/beads.h"

namespace {

using Side = AdditionalProfileSide;
using Policy = AdditionalProfileCornerJointPolicy;

// How far the extenders reach out on each side, in drawing units.
struct Extents {
    double left;
    double top;
    double right;
    double bottom;
};

// The first extender of a side, from the frame's edge on; the next ones lie outside of it.
QRectF firstOfSide(Side side, double width, const QRectF& frame, const Extents& extents, const CornerJoints& joints)
{
    const bool isLying = side == Side::top || side == Side::bottom;
    // The policy of a corner names the direction that runs through it. Lying and upright extenders
    // look for opposite values, so a corner is not covered by both.
    const Policy longer = isLying ? Policy::horizontalExtends : Policy::verticalExtends;
    const auto reach = [longer](Policy joint, double extent) { return joint == longer ? extent : 0; };
    if (isLying) {
        const bool isTop = side == Side::top;
        // With 10 units of extenders on the left and `horizontalExtends` at the top left, the top
        // one starts at -10 and the left one at the frame's top edge. With `verticalExtends` it is
        // the other way round.
        const double left = frame.left() - reach(isTop ? joints.topLeft : joints.bottomLeft, extents.left);
        const double right = frame.right() + reach(isTop ? joints.topRight : joints.bottomRight, extents.right);
        return {left, isTop ? frame.top() - width : frame.bottom(), right - left, width};
    }
    const bool isLeft = side == Side::left;
    const double top = frame.top() - reach(isLeft ? joints.topLeft : joints.topRight, extents.top);
    const double bottom = frame.bottom() + reach(isLeft ? joints.bottomLeft : joints.bottomRight, extents.bottom);
    return {isLeft ? frame.left() - width : frame.right(), top, width, bottom - top};
}

QPointF outwards(Side side, double distance)
{
    switch (side) {
    case Side::top:
        return {0, -distance};
    case Side::right:
        return {distance, 0};
    case Side::bottom:
        return {0, distance};
    case Side::left:
        return {-distance, 0};
    }
    // Reached only by a value outside of the enumeration.
    return {};
}

void drawWidth(const Canvas& canvas, const AdditionalProfileRect& profile, const QColor& background)
{
    // Thin profiles leave before the text is measured.
    if (std::min(profile.rect.width(), profile.rect.height()) < 18)
        return;
    const TextStyle style{.size = 10, .weight = 600, .color = background.lightness() < 128 ? 0xF0F0F0 : 0x4A4A4A};
    // The number is the width in mm, whatever the scale of the drawing.
    const QString text = QString::number(wholeNumber(std::round(profile.item.widthMmSnapshot)));
    const QSizeF size = Canvas::textSize(text, style);
    // Keeps 3 units free at the sides of the number and 2 above and below it.
    if (profile.rect.width() >= size.width() + 6 && profile.rect.height() >= size.height() + 4)
        canvas.centeredText(profile.rect.center(), text, style);
}

} // namespace

QList<AdditionalProfileRect> additionalProfileRects(const Construction& construction, double scale)
{
    const AdditionalProfiles& profiles = construction.additionalProfiles;
    const auto extent = [&](Side side) { return additionalProfilesWidthOnSide(profiles, side) * scale; };
    const Extents extents{extent(Side::left), extent(Side::top), extent(Side::right), extent(Side::bottom)};
    // The frame starts at (0, 0), so extenders at the top and on the left have negative
    // coordinates.
    const QRectF frame(0, 0, construction.width * scale, construction.height * scale);

    QList<AdditionalProfileRect> rects;
    for (Side side : {Side::top, Side::right, Side::bottom, Side::left}) {
        // The width already laid on this side. Extenders of 10 and 5 at the top lie from -10 to 0
        // and from -15 to -10.
        double inside = 0;
        for (const AdditionalProfileItem& item : additionalProfilesOnSide(profiles, side)) {
            const double width = item.widthMmSnapshot * scale;
            const QRectF first = firstOfSide(side, width, frame, extents, profiles.cornerJoints);
            rects.append({item, first.translated(outwards(side, inside))});
            inside += width;
        }
    }
    return rects;
}

void drawAdditionalProfiles(const DrawingContext& context)
{
    const bool isCompact = context.drawing.compact;
    for (const AdditionalProfileRect& profile : additionalProfileRects(context.construction(), context.scale)) {
        // A profile that doesn't match the frame stays light grey, and its number takes its colour
        // from that same fill.
        const bool isLikeFrame = profile.item.finishMode == AdditionalProfileFinishMode::matchingFrame;
        const QColor color = isLikeFrame ? context.profileColor : QColor(0xEEEEEE);
        context.canvas.fill(profile.rect, color);
        context.canvas.outline(profile.rect, Qt::black, isCompact ? 0.8 : edgeStroke);
        if (!isCompact)
            drawWidth(context.canvas, profile, color);
    }
}
