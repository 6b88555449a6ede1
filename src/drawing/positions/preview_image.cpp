/*
 * Renders constructions and assemblies into PNG bytes in memory. Both ways first settle a canvas
 * in drawing units, derived from the size in mm, and then hand pngOf a function that paints in
 * these units; pngOf alone deals with pixels, the size limit and the encoding. A failure is passed
 * on as an empty byte array.
 */
#include "drawing/positions/preview_image.h"

#include "core/json.h"
#include "drawing/positions/assembly_painter.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The longer side gets 1400 and the other follows: 3000 x 1000 mm gives 1400 x 467. At 5000 x 1000
// mm it would be 280 and is raised to 420, so the canvas no longer has the proportions of the
// object. A size of zero or less counts as 1, which avoids a division by zero.
QSizeF canvasFor(double width, double height)
{
    constexpr double longest = 1400;
    constexpr double shortest = 420;
    const double ratio = (width > 0 ? width : 1) / (height > 0 ? height : 1);
    return ratio >= 1 ? QSizeF(longest, std::clamp(longest / ratio, shortest, longest))
                      : QSizeF(std::clamp(longest * ratio, shortest, longest), longest);
}

// What is larger than a picture may be is drawn smaller, never cut off.
template <typename Paint> QByteArray pngOf(QSizeF canvas, double density, Paint paint)
{
    constexpr double longest = 4096;
    // The smallest factor wins, so both sides fit: a 1400 x 1400 canvas at density 4 is scaled by
    // about 2.93 instead and becomes 4096 pixels wide.
    const double scale = std::min({density, longest / canvas.width(), longest / canvas.height()});
    // Rounding up keeps the last partly covered pixel. The clamp catches a product that rounding
    // errors lift just above 4096, and keeps at least one pixel.
    const auto pixels = [&](double side) { return std::clamp(int(std::ceil(side * scale)), 1, int(longest)); };
    QImage image(pixels(canvas.width()), pixels(canvas.height()), QImage::Format_ARGB32_Premultiplied);
    if (image.isNull())
        return {};
    // The memory of a new QImage is not initialised, so it has to be cleared before anything is
    // painted.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.scale(scale, scale);
    paint(painter);
    // Painting must be finished before the image is read for saving.
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    return image.save(&buffer, "PNG") ? png : QByteArray();
}

} // namespace

QByteArray renderConstructionPng(const Construction& construction, const PictureOptions& options)
{
    // Handle dimensions need known handle heights, and they switch the hardware on even if
    // showHardware is false.
    const bool hasHandles = options.showHandleDimension && !options.hardware.handleHeightsBySash.isEmpty();
    const QSizeF canvas = constructionPreviewCanvasSize(construction);
    const ConstructionPainter painter({
        .construction = construction,
        .showDimensions = false,
        .drawingMetrics = drawingMetricsOf(construction),
        .hardware = options.hardware,
        .showHardware = options.showHardware || hasHandles,
        .showHandleDimension = hasHandles,
        .handleDimensionBase = options.handleDimensionBase,
        .centerHandles = options.centerHandles,
    });
    return pngOf(canvas, options.density, [&](QPainter& target) { painter.paint(target, canvas); });
}

QByteArray renderAssemblyPng(const QList<AssemblyConnectorView>& connectors, const QList<AssemblyModuleView>& modules)
{
    const auto layout = layoutAssemblyCanvas({}, connectors, modules, assemblyCanvasSize(modules));
    if (!layout)
        return {};
    const AssemblyLayoutPainter painter{
        .layout = *layout,
        .drawing = {.showHardware = false},
        .highlightActiveModule = false,
        .fadeInactiveModules = false,
    };
    return pngOf(layout->canvasSize, 1, [&](QPainter& target) { painter.paint(target); });
}

QString pngDataUrl(const QByteArray& png)
{
    return "data:image/png;base64,"_L1 + QString::fromLatin1(png.toBase64());
}

QSizeF constructionPreviewCanvasSize(const Construction& construction)
{
    return canvasFor(overallWidthMm(construction), overallHeightMm(construction));
}

QSizeF assemblyCanvasSize(const QList<AssemblyModuleView>& modules)
{
    // Without modules there is no extent to measure; this is the flattest canvas that canvasFor
    // can give.
    if (modules.isEmpty())
        return {1400, 420};
    const QRectF extent = assemblyExtentMm(modules);
    return canvasFor(extent.width(), extent.height());
}

bool needsPatioSketch(const QJsonObject& item)
{
    const QJsonObject selection = objectOf(objectOf(item, u"configuration"), u"hardwareSelection");
    const QJsonArray overlays = listOf(selection, u"overlaySelections");
    return std::ranges::any_of(
        overlays, [](const QJsonValue& overlay) { return textOf(overlay.toObject(), u"type") == "patio_slide"_L1; });
}
