#pragma once

#include <QRectF>

class QPainter;

// The soft shadow of something that floats, painted around its box. One small picture is kept and stretched, which
// costs a hundredth of what a QGraphicsEffect does.
void drawShadow(QPainter& painter, const QRectF& box, qreal radius, int blur = 24, int down = 8, qreal strength = 0.2);
