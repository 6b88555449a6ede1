#include "catalogs/profiles/profile_system_form.h"

#include "api/api_reply.h"
#include "core/busy.h"
#include "ui/controls/segmented_choice.h"
#include "ui/controls/switch_row.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static DialogOptions formLook(bool isNew)
{
    return {.title = isNew ? u"Новая профильная система"_s : u"Редактировать систему"_s,
        .subtitle = isNew ? u"Сначала создайте систему, затем сразу перейдите к добавлению рам, створок и импостов."_s
                          : u"Измените основные свойства мастер-системы."_s,
        .width = 520,
        .closesOutside = false};
}

static void addLabeledChoice(QVBoxLayout* column, const QString& label, SegmentedChoice* choice)
{
    choice->setAccessibleName(label);
    QVBoxLayout* part = addColumn(column, 4);
    part->addWidget(new ElidedLabel(label, {.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText}));
    part->addWidget(choice);
}

ProfileSystemForm::ProfileSystemForm(const QJsonObject& system, SaveRecord save)
    : DialogOf(formLook(system.isEmpty())), system_(system), save_(std::move(save)),
      brand_(new TextField({.label = u"Бренд"_s, .hint = u"VEKA, KBE, Rehau"_s})),
      series_(new TextField({.label = u"Серия"_s, .hint = u"Softline 70, Expert 70"_s})),
      type_(new SegmentedChoice({{u"window"_s, u"Окно"_s}, {u"door"_s, u"Дверь"_s}})),
      grooveAxis_(new SegmentedChoice({{QString(), u"Не задана"_s}, {u"9"_s, u"9 мм"_s}, {u"13"_s, u"13 мм"_s}})),
      sealThickness_(new NumberField(
          Digits::withSignAndDecimals, {.label = u"Толщина уплотнения для ответок, мм"_s, .hint = u"Например 4.5"_s})),
      isActive_(new SwitchRow({.text = u"Система активна"_s,
          .hint = u"Неактивные системы остаются в каталоге, но считаются выключенными."_s})),
      notes_(new TextField({.label = u"Примечание"_s, .hint = u"Необязательно"_s, .leastLines = 2, .mostLines = 4}))
{
    build();
    fill(ProfileSystemFields::of(system));
    buildButtons();
    if (system.isEmpty())
        brand_->editor()->setFocus();
}

void ProfileSystemForm::build()
{
    QHBoxLayout* names = addRow(body(), 12);
    names->addWidget(brand_, 1);
    names->addWidget(series_, 1);
    addLabeledChoice(body(), u"Тип системы"_s, type_);
    addLabeledChoice(body(), u"Ось фурнитурного паза"_s, grooveAxis_);
    body()->addWidget(sealThickness_);
    body()->addWidget(isActive_);
    body()->addWidget(notes_);
    isActive_->setVisible(!system_.isEmpty());
    for (TextField* field : {brand_, series_, static_cast<TextField*>(sealThickness_)})
        connect(field, &TextField::edited, field, [field] { field->setError({}); });
}

void ProfileSystemForm::fill(const ProfileSystemFields& fields)
{
    brand_->setText(fields.brand);
    series_->setText(fields.series);
    type_->setCurrent(fields.type);
    grooveAxis_->setCurrent(fields.grooveAxis);
    sealThickness_->setText(fields.sealThickness);
    isActive_->setChecked(fields.isActive);
    notes_->setText(fields.notes);
}

void ProfileSystemForm::buildButtons()
{
    addCancelButton();
    const bool isNew = system_.isEmpty();
    Button* save = addButton({.text = isNew ? u"Создать"_s : u"Сохранить"_s});
    Button* saveAndOpen =
        addButton({.text = isNew ? u"Создать и открыть"_s : u"Сохранить и открыть"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, [this] { saveMasterProfileSystem(false); });
    connect(saveAndOpen, &Button::clicked, this, [this] { saveMasterProfileSystem(true); });
}

ProfileSystemFields ProfileSystemForm::typed() const
{
    return {.brand = brand_->text(),
        .series = series_->text(),
        .notes = notes_->text(),
        .type = type_->current(),
        .grooveAxis = grooveAxis_->current(),
        .sealThickness = sealThickness_->text(),
        .isActive = isActive_->isChecked()};
}

bool ProfileSystemForm::hasUnsavedWork() const
{
    return typed() != ProfileSystemFields::of(system_);
}

bool ProfileSystemForm::validate()
{
    TextField* firstWrong = nullptr;
    const std::initializer_list<std::pair<TextField*, QString>> problems{{brand_, missingTextProblem(brand_->text())},
        {series_, missingTextProblem(series_->text())}, {sealThickness_, sealThicknessProblem(sealThickness_->text())}};
    for (const auto& [field, problem] : problems) {
        field->setError(problem);
        if (!firstWrong && !problem.isEmpty())
            firstWrong = field;
    }
    if (firstWrong)
        firstWrong->editor()->setFocus();
    return !firstWrong;
}

Task<> ProfileSystemForm::saveMasterProfileSystem(bool opensElements)
{
    if (isBusy() || !validate())
        co_return;
    if (const std::optional<QJsonObject> saved = co_await send(typed().record(system_)))
        closeWith({.system = *saved, .opensElements = opensElements});
}

Task<std::optional<QJsonObject>> ProfileSystemForm::send(QJsonObject record)
{
    setBusy(true);
    const BusyGuard busy(this, [this] { setBusy(false); });
    try {
        co_return co_await save_(record);
    } catch (const std::exception& failure) {
        showTopToast(*this, wordsOfFailure(failure, u"Не удалось сохранить профильную систему"_s),
            {.type = TopToastType::error});
    }
    co_return std::nullopt;
}
