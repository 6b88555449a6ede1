#pragma once

#include <QFont>
#include <QStaticText>

// One line of text with its glyphs in place. Shaping a text costs more than drawing it, and a drawing shows the same
// numbers again and again.
struct MeasuredText {
    QStaticText text;
    QFont font;
    QSizeF size;
};

// Kept from one painting to the next. The reference lives until the next call.
const MeasuredText& measuredText(const QString& text, int pixels, int weight);
