#pragma once

#include <QPolygonF>

class QPainter;

// Fills of large slanted and round shapes. Qt's smoothing looks for the place of every pixel of an edge among all
// others in its row, so that a shape as high as a window takes ten times as long in one piece than cut into low strips.

// Fills what lies between the polygons, or inside of the only one. The painter has its brush and no pen; it may be
// scaled and shifted but not turned.
void fillInStrips(QPainter& painter, const QList<QPolygonF>& polygons);

// The edges of a polygon's stroke, on both sides of it.
QList<QPolygonF> strokeEdges(const QPolygonF& polygon, double width);
