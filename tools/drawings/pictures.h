#pragma once

#include "specification/constructor_colors.h"

#include <QString>

#include <functional>

class QPainter;

// A sample construction or assembled position, to be painted into a square.
struct Picture {
    QString name;
    std::function<void(QPainter&, int size, bool hasRemarks, const ConstructorPalette&)> paint;
};

QList<Picture> samplePictures();
