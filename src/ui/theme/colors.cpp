/*
 * Finds the colours that apply to a widget and does the arithmetic on them: mixing, contrast and a
 * readable variant of a given colour, which is built from the other two.
 */
#include "ui/theme/colors.h"

#include "ui/theme/theme.h"

#include <QWidget>

#include <cmath>

const UiColors& colorsOf(const QWidget* widget)
{
    // The search begins with the widget itself, so a source gets its own colours.
    for (; widget; widget = widget->parentWidget())
        if (const auto* source = dynamic_cast<const ColorSource*>(widget))
            return source->colors();
    return appThemes().front().colors;
}

QColor mixed(const QColor& under, const QColor& over, qreal share)
{
    const auto channel = [share](float a, float b) { return float(a + (b - a) * share); };
    return QColor::fromRgbF(channel(under.redF(), over.redF()), channel(under.greenF(), over.greenF()),
        channel(under.blueF(), over.blueF()));
}

qreal contrastOf(const QColor& a, const QColor& b)
{
    const auto light = [](const QColor& color) {
        const auto channel = [](qreal value) {
            // Undoes the sRGB curve, because luminance is a weighted sum of linear light.
            return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
        };
        return 0.2126 * channel(color.redF()) + 0.7152 * channel(color.greenF()) + 0.0722 * channel(color.blueF());
    };
    const qreal lightA = light(a), lightB = light(b);
    // The lighter one goes on top, so the order of arguments does not matter: black and white give
    // 1.05 / 0.05 = 21.
    return (std::max(lightA, lightB) + 0.05) / (std::min(lightA, lightB) + 0.05);
}

QColor legible(const QColor& color, const UiColors& colors)
{
    constexpr qreal enough = 4.5, step = 0.1, tint = 0.12; // chips stand on as much of their own colour
    const QColor ground = mixed(colors.surface, color, tint);
    QColor result = color;
    // Each try mixes afresh from the original colour with a tenth more of the text colour. If none
    // reaches the contrast, the last try is returned.
    for (qreal share = step; share < 1 && contrastOf(result, ground) < enough; share += step)
        result = mixed(color, colors.text, share);
    return result;
}
