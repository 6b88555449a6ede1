#include "installations/card/checklist_row.h"

#include "installations/card/checklist_item.h"
#include "ui/controls/check_row.h"
#include "ui/controls/icon_button.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ChecklistRow::ChecklistRow()
    : Card({.padding = 0}), check_(new CheckRow({.text = {}})),
      edit_(new IconButton({.icon = u"edit"_s, .hint = u"Изменить пункт"_s, .size = 32, .iconSize = 18})),
      remove_(new IconButton({.icon = u"delete"_s, .hint = u"Удалить пункт"_s, .size = 32, .iconSize = 18}))
{
    QHBoxLayout* row = rowIn(this, 4, {12, 4, 8, 4});
    row->addWidget(check_, 1);
    row->addWidget(edit_);
    row->addWidget(remove_);
    connect(check_, &CheckRow::clicked, this, &ChecklistRow::ticked);
    connect(edit_, &IconButton::clicked, this, &ChecklistRow::editWanted);
    connect(remove_, &IconButton::clicked, this, &ChecklistRow::removeWanted);
}

void ChecklistRow::refresh(const QJsonObject& item, bool isLocked)
{
    item_ = item;
    const ChecklistItem shown = ChecklistItem::of(item);
    const bool hasLabel = !item.value("label"_L1).isUndefined() && !item.value("label"_L1).isNull();
    check_->setText(hasLabel ? shown.label : u"Без названия"_s);
    check_->setHint(shown.isRequired ? u"Обязательный"_s : u"Дополнительный"_s);
    check_->setChecked(shown.isDone);
    check_->setReadOnly(isLocked);
    edit_->setEnabled(!isLocked);
    remove_->setEnabled(!isLocked);
}
