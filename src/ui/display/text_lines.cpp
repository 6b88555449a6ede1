#include "ui/display/text_lines.h"

#include <QPainter>

#include <cmath>

void TextLines::layOut(const QString& text, const QFont& font, int width, int most, Qt::Alignment side)
{
    QString whole = text;
    whole.replace(u'\n', most == 1 ? QChar(u' ') : QChar(QChar::LineSeparator));
    layout_.setFont(font);
    layout_.setCacheEnabled(true);
    pitch_ = linePitch(font.pixelSize());
    breakLines(whole, width, most != 1, side);
    isCut_ = most && (count_ > most || (most == 1 && width_ > width + 0.5));
    if (!isCut_)
        return;
    const int start = layout_.lineAt(most - 1).textStart();
    QString rest = whole.mid(start);
    rest.replace(QChar(QChar::LineSeparator), u' ');
    QString end = QFontMetricsF(font).elidedText(rest, Qt::ElideRight, width);
    if (end == rest) // the last line fits, but others follow it
        end += u'…';
    QString shown = whole.left(start);
    if (start && !shown.endsWith(QChar::LineSeparator)) // a second one would be an empty line
        shown += QChar(QChar::LineSeparator);
    breakLines(shown + end, width, most != 1, side);
}

void TextLines::breakLines(const QString& text, int width, bool isWrapping, Qt::Alignment side)
{
    // The capitals stand in the middle of the pitch, as in every control of ours.
    const qreal baseline = std::round((pitch_ + QFontMetricsF(layout_.font()).capHeight()) / 2);
    QTextOption option;
    option.setWrapMode(isWrapping ? QTextOption::WrapAtWordBoundaryOrAnywhere : QTextOption::NoWrap);
    layout_.setText(text);
    layout_.setTextOption(option);
    layout_.beginLayout();
    count_ = 0;
    width_ = 0;
    for (QTextLine line = layout_.createLine(); line.isValid(); line = layout_.createLine()) {
        line.setLineWidth(std::max(width, 1));
        width_ = std::max(width_, line.naturalTextWidth());
        const qreal rest = std::max(0.0, width - line.naturalTextWidth());
        const qreal left = side & Qt::AlignRight ? rest : side & Qt::AlignHCenter ? rest / 2 : 0;
        line.setPosition({left, count_ * pitch_ + baseline - line.ascent()});
        ++count_;
    }
    layout_.endLayout();
}

qsizetype TextLines::letterAt(const QPointF& point) const
{
    const int line = std::clamp(int(point.y()) / std::max(pitch_, 1), 0, layout_.lineCount() - 1);
    return layout_.lineAt(line).xToCursor(point.x());
}

void TextLines::draw(QPainter& painter, const QPointF& place, TextRange chosen, const QColor& under) const
{
    QTextLayout::FormatRange marked{int(chosen.start), int(chosen.length), {}};
    marked.format.setBackground(under);
    layout_.draw(&painter, place, chosen.length ? QList{marked} : QList<QTextLayout::FormatRange>());
}
