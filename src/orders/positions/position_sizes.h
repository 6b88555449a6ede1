#pragma once

#include <QJsonObject>
#include <QList>
#include <QSize>

class ThumbnailConstructionCache;

// How large positions are drawn. In the table all drawings have one scale, so that a large window looks large.

constexpr int pictureEdge = 2; // around the drawing, for its outermost strokes

QSizeF drawnSizeMm(const QJsonObject& item, ThumbnailConstructionCache& constructions);
double tableScale(const QList<QSizeF>& sizesMm); // pixels per mm
QSize sizeInTable(QSizeF sizeMm, double scale);

constexpr QSize cardThumbnailBox{56, 56};
