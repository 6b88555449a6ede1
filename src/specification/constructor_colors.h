#pragma once

#include "drawing/canvas/palette.h"
#include "ui/theme/colors.h"

#include <QWidget>

// The constructor's own colours in the theme of the widget: for drawings, and for the panels around them.
ConstructorPalette constructorPaletteOf(const QWidget* widget);
ConstructorPalette constructorPaletteOf(const UiColors& colors);

// Gives the controls inside of it the colours of the constructor's panels: they ask `colorsOf(this)` as everywhere.
class ConstructorSurface : public QWidget, public ColorSource {
    Q_OBJECT

public:
    using QWidget::QWidget;

    const UiColors& colors() const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    mutable UiColors colors_;
};
