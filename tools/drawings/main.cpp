// Saves every sample construction and assembled position as it is drawn: `drawings FOLDER [NAME [DENSITY]]`.
// Thumbnails and middle sizes come as one sheet for each theme, large drawings as a picture each. "remarks" shows the
// middle size with everything that a hardware preview can say about a sash, and so do the large drawings.

#include "tools/drawings/pictures.h"
#include "ui/theme/fonts.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QDir>
#include <QPainter>

#include <cmath>
#include <cstdio>

using namespace Qt::StringLiterals;

namespace {

double density = 1; // device pixels per drawing unit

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
        std::puts("drawings FOLDER [NAME [DENSITY]]");
        return 1;
    }
    const QDir folder(arguments[1]);
    folder.mkpath(u"."_s);
    QList<Picture> samples = samplePictures();
    if (arguments.size() > 2)
        samples.removeIf([&](const Picture& sample) { return !sample.name.contains(arguments[2]); });

    density = std::max(arguments.value(3).toDouble(), 1.0);

    for (const AppTheme& theme : {appThemes().first(), appThemes().last()}) {
        const ConstructorPalette palette = constructorPaletteOf(theme.colors);
        const QString suffix = theme.colors.isDark ? u"-dark.png"_s : u"-light.png"_s;
        saveSheet(samples, 56, false, palette, folder.filePath(u"thumbnails"_s + suffix));
        saveSheet(samples, 400, false, palette, folder.filePath(u"middle"_s + suffix));
        saveSheet(samples, 400, true, palette, folder.filePath(u"remarks"_s + suffix));
        for (const Picture& sample : samples)
            saveSheet({sample}, 1200, true, palette, folder.filePath(sample.name + suffix));
    }
}
