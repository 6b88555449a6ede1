#pragma once

#include "drawing/construction_painter.h"

// What a painter writes, with its place in the box: for tests that ask whether texts can be read.

struct RecordedText {
    QString text;
    QRectF box; // around the letters, without the space above and below them

    bool isCrossedBy(const QLineF& line) const;
};

struct RecordedDrawing {
    QList<RecordedText> texts;
    QList<QLineF> dashedLines;
};

RecordedDrawing recorded(const ConstructionDrawing& drawing, QSizeF box);
