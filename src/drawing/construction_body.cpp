#include "drawing/construction_body.h"

#include "drawing/beads.h"
#include "drawing/decorative_bars.h"
#include "drawing/divider_band.h"
#include "drawing/extenders.h"
#include "drawing/fixed_pane.h"
#include "drawing/handle_heights.h"
#include "drawing/opening_leaf.h"

namespace {

// Clips the painter until the end of its scope.
class Clip {
public:
    Clip(const Canvas& canvas, const QPainterPath& path) : painter_(canvas.painter())
    {
        painter_.save();
        painter_.setClipPath(path, Qt::IntersectClip);
    }
    ~Clip() { painter_.restore(); }
    Clip(const Clip&) = delete;
    Clip& operator=(const Clip&) = delete;

private:
    QPainter& painter_;
};

void drawMullions(const DrawingContext& context, void (*draw)(const DrawingContext&, const MullionBand&, bool))
{
    const bool hasBeads = context.outline.isRectangular() || context.metrics().frameGlazingBeadMm > 0;
    for (const MullionBand& mullion : context.panes.mullions)
        draw(context, mullion, hasBeads);
}

void drawFixedPanes(const DrawingContext& context)
{
    for (const LeafArea& leaf : context.panes.leaves)
        if (!isOpeningLeaf(leaf.node))
            drawFixedPane(context, leaf);
}

void drawOpeningLeaves(const DrawingContext& context)
{
    for (const LeafArea& leaf : context.panes.leaves)
        if (isOpeningLeaf(leaf.node))
            drawOpeningLeaf(context, leaf);
}

void drawHighlights(const DrawingContext& context)
{
    const QColor blue = 0x1565C0;
    for (const QRectF& rect : context.drawing.highlightRects) {
        context.canvas.fill(rect, withOpacity(blue, 0.2));
        context.canvas.outline(rect, blue, 2.5);
    }
}

void drawFrameCorners(const DrawingContext& context)
{
    const Canvas& canvas = context.canvas;
    const QRectF& outer = context.panes.frame.outer;
    const QRectF& opening = context.panes.frame.opening;
    if (!usesAluminumThreshold(context.construction()))
        return drawCornerMitres(canvas, outer, context.profileJointColor, context.panes.frame.frameBand(), jointStroke);

    // The sides stand on the threshold.
    canvas.line(outer.topLeft(), opening.topLeft(), context.profileJointColor, jointStroke);
    canvas.line(outer.topRight(), opening.topRight(), context.profileJointColor, jointStroke);
    for (const double x : {opening.left(), opening.right()})
        canvas.line({x, opening.bottom()}, {x, outer.bottom()}, context.profileJointColor, jointStroke);
}

void drawRectangularBody(const DrawingContext& context)
{
    const Canvas& canvas = context.canvas;
    const FrameGeometry& frame = context.panes.frame;
    canvas.fill(frame.opening, frameOpeningFillColor(context));
    canvas.fillRing(frame.outer, frame.opening, context.profileColor);
    if (usesAluminumThreshold(context.construction()))
        canvas.fill(QRectF(QPointF(frame.outer.left(), frame.opening.bottom()), frame.outer.bottomRight()), Qt::black);
    drawFrameCorners(context);
    drawMullions(context, drawDividerFill);
    drawMullions(context, drawDividerOutline);
    drawFixedPanes(context);
    drawOpeningLeaves(context);
    drawDecorativeBars(context);
    canvas.outline(frame.outer, Qt::black, 2);
    drawHighlights(context);
}

// The bar between the arch and the sash below it runs through the frame's inner edge. `width` is half of its own.
QRectF transomBand(const DrawingContext& context, double halfMm)
{
    const SectionNode& root = context.construction().rootSection;
    const QRectF& outer = context.panes.frame.outer;
    if (!archLowerSash(context.construction()) || context.panes.mullions.size() != 1 || root.splitRatios.size() != 1)
        return {};
    const double center = context.panes.mullions.first().position;
    const double widest = (context.metrics().mullionHalfMm + context.metrics().mullionGlazingBeadMm) * context.scale;
    if (center - widest <= outer.top() + outer.width() / 2)
        return {};
    return {outer.left(), center - halfMm * context.scale, outer.width(), 2 * halfMm * context.scale};
}

QPainterPath without(const QRectF& band, const QRectF& area)
{
    QPainterPath path;
    path.addRect(area.adjusted(-2, -2, 2, 2));
    if (!band.isEmpty())
        path.addRect(band);
    return path;
}

void drawInnerEdge(const DrawingContext& context)
{
    const FrameOutline& outline = context.outline;
    const QRectF& outer = context.panes.frame.outer;
    const double half = context.metrics().mullionHalfMm;
    {
        const Clip clip(context.canvas, without(transomBand(context, half), outer));
        context.canvas.outline(outline.beadLine, beadColor, beadStroke);
        context.canvas.lines(outline.beadJoints, beadColor, beadStroke);
    }
    const Clip clip(
        context.canvas, without(transomBand(context, half + context.metrics().mullionGlazingBeadMm), outer));
    context.canvas.outline(outline.opening, Qt::black, edgeStroke);
}

void drawShapedBody(const DrawingContext& context)
{
    const Canvas& canvas = context.canvas;
    const FrameOutline& outline = context.outline;
    canvas.fill(outline.outer, context.profileColor);
    canvas.fill(outline.opening, frameOpeningFillColor(context));
    canvas.lines(outline.joints, context.profileJointColor, jointStroke);
    {
        const Clip clip(canvas, outline.beadLine);
        drawMullions(context, drawDividerFill);
    }
    {
        const bool hasTransom = !transomBand(context, context.metrics().mullionHalfMm).isEmpty();
        const Clip clip(canvas, hasTransom ? outline.opening : outline.beadLine);
        drawMullions(context, drawDividerOutline);
    }
    {
        const Clip clip(canvas, outline.outer);
        drawFixedPanes(context);
    }
    // A single pane, and the panes of a slanted frame, have drawn the edge themselves.
    const bool isSplit = !isLeaf(context.construction().rootSection);
    const bool isDrawnByPanes =
        isSplit ? !outline.openingCorners.isEmpty() : !isOpeningLeaf(context.construction().rootSection);
    if (!isDrawnByPanes)
        drawInnerEdge(context);
    {
        const Clip clip(canvas, outline.outer);
        drawOpeningLeaves(context);
    }
    canvas.outline(outline.outer, Qt::black, 2);
    const Clip clip(canvas, outline.outer);
    drawHighlights(context);
}

} // namespace

DrawingContext drawingContext(const Canvas& canvas, const ConstructionDrawing& drawing, const DrawingLayout& layout)
{
    const QColor profile = profileColorOf(drawing.construction);
    return {.canvas = canvas,
        .drawing = drawing,
        .panes = layout.panes,
        .outline = layout.outline,
        .scale = layout.scale(),
        .labelFactor = drawing.labelFactor.value_or(labelScaleFactor(layout.scale())),
        .isGlassShown = *drawing.glassShown,
        .profileColor = profile,
        .profileJointColor = frameColorVariant(profile),
        .handleHeights = handleHeightsByPane(drawing, layout),
        .bars = decorativeBarBoxes(drawing.construction, layout.panes)};
}

void drawConstructionBody(const DrawingContext& context)
{
    drawAdditionalProfiles(context);
    if (context.outline.isRectangular())
        drawRectangularBody(context);
    else
        drawShapedBody(context);
}
