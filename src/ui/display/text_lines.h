#pragma once

#include "ui/theme/fonts.h"

#include <QColor>
#include <QTextLayout>

class QPainter;

// From one baseline to the next: 11 px stand in 15, 12 in 16, 14 in 20, 16 in 22.
constexpr int linePitch(int fontPixels)
{
    return fontPixels + (fontPixels < 14 ? 4 : 6);
}

struct TextRange {
    qsizetype start = 0, length = 0;
};

// Plain text broken into lines and cut with "…" after the last one that is allowed.
class TextLines {
public:
    // `most` 0: as many as it takes.
    void layOut(const QString& text, const QFont& font, int width, int most, Qt::Alignment side = Qt::AlignLeft);

    int count() const { return count_; }
    int height() const { return count_ * pitch_; }
    bool isCut() const { return isCut_; }
    qreal width() const { return width_; } // of the longest line
    qsizetype letterAt(const QPointF& point) const; // before which letter of the lines it lies
    // In the painter's pen; the chosen letters stand on that colour.
    void draw(QPainter& painter, const QPointF& place, TextRange chosen = {}, const QColor& under = {}) const;

private:
    void breakLines(const QString& text, int width, bool isWrapping, Qt::Alignment side);

    QTextLayout layout_;
    int pitch_ = 0;
    int count_ = 0;
    bool isCut_ = false;
    qreal width_ = 0;
};
