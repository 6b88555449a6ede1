#pragma once

#include "drawing/canvas/canvas.h"
#include "drawing/construction_painter.h"

#include <QHash>

// What every pass of one painting gets. Drawing units are the canvas's; (0, 0) is the construction's outer top-left
// corner. All rectangles come from `panes`, nothing computes its own.
struct DrawingContext {
    const Canvas& canvas;
    const ConstructionDrawing& drawing; // `glassShown` and `showHardware` are settled
    const PaneLayout& panes;
    const FrameOutline& outline;

    double scale; // drawing units per mm
    double labelFactor; // of the sizes of dimensions
    bool isGlassShown;
    QColor profileColor; // by the lamination that is seen from inside
    QColor profileJointColor; // of mitres and bead lines on it
    QHash<QString, double> handleHeights; // in mm by pane id, where known
    QList<QRectF> bars; // decorative bars: they lie over the glass and its texts
    QColor paneColor; // see `contextOfPane`

    const ProfileDrawingMetrics& metrics() const { return panes.frame.metrics; }
    const Construction& construction() const { return drawing.construction; }
    std::optional<double> handleHeight(const LeafArea& leaf) const;
    bool isPaneDark() const { return paneColor.lightness() < 128; }
};

// The filling of one glass area: of the whole leaf, or of a cell in one of its sashes (0 is the left half of a shtulp
// leaf). Nothing where no glass is shown.
const GlassSnapshot* fillingForArea(
    const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell = nullptr, int sash = 0);
QColor areaGlassFillColor(
    const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell = nullptr, int sash = 0);
QString areaGlassCaption(
    const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell = nullptr, int sash = 0);

// For what is written and drawn over one pane: its neighbour may be glazed while this one is a dark opening.
DrawingContext contextOfPane(DrawingContext context, const LeafArea& leaf, int sash = 0);

QColor frameOpeningFillColor(const DrawingContext& context); // behind all panes

QColor profileColorOf(const Construction& construction);
QColor frameColorVariant(const QColor& profile); // for joints and bead lines
