#include "ui/controls/copyable_label.h"

#include "ui/controls/menu.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

CopyableLabel::CopyableLabel(const TextLook& look, QWidget* parent) : ElidedLabel({}, look, parent)
{
    setFocusPolicy(Qt::ClickFocus); // for Ctrl+C; Tab goes by
    setCursor(Qt::IBeamCursor);
}

bool CopyableLabel::event(QEvent* event)
{
    const bool isKey = event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress;
    if (isKey && static_cast<QKeyEvent*>(event)->matches(QKeySequence::Copy)) {
        if (event->type() == QEvent::KeyPress && chosen().length)
            QGuiApplication::clipboard()->setText(chosenText());
        event->accept();
        return true;
    }
    return ElidedLabel::event(event);
}

void CopyableLabel::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    firstLetter_ = letterAt(event->position());
    choose({});
}

void CopyableLabel::mouseMoveEvent(QMouseEvent* event)
{
    if (firstLetter_ && event->buttons() & Qt::LeftButton)
        markTo(event->position());
}

void CopyableLabel::mouseDoubleClickEvent(QMouseEvent* /*event*/)
{
    firstLetter_.reset(); // the hand may tremble
    markAll();
}

void CopyableLabel::markTo(const QPointF& point)
{
    const qsizetype letter = letterAt(point);
    if (isCut() && letter != *firstLetter_)
        return markAll(); // part of it is out of sight
    choose({std::min(letter, *firstLetter_), std::abs(letter - *firstLetter_)});
}

void CopyableLabel::markAll()
{
    choose({0, text().size()});
}

QString CopyableLabel::chosenText() const
{
    return text().mid(chosen().start, chosen().length);
}

void CopyableLabel::contextMenuEvent(QContextMenuEvent* event)
{
    if (!chosen().length)
        markAll();
    offerCopy(event->pos(), chosenText());
}

Task<> CopyableLabel::offerCopy(QPoint at, QString text)
{
    if (co_await showMenuAt<bool>(*this, at, {{true, {.text = u"Копировать"_s, .icon = u"content_copy"_s}}}))
        QGuiApplication::clipboard()->setText(text);
}

void CopyableLabel::focusOutEvent(QFocusEvent* event)
{
    choose({});
    ElidedLabel::focusOutEvent(event);
}
