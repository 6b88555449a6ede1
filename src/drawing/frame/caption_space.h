#pragma once

#include "construction/geometry/contour.h"
#include "drawing/canvas/canvas.h"

#include <functional>

// The glass or band in which a text has to stay.
struct CaptionRoom {
    QRectF rect;
    Contour outline; // of a glass that is no rectangle

    bool contains(const QRectF& box) const;
};

// Finds places for the texts of one pane, so that none stands over another one, over an impost or over a handle. They
// are drawn when all have their places.
class CaptionSpace {
public:
    using Drawing = std::function<void(const Canvas&)>;
    void take(const QRectF& text, Drawing drawing);
    void write(const QString& text, const QRectF& place, const TextStyle& style); // upwards in a high place
    void keepOff(const QRectF& obstacle) { obstacles_.append(obstacle); }
    void draw(const Canvas& canvas) const;

    bool isFree(const QRectF& box, const CaptionRoom& room) const;
    // The free place nearest to `box`: when it moves in one direction, and anywhere in the room.
    std::optional<QRectF> nearestFree(const QRectF& box, const CaptionRoom& room, Qt::Orientation direction) const;
    std::optional<QRectF> nearestFree(const QRectF& box, const CaptionRoom& room) const;

    // What the texts leave of a line.
    QList<QLineF> visibleParts(const QLineF& line) const;

private:
    QList<QRectF> texts_;
    QList<QRectF> obstacles_;
    QList<Drawing> drawings_;
};
