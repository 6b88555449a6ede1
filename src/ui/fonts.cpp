#include "ui/fonts.h"

#include <QApplication>
#include <QFontDatabase>

using namespace Qt::StringLiterals;

static void initResources()
{
    Q_INIT_RESOURCE(ui_fonts);
} // resources of a static library are not found by themselves

void loadFonts()
{
    initResources();
    for (const auto* file :
        {":/fonts/text-400.ttf", ":/fonts/text-500.ttf", ":/fonts/text-700.ttf", ":/fonts/icons.ttf"})
        QFontDatabase::addApplicationFont(QString::fromLatin1(file));
    QApplication::setFont(textFont());
}

QFont textFont(int pixels, Weight weight)
{
    QFont font(u"Roboto"_s);
    font.setPixelSize(pixels);
    font.setWeight(QFont::Weight(int(weight)));
    font.setHintingPreference(QFont::PreferNoHinting); // the same text widths at every scale
    return font;
}
