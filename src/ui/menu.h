#pragma once

#include "core/task.h"
#include "ui/popup_list.h"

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
