/*
 * Edits the checklist that the draft keeps in its assignment under the key "checklist". Edits go
 * through change, which reads the list, lets a function alter it and writes it back whole;
 * changeItem first looks for the item concerned. Nothing here listens to the card: the owner has
 * to call refresh after construction and whenever the card changes.
 */
#include "installations/card/checklist.h"

#include "installations/card/checklist_item.h"
#include "installations/card/checklist_row.h"
#include "installations/card/installation_card_state.h"
#include "installations/records/technical_assignment.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

Checklist::Checklist(InstallationCardState& card)
    : card_(card), add_(new IconButton({.icon = u"add"_s, .hint = u"Добавить пункт"_s})),
      nothing_(new ElidedLabel(u"Пункты не добавлены"_s, {.color = &UiColors::secondaryText})), rows_(new KeyedRows)
{
    QVBoxLayout* column = columnIn(this, 8);
    QHBoxLayout* head = addRow(column, 8);
    head->addWidget(new ElidedLabel(u"Контрольный список"_s, {.weight = Weight::bold}));
    head->addWidget(add_);
    head->addStretch(1);
    column->addWidget(nothing_);
    column->addWidget(rows_);
    connect(add_, &IconButton::clicked, this, &Checklist::addChecklistItem);
}

void Checklist::refresh()
{
    const QList<QJsonObject> items = checklistOf(card_.draft().assignment);
    const bool isLocked = card_.isCardLocked();
    add_->setEnabled(!isLocked);
    nothing_->setVisible(items.isEmpty());
    rows_->setVisible(!items.isEmpty());
    // The id identifies a row, so an item with a new text or tick keeps its key.
    const auto keyOf = [](const QJsonObject& item) { return textOf(item, u"id"); };
    const auto make = [this](const QJsonObject&) {
        auto* row = new ChecklistRow;
        // The slots ask the row for its item when the signal comes, and don't capture the one it
        // was made for, because refresh may have given the row newer data since.
        connect(row, &ChecklistRow::ticked, this, [=, this](bool isDone) { toggleChecklistItem(row->item(), isDone); });
        connect(row, &ChecklistRow::editWanted, this, [=, this] { editChecklistItem(row->item()); });
        connect(row, &ChecklistRow::removeWanted, this, [=, this] { deleteChecklistItem(row->item()); });
        return row;
    };
    rows_->show(rowsOf(
        items, keyOf, make, [isLocked](ChecklistRow* row, const QJsonObject& item) { row->refresh(item, isLocked); }));
}

void Checklist::change(const std::function<void(QList<QJsonObject>& items)>& edit)
{
    card_.change([&](InstallationDraft& draft) {
        // A separate list: what the function does to it reaches the draft through the insert
        // below.
        QList<QJsonObject> items = checklistOf(draft.assignment);
        edit(items);
        draft.assignment.insert("checklist"_L1, listToJson(items));
    });
}

// The function is called just when the item is found, so the callers can use the place as an index
// without a test of their own.
void Checklist::changeItem(
    const QJsonObject& item, const std::function<void(QList<QJsonObject>& items, qsizetype place)>& edit)
{
    change([&](QList<QJsonObject>& items) {
        if (const qsizetype place = placeOf(item, items); place >= 0)
            edit(items, place);
    });
}

Task<> Checklist::addChecklistItem()
{
    // A new item starts from an empty object, and an empty answer adds nothing.
    if (const auto item = co_await showChecklistItemDialog(*this, {}))
        change([&](QList<QJsonObject>& items) { items.append(item->onto({})); });
}

// The item comes by value, since it is needed after the dialog, when the row may show another or
// be gone.
Task<> Checklist::editChecklistItem(QJsonObject item)
{
    // The typed values are laid onto the item as the draft has it now, not onto the copy with
    // which the dialog was opened.
    if (const auto typed = co_await showChecklistItemDialog(*this, item))
        changeItem(item, [&](QList<QJsonObject>& items, qsizetype place) { items[place] = typed->onto(items[place]); });
}

void Checklist::toggleChecklistItem(const QJsonObject& item, bool isDone)
{
    // Replaces this one key and leaves the rest of the item as it is.
    changeItem(item, [=](QList<QJsonObject>& items, qsizetype place) { items[place].insert("is_done"_L1, isDone); });
}

void Checklist::deleteChecklistItem(const QJsonObject& item)
{
    changeItem(item, [](QList<QJsonObject>& items, qsizetype place) { items.removeAt(place); });
}
