#include "glazing_bars/layout_colors.h"

bool isDefaultLightTheme(const UiColors& colors)
{
    return !colors.isDark && colors.main == QColor(0x1A237E);
}

QColor bottomGuideColor(const UiColors& colors)
{
    return isDefaultLightTheme(colors) ? 0x2E7D32 : 0x43A047;
}

QColor topGuideColor(const UiColors& colors)
{
    return isDefaultLightTheme(colors) ? 0xD28B00 : 0xFFB300;
}

QColor layoutWarningColour(const UiColors& colors)
{
    if (isDefaultLightTheme(colors))
        return 0x7A4600;
    return legible(colors.isDark ? 0xFFCC80 : 0xE65100, colors);
}

QColor colorOverWindow(const QColor& color, const UiColors& colors)
{
    return colors.isDark ? mixed(color, Qt::black, 0.35) : color;
}

UiColors glazingBarLayoutPalette(const UiColors& colors)
{
    if (!isDefaultLightTheme(colors))
        return colors;
    UiColors own = colors;
    own.page = 0xEBEDF4;
    own.surface = own.field = 0xFFFFFF;
    own.secondaryText = 0x484B57;
    own.outline = 0xC5C8D4;
    own.fieldOutline = 0x737783;
    return own;
}
