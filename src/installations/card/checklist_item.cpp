#include "installations/card/checklist_item.h"

#include "core/json.h"
#include "core/merged_changes.h"
#include "core/text.h"
#include "ui/controls/check_row.h"
#include "ui/controls/switch_row.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/fields/text_field.h"

#include <QBoxLayout>

#include <chrono>

using namespace Qt::StringLiterals;

ChecklistItem ChecklistItem::of(const QJsonObject& item)
{
    return {.label = textOf(item, u"label"),
        .isRequired = boolOf(item, u"required", true),
        .isDone = isTrue(item, u"is_done")};
}

static QJsonObject fieldsOf(const ChecklistItem& item)
{
    return {{u"label"_s, item.label}, {u"required"_s, item.isRequired}, {u"is_done"_s, item.isDone}};
}

QJsonObject ChecklistItem::onto(const QJsonObject& item) const
{
    if (!item.isEmpty())
        return withChanges(item, fieldsOf(of(item)), fieldsOf(*this));
    using namespace std::chrono;
    const auto now = duration_cast<microseconds>(system_clock::now().time_since_epoch()).count();
    QJsonObject added = fieldsOf(*this);
    added.insert("id"_L1, u"item_"_s + QString::number(now));
    return added;
}

Task<std::optional<ChecklistItem>> showChecklistItemDialog(QWidget& opener, QJsonObject item)
{
    const ChecklistItem shown = ChecklistItem::of(item);
    auto* dialog = new DialogOf<ChecklistItem>({.title = item.isEmpty() ? u"Добавить пункт"_s : u"Изменить пункт"_s});
    constexpr int mostLetters = 500;
    auto* label = new TextField({.label = u"Пункт проверки"_s, .limit = mostLetters, .leastLines = 2, .mostLines = 3});
    auto* isRequired = new SwitchRow({.text = u"Обязательный пункт"_s});
    auto* isDone = new CheckRow({.text = u"Выполнено"_s});
    for (QWidget* part : std::initializer_list<QWidget*>{label, isRequired, isDone})
        dialog->body()->addWidget(part);
    label->setText(shown.label);
    isRequired->setChecked(shown.isRequired);
    isDone->setChecked(shown.isDone);
    dialog->addCancelButton();
    Button* save = dialog->addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    QObject::connect(save, &Button::clicked, dialog, [=] {
        const QString text = label->text().trimmed();
        if (!showProblems({{label, text.isEmpty() ? u"Укажите пункт проверки"_s : QString()}}))
            dialog->closeWith({text, isRequired->isChecked(), isDone->isChecked()});
    });
    label->editor()->setFocus();
    co_return co_await openDialog(opener, dialog);
}
