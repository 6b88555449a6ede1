#include "drawing/sashes/sash_body.h"

#include "drawing/frame/beads.h"
#include "drawing/frame/divider_band.h"

#include <QPainterPath>

namespace {

QPainterPath pathOf(const Contour& polygon)
{
    QPainterPath path;
    path.addPolygon(QPolygonF(polygon));
    path.closeSubpath();
    return path;
}

void fillGlassCells(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const SashArea& sash = leaf.sashes[index];
    if (sash.visibleGlass != sash.glass && !sash.cells.isEmpty())
        context.canvas.fill(sash.visibleGlass, areaGlassFillColor(context, leaf, &sash.cells.first(), index));
    for (const GlassCell& cell : sash.cells)
        context.canvas.fill(cell.rect, areaGlassFillColor(context, leaf, &cell, index));
}

void drawInnerDividers(const DrawingContext& context, const SashArea& sash)
{
    for (const MullionBand& impost : sash.imposts)
        drawDividerFill(context, impost);
    for (const MullionBand& impost : sash.imposts)
        drawDividerJoints(context, impost);
}

void drawLeafBand(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const Canvas& canvas = context.canvas;
    const SashArea& sash = leaf.sashes[index];
    const QRectF& glass = sash.visibleGlass;
    fillGlassCells(context, leaf, index);
    canvas.fillRing(sash.outer, glass, context.profileColor);
    canvas.outline(sash.outer, Qt::black, edgeStroke);
    drawCornerMitres(canvas, sash.outer, context.profileJointColor, glass.left() - sash.outer.left(), beadStroke);
    if (!sash.hasBead)
        canvas.outline(glass, Qt::black, edgeStroke);
    drawInnerDividers(context, sash);
    if (sash.hasBead)
        for (const GlassCell& cell : sash.cells)
            drawBeadRing(context, cell.rect, sash.cells.size() > 1);
}

void drawSlopedBand(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const Canvas& canvas = context.canvas;
    QPainter& painter = canvas.painter();
    const SashArea& sash = leaf.sashes[index];
    const SashContour& contour = *sash.contour;
    const auto clipped = [&](const QPainterPath& to, const auto& draw) {
        painter.save();
        painter.setClipPath(to, Qt::IntersectClip);
        draw();
        painter.restore();
    };

    canvas.fill(QPolygonF(contour.outer), context.profileColor);
    if (sash.cells.size() == 1)
        canvas.fill(QPolygonF(contour.glass), areaGlassFillColor(context, leaf, &sash.cells.first(), index));
    else
        clipped(pathOf(contour.glass), [&] { fillGlassCells(context, leaf, index); });
    const Contour& innerEdge = sash.hasBead ? contour.glass : contour.profile;
    canvas.lines(cornerJoints(contour.outer, innerEdge), context.profileJointColor, beadStroke);
    canvas.outline(QPolygonF(contour.profile), sash.hasBead ? QColor(beadColor) : Qt::black,
        sash.hasBead ? beadStroke : edgeStroke);
    if (sash.hasBead)
        canvas.outline(QPolygonF(contour.glass), Qt::black, edgeStroke);
    canvas.outline(QPolygonF(contour.outer), Qt::black, edgeStroke);
    if (!sash.imposts.isEmpty())
        clipped(pathOf(contour.profile), [&] { drawInnerDividers(context, sash); });
}

} // namespace

void drawSashBody(const DrawingContext& context, const LeafArea& leaf, int index)
{
    if (leaf.sashes[index].contour)
        drawSlopedBand(context, leaf, index);
    else
        drawLeafBand(context, leaf, index);
}
