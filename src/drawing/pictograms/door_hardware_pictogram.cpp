/*
 * Draws a small picture of a door handle or a lock, fitted to a box of any size. paint builds a
 * Pictogram around the painter and picks one drawing function by kind. Pictogram turns shares of
 * the box into points and holds the pens and fills that follow from palette and selection, so the
 * drawing functions deal with geometry only. Each stroke or shape sets the pen it needs, and the
 * order of calls decides what covers what.
 */
#include "drawing/pictograms/door_hardware_pictogram.h"

#include <QPainter>
#include <QPainterPath>

namespace {

// Places are shares of the box, strokes and small parts have sizes of their own.
class Pictogram {
public:
    // Keeps a reference, so the painter must outlive the object. Selection swaps the main colour
    // from text to accent and strengthens the thin pen and the accent fill, while the fill of the
    // leaf stays the same.
    Pictogram(QPainter& painter, QSizeF size, const ConstructorPalette& palette, bool isSelected)
        : painter_(painter), size_(size), mainColor_(isSelected ? palette.accent : palette.text),
          thinPen_(penOf(withOpacity(palette.textSecondary, isSelected ? 0.72 : 0.52), 1.4)),
          accentFill_(withOpacity(palette.accent, isSelected ? 0.2 : 0.1)), leafFill_(withOpacity(palette.text, 0.06))
    {
    }

    static QPen penOf(const QColor& color, double width)
    {
        return QPen(color, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    }
    QPointF at(double x, double y) const { return {x * size_.width(), y * size_.height()}; }
    // Width and height are shares as well: box(0.24, 0.20, 0.28, 0.60) in an area of 100 by 50
    // runs from 24,10 to 52,40.
    QRectF box(double x, double y, double width, double height) const { return {at(x, y), at(x + width, y + height)}; }

    void thinLine(QPointF from, QPointF to) { line(from, to, thinPen_); }
    void mainLine(QPointF from, QPointF to, double width = 2.2) { line(from, to, penOf(mainColor_, width)); }
    void thinPlate(const QRectF& rect, double radius, const QBrush& fill = Qt::NoBrush)
    {
        plate(rect, radius, thinPen_, fill);
    }
    void mainPlate(const QRectF& rect, double radius) { plate(rect, radius, penOf(mainColor_, 2.2), accentFill_); }
    void ring(QPointF center, double radius, double width = 2.2, const QBrush& fill = Qt::NoBrush)
    {
        painter_.setPen(penOf(mainColor_, width));
        painter_.setBrush(fill);
        painter_.drawEllipse(center, radius, radius);
    }
    void disc(QPointF center, double radius) { ring(center, radius, 2.2, accentFill_); }
    // With a brush Qt fills an open path as if it were closed, so a curve that is only a stroke
    // must pass false for isFilled.
    void shape(const QPainterPath& path, bool isFilled, double width = 2.2)
    {
        painter_.setPen(penOf(mainColor_, width));
        painter_.setBrush(isFilled ? QBrush(accentFill_) : Qt::NoBrush);
        painter_.drawPath(path);
    }

    void drawPictogramDoor(double left, double width)
    {
        thinPlate(box(left, 0.12, width, 0.76), 5, leafFill_);
        // Repeats the right edge of the plate. The thin pen is translucent, so this edge comes out
        // stronger than the others.
        thinLine(at(left + width, 0.12), at(left + width, 0.88));
    }

private:
    void line(QPointF from, QPointF to, const QPen& pen)
    {
        painter_.setPen(pen);
        painter_.drawLine(from, to);
    }
    void plate(const QRectF& rect, double radius, const QPen& pen, const QBrush& fill)
    {
        painter_.setPen(pen);
        painter_.setBrush(fill);
        painter_.drawRoundedRect(rect, radius, radius);
    }

    QPainter& painter_;
    QSizeF size_;
    QColor mainColor_;
    QPen thinPen_;
    QColor accentFill_;
    QColor leafFill_;
};

void drawHandleLever(Pictogram& to)
{
    to.drawPictogramDoor(0.18, 0.44);
    // The y of at(0, 0.38) turns a share of the height into a length: in a box 100 high the plate
    // is 38 high, while its width stays 12.
    to.mainPlate({to.at(0.38, 0.30), QSizeF(12, to.at(0, 0.38).y())}, 6);
    to.ring(to.at(0.42, 0.43), 2.8);
    to.mainLine(to.at(0.45, 0.47), to.at(0.76, 0.47));
    to.mainLine(to.at(0.74, 0.47), to.at(0.68, 0.57));
    to.thinLine(to.at(0.30, 0.74), to.at(0.52, 0.74));
}

void drawHandleOffice(Pictogram& to)
{
    to.drawPictogramDoor(0.20, 0.36);
    // Half of 12 by 9 is taken off, so each plate is centred on its point.
    for (double y : {0.31, 0.69})
        to.mainPlate({to.at(0.60, y) - QPointF(6, 4.5), QSizeF(12, 9)}, 3);
    QPainterPath bow(to.at(0.61, 0.31));
    // The curve does not reach its control points: at its middle it lies at a quarter of 0.61 plus
    // three quarters of 0.80, about 0.75 of the width.
    bow.cubicTo(to.at(0.80, 0.34), to.at(0.80, 0.66), to.at(0.61, 0.69));
    to.shape(bow, false, 4);
    to.thinLine(to.at(0.35, 0.50), to.at(0.48, 0.50));
}

void drawHandleTube(Pictogram& to)
{
    to.drawPictogramDoor(0.18, 0.38);
    to.mainLine(to.at(0.70, 0.20), to.at(0.70, 0.82), 6);
    // The brackets follow the bar, so their ends at 0.70 lie over it.
    for (double y : {0.32, 0.70}) {
        to.thinLine(to.at(0.55, y), to.at(0.70, y));
        to.ring(to.at(0.55, y), 3, 2);
    }
}

void drawLockLatch(Pictogram& to)
{
    to.mainPlate(to.box(0.24, 0.20, 0.28, 0.60), 6);
    to.thinPlate(to.box(0.56, 0.16, 0.08, 0.68), 4);
    // Starts at 0.64, the right edge of the thin plate (0.56 + 0.08), so that the wedge stands out
    // of it.
    QPainterPath latch(to.at(0.64, 0.38));
    latch.lineTo(to.at(0.80, 0.44));
    latch.lineTo(to.at(0.64, 0.50));
    latch.closeSubpath();
    to.shape(latch, true);
    to.ring(to.at(0.38, 0.58), 3);
}

void drawLockRoller(Pictogram& to)
{
    to.mainPlate(to.box(0.24, 0.20, 0.28, 0.60), 6);
    to.thinPlate(to.box(0.56, 0.16, 0.08, 0.68), 4);
    // The radius is fixed but the line through the disc grows with the box: each half is 0.07 of
    // the width and passes the radius of 9 once the box is wider than about 129.
    to.disc(to.at(0.74, 0.42), 9);
    to.thinLine(to.at(0.67, 0.42), to.at(0.81, 0.42));
    to.ring(to.at(0.38, 0.58), 3);
}

void drawLockOther(Pictogram& to)
{
    to.mainPlate(to.box(0.24, 0.20, 0.32, 0.60), 6);
    to.thinPlate(to.box(0.58, 0.16, 0.08, 0.68), 4);
    // The three strokes begin at 0.66, where the thin plate ends (0.58 + 0.08).
    for (double y : {0.34, 0.50, 0.66})
        to.mainLine(to.at(0.66, y), to.at(0.78, y));
    to.ring(to.at(0.40, 0.58), 3);
}

} // namespace

void DoorHardwareKindPictogram::paint(QPainter& painter, QSizeF size) const
{
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    Pictogram pictogram(painter, size, palette, selected);
    // There is no default: a new kind leaves the box empty until it gets a case, and restore is
    // still reached.
    switch (kind) {
    case DoorHardwareKind::handleLever:
        drawHandleLever(pictogram);
        break;
    case DoorHardwareKind::handleOffice:
        drawHandleOffice(pictogram);
        break;
    case DoorHardwareKind::handleTube:
        drawHandleTube(pictogram);
        break;
    case DoorHardwareKind::lockLatch:
        drawLockLatch(pictogram);
        break;
    case DoorHardwareKind::lockRoller:
        drawLockRoller(pictogram);
        break;
    case DoorHardwareKind::lockOther:
        drawLockOther(pictogram);
        break;
    }
    painter.restore();
}
