#pragma once

#include "ui/lists/table_cells.h"

#include <QRectF>

class QPainter;
class Spinner;

// One thing inside a row that can be pressed.
struct TablePart {
    int column = -1;
    int button = -1; // its place among the cell's buttons; -1: the mark
    QRectF place;

    bool operator==(const TablePart& other) const { return column == other.column && button == other.button; }
};

QList<TablePart> partsOf(const TableCell& cell, int column, const QRectF& place, Qt::Alignment side);

// Where the hand is, for the looks of a cell.
struct TableTouch {
    TablePart hovered, pressed, focused;
};

void drawCell(QPainter& painter, const TableRow& row, int column, const QRectF& place, Qt::Alignment side,
    const UiColors& colors, const TableTouch& touch, Spinner& spinner);

int heightOf(const TableCell& cell, int width); // with all its lines
