#include "drawing/dimensions/dimensions.h"

namespace {

struct LineStyle {
    QColor ink;
    double width = 1.2; // before the label factor
    QColor extensionInk;
    double extensionWidth = 1.1;
    double tick = 5;
    QColor textInk;
};

LineStyle styleOf(DimensionKind kind, const DrawingColors& colors)
{
    const QColor& muted = colors.mutedInkColor;
    switch (kind) {
    case DimensionKind::overallWidth:
    case DimensionKind::overallHeight:
    case DimensionKind::moduleHeight:
    case DimensionKind::heightDifference:
        return {muted, 1.1, muted, 1, 5, blended(colors.inkColor, muted, 0.5)};
    case DimensionKind::innerColumns:
    case DimensionKind::innerRows:
    case DimensionKind::sashWidth:
        return {muted, 0.6, muted, 0.5, 3.5, colors.inkColor};
    default:
        return {colors.inkColor, 1.2, blended(colors.inkColor, muted, 0.82), 1.1, 5, colors.inkColor};
    }
}

} // namespace

void drawDimension(const Canvas& canvas, const Dimension& dimension, const DrawingColors& colors, double labelFactor)
{
    const LineStyle style = styleOf(dimension.kind, colors);
    canvas.lines(dimension.extensions, style.extensionInk, style.extensionWidth * labelFactor);
    canvas.line(dimension.line, style.ink, style.width * labelFactor);
    const QPointF tick = QPointF(1, 1) * 0.707 * style.tick * labelFactor;
    for (const QPointF end : {dimension.line.p1(), dimension.line.p2()})
        canvas.line(end - tick, end + tick, style.ink, style.width * labelFactor, Qt::RoundCap);
    if (dimension.text.isEmpty())
        return;
    const TextStyle text{.size = dimension.textSize, .color = style.textInk};
    if (dimension.isUpright)
        canvas.upwardText(dimension.textCenter, dimension.text, text);
    else
        canvas.centeredText(dimension.textCenter, dimension.text, text);
}
