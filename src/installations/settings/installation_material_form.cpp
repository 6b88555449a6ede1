#include "installations/settings/installation_material_form.h"

#include "ui/controls/switch_row.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"

using namespace Qt::StringLiterals;

// With a sign and a point: a field that swallows them would make 25 of "2.5".
static NumberField* materialNumberField(const QString& label, const QString& suffix = {})
{
    return new NumberField(Digits::withSignAndDecimals, {.label = label, .suffix = suffix});
}

static QWidget* sideBySide(int leastWidth, std::initializer_list<QWidget*> fields)
{
    auto* group = new QWidget;
    auto* columns = new EvenColumns(
        group, {.columns = [=, count = int(fields.size())](int width) { return width < leastWidth ? 1 : count; }});
    for (QWidget* field : fields)
        columns->addWidget(field);
    return group;
}

InstallationMaterialForm::InstallationMaterialForm(const QJsonObject& material, Send send)
    : RecordDialog({.title = material.isEmpty() ? u"Новый материал"_s : u"Монтажный материал"_s,
                       .width = 688,
                       .closesOutside = false},
        std::move(send), u"Не удалось сохранить монтажный материал"_s),
      opened_(MaterialFields::of(material)), name_(new TextField({.label = u"Наименование *"_s, .limit = 255})),
      description_(new TextField({.label = u"Описание"_s, .leastLines = 2, .mostLines = 4})),
      unit_(new TextField({.label = u"Единица измерения *"_s, .hint = u"шт., м, м², баллон"_s, .limit = 32})),
      rule_(new DropdownField({.label = u"Правило расчёта"_s})), coefficient_(materialNumberField(u"Коэффициент"_s)),
      wastePercent_(materialNumberField(u"Запас"_s, u"%"_s)), roundingStep_(materialNumberField(u"Шаг округления"_s)),
      sortOrder_(materialNumberField(u"Порядок сортировки"_s)), isActive_(new SwitchRow({.text = u"Активен"_s}))
{
    build();
    fill();
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &InstallationMaterialForm::submitTyped);
    name_->editor()->setFocus();
}

void InstallationMaterialForm::build()
{
    rule_->setChoices(suggestionRules(opened_.rule));
    for (QWidget* row : std::initializer_list<QWidget*>{name_, description_, sideBySide(520, {unit_, rule_}),
             sideBySide(420, {coefficient_, wastePercent_, roundingStep_}), sortOrder_, isActive_})
        body()->addWidget(row);
}

void InstallationMaterialForm::fill()
{
    name_->setText(opened_.name);
    description_->setText(opened_.description);
    unit_->setText(opened_.unit);
    rule_->setCurrent(opened_.rule);
    coefficient_->setText(opened_.coefficient);
    wastePercent_->setText(opened_.wastePercent);
    roundingStep_->setText(opened_.roundingStep);
    sortOrder_->setText(opened_.sortOrder);
    isActive_->setChecked(opened_.isActive);
}

MaterialFields InstallationMaterialForm::typed() const
{
    return {.name = name_->text(),
        .description = description_->text(),
        .unit = unit_->text(),
        .rule = rule_->current(),
        .coefficient = coefficient_->text(),
        .wastePercent = wastePercent_->text(),
        .roundingStep = roundingStep_->text(),
        .sortOrder = sortOrder_->text(),
        .isActive = isActive_->isChecked()};
}

void InstallationMaterialForm::submitTyped()
{
    const MaterialFields fields = typed();
    const bool isWrong = showProblems({{name_, validateFieldFilled(fields.name)},
        {unit_, validateFieldFilled(fields.unit)}, {coefficient_, validateMaterialNumber(fields.coefficient)},
        {wastePercent_, validateMaterialNumber(fields.wastePercent)},
        {roundingStep_, validateMaterialNumber(fields.roundingStep, {.mayBeEmpty = true, .mayBeZero = false})},
        {sortOrder_, validateSortOrder(fields.sortOrder)}});
    if (!isWrong)
        submitRecord(fields.record());
}
