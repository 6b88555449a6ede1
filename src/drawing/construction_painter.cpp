#include "drawing/construction_painter.h"

#include "drawing/construction_body.h"
#include "drawing/dimensions.h"

#include <cmath>

static ConstructionDrawing settled(ConstructionDrawing drawing)
{
    const Construction& construction = drawing.construction;
    if (!drawing.glassShown)
        drawing.glassShown = construction.glassApplicability == ConfigApplicability::applicable
            && (construction.glassSnapshot || !construction.fillingOverrides.isEmpty());
    drawing.showHardware =
        drawing.showHardware || (!construction.doorHardwareComponents.isEmpty() && isDoorConstruction(construction));
    return drawing;
}

ConstructionPainter::ConstructionPainter(ConstructionDrawing drawing) : drawing_(settled(std::move(drawing))) { }

bool ConstructionPainter::shouldRepaint(const ConstructionPainter& shown) const
{
    const QVariant& key = drawing_.repaintKey;
    return !key.isValid() || !shown.drawing_.repaintKey.isValid() || key != shown.drawing_.repaintKey;
}

void ConstructionPainter::paint(QPainter& painter, QSizeF box) const
{
    const DrawingLayout drawn = layout(box);
    painter.save();
    painter.translate(drawn.origin);
    const Canvas canvas(painter);
    const DrawingContext context = drawingContext(canvas, drawing_, drawn);
    drawConstructionBody(context);
    if (drawing_.showDimensions)
        drawDimensions(context);
    painter.restore();
}

DrawingLayout ConstructionPainter::layout(QSizeF box) const
{
    const Construction& construction = drawing_.construction;
    FrameGeometry frame = frameGeometry(construction, drawing_.drawingMetrics, fitScale(box));
    FrameOutline outline = buildFrameOutline(construction, frame, drawing_.nonstandardRules);
    if (!outline.isRectangular())
        frame.contour = outline.opening.toFillPolygon();
    return {drawingOrigin(box), layoutPanes(construction, frame), std::move(outline)};
}

double ConstructionPainter::scaleForMargin(QSizeF box, double margin) const
{
    const double floor = drawing_.compact ? 0.001 : 0.05;
    const double fitting = std::min((box.width() - 2 * margin) / overallWidthMm(drawing_.construction),
        (box.height() - 2 * margin) / overallHeightMm(drawing_.construction));
    return std::isfinite(fitting) ? std::clamp(fitting, floor, 2.0) : floor;
}

// Their overall height is one more dimension on the left.
bool ConstructionPainter::hasTallExtenders() const
{
    return drawing_.showOverallSize && overallHeightMm(drawing_.construction) > drawing_.construction.height;
}

double ConstructionPainter::fitScale(QSizeF box) const
{
    if (drawing_.fixedScale)
        return *drawing_.fixedScale;
    if (!drawing_.showDimensions)
        return scaleForMargin(box, 10);

    // The margin holds the dimensions, and they grow with the scale.
    const double margin = hasTallExtenders() ? 108 : 70;
    double scale = scaleForMargin(box, margin);
    for (int round = 0; round < 8; ++round) {
        const double next = (scale + scaleForMargin(box, labelScaleFactor(scale) * margin)) / 2;
        if (std::abs(next - std::exchange(scale, next)) < 0.0001)
            break;
    }
    return scale;
}

QRectF ConstructionPainter::drawingBounds(QSizeF box) const
{
    const double scale = fitScale(box);
    const Construction& construction = drawing_.construction;
    const auto extent = [&](AdditionalProfileSide side) {
        return additionalProfilesWidthOnSide(construction.additionalProfiles, side) * scale;
    };
    return {QPointF(-extent(AdditionalProfileSide::left), -extent(AdditionalProfileSide::top)),
        QPointF(construction.width * scale + extent(AdditionalProfileSide::right),
            construction.height * scale + extent(AdditionalProfileSide::bottom))};
}

QPointF ConstructionPainter::drawingOrigin(QSizeF box) const
{
    if (drawing_.fixedOrigin)
        return *drawing_.fixedOrigin;
    const QRectF bounds = drawingBounds(box);
    const double centeredX = (box.width() - bounds.width()) / 2;
    if (!drawing_.showDimensions)
        return {std::max(2.0, centeredX) - bounds.left(),
            std::max(2.0, (box.height() - bounds.height()) / 2) - bounds.top()};
    const double factor = labelScaleFactor(fitScale(box));
    return {std::max((hasTallExtenders() ? 108 : 64) * factor, centeredX) - bounds.left(),
        std::max(45 * factor, (box.height() - bounds.height() - 44 * factor) / 2) - bounds.top()};
}

double labelScaleFactor(double scale)
{
    return std::clamp((scale - 0.55) / 0.25 + 1, 1.0, 4.0);
}
