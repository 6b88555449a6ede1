/*
 * Turns the sample constructions and assembled positions into named pictures that can be painted
 * into a square. Each picture holds a closure with its own copy of the data, so painting happens
 * later, with the size, remarks and palette of that call. A size below 100 switches both kinds of
 * picture to a simpler form.
 */
#include "tools/drawings/pictures.h"

#include "drawing/construction_painter.h"
#include "drawing/positions/assembly_painter.h"
#include "drawing/positions/assembly_thumbnail.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

SashHardware everyRemark(const Construction& construction)
{
    SashHardware hardware{.shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::drive};
    // Each pane contributes its own number and two sash numbers, whether or not it has such
    // sashes: pane "1" gives "1", "1.1" and "1.2".
    for (const QString& pane : paneNumbering(construction.rootSection)) {
        for (const QString& number : {pane, pane + u".1"_s, pane + u".2"_s}) {
            hardware.microventSashes.insert(number);
            hardware.securitySashes.insert(number);
            hardware.mishandlingDeviceSashes.insert(number);
            hardware.adjustableTiltHingeSashes.insert(number);
            hardware.additionalScissorsSashes.insert(number);
            hardware.upperHingeLimitBySash.insert(number, u"до 80 кг"_s);
            hardware.lowerHingeLimitBySash.insert(number, u"до 130 кг"_s);
            // Leaves both cases in one drawing: "1.2" gets hidden hinges and "1.1" does not. A
            // pane whose own number ends in 2 gets them too.
            if (number.endsWith(u'2'))
                hardware.hiddenHingeSashes.insert(number);
        }
    }
    return hardware;
}

bool isThumbnail(int size)
{
    return size < 100;
}

Picture pictureOf(const SampleConstruction& sample)
{
    // The sample is captured by value because the closure outlives the list that samplePictures()
    // walks through.
    const auto paint = [sample](QPainter& painter, int size, bool hasRemarks, const ConstructorPalette& palette) {
        ConstructionPainter({.construction = sample.construction,
                                .showDimensions = !isThumbnail(size),
                                .compact = isThumbnail(size),
                                .drawingMetrics = drawingMetricsOf(sample.construction),
                                .hardware = hasRemarks ? everyRemark(sample.construction) : SashHardware(),
                                .colors = palette.drawingColors()})
            .paint(painter, QSizeF(size, size));
    };
    return {sample.name, paint};
}

Picture pictureOf(const SampleAssembly& sample, int activeModule)
{
    // The views are built once and copied into the closure; the canvas layout is computed anew at
    // each painting.
    const auto modules = buildAssemblyModuleViews(sample.group.modules);
    const auto connectors = buildAssemblyConnectorViews(sample.group.connections);
    const auto paint = [=](QPainter& painter, int size, bool, const ConstructorPalette& palette) {
        if (isThumbnail(size)) {
            paintAssemblyThumbnail(painter, QSizeF(size, size), connectors, modules);
            return;
        }
        // As the constructor shows it, on a canvas of 1200 x 800.
        const AssemblyCanvasLayout layout =
            layoutAssemblyCanvas(activeModule, connectors, modules, {1200, 800}).value();
        // One factor serves both axes, so the proportions stay: on a canvas 1200 wide, a size of
        // 1200 gives a factor of 1.
        painter.scale(size / layout.canvasSize.width(), size / layout.canvasSize.width());
        AssemblyLayoutPainter{.layout = layout, .drawing = {.colors = palette.drawingColors()}}.paint(painter);
    };
    return {sample.name + u"-%1"_s.arg(activeModule), paint};
}

} // namespace

QList<Picture> samplePictures()
{
    QList<Picture> pictures;
    for (const SampleConstruction& sample : sampleConstructions() + rareConstructions())
        pictures.append(pictureOf(sample));
    // One picture for each module, with that module active, so a position of three modules gives
    // three pictures.
    for (const SampleAssembly& sample : sampleAssemblies() + rareAssemblies())
        for (const AssemblyModule& module : sample.group.modules)
            pictures.append(pictureOf(sample, module.moduleIndex));
    return pictures;
}
