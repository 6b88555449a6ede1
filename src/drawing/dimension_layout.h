#pragma once

#include "drawing/construction_painter.h"

// Where the dimensions of one construction stand. All of them lie outside of the drawing, row by row: the finer a
// division, the nearer it is. A row that would meet the one before it moves outwards, a value that finds no room
// between its lines moves over its neighbours, so no text lies on another one or on the drawing.
//
// Units are those of PaneLayout; `labelScaleFactor` sizes everything here.

enum class DimensionKind {
    width, // of the frame, without extenders
    height,
    leftHeight, // the sides of a trapezoid
    rightHeight,
    overallWidth, // with extenders
    overallHeight,
    columns, // from mullion to mullion
    rows,
    innerColumns, // from impost to impost inside of a sash
    innerRows,
    sashWidth, // of the halves of a shtulp leaf
    handleHeight,
};

// The mullion that a new value moves, as MullionBand names it.
struct DimensionCut {
    QString leafId; // of an impost
    int sash = 0; // 1 for the right half of a shtulp leaf
    QString nodeId;
    int index = 0;

    bool operator==(const DimensionCut&) const = default;
};

struct Dimension {
    DimensionKind kind = DimensionKind::width;
    int valueMm = 0; // the values of a chain add up to its whole
    QLineF line; // from left to right or from top to bottom
    QLineF firstExtension;
    QLineF secondExtension;
    bool isUpright = false; // the text reads from bottom to top
    QString text; // empty when there is no room for it
    double textSize = 12;
    QPointF textCenter;
    QRectF textBox;
    std::optional<DimensionCut> cut; // of columns and rows, the inner ones included
};

struct DimensionLayout {
    QList<Dimension> dimensions;
    QRectF bounds; // of the construction with its extenders and dimensions
};

DimensionLayout layoutDimensions(
    const ConstructionDrawing& drawing, const PaneLayout& panes, const FrameOutline& outline);

// The construction with its extenders.
QRectF boundsWithExtenders(const Construction& construction, const QRectF& frame, double scale);
