#pragma once

#include <QColor>
#include <QRectF>
#include <QString>

class QPainter;
struct UiColors;

// How all controls of ours are drawn.

// Hovered 4 %, pressed 8 %, chosen 12 %, disabled 38 %: shares of the colour that lies over the rest.
constexpr qreal hoverShare = 0.04, pressShare = 0.08, choiceShare = 0.12, disabledShare = 0.38;

QColor faded(QColor color, qreal share);

// A rounded box whose edge lies on whole device pixels. Without a colour the edge or the filling is left out.
void drawBox(QPainter& painter, const QRectF& place, qreal radius, const QColor& filling, const QColor& edge = {},
    qreal edgeWidth = 1);

// One line, cut with "…" where it does not fit. Its capitals stand in the middle of the place.
void drawLine(QPainter& painter, const QRectF& place, const QString& text, Qt::Alignment side = Qt::AlignLeft);

// Two pixels inside the box's edge, set off from a filling of the same colour.
void drawFocusRing(QPainter& painter, const QRectF& place, qreal radius, const UiColors& colors);
