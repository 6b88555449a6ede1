#include "ui/colors.h"

#include <QWidget>

static const UiColors lightColors{.page = 0xfffafafa,
    .surface = 0xffffffff,
    .text = 0xff212121,
    .secondaryText = 0xff616161,
    .outline = 0xffe0e0e0,
    .main = 0xff424242,
    .onMain = 0xffffffff,
    .accent = 0xff2e7d32,
    .onAccent = 0xffffffff,
    .error = 0xffb00020,
    .onError = 0xffffffff,
    .attention = 0xffb26a00,
    .success = 0xff2e7d32,
    .bar = 0xffffffff,
    .onBar = 0xff212121};

const UiColors& colorsOf(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget())
        if (const auto* source = dynamic_cast<const ColorSource*>(widget))
            return source->colors();
    return lightColors;
}

QColor mixed(const QColor& under, const QColor& over, qreal share)
{
    const auto channel = [share](float a, float b) { return float(a + (b - a) * share); };
    return QColor::fromRgbF(channel(under.redF(), over.redF()), channel(under.greenF(), over.greenF()),
        channel(under.blueF(), over.blueF()));
}
