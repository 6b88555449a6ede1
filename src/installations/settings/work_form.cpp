/*
 * Edits one work of the price list, or a new one that starts from the defaults of WorkFields. fill
 * puts opened_ into the fields and typed reads them back, while opened_ itself stays as the base
 * for telling unsaved work and for judging prices. The save button checks what was typed, marks
 * the problems and submits the record if there are none.
 */
#include "installations/settings/work_form.h"

#include "core/text.h"
#include "ui/controls/switch_row.h"
#include "ui/even_columns.h"
#include "ui/fields/number_field.h"

using namespace Qt::StringLiterals;

static NumberField* workPriceField(const QString& label)
{
    // The sign is let in so that "-5" stays as typed and problemOfPrice can reject it; a field
    // that dropped the sign would make it 5.
    return new NumberField(Digits::withSignAndDecimals, {.label = label, .suffix = u"₽"_s});
}

static QString missingProblem(const QString& typed, const QString& problem)
{
    return isNonBlank(typed) ? QString() : problem;
}

WorkForm::WorkForm(const std::optional<InstallationCatalogItem>& work, Send send)
    : RecordDialog(
        {.title = work ? u"Позиция справочника"_s : u"Новая позиция"_s, .width = 680, .closesOutside = false},
        std::move(send), u"Не удалось сохранить позицию"_s),
      opened_(work ? WorkFields::of(*work) : WorkFields()), name_(new TextField({.label = u"Наименование"_s})),
      description_(new TextField({.label = u"Описание"_s, .leastLines = 2, .mostLines = 4})),
      unit_(new TextField({.label = u"Единица"_s})), salePrice_(workPriceField(u"Цена клиенту"_s)),
      costPrice_(workPriceField(u"Внутренняя стоимость"_s)),
      sortOrder_(new NumberField(Digits::only, {.label = u"Порядок"_s})),
      isActive_(new SwitchRow({.text = u"Активна"_s, .hint = u"Доступна для новых строк монтажа"_s}))
{
    build();
    fill();
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &WorkForm::submitTyped);
    name_->editor()->setFocus();
}

void WorkForm::build()
{
    body()->addWidget(name_);
    body()->addWidget(description_);
    auto* group = new QWidget;
    // One column below a width of 560, two from 560 on.
    auto* columns = new EvenColumns(group, {.columns = [](int width) { return width < 560 ? 1 : 2; }});
    for (TextField* field : std::initializer_list<TextField*>{unit_, salePrice_, costPrice_, sortOrder_})
        columns->addWidget(field);
    body()->addWidget(group);
    body()->addWidget(isActive_);
}

// Has to cover each field that typed reads. One left out would differ from opened_ and make an
// untouched form count as unsaved.
void WorkForm::fill()
{
    name_->setText(opened_.name);
    description_->setText(opened_.description);
    unit_->setText(opened_.unit);
    salePrice_->setText(opened_.salePrice);
    costPrice_->setText(opened_.costPrice);
    sortOrder_->setText(opened_.sortOrder);
    isActive_->setChecked(opened_.isActive);
}

// The texts are returned untrimmed, so even an added space counts as unsaved work, although record
// trims the name.
WorkFields WorkForm::typed() const
{
    return {.name = name_->text(),
        .description = description_->text(),
        .unit = unit_->text(),
        .salePrice = salePrice_->text(),
        .costPrice = costPrice_->text(),
        .sortOrder = sortOrder_->text(),
        .isActive = isActive_->isChecked()};
}

void WorkForm::submitTyped()
{
    const WorkFields fields = typed();
    // All five fields are checked in one go, the right ones with an empty text, so a single press
    // shows every problem. The opened prices go along because an empty price is allowed only where
    // there was none.
    const bool isWrong = showProblems({{name_, missingProblem(fields.name, u"Укажите наименование"_s)},
        {unit_, missingProblem(fields.unit, u"Укажите единицу"_s)},
        {salePrice_, problemOfPrice(fields.salePrice, opened_.salePrice)},
        {costPrice_, problemOfPrice(fields.costPrice, opened_.costPrice)},
        {sortOrder_, problemOfOrder(fields.sortOrder)}});
    if (!isWrong)
        submitRecord(fields.record());
}
