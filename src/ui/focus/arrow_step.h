#pragma once

#include <QList>
#include <QRectF>

// Where an arrow key leads among things that are painted on one widget: to the nearest of these places on that side,
// rather straight ahead than beside. -1: there is none.
qsizetype stepByArrow(const QList<QRectF>& places, const QRectF& from, Qt::Key arrow);
