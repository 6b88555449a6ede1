/*
 * Adds to QAbstractButton what pressed controls share: hover and press tints, keyboard handling
 * and a spoken hint at the row around them. Mouse, keys and tint all ask takesPresses(), so a
 * control that refuses presses for a while also looks at rest, yet can keep the focus.
 */
#include "ui/pressable.h"

#include "ui/focus/tab_order.h"
#include "ui/lists/row_list.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>

Pressable::Pressable(QWidget* parent) : QAbstractButton(parent)
{
    // Brings a repaint when the mouse enters or leaves, without which the hover tint would come
    // and go late.
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::StrongFocus);
    setCursor(Qt::PointingHandCursor);
}

void Pressable::setText(const QString& text)
{
    if (text == this->text())
        return;
    QAbstractButton::setText(text);
    // Has to follow the base call, which sets the shortcut anew from each text.
    setShortcut({}); // made from the letter after an "&"
    updateGeometry();
}

bool Pressable::showsFocus() const
{
    return showsFocusRing(*this);
}

QColor Pressable::stateLayer(const QColor& over, qreal strength) const
{
    if (!isEnabled() || !takesPresses())
        return Qt::transparent;
    // A pressed control is mostly hovered, too, so the press is asked for first.
    if (isDown())
        return faded(over, pressShare * strength);
    return faded(over, underMouse() ? hoverShare * strength : 0);
}

bool Pressable::event(QEvent* event)
{
    if (event->type() == QEvent::ContextMenu) // a disabled button would keep it from the row's own menu
        return QWidget::event(event); // NOLINT(bugprone-parent-virtual-call)
    if (event->type() == QEvent::EnabledChange)
        setCursor(isEnabled() ? Qt::PointingHandCursor : Qt::ArrowCursor);
    return QAbstractButton::event(event);
}

static QString nameOfRowAround(const QWidget& control)
{
    for (const QWidget* outer = control.parentWidget(); outer; outer = outer->parentWidget())
        if (const auto* row = qobject_cast<const Pressable*>(outer))
            return row->accessibleName().isEmpty() ? row->text() : row->accessibleName();
    return {};
}

// "Действия" or "Используется" stands in every row of a list, so who only hears it is told whose it is.
void Pressable::focusInEvent(QFocusEvent* event)
{
    const QString said = accessibleDescription(), row = nameOfRowAround(*this);
    // A description of the control's own is left alone. One that is empty, repeats the name or was
    // put here earlier is replaced, so a renamed row is read correctly at the next focus.
    if (!row.isEmpty() && (said.isEmpty() || said == accessibleName() || said == whose_))
        setAccessibleDescription(whose_ = row);
    QAbstractButton::focusInEvent(event);
}

void Pressable::mousePressEvent(QMouseEvent* event)
{
    // A refused press is not ignored either: the event stays accepted and does not travel on to
    // the parent.
    if (takesPresses())
        QAbstractButton::mousePressEvent(event);
}

void Pressable::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // Only the pressing keys are swallowed; Tab and the arrows still work meanwhile.
    if (!takesPresses() && (isEnter || event->key() == Qt::Key_Space))
        return;
    // Holding Enter clicks once, as its repeats end up in the last branch.
    if (isEnter && !event->isAutoRepeat())
        click();
    else if ((event->key() == Qt::Key_Up || event->key() == Qt::Key_Down) && RowList::around(*this))
        event->ignore(); // the list goes to the next row
    else
        QAbstractButton::keyPressEvent(event);
}
