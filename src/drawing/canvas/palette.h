#pragma once

#include <QColor>

#include <optional>

// The colours of a drawing that follow the theme. Profiles, glass and outlines keep theirs on every background. The
// ones here are for pictures that are shown on white paper and on dark screens alike: there a dark opening would look
// like tinted glass.
struct DrawingColors {
    QColor panelColor{0xF7, 0xF5, 0xF0}; // of an opening without glass
    QColor inkColor{0x85, 0x7A, 0x6B}; // dimensions, and what is written and drawn over a dark opening
    QColor mutedInkColor = inkColor;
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
