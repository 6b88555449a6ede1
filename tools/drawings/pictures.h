#pragma once

#include "drawing/canvas/palette.h"

#include <QString>

#include <functional>

class QPainter;
struct UiColors;

// A sample construction or assembled position, to be painted into a square.
struct Picture {
    QString name;
    std::function<void(QPainter&, int size, bool hasRemarks, const ConstructorPalette&)> paint;
};

QList<Picture> samplePictures();

ConstructorPalette constructorPaletteOf(const UiColors& colors);
