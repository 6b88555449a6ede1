#include "ui/fields/text_menu.h"

#include "ui/controls/menu.h"
#include "ui/overlays/overlay_host.h"

#include <QClipboard>
#include <QContextMenuEvent>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPlainTextEdit>

using namespace Qt::StringLiterals;

// Of a label that can be selected: Qt builds such a menu, too, but keeps it to itself.
static QMenu* labelActions(QLabel* label)
{
    auto* menu = new QMenu(label);
    QAction* copy = menu->addAction(
        u"Копировать"_s, label, [label] { QGuiApplication::clipboard()->setText(label->selectedText()); });
    copy->setEnabled(label->hasSelectedText());
    menu->addSeparator();
    menu->addAction(u"Выделить всё"_s, label, [label] { label->setSelection(0, int(label->text().size())); });
    return menu;
}

static QMenu* textActions(QWidget* text)
{
    if (auto* line = qobject_cast<QLineEdit*>(text))
        return line->createStandardContextMenu();
    if (auto* lines = qobject_cast<QPlainTextEdit*>(text))
        return lines->createStandardContextMenu();
    auto* label = qobject_cast<QLabel*>(text);
    return label && label->textInteractionFlags() & Qt::TextSelectableByMouse ? labelActions(label) : nullptr;
}

static QList<MenuEntry<QAction*>> entriesOf(const QMenu& menu)
{
    QList<MenuEntry<QAction*>> entries;
    for (QAction* action : menu.actions())
        if (action->isSeparator())
            entries.append({{}, PopupRow::divider()});
        else if (action->isVisible() && !action->menu())
            entries.append({action,
                {.text = action->text().section(u'\t', 0, 0).remove(u'&'), // without its shortcut
                    .isEnabled = action->isEnabled()}});
    return entries;
}

static Task<> offerActions(QWidget* text, QPoint at, QPointer<QMenu> menu)
{
    const std::optional<QAction*> action = co_await showMenuAt<QAction*>(*text, at, entriesOf(*menu), 36);
    if (!menu) // it went with its text
        co_return;
    menu->deleteLater();
    if (action)
        (*action)->trigger();
}

bool openTextMenu(QObject* receiver, const QContextMenuEvent& event)
{
    auto* text = qobject_cast<QWidget*>(receiver);
    if (!text || !OverlayHost::of(text))
        return false;
    QPoint at = event.pos();
    if (auto* lines = qobject_cast<QPlainTextEdit*>(text->parentWidget()); lines && lines->viewport() == text) {
        at = text->mapToParent(at);
        text = lines;
    }
    QMenu* menu = text->contextMenuPolicy() == Qt::DefaultContextMenu ? textActions(text) : nullptr;
    if (menu)
        offerActions(text, at, menu);
    return menu;
}
