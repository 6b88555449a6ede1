#pragma once

#include "construction/construction.h"
#include "drawing/canvas/palette.h"
#include "specification/view/constructor_view_settings.h"

#include <QRectF>

class QPainter;

// The small picture of the constructor, with made-up data. Units are those of a window of 720 × 430.

struct SampleLayout {
    QSizeF size;
    QRectF drawing;
    QHash<PreviewBlockKind, QRectF> blocks;
};

SampleLayout sampleLayout(bool isCompact, double width); // a compact one is as wide as its place

void paintSampleFrame(QPainter& painter, const SampleLayout& layout, bool isCompact, const ConstructorPalette& palette);
void paintSampleBlock(QPainter& painter, PreviewBlockKind kind, const QRectF& place, const ConstructorPalette& palette);
void paintSampleDrawing(QPainter& painter, const QRectF& place, const ConstructorPalette& palette);

Construction viewSettingsSampleConstruction();
