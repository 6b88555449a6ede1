#pragma once

#include <QColor>

#include <optional>

// An opening without glass where the drawing's surroundings aren't known: in a dark colour it would look like tinted
// glass.
constexpr QColor openingOnPaper{0xF7, 0xF5, 0xF0};

// The colours of a drawing that follow the theme. Profiles, glass and outlines keep theirs on every background.
struct DrawingColors {
    QColor panelColor{0x47, 0x41, 0x37}; // of an opening without glass
    QColor inkColor{0xE3, 0xD8, 0xC8}; // dimensions, and opening lines over an opening without glass
    QColor mutedInkColor{0xC5, 0xB9, 0xA9};
    QColor paneLabelColor{0x7A, 0x7A, 0x7A};
    QColor paneLabelBackground{0xFF, 0xFF, 0xFF, 0xC7};
    QColor connectorColor{0xC6, 0x28, 0x28}; // between the modules of an assembled position

    bool operator==(const DrawingColors&) const = default;
};

// What the constructor's colours are made from, by their role in the theme.
struct ThemeColors {
    QColor accent;
    QColor page; // behind everything
    QColor surface;
    QColor text;
    std::optional<QColor> secondaryText;
    std::optional<QColor> divider;
    QColor outline; // stands in for the divider
    QColor error;
    std::optional<QColor> panel;
    bool isDark = false;
};

// The constructor's panels, cards and canvas.
struct ConstructorPalette {
    QColor accent;
    QColor panel;
    QColor surface;
    QColor surfaceRaised;
    QColor surfaceTint;
    QColor text;
    QColor textSecondary;
    QColor divider;
    QColor accentSoft;
    QColor warningSurface;
    QColor warningBorder;
    QColor warning;
    QColor dangerSurface;
    QColor dangerBorder;
    QColor danger;
    QColor canvasBase;
    QColor canvasInkStrong;
    QColor canvasInkMuted;
    QColor canvasVeil;
    QColor canvasBlack;
    QColor canvasInk;
    QColor canvasVeilSoft;
    bool isDark = false;

    DrawingColors drawingColors() const;
    bool operator==(const ConstructorPalette&) const = default;
};

ConstructorPalette buildConstructorPalette(const ThemeColors& theme);

QColor withOpacity(QColor color, double opacity);
QColor blended(const QColor& over, const QColor& under, double opacity); // opaque where `under` is
