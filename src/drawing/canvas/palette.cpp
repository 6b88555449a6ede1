/*
 * Builds the constructor's colours from a theme and reduces them to those a drawing needs. A dark
 * theme selects a fixed table; a light one has its colours mixed from the accent, the error colour
 * and a fixed orange over the page or surface, or thinned from the text and outline. Both ways
 * meet in drawingColors, which flattens the inks onto the panel.
 */
#include "drawing/canvas/palette.h"

static ConstructorPalette darkPalette()
{
    return {
        .accent = 0xB7C2A1,
        .panel = 0x24211E,
        .surface = 0x2E2A26,
        .surfaceRaised = 0x474137,
        .surfaceTint = 0xD0C8BC,
        .text = 0xF0E8DA,
        .textSecondary = 0xD2C6B7,
        .divider = 0x514A43,
        .accentSoft = 0x3A4233,
        .warningSurface = 0x433829,
        .warningBorder = 0x9F7C4E,
        .warning = 0xE1B875,
        .dangerSurface = 0x4A2828,
        .dangerBorder = 0xD36B6B,
        .danger = 0xFFB4AB,
        .canvasBase = 0x474137,
        .canvasInkStrong = 0xE3D8C8,
        .canvasInkMuted = 0xC5B9A9,
        .canvasVeil = withOpacity(0x2E2A26, 0.851),
        .canvasBlack = Qt::black,
        .canvasInk = 0xD8CCBC,
        .canvasVeilSoft = withOpacity(0x2E2A26, 0.78),
        .isDark = true,
    };
}

ConstructorPalette buildConstructorPalette(const ThemeColors& theme)
{
    // Of a dark theme just this flag counts; its accent, text and optional colours are not read.
    if (theme.isDark)
        return darkPalette();
    const QColor orange = 0xF57C00;
    // Colours that the theme leaves out are filled in here: the panel from 4.5 % of the accent
    // over the page, the secondary text from the text, the divider from the outline at 75 %.
    return {
        .accent = theme.accent,
        .panel = theme.panel.value_or(blended(theme.accent, theme.page, 0.045)),
        .surface = theme.surface,
        .surfaceRaised = blended(theme.accent, theme.page, 0.075),
        .surfaceTint = blended(theme.accent, theme.surface, 0.035),
        .text = theme.text,
        .textSecondary = theme.secondaryText.value_or(theme.text),
        .divider = theme.divider.value_or(withOpacity(theme.outline, 0.75)),
        .accentSoft = blended(theme.accent, theme.surface, 0.12),
        .warningSurface = blended(orange, theme.surface, 0.1),
        .warningBorder = withOpacity(0xFFB74D, 0.75),
        .warning = 0xEF6C00,
        .dangerSurface = blended(theme.error, theme.surface, 0.1),
        .dangerBorder = withOpacity(theme.error, 0.48),
        .danger = theme.error,
        .canvasBase = blended(theme.accent, theme.page, 0.075),
        .canvasInkStrong = withOpacity(theme.text, 0.68),
        .canvasInkMuted = withOpacity(theme.text, 0.46),
        .canvasVeil = withOpacity(theme.surface, 0.86),
        .canvasBlack = Qt::black,
        .canvasInk = withOpacity(theme.text, 0.62),
        .canvasVeilSoft = withOpacity(theme.surface, 0.78),
    };
}

DrawingColors ConstructorPalette::drawingColors() const
{
    // Translucent lines would darken where they cross, and Qt paints long ones in other threads, which takes longer.
    const auto opaque = [this](const QColor& ink) { return blended(ink, panel, ink.alphaF()); };
    // Filled by position, so the order must match the members of DrawingColors. The connector
    // colour is left out and keeps its default.
    return {canvasBase, opaque(canvasInkStrong), opaque(canvasInkMuted), canvasInk, canvasVeilSoft};
}

QColor withOpacity(QColor color, double opacity)
{
    // Replaces the alpha that the colour had instead of multiplying it.
    color.setAlphaF(float(opacity));
    return color;
}

QColor blended(const QColor& over, const QColor& under, double opacity)
{
    // White over black at 0.25 gives 0.25 in each channel. The alpha of `over` is ignored, so
    // callers pass it as the opacity if it should count.
    const auto mix = [opacity](float a, float b) { return float(a * opacity + b * (1 - opacity)); };
    return QColor::fromRgbF(mix(over.redF(), under.redF()), mix(over.greenF(), under.greenF()),
        mix(over.blueF(), under.blueF()), under.alphaF() + float(opacity) * (1 - under.alphaF()));
}
