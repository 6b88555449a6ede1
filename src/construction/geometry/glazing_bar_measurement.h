#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

#include <optional>

enum class SprossMeasurementOrientation { horizontal, vertical };
enum class SprossMeasurementAnchorKind {
    outerFrameEdge,
    outerFrameCorner,
    lightOpeningEdge,
    paneEdge,
    decorativeBarEdge,
    decorativeBarAxis,
    bottomAlignmentGuide,
    topAlignmentGuide,
};
enum class SprossMeasurementAnchorEdge {
    left,
    right,
    top,
    bottom,
    topLeft,
    topRight,
    bottomLeft,
    bottomRight,
    axis,
};
// What moves when the dimension is changed: the bar through all panes, or in its own pane only.
enum class SprossMeasurementEditScope { wholeLinkedLine, singlePane };

// One end of a dimension. It names a place of the drawing, so the dimension follows when bars move.
struct GlazingBarMeasurementAnchor {
    SprossMeasurementAnchorKind kind = SprossMeasurementAnchorKind::outerFrameEdge;
    QString itemId;
    QString paneKey;
    QString axisId;
    // How the bar lay when the point was taken, to find it again after a move: all four or none.
    QString axisOrientation;
    QString axisReferenceEdge;
    std::optional<int> axisOrdinal; // among the bars of its orientation in the pane
    std::optional<double> expectedAxisOffsetMm;
    std::optional<SprossMeasurementAnchorEdge> edge;
    std::optional<double> fraction; // 0..1 along the edge

    // Throws FormatError when the anchor names no place.
    static GlazingBarMeasurementAnchor fromJson(const QJsonValue& value);
    QJsonObject toJson() const;
    bool operator==(const GlazingBarMeasurementAnchor&) const = default;
};

// A dimension that a member took between two points of the glazing-bar drawing.
struct GlazingBarMeasurement {
    QString id;
    SprossMeasurementOrientation orientation = SprossMeasurementOrientation::horizontal;
    GlazingBarMeasurementAnchor firstAnchor;
    GlazingBarMeasurementAnchor secondAnchor;
    bool pinned = false; // kept on the server; the others end with the editor
    double dimensionLineOffsetMm = 40; // from the measured points
    SprossMeasurementEditScope editScope = SprossMeasurementEditScope::wholeLinkedLine;

    static GlazingBarMeasurement fromJson(const QJsonValue& value); // throws FormatError
    QJsonObject toJson() const;
    bool operator==(const GlazingBarMeasurement&) const = default;
};

QList<GlazingBarMeasurement> parseMeasurementList(const QJsonValue& value); // without the unreadable ones
QJsonArray pinnedMeasurementsToJson(const QList<GlazingBarMeasurement>& measurements);
