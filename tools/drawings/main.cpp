// Saves every sample construction and assembled position as it is drawn: `drawings FOLDER [NAME]`. Thumbnails and
// middle sizes come as one sheet for each theme, large drawings as a picture each. "remarks" shows the middle size with
// everything that a hardware preview can say about a sash, and so do the large drawings.

#include "drawing/assembly_painter.h"
#include "drawing/assembly_thumbnail.h"
#include "drawing/construction_painter.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "ui/fonts.h"
#include "ui/theme.h"

#include <QApplication>
#include <QDir>
#include <QPainter>

#include <cmath>
#include <cstdio>
#include <functional>

using namespace Qt::StringLiterals;

namespace {

constexpr double density = 1; // device pixels per drawing unit

ThemeColors themeColors(const UiColors& colors)
{
    return {.accent = colors.accent,
        .page = colors.page,
        .surface = colors.surface,
        .text = colors.text,
        .secondaryText = colors.secondaryText,
        .outline = colors.outline,
        .error = colors.error,
        .isDark = colors.isDark};
}

SashHardware everyRemark(const Construction& construction)
{
    SashHardware hardware{.shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::drive};
    for (const QString& pane : paneNumbering(construction.rootSection)) {
        for (const QString& number : {pane, pane + u".1"_s, pane + u".2"_s}) {
            hardware.microventSashes.insert(number);
            hardware.securitySashes.insert(number);
            hardware.mishandlingDeviceSashes.insert(number);
            hardware.adjustableTiltHingeSashes.insert(number);
            hardware.additionalScissorsSashes.insert(number);
            hardware.upperHingeLimitBySash.insert(number, u"до 80 кг"_s);
            hardware.lowerHingeLimitBySash.insert(number, u"до 130 кг"_s);
            if (number.endsWith(u'2'))
                hardware.hiddenHingeSashes.insert(number);
        }
    }
    return hardware;
}

struct Picture {
    QString name;
    std::function<void(QPainter&, int size, bool hasRemarks, const ConstructorPalette&)> paint;
};

bool isThumbnail(int size)
{
    return size < 100;
}

Picture pictureOf(const SampleConstruction& sample)
{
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
        painter.scale(size / layout.canvasSize.width(), size / layout.canvasSize.width());
        AssemblyLayoutPainter{.layout = layout, .drawing = {.colors = palette.drawingColors()}}.paint(painter);
    };
    return {sample.name + u"-%1"_s.arg(activeModule), paint};
}

QList<Picture> samplePictures()
{
    QList<Picture> pictures;
    for (const SampleConstruction& sample : sampleConstructions())
        pictures.append(pictureOf(sample));
    for (const SampleAssembly& sample : sampleAssemblies())
        for (const AssemblyModule& module : sample.group.modules)
            pictures.append(pictureOf(sample, module.moduleIndex));
    return pictures;
}

void saveSheet(
    const QList<Picture>& samples, int size, bool hasRemarks, const ConstructorPalette& palette, const QString& path)
{
    const int gap = 8;
    const int columns =
        size < 100 ? int(std::ceil(std::sqrt(samples.size()))) : std::min(int(samples.size()), 1600 / size);
    const int rows = (int(samples.size()) + columns - 1) / columns;
    QImage sheet(QSize(columns, rows) * (size + gap) * density, QImage::Format_ARGB32_Premultiplied);
    sheet.setDevicePixelRatio(density);
    sheet.fill(palette.panel);
    QPainter painter(&sheet);
    for (int i = 0; i < samples.size(); ++i) {
        const QRect cell(QPoint(i % columns, i / columns) * (size + gap), QSize(size, size));
        painter.save();
        painter.translate(cell.topLeft());
        samples[i].paint(painter, size, hasRemarks, palette);
        painter.restore();
    }
    painter.end();
    sheet.save(path);
    std::printf("%s\n", qPrintable(path));
}

} // namespace

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    loadFonts();
    const QStringList arguments = app.arguments();
    if (arguments.size() < 2) {
        std::puts("drawings FOLDER [NAME]");
        return 1;
    }
    const QDir folder(arguments[1]);
    folder.mkpath(u"."_s);
    QList<Picture> samples = samplePictures();
    if (arguments.size() > 2)
        samples.removeIf([&](const Picture& sample) { return !sample.name.contains(arguments[2]); });

    for (const AppTheme& theme : {appThemes().first(), appThemes().last()}) {
        const ConstructorPalette palette = buildConstructorPalette(themeColors(theme.colors));
        const QString suffix = theme.colors.isDark ? u"-dark.png"_s : u"-light.png"_s;
        saveSheet(samples, 56, false, palette, folder.filePath(u"thumbnails"_s + suffix));
        saveSheet(samples, 400, false, palette, folder.filePath(u"middle"_s + suffix));
        saveSheet(samples, 400, true, palette, folder.filePath(u"remarks"_s + suffix));
        for (const Picture& sample : samples)
            saveSheet({sample}, 1200, true, palette, folder.filePath(sample.name + suffix));
    }
}
