/*
 * Finds the theme colours that apply to a widget, and mixes two colours.
 */
#include "ui/colors.h"

#include "ui/theme.h"

#include <QWidget>

// The nearest ColorSource wins, the widget itself included; without one, or for null, the first
// app theme serves.
const UiColors& colorsOf(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget())
        if (const auto* source = dynamic_cast<const ColorSource*>(widget))
            return source->colors();
    return appThemes().front().colors;
}

// A share of 0 gives under and 1 gives over; 0.2 and 0.8 at 0.25 make 0.35. Alpha is dropped.
QColor mixed(const QColor& under, const QColor& over, qreal share)
{
    const auto channel = [share](float a, float b) { return float(a + (b - a) * share); };
    return QColor::fromRgbF(channel(under.redF(), over.redF()), channel(under.greenF(), over.greenF()),
        channel(under.blueF(), over.blueF()));
}
