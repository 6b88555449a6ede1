#pragma once

#include "construction/geometry/pane_layout.h"
#include "drawing/canvas/palette.h"
#include "drawing/dimensions/dimension.h"
#include "drawing/frame/frame_outline.h"
#include "drawing/sashes/sash_hardware.h"

#include <QSizeF>
#include <QVariant>

class QPainter;

// What is drawn of a construction, and how.
// ConstructionPainter({.construction = window, .showDimensions = false, .compact = true}).paint(painter, size());
struct ConstructionDrawing {
    Construction construction;
    bool showDimensions = true;
    bool showOverallSize = true; // only with `showDimensions`
    bool compact = false; // thumbnails: thinner strokes, no texts
    // By default when the construction has any glass; in thumbnails unless it is to have none, as older positions do
    // not name theirs.
    std::optional<bool> glassShown;
    QList<QRectF> highlightRects; // selected areas, in the units of the layout below
    ProfileDrawingMetrics drawingMetrics; // `drawingMetricsOf(construction)` are those of its own profile system
    NonstandardProductionRules nonstandardRules;

    SashHardware hardware;
    bool showHardware = true; // a door with door hardware always shows it
    bool showHandleDimension = false;
    HandleDimensionBase handleDimensionBase = HandleDimensionBase::sashBottom;
    bool centerHandles = false;

    DrawingColors colors;
    std::optional<double> fixedScale; // drawing units per mm; fitted into the box without it
    std::optional<QPointF> fixedOrigin;
    // Of an assembled position: the size factor of its dimensions, which else follows the scale, and an area that they
    // keep off, in the units of the layout below.
    std::optional<double> labelFactor;
    QRectF occupied;
    QVariant repaintKey; // has to change with everything that is passed here
};

// Where the parts of a construction lie when it is drawn into a box: for pointing at what was painted.
struct DrawingLayout {
    PaneLayout plan; // in mm, the same at every scale: what is printed, edited and saved comes from here
    QPointF origin; // of everything below, in the box: the construction's outer top-left corner
    PaneLayout panes; // the plan as it is painted, part by part in the same order
    FrameOutline outline;
    DimensionLayout dimensions;

    double scale() const { return panes.frame.scale; }
    QPointF placeOf(QPointF mm) const { return origin + mm * scale(); } // of a point of the plan, in the box
    QPointF mmAt(QPointF place) const { return (place - origin) / scale(); }
};

class ConstructionPainter {
public:
    explicit ConstructionPainter(ConstructionDrawing drawing);

    const ConstructionDrawing& drawing() const { return drawing_; }
    bool glassShown() const { return *drawing_.glassShown; }
    bool showHardware() const { return drawing_.showHardware; }

    void paint(QPainter& painter, QSizeF box) const;
    void paint(QPainter& painter, const DrawingLayout& drawn) const; // for whoever keeps it to find what is pressed
    bool shouldRepaint(const ConstructionPainter& shown) const; // in place of the one that painted what is shown

    // Fits the construction and its dimensions into the box.
    DrawingLayout layout(QSizeF box) const;

private:
    double fitScale(QSizeF box) const;
    double leastScale() const;
    double scaleForMargin(QSizeF box, double margin) const;
    bool hasTallExtenders() const;
    bool isMeasured() const;
    PaneLayout plan(double leastBandMm = 0) const;
    DrawingLayout layoutAt(double scale, const PaneLayout& measured) const;
    QPointF drawingOrigin(QSizeF box, const DrawingLayout& drawn) const;

    ConstructionDrawing drawing_;
};

// The factor by which dimensions grow with the scale of a drawing: 1 to 4.
double labelScaleFactor(double scale);
