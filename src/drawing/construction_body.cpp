#include "drawing/construction_body.h"

#include "drawing/dimensions.h"
#include "drawing/opening_leaf.h"

DrawingContext drawingContext(const Canvas& canvas, const ConstructionDrawing& drawing, const DrawingLayout& layout)
{
    const QColor profile = profileColorOf(drawing.construction);
    return {.canvas = canvas,
        .drawing = drawing,
        .panes = layout.panes,
        .outline = layout.outline,
        .scale = layout.scale(),
        .labelFactor = labelScaleFactor(layout.scale()),
        .isGlassShown = *drawing.glassShown,
        .profileColor = profile,
        .profileJointColor = frameColorVariant(profile)};
}

void drawConstructionBody(const DrawingContext& context)
{
    const Canvas& canvas = context.canvas;
    const FrameGeometry& frame = context.panes.frame;
    canvas.fill(frame.opening, frameOpeningFillColor(context));
    canvas.fillRing(frame.outer, frame.opening, context.profileColor);
    for (const MullionBand& mullion : context.panes.mullions)
        canvas.fill(mullion.rect, context.profileColor);
    for (const LeafArea& leaf : context.panes.leaves)
        if (isOpeningLeaf(leaf.node))
            drawOpeningLeaf(context, leaf);
    drawInnerDimensions(context);
    canvas.outline(frame.outer, Qt::black, 2);
}
