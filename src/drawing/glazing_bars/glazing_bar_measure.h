#pragma once

#include "construction/geometry/glazing_bar_measurement.h"

#include <QColor>
#include <QLineF>
#include <QRectF>

class QPainter;

// One dimension of a member as it lies on the editor's canvas.
struct GlazingBarMeasurementDrawing {
    GlazingBarMeasurement measurement;
    QLineF line;
    QLineF firstExtension; // from the measured point to the line
    QLineF secondExtension;
    QString label;
    QRectF labelRect;
};

// A place that the measure tool has caught.
struct GlazingBarSnapMark {
    QPointF point;
    QLineF highlight; // the edge on which it lies; without length for a corner
    QString label;

    bool operator==(const GlazingBarSnapMark&) const = default;
};

// The dimensions of a member and the points of the measure tool: the topmost drawing of the glazing-bar editor.
struct GlazingBarMeasurePainter {
    QList<GlazingBarMeasurementDrawing> dimensions;
    std::optional<GlazingBarSnapMark> firstPoint; // already picked
    std::optional<GlazingBarSnapMark> hoveredPoint;
    QString selectedMeasurementId;
    QColor pinnedColor;
    QColor temporaryColor;
    QColor labelFillColor;
    QColor labelTextColor;

    void paint(QPainter& painter) const;
    bool shouldRepaint(const GlazingBarMeasurePainter& shown) const;
};
