/*
 * Draws a laid out assembly with a QPainter: connectors, modules, captions and dimensions, all at
 * places that the layout has fixed. paint() first draws what stays the same while the active
 * module changes, then that module and whatever must lie over it, so the two parts have to run in
 * this order. Each module gets its own drawing from drawingOf(), and a ConstructionPainter paints
 * it directly or through an offscreen image that fades it. Whether the layout has an active box
 * separates the constructor, with its outlines and missing connectors, from plain pictures.
 */
#include "drawing/positions/assembly_painter.h"

#include "drawing/dimensions/dimensions.h"
#include "drawing/frame/pane_captions.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr QColor activeGreen(0x2E, 0x7D, 0x32);

// Judged by the ink: lightness above 0.5 means light ink, hence a dark background. White ink gives
// 1, black ink 0.
bool isOnDark(const DrawingColors& colors)
{
    return colors.inkColor.lightnessF() > 0.5;
}

// Splits the connectors between the two passes: paintNeighbours() draws those for which this is
// false, paintActiveModule() the others, so each one is drawn once.
bool isMissing(const AssemblyLayoutPainter& assembly, const AssemblyConnectorBox& box)
{
    return assembly.layout.activeBox() && box.connector.profileElementId.isEmpty(); // pictures show the finished whole
}

// One that is still to be chosen: a dashed line with a question mark, over the frames beside it.
void drawMissingConnector(const Canvas& canvas, const QRectF& rect, const DrawingColors& colors)
{
    const QColor red = remarkColor(colors.panelColor);
    const QPointF center = rect.center();
    const bool isUpright = rect.height() > rect.width();
    QPainter& painter = canvas.painter();
    painter.setPen(QPen(red, 2.5, Qt::DashLine, Qt::FlatCap));
    painter.drawLine(isUpright ? QLineF(center.x(), rect.top(), center.x(), rect.bottom())
                               : QLineF(rect.left(), center.y(), rect.right(), center.y()));
    painter.setPen(Qt::NoPen);
    painter.setBrush(red);
    constexpr double radius = 10;
    painter.drawEllipse(center, radius, radius);
    canvas.centeredText(center, u"?"_s, {.size = 14, .weight = 700, .color = isOnDark(colors) ? Qt::black : Qt::white});
}

void drawAssemblyConnector(const Canvas& canvas, const QRectF& rect, const QColor& color, bool isSmall)
{
    if (isSmall)
        return canvas.fill(rect, color);
    // At most half of the shorter side, so the corners fit a thin connector: 6 units give a radius
    // of 3, 20 units give 4.
    const double radius = std::min(std::min(rect.width(), rect.height()) / 2, 4.0);
    QPainter& painter = canvas.painter();
    painter.setBrush(color);
    painter.setPen(QPen(color.darker(140), 1.2));
    painter.drawRoundedRect(canvas.snapped(rect), radius, radius);
}

ConstructionDrawing drawingOf(const AssemblyLayoutPainter& assembly, const AssemblyModuleBox& box)
{
    ConstructionDrawing drawing = drawingOfModule(assembly.drawing, box, assembly.layout);
    drawing.showDimensions = assembly.showDimensions && box.isActive;
    // The shared hardware, handle and highlight settings stay as they are here. For a neighbour
    // they are replaced below, or the active module's state would show up on it.
    if (box.isActive || !assembly.layout.activeBox())
        return drawing;
    const bool hasHardware = assembly.useModuleHardwareStates && box.module.hardware;
    drawing.hardware = hasHardware ? *box.module.hardware : SashHardware();
    drawing.showHardware = hasHardware;
    drawing.showHandleDimension = false;
    drawing.centerHandles = false;
    drawing.glassShown.reset();
    drawing.highlightRects.clear();
    return drawing;
}

// Fades the whole module at once: parts that lie on each other do not shine through. A veil lies over what it covers.
void paintFaded(QPainter& painter, const QRectF& area, const ConstructionPainter& module, const DrawingLayout& drawn)
{
    // The layer is made in device pixels, so a scaled painter loses no sharpness.
    const QTransform toDevice = painter.deviceTransform();
    const QRect pixels = toDevice.mapRect(area).toAlignedRect();
    // A QImage without size cannot be painted on.
    if (pixels.isEmpty())
        return;
    QImage layer(pixels.size(), QImage::Format_ARGB32_Premultiplied);
    layer.fill(Qt::transparent);
    QPainter layerPainter(&layer);
    // The target's transform, then a shift that brings the area's top left pixel to 0, 0 of the
    // layer. What the module draws outside of the area is cut off.
    layerPainter.setTransform(toDevice * QTransform::fromTranslate(-pixels.x(), -pixels.y()));
    module.paint(layerPainter, drawn);
    // Mapped back from the rounded pixels, not taken from `area`, so the image is not stretched by
    // a fraction of a pixel.
    const QRectF place = toDevice.inverted().mapRect(QRectF(pixels));
    const double opacity = painter.opacity();
    painter.setOpacity(0.58 * opacity);
    painter.drawImage(place, layer);
    // SourceIn keeps the layer's alpha and replaces its colour, so the veil has the shape of the
    // module. Over an opaque spot, with the painter's own opacity at 1, this gives 0.4 veil, 0.6 ×
    // 0.58 = 0.348 module and 0.252 of what lay below.
    layerPainter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    layerPainter.fillRect(area, QColor(0xE8ECE4));
    layerPainter.end();
    painter.setOpacity(0.4 * opacity);
    painter.drawImage(place, layer);
    painter.setOpacity(opacity);
}

void paintAssemblyModule(const AssemblyLayoutPainter& assembly, const Canvas& canvas, const AssemblyModuleBox& box)
{
    QPainter& painter = canvas.painter();
    const ConstructionPainter module(drawingOf(assembly, box));
    const bool isHighlighted = box.isActive && assembly.highlightActiveModule;
    const DrawingLayout drawn =
        box.isActive && assembly.activeModule ? *assembly.activeModule : module.layout(assembly.layout.canvasSize);
    // An active module without highlighting fades like the others. The 4 units leave room for
    // strokes that run past the extenders.
    if (!isHighlighted && assembly.fadeInactiveModules)
        paintFaded(painter, box.outerRect.adjusted(-4, -4, 4, 4), module, drawn);
    else
        module.paint(painter, drawn);
    if (!assembly.layout.activeBox())
        return;
    const QColor color = isHighlighted ? activeGreen : withOpacity(QColor(0x99A08F), 0.4);
    const double width = isHighlighted ? 2.2 : 1.1;
    // Another shape is traced along its outer contour, moved by the drawing's origin; the frame's
    // rectangle would run through its empty corners.
    if (drawn.outline.isRectangular())
        canvas.outline(box.frameRect, color, width);
    else
        canvas.outline(drawn.outline.outer.translated(drawn.origin), color, width);
}

void drawModuleLabel(const Canvas& canvas, const AssemblyModuleBox& box, const DrawingColors& colors)
{
    const bool isDark = isOnDark(colors);
    const TextStyle style{.size = 12,
        .weight = 700,
        .color = box.isActive ? QColor(isDark ? 0xA5D6A7 : 0x1B5E20)
            : isDark          ? colors.mutedInkColor
                              : QColor(0x6F7468)};
    const QPointF center = box.labelRect.center();
    if (box.isActive || box.isLabelInside) {
        // The same 20 by 10 that addCaption() adds when it looks for a free place; the two belong
        // together.
        const QSizeF size = Canvas::textSize(box.caption, style) + QSizeF(20, 10);
        QPainter& painter = canvas.painter();
        painter.setPen(box.isActive ? QPen(isDark ? QColor(0x81C784) : activeGreen, 1.6) : QPen(Qt::NoPen));
        painter.setBrush(box.isLabelInside ? QBrush(colors.paneLabelBackground) : QBrush(Qt::NoBrush));
        painter.drawRoundedRect(QRectF(center - QPointF(size.width() / 2, size.height() / 2), size), 7, 7);
    }
    canvas.centeredText(center, box.caption, style);
}

} // namespace

void AssemblyLayoutPainter::paint(QPainter& painter) const
{
    paintNeighbours(painter);
    paintActiveModule(painter);
}

void AssemblyLayoutPainter::paintNeighbours(QPainter& painter) const
{
    const Canvas canvas(painter);
    // Connectors go first, so the modules lie over them.
    for (const AssemblyConnectorBox& box : layout.connectorBoxes)
        if (!isMissing(*this, box))
            drawAssemblyConnector(canvas, box.rect, drawing.colors.connectorColor, drawing.compact);
    for (const AssemblyModuleBox& box : layout.moduleBoxes)
        if (!box.isActive)
            paintAssemblyModule(*this, canvas, box);
}

void AssemblyLayoutPainter::paintActiveModule(QPainter& painter) const
{
    const Canvas canvas(painter);
    for (const AssemblyModuleBox& box : layout.moduleBoxes)
        if (box.isActive)
            paintAssemblyModule(*this, canvas, box);
    for (const AssemblyConnectorBox& box : layout.connectorBoxes)
        if (isMissing(*this, box))
            drawMissingConnector(canvas, box.rect, drawing.colors);
    if (showModuleLabels)
        for (const AssemblyModuleBox& box : layout.moduleBoxes)
            drawModuleLabel(canvas, box, drawing.colors);
    if (showDimensions)
        for (const Dimension& dimension : layout.dimensions)
            drawDimension(canvas, dimension, drawing.colors, 1);
}
