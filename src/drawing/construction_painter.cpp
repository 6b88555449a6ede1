/*
 * Fits a construction with its dimensions into a box and paints it. The constructor settles the
 * options left open, so the other methods can rely on them. A layout starts from a scale estimated
 * with usual margins, is built in full, and is shrunk and rebuilt while its dimensions stick out;
 * the origin is chosen last, from the final bounds. Painting moves the painter to that origin and
 * draws the body before the dimensions.
 */
#include "drawing/construction_painter.h"

#include "drawing/construction_body.h"
#include "drawing/dimension_layout.h"
#include "drawing/dimensions/dimensions.h"

#include <cmath>

static constexpr double leastMargin = 4; // between dimensions and the edge of the box

static ConstructionDrawing settled(ConstructionDrawing drawing)
{
    const Construction& construction = drawing.construction;
    // Without a glass snapshot or filling overrides, a full drawing shows no glass, while a
    // compact one still does if glass is applicable.
    if (!drawing.glassShown)
        drawing.glassShown = construction.glassApplicability == ConfigApplicability::applicable
            && (drawing.compact || construction.glassSnapshot || !construction.fillingOverrides.isEmpty());
    drawing.showHardware =
        drawing.showHardware || (!construction.doorHardwareComponents.isEmpty() && isDoorConstruction(construction));
    return drawing;
}

ConstructionPainter::ConstructionPainter(ConstructionDrawing drawing) : drawing_(settled(std::move(drawing))) { }

bool ConstructionPainter::shouldRepaint(const ConstructionPainter& shown) const
{
    // A missing key on either side counts as a change, so leaving it out costs a repaint but
    // cannot keep an old picture.
    const QVariant& key = drawing_.repaintKey;
    return !key.isValid() || !shown.drawing_.repaintKey.isValid() || key != shown.drawing_.repaintKey;
}

// Black edges on both sides of a band of two pixels would leave nothing of it.
static double strokeFactor(const FrameGeometry& frame)
{
    // A sash band of 4 gives strokes of half the width; from 4.8 up the factor stays at 0.6, and
    // below 2.8 at 0.35.
    return std::clamp(frame.sashBand() / 8, 0.35, 0.6);
}

void ConstructionPainter::paint(QPainter& painter, QSizeF box) const
{
    paint(painter, layout(box));
}

void ConstructionPainter::paint(QPainter& painter, const DrawingLayout& drawn) const
{
    painter.save();
    painter.translate(drawn.origin);
    const Canvas canvas(painter, drawing_.compact ? strokeFactor(drawn.panes.frame) : 1);
    const DrawingContext context = drawingContext(canvas, drawing_, drawn);
    drawConstructionBody(context);
    for (const Dimension& dimension : drawn.dimensions.dimensions)
        drawDimension(canvas, dimension, drawing_.colors, context.labelFactor);
    painter.restore();
}

DrawingLayout ConstructionPainter::layout(QSizeF box) const
{
    // The plan in mm does not depend on the scale, so one serves every attempt below. For an
    // unmeasured thumbnail it stays empty, and layoutAt uses the painted plan instead.
    const PaneLayout measured = isMeasured() ? plan() : PaneLayout();
    DrawingLayout drawn = layoutAt(fitScale(box), measured);
    // The usual margins hold the dimensions of most constructions. More of them, or long ones, take more room.
    for (int attempt = 0; attempt < 4 && !drawing_.fixedScale; ++attempt) {
        const QSizeF needed = drawn.dimensions.bounds.size() + QSizeF(2, 2) * leastMargin;
        // A box of 300 by 200 for a need of 400 by 220 gives the smaller of 0.75 and 0.91.
        const double share = std::min(box.width() / needed.width(), box.height() / needed.height());
        // Written as a negation so that an undefined share ends the loop too.
        if (!(share < 1) || drawn.scale() <= leastScale())
            break;
        // The share is an estimate, as dimensions do not shrink in step with the construction. A
        // scale of 0.4 and a share of 0.75 lead to 0.294; a share below 0.5 counts as 0.5, so that
        // one round does not shrink too far.
        drawn = layoutAt(std::max(drawn.scale() * std::max(share, 0.5) * 0.98, leastScale()), measured);
    }
    drawn.origin = drawingOrigin(box, drawn);
    return drawn;
}

// Thumbnails without any number need no exact plan.
bool ConstructionPainter::isMeasured() const
{
    return !drawing_.compact || drawing_.showDimensions || drawing_.showHandleDimension;
}

PaneLayout ConstructionPainter::plan(double leastBandMm) const
{
    const Construction& construction = drawing_.construction;
    return layoutPanes(construction, frameGeometry(construction, drawing_.drawingMetrics, leastBandMm));
}

DrawingLayout ConstructionPainter::layoutAt(double scale, const PaneLayout& measured) const
{
    constexpr double leastBand = 2; // a thumbnail would lose thinner profiles
    // The least band is given in mm, so it depends on the scale: 2 units at 0.05 are 40 mm. A
    // compact drawing is therefore planned anew for each scale.
    const PaneLayout visible = drawing_.compact ? plan(leastBand / scale) : measured;
    DrawingLayout drawn{.plan = isMeasured() ? measured : visible, .panes = scaled(visible, scale)};
    // The outline has to be in place before the dimensions, which are measured from it.
    drawn.outline = buildFrameOutline(drawing_.construction, drawn.panes.frame, drawing_.nonstandardRules);
    drawn.dimensions = layoutDimensions(drawing_, drawn);
    return drawn;
}

double ConstructionPainter::leastScale() const
{
    return drawing_.compact ? 0.001 : 0.05;
}

double ConstructionPainter::scaleForMargin(QSizeF box, double margin) const
{
    const double fitting = std::min((box.width() - 2 * margin) / overallWidthMm(drawing_.construction),
        (box.height() - 2 * margin) / overallHeightMm(drawing_.construction));
    // A box smaller than its margins gives a negative scale, which is raised to the least one. A
    // result that is not finite, as from a size of zero, ends there as well.
    return std::isfinite(fitting) ? std::clamp(fitting, leastScale(), 2.0) : leastScale();
}

// Their overall height is one more dimension on the left.
bool ConstructionPainter::hasTallExtenders() const
{
    return drawing_.showOverallSize && overallHeightMm(drawing_.construction) > drawing_.construction.height;
}

double ConstructionPainter::fitScale(QSizeF box) const
{
    // Taken as it is: neither the limits of scaleForMargin nor the shrinking in layout apply to
    // it.
    if (drawing_.fixedScale)
        return *drawing_.fixedScale;
    if (!drawing_.showDimensions)
        return scaleForMargin(box, 10);

    // The margin holds the dimensions, and they grow with the scale.
    const double margin = hasTallExtenders() ? 108 : 70;
    double scale = scaleForMargin(box, margin);
    for (int round = 0; round < 8; ++round) {
        // A larger scale asks for a larger margin, which in turn lowers the scale. Taking the mean
        // with the previous value damps that swing.
        const double next = (scale + scaleForMargin(box, labelScaleFactor(scale) * margin)) / 2;
        // The exchange stores the new scale and returns the old one, so this compares two rounds.
        if (std::abs(next - std::exchange(scale, next)) < 0.0001)
            break;
    }
    return scale;
}

QPointF ConstructionPainter::drawingOrigin(QSizeF box, const DrawingLayout& drawn) const
{
    if (drawing_.fixedOrigin)
        return *drawing_.fixedOrigin;
    const QRectF bounds = boundsWithExtenders(drawing_.construction, drawn.panes.frame.outer, drawn.scale());
    const double centeredX = (box.width() - bounds.width()) / 2;
    double x = std::max(2.0, centeredX) - bounds.left();
    double y = std::max(2.0, (box.height() - bounds.height()) / 2) - bounds.top();
    if (drawn.dimensions.dimensions.isEmpty())
        return {x, y};
    if (drawing_.showDimensions) {
        const double factor = labelScaleFactor(drawn.scale());
        x = std::max((hasTallExtenders() ? 108 : 64) * factor, centeredX) - bounds.left();
        // Leaves more room below than above. With a box of 600, bounds of 400 and a factor of 1,
        // the top gets 78 and the bottom 122.
        y = std::max(45 * factor, (box.height() - bounds.height() - 44 * factor) / 2) - bounds.top();
    }
    // No dimension is cut off while there is room for it.
    const QRectF needed = drawn.dimensions.bounds + QMarginsF(leastMargin, leastMargin, leastMargin, leastMargin);
    // The outer maximum lets the left and top win if both sides do not fit. For a need from -60 to
    // 340 in a width of 380, the right side asks for 40 at most, the left for 60 at least, and x
    // becomes 60.
    return {std::max(std::min(x, box.width() - needed.right()), -needed.left()),
        std::max(std::min(y, box.height() - needed.bottom()), -needed.top())};
}

double labelScaleFactor(double scale)
{
    // Up to a scale of 0.55 the factor is 1; at 0.8 it is 2, and from 1.3 on it stays at 4.
    return std::clamp((scale - 0.55) / 0.25 + 1, 1.0, 4.0);
}
