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
    struct Entry {
        int index;
        QJsonObject item;
    };
    QList<Entry> entries;
    for (const QJsonObject& item : checklistOf(card_.draft().assignment))
        entries.append({int(entries.size()), item});
    const bool isLocked = card_.isCardLocked();
    add_->setEnabled(!isLocked);
    nothing_->setVisible(entries.isEmpty());
    rows_->setVisible(!entries.isEmpty());
    const auto keyOf = [](const Entry& entry) { return textOf(entry.item, u"id"); };
    const auto make = [this](const Entry&) {
        auto* row = new ChecklistRow;
        connect(
            row, &ChecklistRow::ticked, this, [=, this](bool isDone) { toggleChecklistItem(row->index(), isDone); });
        connect(row, &ChecklistRow::editWanted, this, [=, this] { editChecklistItem(row->index()); });
        connect(row, &ChecklistRow::removeWanted, this, [=, this] { deleteChecklistItem(row->index()); });
        return row;
    };
    rows_->show(rowsOf(entries, keyOf, make,
        [isLocked](ChecklistRow* row, const Entry& entry) { row->refresh(entry.index, entry.item, isLocked); }));
}

void Checklist::change(const std::function<void(QList<QJsonObject>& items)>& edit)
{
    card_.change([&](InstallationDraft& draft) {
        QList<QJsonObject> items = checklistOf(draft.assignment);
        edit(items);
        draft.assignment.insert("checklist"_L1, listToJson(items));
    });
}

Task<> Checklist::addChecklistItem()
{
    if (const auto item = co_await showChecklistItemDialog(*this, {}))
        change([&](QList<QJsonObject>& items) { items.append(item->onto({})); });
}

Task<> Checklist::editChecklistItem(int index)
{
    const QJsonObject before = checklistOf(card_.draft().assignment).value(index);
    if (const auto item = co_await showChecklistItemDialog(*this, before))
        change([&](QList<QJsonObject>& items) { items[index] = item->onto(before); });
}

void Checklist::toggleChecklistItem(int index, bool isDone)
{
    change([=](QList<QJsonObject>& items) { items[index].insert("is_done"_L1, isDone); });
}

void Checklist::deleteChecklistItem(int index)
{
    change([=](QList<QJsonObject>& items) { items.removeAt(index); });
}
