#pragma once

#include "core/task.h"
#include "ui/controls/icon_button.h"
#include "ui/overlays/popup_list.h"

// One entry of a menu, with the value that choosing it answers.
template <typename Value> struct MenuEntry {
    Value value = {};
    PopupRow row = {};
};

constexpr int denseMenuRow = 28; // for the tools of the constructor

PopupListLook menuLook(const QRect& at, int rowHeight);

// A menu at a point or under a button, given in the coordinates of the opener. Answers the chosen value, or nothing.
//
//     const auto action = co_await showMenuAt<Action>(*this, event->pos(), {
//         {Action::open, {.text = u"Открыть"_s, .icon = u"open_in_new"_s}},
//         {{}, PopupRow::divider()},
//         {Action::remove, {.text = u"Удалить"_s, .icon = u"delete"_s, .isDestructive = true}},
//     });
template <typename Value>
Task<std::optional<Value>> showMenuAt(QWidget& opener, QRect at, QList<MenuEntry<Value>> entries, int rowHeight = 48)
{
    QList<PopupRow> rows;
    for (const MenuEntry<Value>& entry : entries)
        rows << entry.row;
    const std::optional<int> index = co_await chooseFromList(opener, rows, menuLook(at, rowHeight));
    if (!index)
        co_return std::nullopt;
    co_return entries[*index].value;
}

template <typename Value>
Task<std::optional<Value>> showMenuAt(QWidget& opener, QPoint at, QList<MenuEntry<Value>> entries, int rowHeight = 48)
{
    return showMenuAt(opener, QRect(at, QSize(1, 1)), std::move(entries), rowHeight);
}

// The button stands somewhere inside the opener.
template <typename Value>
Task<std::optional<Value>> showMenuUnder(
    QWidget& opener, const QWidget& button, QList<MenuEntry<Value>> entries, int rowHeight = 48)
{
    const QRect place(button.mapTo(&opener, QPoint()), button.size());
    return showMenuAt(opener, place.adjusted(0, 0, 0, 4), std::move(entries), rowHeight);
}

// The "⋮" at the end of a row.
class MenuButton : public IconButton {
    Q_OBJECT

public:
    explicit MenuButton(const QString& hint = QStringLiteral("Действия"), int size = 36);
};

// Gives a row the same menu twice: under its button and, on a right click, at the pointer. Both stand inside the
// screen; `entries` is asked each time, and `chosen` does not run when the screen has gone meanwhile. Without entries
// nothing opens.
//
//     offerMenu<Action>(*this, row, row->menuButton, [=, this] { return actionsOf(id); },
//         [=, this](Action action) { run(action, id); });
template <typename Value>
void offerMenu(QWidget& screen, QWidget* row, QAbstractButton* button, std::function<QList<MenuEntry<Value>>()> entries,
    std::function<void(Value)> chosen)
{
    const auto ask = [](QWidget& screen, QRect at, QList<MenuEntry<Value>> entries, auto chosen) -> Task<> {
        if (entries.isEmpty())
            co_return;
        if (const std::optional<Value> value = co_await showMenuAt<Value>(screen, at, std::move(entries)))
            chosen(*value);
    };
    const auto open = [=, &screen](const QWidget* from, const QRect& at) {
        ask(screen, QRect(from->mapTo(&screen, at.topLeft()), at.size()), entries(), chosen);
    };
    if (button)
        QObject::connect(button, &QAbstractButton::clicked, &screen, [=] { open(button, button->rect()); });
    if (row) {
        row->setContextMenuPolicy(Qt::CustomContextMenu);
        QObject::connect(
            row, &QWidget::customContextMenuRequested, &screen, [=](QPoint at) { open(row, QRect(at, QSize(1, 1))); });
    }
}
