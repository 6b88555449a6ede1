#include "catalogs/settings_dialog/profile_production_colors.h"

UiColors profileProductionColorScheme(UiColors colors)
{
    const bool lacksPage = colors.page == colors.surface, lacksSecondText = colors.secondaryText == colors.text;
    if (lacksPage)
        colors.page = mixed(colors.surface, colors.main, 0.06);
    if (lacksSecondText)
        colors.secondaryText = mixed(colors.surface, colors.text, 0.68);
    if (lacksPage && lacksSecondText) {
        colors.fieldOutline = mixed(colors.surface, colors.text, 0.54);
        colors.outline = mixed(colors.surface, colors.text, 0.18);
    }
    return colors;
}
