#include "ui/fields/growing_text_edit.h"

#include "ui/theme/fonts.h"

#include <QAbstractTextDocumentLayout>
#include <QTextBlock>

#include <cmath>

GrowingTextEdit::GrowingTextEdit(int leastLines, int mostLines, int limit, QWidget* parent)
    : QPlainTextEdit(parent), leastLines_(leastLines), mostLines_(mostLines), limit_(limit)
{
    setFont(textFont());
    setFrameShape(NoFrame);
    setTabChangesFocus(true);
    document()->setDocumentMargin(0);
    viewport()->setAutoFillBackground(false);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        cutToLimit();
        tellHeight();
    });
}

int GrowingTextEdit::wantedHeight() const
{
    const auto* layout = document()->documentLayout();
    const int lines = int(layout->documentSize().height()); // plain text is measured in lines, not in pixels
    const QTextBlock first = document()->firstBlock();
    const qreal line = layout->blockBoundingRect(first).height() / std::max(1, first.lineCount());
    return int(std::ceil(std::clamp(lines, leastLines_, mostLines_) * line));
}

void GrowingTextEdit::setMostLines(int lines)
{
    if (std::exchange(mostLines_, lines) != lines)
        tellHeight();
}

void GrowingTextEdit::tellHeight()
{
    const int height = wantedHeight();
    const bool isFull = document()->documentLayout()->documentSize().height() > mostLines_;
    setVerticalScrollBarPolicy(isFull ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    if (std::exchange(toldHeight_, height) != height)
        emit heightWanted(height);
}

void GrowingTextEdit::cutToLimit()
{
    const int surplus = limit_ ? int(toPlainText().size()) - limit_ : 0;
    if (surplus <= 0)
        return;
    QTextCursor typed = textCursor(); // what was typed or pasted last gives way, not the end of the text
    const int end = std::max(typed.position(), surplus);
    typed.setPosition(end - surplus);
    typed.setPosition(end, QTextCursor::KeepAnchor);
    typed.removeSelectedText();
}

void GrowingTextEdit::resizeEvent(QResizeEvent* event)
{
    QPlainTextEdit::resizeEvent(event);
    tellHeight();
}
