#pragma once

#include "construction/geometry/division_key.h"

#include <QLineF>
#include <QList>
#include <QRectF>
#include <QString>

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
    SizedDivisions moved; // by another value: of columns and rows, the inner ones included, and of sash widths

    QRectF bounds() const;
};

struct DimensionLayout {
    QList<Dimension> dimensions;
    QRectF bounds; // of the construction with its extenders and dimensions
};
