#pragma once

#include "construction/construction.h"

#include <QSizeF>

class QPainter;

// A glass unit with its glazing bars, as the workshop assembles it.
struct DemoBarredUnit {
    QString label; // "Стеклопакет 2", counted from the left
    QSizeF sizeMm;
    QList<double> uprightsMm; // axes, from the left edge of the unit
    QList<double> levelsMm; // from its lower edge
};
QList<DemoBarredUnit> barredUnitsOf(const Construction& construction);

// With the distance of each axis from the edge.
void paintBarredUnit(QPainter& painter, QSizeF box, const DemoBarredUnit& unit, double barWidthMm);
