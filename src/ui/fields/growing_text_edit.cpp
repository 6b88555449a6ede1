#include "ui/fields/growing_text_edit.h"

#include "ui/display/text_lines.h"

#include <QAbstractTextDocumentLayout>
#include <QMimeData>
#include <QScrollBar>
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
    // Qt shows the end of a line that was as wide as the field, just before it breaks it beside the new scroll bar.
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, this, [this] { horizontalScrollBar()->setValue(0); });
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        cutToLimit();
        tellHeight();
    });
}

// At most one more than it may show. Qt breaks a new paragraph into lines when it is painted, and knows the old number
// until then; asking for its place breaks it at once.
int GrowingTextEdit::typedLines() const
{
    int lines = 0;
    for (QTextBlock block = document()->firstBlock(); block.isValid() && lines <= mostLines_; block = block.next()) {
        document()->documentLayout()->blockBoundingRect(block);
        lines += block.lineCount();
    }
    return lines;
}

int GrowingTextEdit::wantedHeight() const
{
    const int lines = std::max(typedLines(), hintLines()); // also below a short text: the field keeps its height
    const QTextBlock first = document()->firstBlock();
    const qreal line = document()->documentLayout()->blockBoundingRect(first).height() / std::max(1, first.lineCount());
    return int(std::ceil(std::clamp(lines, leastLines_, mostLines_) * line));
}

int GrowingTextEdit::hintLines() const
{
    TextLines hint;
    hint.layOut(placeholderText(), font(), viewport()->width(), 0);
    return hint.count();
}

void GrowingTextEdit::setHintText(const QString& text)
{
    if (placeholderText() == text)
        return;
    setPlaceholderText(text);
    tellHeight();
}

void GrowingTextEdit::setMostLines(int lines)
{
    if (std::exchange(mostLines_, lines) != lines)
        tellHeight();
}

void GrowingTextEdit::tellHeight()
{
    setVerticalScrollBarPolicy(typedLines() > mostLines_ ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    const int height = wantedHeight(); // not before: the lines are as wide as the scroll bar leaves them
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
    viewport()->resize(viewport()->width(), height()); // Qt leaves it as it was when the field grows meanwhile
}

// Qt looks at the first format without asking whether there is one: an empty clipboard would end the program.
void GrowingTextEdit::insertFromMimeData(const QMimeData* source)
{
    if (source && !source->formats().isEmpty())
        QPlainTextEdit::insertFromMimeData(source);
}
