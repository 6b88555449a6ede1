/*
 * Paints a sash's band, glass, dividers and beads, by one of two ways: rectangular sashes are
 * built from rectangles, those with a contour from polygons. Both fill the areas first and draw
 * joints, beads and edges over them, so the order of calls decides what stays visible. Where the
 * visible glass differs from the nominal glass, cells and dividers of a rectangular sash without
 * beads are stretched to the visible edge.
 */
#include "drawing/sashes/sash_body.h"

#include "drawing/frame/beads.h"
#include "drawing/frame/divider_band.h"

#include <cmath>

namespace {

void fillGlassCells(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const SashArea& sash = leaf.sashes[index];
    // The cells cover only the nominal glass. Filling the visible area first, in the first cell's
    // colour, keeps a strip between cells and band from staying unpainted.
    if (sash.visibleGlass != sash.glass && !sash.cells.isEmpty())
        context.canvas.fill(sash.visibleGlass, areaGlassFillColor(context, leaf, &sash.cells.first(), index));
    for (const GlassCell& cell : sash.cells) {
        const QColor glass = areaGlassFillColor(context, leaf, &cell, index);
        if (cell.contour)
            context.canvas.fill(QPolygonF(*cell.contour), glass);
        else
            context.canvas.fill(cell.rect, glass);
    }
}

// A part of the glass as it is seen: that of an outward door reaches to the band, which has a width of its own.
QRectF visiblePart(const SashArea& sash, const QRectF& part)
{
    const QRectF& glass = sash.glass;
    const QRectF& visible = sash.visibleGlass;
    // Only an edge lying on the border of the glass is moved. With the glass starting at 10 and
    // the visible part at 6, a cell's left edge at 10 becomes 6, while one at 50 beside an impost
    // stays.
    const auto seen = [](double edge, double hidden, double shown) {
        return std::abs(edge - hidden) < 0.01 ? shown : edge;
    };
    return {QPointF(seen(part.left(), glass.left(), visible.left()), seen(part.top(), glass.top(), visible.top())),
        QPointF(
            seen(part.right(), glass.right(), visible.right()), seen(part.bottom(), glass.bottom(), visible.bottom()))};
}

void drawInnerDividers(const DrawingContext& context, const SashArea& sash)
{
    // A copy, because the ends are changed for drawing only and the sash must keep its own.
    QList<MullionBand> imposts = sash.imposts;
    if (!sash.hasBead) {
        for (MullionBand& impost : imposts) {
            const QRectF area = visiblePart(sash, impost.area);
            const bool isUpright = impost.direction == SplitDirection::vertical;
            impost.start = isUpright ? area.top() : area.left();
            impost.end = isUpright ? area.bottom() : area.right();
        }
    }
    // All fills come before all joints; otherwise the fill of a crossing divider could cover a
    // joint drawn earlier.
    for (const MullionBand& impost : std::as_const(imposts))
        drawDividerFill(context, impost);
    for (const MullionBand& impost : std::as_const(imposts))
        drawDividerJoints(context, impost);
}

void drawLeafBand(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const Canvas& canvas = context.canvas;
    const SashArea& sash = leaf.sashes[index];
    const QRectF& glass = sash.visibleGlass;
    fillGlassCells(context, leaf, index);
    // The ring leaves the glass open, so the cells painted before it stay visible. The edge and
    // the mitres have to follow, as the ring would cover them.
    canvas.fillRing(sash.outer, glass, context.profileColor);
    canvas.outline(sash.outer, Qt::black, edgeStroke);
    drawCornerMitres(canvas, sash.outer, context.profileJointColor, glass.left() - sash.outer.left(), beadStroke);
    drawInnerDividers(context, sash);
    for (const GlassCell& cell : sash.cells) {
        if (sash.hasBead)
            drawBeadRing(context, cell.rect, sash.cells.size() > 1);
        else
            canvas.outline(visiblePart(sash, cell.rect), Qt::black, edgeStroke);
    }
}

// The imposts have the colour of the band already. Where they end at the sash, its own edge is the joint.
void drawSlopedDivision(const DrawingContext& context, const SashArea& sash)
{
    const Canvas& canvas = context.canvas;
    if (sash.hasBead)
        canvas.outline(QPolygonF(sash.contour->profile), context.profileJointColor, jointStroke);
    const QPolygonF glass(sash.contour->glass);
    // Taken by value, since the two flags set below are meant for this drawing only.
    for (MullionBand impost : sash.imposts) {
        const auto isAtSash = [&](double end) {
            const bool isUpright = impost.direction == SplitDirection::vertical;
            const QPointF place = isUpright ? QPointF(impost.position, end) : QPointF(end, impost.position);
            // An end that is not inside the glass polygon has reached the sash, even where a slope
            // cuts the impost short.
            return !glass.containsPoint(place, Qt::OddEvenFill);
        };
        impost.startsAtFrame = isAtSash(impost.start);
        impost.endsAtFrame = isAtSash(impost.end);
        drawDividerJoints(context, impost);
    }
    for (const GlassCell& cell : sash.cells) {
        if (!sash.hasBead)
            canvas.outline(cell.contour ? QPolygonF(*cell.contour) : QPolygonF(cell.rect), Qt::black, edgeStroke);
        else if (!cell.contour)
            drawBeadRing(context, cell.rect);
        else if (!cell.contour->isEmpty())
            drawBeadRing(context, *cell.contour);
    }
}

void drawSlopedBand(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const Canvas& canvas = context.canvas;
    const SashArea& sash = leaf.sashes[index];
    // Relies on drawSashBody, which comes here only when the contour is set.
    const SashContour& contour = *sash.contour;
    // The whole sash is filled, not just a ring. The cells then cover the openings, and what
    // remains in the profile's colour is the band with its imposts.
    canvas.fill(QPolygonF(contour.outer), context.profileColor);
    fillGlassCells(context, leaf, index);
    canvas.lines(cornerJoints(contour.outer, contour.glass), context.profileJointColor, beadStroke);
    if (!sash.imposts.isEmpty()) {
        drawSlopedDivision(context, sash);
    } else {
        if (sash.hasBead)
            canvas.outline(QPolygonF(contour.profile), beadColor, beadStroke);
        canvas.outline(QPolygonF(contour.glass), Qt::black, edgeStroke);
    }
    // Drawn last, so that the outer edge lies over the ends of the corner joints.
    canvas.outline(QPolygonF(contour.outer), Qt::black, edgeStroke);
}

} // namespace

void drawSashBody(const DrawingContext& context, const LeafArea& leaf, int index)
{
    if (leaf.sashes[index].contour)
        drawSlopedBand(context, leaf, index);
    else
        drawLeafBand(context, leaf, index);
}
