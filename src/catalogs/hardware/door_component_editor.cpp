#include "catalogs/hardware/door_component_editor.h"

#include "catalog_data/door_components.h"
#include "construction/hardware/door_component_kinds.h"
#include "core/json.h"
#include "ui/controls/switch_row.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static NumberField* doorNumberField(const QString& label)
{
    return new NumberField(Digits::withSignAndDecimals, {.label = label});
}

DoorComponentEditor::DoorComponentEditor(const QList<QJsonObject>& systems, const QJsonObject& component, Send send)
    : RecordDialog({.title = component.isEmpty() ? u"Новая дверная комплектующая"_s : u"Редактировать комплектующую"_s,
                       .width = 560,
                       .closesOutside = false},
        std::move(send), u"Не удалось сохранить дверную фурнитуру"_s),
      component_(component), opened_(initDoorComponentEditor(component, systems)),
      group_(new DropdownField({.label = u"Группа"_s})), kind_(new DropdownField({.label = u"Тип"_s})),
      name_(new TextField({.label = u"Название"_s})), article_(new TextField({.label = u"Артикул"_s})),
      manufacturer_(new TextField({.label = u"Производитель"_s})), supplier_(new TextField({.label = u"Поставщик"_s})),
      quantity_(doorNumberField(u"Кол-во на дверь"_s)), unit_(new TextField({.label = u"Ед."_s})),
      backset_(doorNumberField(u"Дорн, мм"_s)),
      sortOrder_(new NumberField(Digits::withSign, {.label = u"Сортировка"_s})),
      notes_(new TextField({.label = u"Примечание"_s, .leastLines = 2, .mostLines = 4})),
      isActive_(new SwitchRow({.text = u"Активна"_s}))
{
    build(systems);
    fill();
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &DoorComponentEditor::saveTyped);
    connect(
        group_, &DropdownField::chosen, this, [this](const QString& group) { chooseKind(doorKindsOf(group).first()); });
    name_->editor()->setFocus();
}

void DoorComponentEditor::build(const QList<QJsonObject>& systems)
{
    if (systems.size() > 1)
        addSystemChoice(systems);
    const auto addSideBySide = [this](std::initializer_list<QWidget*> fields) {
        QHBoxLayout* row = addRow(body(), 12);
        for (QWidget* field : fields)
            row->addWidget(field, field == unit_ ? 0 : 1);
    };
    for (QWidget* field : std::initializer_list<QWidget*>{group_, kind_, name_, article_})
        body()->addWidget(field);
    addSideBySide({manufacturer_, supplier_});
    unit_->setFixedWidth(116);
    addSideBySide({quantity_, unit_, backset_});
    for (QWidget* field : std::initializer_list<QWidget*>{sortOrder_, notes_, isActive_})
        body()->addWidget(field);
    QList<Choice> groups;
    for (const DoorComponentGroup& group : doorComponentGroups())
        groups.append({.key = group.code, .text = group.catalogLabel});
    group_->setChoices(groups);
}

void DoorComponentEditor::addSystemChoice(const QList<QJsonObject>& systems)
{
    QList<Choice> choices;
    for (const QJsonObject& system : systems)
        choices.append({.key = textOf(system, u"id"), .text = doorSystemLabel(system)});
    if (std::ranges::find(choices, opened_.systemId, &Choice::key) == choices.end())
        choices.append({.key = opened_.systemId, .text = u"Система не найдена"_s}); // the part stays in it
    system_ = new DropdownField({.label = u"Система"_s});
    system_->setChoices(choices);
    body()->addWidget(system_);
}

void DoorComponentEditor::fill()
{
    if (system_)
        system_->setCurrent(opened_.systemId);
    group_->setCurrent(opened_.group);
    chooseKind(opened_.kind);
    name_->setText(opened_.name);
    article_->setText(opened_.article);
    manufacturer_->setText(opened_.manufacturer);
    supplier_->setText(opened_.supplier);
    quantity_->setText(opened_.quantity);
    unit_->setText(opened_.unit);
    backset_->setText(opened_.backset);
    sortOrder_->setText(opened_.sortOrder);
    notes_->setText(opened_.notes);
    isActive_->setChecked(opened_.isActive);
}

void DoorComponentEditor::chooseKind(const QString& kind)
{
    QList<Choice> choices;
    for (const QString& code : doorKindsOf(group_->current()))
        choices.append({.key = code, .text = doorComponentKindLabel(code)});
    kind_->setChoices(choices);
    kind_->setCurrent(kind);
}

DoorComponentForm DoorComponentEditor::typed() const
{
    return {.systemId = system_ ? system_->current() : opened_.systemId,
        .group = group_->current(),
        .kind = kind_->current(),
        .name = name_->text(),
        .article = article_->text(),
        .manufacturer = manufacturer_->text(),
        .supplier = supplier_->text(),
        .quantity = quantity_->text(),
        .unit = unit_->text(),
        .backset = backset_->text(),
        .sortOrder = sortOrder_->text(),
        .notes = notes_->text(),
        .isActive = isActive_->isChecked()};
}

// A stored 0 stays until somebody types another quantity.
QString DoorComponentEditor::quantityProblem() const
{
    const QString typed = quantity_->text();
    const bool isNone = parseNumericText(QStringView(typed)).value_or(1) <= 0;
    return isNone && typed != opened_.quantity ? u"Укажите число больше 0"_s : quantity_->problem();
}

void DoorComponentEditor::saveTyped()
{
    const auto missing = [](const TextField* field) {
        return field->text().trimmed().isEmpty() ? u"Заполните поле"_s : QString();
    };
    if (!showProblems({{name_, missing(name_)}, {article_, missing(article_)}, {quantity_, quantityProblem()},
            {backset_, backset_->problem()}, {sortOrder_, sortOrder_->problem()}}))
        submitRecord(doorComponentFormToJson(typed(), component_));
}
