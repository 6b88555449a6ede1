#pragma once

#include "construction/geometry/contour.h"

// The glass or band in which a text has to stay.
struct CaptionRoom {
    QRectF rect;
    Contour outline; // of a glass that is no rectangle

    bool contains(const QRectF& box) const;
};

// Finds places for the texts of one pane, so that none stands over another one, over an impost or over a handle.
class CaptionSpace {
public:
    void take(const QRectF& text) { texts_.append(text); }
    void keepOff(const QRectF& obstacle) { obstacles_.append(obstacle); }

    bool isFree(const QRectF& box, const CaptionRoom& room) const;
    // The free place nearest to `box` when it moves in one direction.
    std::optional<QRectF> nearestFree(const QRectF& box, const CaptionRoom& room, Qt::Orientation direction) const;

    // What the texts leave of a line.
    QList<QLineF> visibleParts(const QLineF& line) const;

private:
    QList<QRectF> texts_;
    QList<QRectF> obstacles_;
};
