#include "ui/theme/fonts.h"

#include "ui/theme/font_names.h"

#include <QApplication>
#include <QFile>
#include <QFontDatabase>

using namespace Qt::StringLiterals;

static void initResources()
{
    Q_INIT_RESOURCE(ui_fonts);
} // resources of a static library are not found by themselves

// The computer may have another version of the same font, whose texts are wider and whose pictograms differ. So ours
// goes by a name of its own.
static void loadFont(const QString& file, const QByteArray& family, const QByteArray& ownName)
{
    QFile resource(file);
    resource.open(QFile::ReadOnly);
    QFontDatabase::addApplicationFontFromData(renamedFont(resource.readAll(), family, ownName));
}

void loadFonts()
{
    initResources();
    for (const auto* weight : {"400", "500", "700"})
        loadFont(u":/fonts/text-%1.ttf"_s.arg(QLatin1StringView(weight)), "Roboto", "Rivton");
    loadFont(u":/fonts/icons.ttf"_s, "Material Icons", "Rivton Symbols");
    QApplication::setFont(textFont());
}

QFont textFont(int pixels, Weight weight)
{
    QFont font(u"Rivton"_s);
    font.setPixelSize(pixels);
    font.setWeight(QFont::Weight(int(weight)));
    font.setHintingPreference(QFont::PreferNoHinting); // the same text widths at every scale
    return font;
}
