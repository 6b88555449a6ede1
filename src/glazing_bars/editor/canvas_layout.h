#pragma once

#include "drawing/glazing_bars/glazing_bar_overlay.h"
#include "glazing_bars/bar_scene.h"
#include "glazing_bars/editor/bar_view.h"

// Where everything lies on the editor's canvas. Made anew whenever the document, the view or the size of the canvas
// changes; nothing is ever read back from it but what the pointer meets.

struct GlazingBarPaneBox {
    PaneRef pane;
    QRectF lightRect; // the visible glass
};

struct GlazingBarAxisBox {
    QString barId;
    PaneRef pane;
    SplitDirection orientation = SplitDirection::vertical;
    QLineF line;
};

// One length of the dimension chains, from a bar's axis or the edge of the target to the next.
struct GlazingBarChainSegment {
    QString key;
    GlazingBarAxisBox bar; // moves when the length is typed
    QRectF chipRect;
    bool hasUnit = true; // on the chip; there is no room for it among many short segments
    GlazingBarChainLine lines;
    double startMm = 0; // from the target's left, or up from its bottom
    double lengthMm = 0;
    double chainLengthMm = 0;
    bool barAtEnd = false; // else the segment ends at the target's edge and its bar stands at its start
};

// The clear glass between two bars, or between a bar and the edge of what can be seen.
struct GlazingBarCellDimension {
    QString key;
    GlazingBarAxisBox bar; // moves when the size is typed
    QRectF chipRect;
    QLineF line;
    double sizeMm = 0;
    BarEdge edge = BarEdge::left; // from which the cells of the pane follow each other
    bool barAfterCell = false; // else before it: it is the last one
    double fixedEdgeMm = 0; // of the cell, in the target; the other one moves with the bar
    double halfBarWidthMm = 0;
    double minOffsetMm = 0, maxOffsetMm = 0; // in the target, between which the bar may stand
};

// The height of another target's bar, beside this one.
struct GlazingBarReferenceMark {
    QString key;
    double heightMm = 0; // above the bottom of this target
    QLineF line;
};

struct GlazingBarCanvasLayout {
    double scale = 1; // canvas units per mm
    QSizeF targetSizeMm;
    QPointF origin; // of the target's top-left corner
    QRectF covered; // by the target with its extenders; dimensions stand outside of it
    QList<GlazingBarPaneBox> paneBoxes;
    QList<GlazingBarAxisBox> axisBoxes;
    QList<GlazingBarChainSegment> chainSegments;
    QList<GlazingBarCellDimension> cellDimensions;
    QList<GlazingBarReferenceMark> referenceMarks;
    QList<GlazingBarGuideLine> guideMarkers;

    // In the target y counts up from its bottom.
    QPointF mmToCanvas(QPointF mm) const;
    QPointF canvasToMm(QPointF point) const;
    QLineF mmToCanvas(const QLineF& mm) const { return {mmToCanvas(mm.p1()), mmToCanvas(mm.p2())}; }
    QRectF mmToCanvas(const MmBox& mm) const;
};

GlazingBarCanvasLayout layoutGlazingBarCanvas(const BarScene& scene, const BarDocument& document, const BarView& view,
    const GlazingBarGuideFrame* reference, QSizeF box);

QString formatWholeMm(double mm);

// Where its bar has to stand in the target for that length or clear size.
double chainSegmentAxisOffset(const GlazingBarChainSegment& segment, double lengthMm);
double cellSizeToAxisOffset(const GlazingBarCellDimension& cell, double sizeMm);

// What lies under a point of the canvas; nothing: null.
const GlazingBarPaneBox* paneAtPoint(const GlazingBarCanvasLayout& layout, QPointF point);
const GlazingBarAxisBox* nearestAxisBox(const GlazingBarCanvasLayout& layout, QPointF point);
const GlazingBarReferenceMark* nearestReferenceMark(const GlazingBarCanvasLayout& layout, QPointF point);

QPointF nearestPointOn(const QLineF& line, QPointF point);
