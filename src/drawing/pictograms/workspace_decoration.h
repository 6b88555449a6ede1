#pragma once

#include <QColor>
#include <QRectF>

#include <optional>

class QPainter;

// Decorations of the assistant's workspace. They are values: repaint when a new one is not equal to the old one.

// The ring around the selected tab, whose corners have a radius of 12.
struct WorkspaceTabHighlightPainter {
    QColor firstAccent;
    QColor secondAccent;
    std::optional<QColor> thirdAccent; // the second one where the theme has none

    void paint(QPainter& painter, QSizeF size) const;
    bool operator==(const WorkspaceTabHighlightPainter&) const = default;
};

// A slowly turning star behind the workspace's stage.
struct WorkspaceStageAnimationPainter {
    double phase = 0; // 0..1, one turn
    QColor startColor;
    QColor endColor;
    QColor lineColor;

    static QRectF placeIn(QSizeF size); // all that ever changes with the phase
    void paint(QPainter& painter, QSizeF size) const;
    bool operator==(const WorkspaceStageAnimationPainter&) const = default;
};
