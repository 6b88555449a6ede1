/*
 * Derives the constructor's palette from the colours of the theme, and gives part of it back as
 * `UiColors` for ordinary controls. `ConstructorSurface` does this on each call of `colors()`, so
 * there is no stored state to renew when the theme changes, only a repaint to ask for.
 */
#include "specification/constructor_colors.h"

#include <QEvent>
#include <QPainter>

ConstructorPalette constructorPaletteOf(const UiColors& colors)
{
    return buildConstructorPalette({.accent = colors.accent,
        .page = colors.page,
        .surface = colors.surface,
        .text = colors.text,
        .secondaryText = colors.secondaryText,
        .outline = colors.outline,
        .error = colors.error,
        .isDark = colors.isDark});
}

ConstructorPalette constructorPaletteOf(const QWidget* widget)
{
    return constructorPaletteOf(colorsOf(widget));
}

const UiColors& ConstructorSurface::colors() const
{
    colors_ = colorsOf(parentWidget());
    // Built before the assignments below, which would otherwise feed the palette its own colours.
    // Colours that aren't replaced here stay those of the parent.
    const ConstructorPalette palette = constructorPaletteOf(colors_);
    colors_.page = palette.panel;
    colors_.surface = palette.surface;
    colors_.text = palette.text;
    colors_.secondaryText = palette.textSecondary;
    colors_.outline = palette.divider;
    return colors_;
}

bool ConstructorSurface::event(QEvent* event)
{
    // The background depends on the theme and on the parent.
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        update();
    return QWidget::event(event);
}

void ConstructorSurface::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colors().page);
}
