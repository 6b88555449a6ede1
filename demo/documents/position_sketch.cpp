#include "demo/documents/position_sketch.h"

#include "drawing/positions/assembly_painter.h"
#include "drawing/positions/position_thumbnail.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static DrawingColors paperColors()
{
    return {.panelColor = {0xF1, 0xF3, 0xF5},
        .inkColor = {0x2F, 0x3A, 0x45},
        .mutedInkColor = {0x6B, 0x76, 0x82},
        .paneLabelColor = {0x4B, 0x55, 0x60},
        .paneLabelBackground = Qt::white,
        .connectorColor = {0xAE, 0xB7, 0xC0}};
}

// It may need more room than the box has.
static void paintAssembly(QPainter& painter, QSizeF box, const QJsonObject& position, bool isSmall)
{
    ThumbnailConstructionCache constructions;
    const auto connectors = parseAssemblyPreviewConnections(position);
    const auto modules = parseAssemblyPreviewModules(position, constructions);
    const auto layout = isSmall ? layoutAssemblyThumbnail(connectors, modules, box)
                                : layoutAssemblyCanvas({}, connectors, modules, box);
    if (!layout)
        return;
    const double fit =
        std::min({1.0, box.width() / layout->canvasSize.width(), box.height() / layout->canvasSize.height()});
    const QSizeF left = box - layout->canvasSize * fit;
    painter.translate(left.width() / 2, left.height() / 2);
    painter.scale(fit, fit);
    const AssemblyLayoutPainter assembly{
        .layout = *layout,
        .drawing = {.compact = isSmall,
            .drawingMetrics = drawingMetricsOf(layout->moduleBoxes.first().module.construction),
            .colors = paperColors()},
        .highlightActiveModule = false,
        .showModuleLabels = !isSmall,
        .showDimensions = !isSmall,
        .fadeInactiveModules = false,
    };
    assembly.paint(painter);
}

void paintPosition(QPainter& painter, QSizeF box, const QJsonObject& position)
{
    // The drawings are made for screens: their texts are small enough on paper at half of their size.
    constexpr double scale = 0.5;
    const bool isSmall = box.width() < 250; // without sizes: they would cover it, and a text beside it names them
    painter.save();
    painter.scale(scale, scale);
    if (position.contains("modules"_L1)) {
        paintAssembly(painter, box / scale, position, isSmall);
    } else {
        const Construction construction = orderItemThumbnailConfig(position);
        const ConstructionPainter drawing({
            .construction = construction,
            .showDimensions = !isSmall,
            .compact = isSmall,
            .drawingMetrics = drawingMetricsOf(construction),
            .colors = paperColors(),
        });
        drawing.paint(painter, box / scale);
    }
    painter.restore();
}
