#pragma once

#include <QColor>
#include <QPixmap>

class QPainter;

// Pictograms of one family, by name: "refresh", "open_in_new", "check_circle". A name that does not exist shows as
// its letters, which nobody overlooks.
void drawIcon(QPainter& painter, const QRectF& place, const QString& name, const QColor& color);

// The same as a picture of its own, kept and shared.
QPixmap appIcon(const QString& name, const QColor& color, int size, qreal pixelRatio = 1);
