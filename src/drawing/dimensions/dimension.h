#pragma once

#include <QLineF>
#include <QList>
#include <QRectF>
#include <QString>

#include <optional>

// A dimension as it lies on a drawing, in its units.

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
    moduleHeight, // in an assembled position, of a module that is not being edited
    heightDifference, // between the lower edges of neighbouring modules
};

// The mullion that a new value moves, as MullionBand names it. Between the halves of a shtulp leaf there is none: their
// widths name the leaf and the half.
struct DimensionCut {
    QString leafId; // of an impost or a half
    int sash = 0; // 1 for the right half of a shtulp leaf
    QString nodeId;
    int index = 0;

    bool operator==(const DimensionCut&) const = default;
};

struct Dimension {
    DimensionKind kind = DimensionKind::width;
    int valueMm = 0; // the values of a chain add up to its whole
    QLineF line; // from left to right or from top to bottom
    QList<QLineF> extensions; // from the drawing past the line, broken where they meet a text
    bool isUpright = false; // the text reads from bottom to top
    QString text; // empty when there is no room for it
    double textSize = 12;
    QPointF textCenter;
    QRectF textBox;
    std::optional<DimensionCut> cut; // of columns and rows, the inner ones included, and of sash widths

    QRectF bounds() const;
};

struct DimensionLayout {
    QList<Dimension> dimensions;
    QRectF bounds; // of the construction with its extenders and dimensions
};
