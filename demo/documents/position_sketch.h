#pragma once

#include <QJsonObject>
#include <QSizeF>

class QPainter;

// A position as it is printed, in the middle of the box, points. An assembled one carries its modules' `item`.
void paintPosition(QPainter& painter, QSizeF box, const QJsonObject& position);
