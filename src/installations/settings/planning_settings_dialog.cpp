/*
 * Edits the planning settings on a copy. Each control writes into typed_ and calls refresh, which
 * sets the chips and times, marks what is wrong and enables saving when the whole is valid.
 * opened_ keeps the values that came in, so comparing the two tells whether there is unsaved work.
 * Saving hands all of typed_ as JSON to the function given to the constructor.
 */
#include "installations/settings/planning_settings_dialog.h"

#include "installations/records/days_and_hours.h"
#include "installations/settings/planning_settings_texts.h"
#include "ui/controls/choice_chip.h"
#include "ui/dialogs/time_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/fields/picker_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int leastDuration = 30, leastStep = 5; // minutes

static QString leastMinutesText(int least)
{
    return u"Целое число, не меньше %1"_s.arg(least);
}

PlanningSettingsDialog::PlanningSettingsDialog(const PlanningSettings& settings, Send send)
    : RecordDialog({.title = u"Планирование"_s, .width = 480, .gap = 16, .closesOutside = false}, std::move(send),
        u"Не удалось сохранить настройки планирования"_s),
      typed_(settings), opened_(settings)
{
    buildWorkingDays();
    buildTimes();
    buildNumbers();
    addCancelButton();
    save_ = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save_, &Button::clicked, this, [this] { submitRecord(planningSettingsToJson(typed_)); });
    // Must come last: refresh uses the chips, the fields and save_, which the lines above create.
    refresh();
}

bool PlanningSettingsDialog::hasUnsavedWork() const
{
    return typed_ != opened_ || RecordDialog::hasUnsavedWork();
}

void PlanningSettingsDialog::buildWorkingDays()
{
    auto* column = addColumn(body(), 8);
    column->addWidget(workingDaysLabel());
    auto* chips = new QWidget;
    auto* row = new FlowLayout(chips, {.gap = 6});
    for (int day = 1; day <= 7; ++day) {
        days_ << new ChoiceChip({.text = weekdayName(day)});
        row->addWidget(days_.last());
        // Days count from 1 while days_ counts from 0, so the chip at index 0 toggles day 1;
        // refresh makes the same shift.
        connect(days_.last(), &ChoiceChip::clicked, this, [this, day] { toggleDay(day); });
    }
    column->addWidget(chips);
    dayMissing_ = new ElidedLabel(u"Выберите хотя бы один день"_s, {.size = 12, .color = &UiColors::error});
    column->addWidget(dayMissing_);
}

void PlanningSettingsDialog::buildTimes()
{
    auto* row = addRow(body(), 12);
    // The pointer to a member lets one lambda serve both times; the value itself is read from
    // typed_ when the field is pressed.
    const auto add = [&](const QString& label, QString PlanningSettings::*time) {
        auto* field = new PickerField({.label = label, .icon = u"schedule"_s});
        connect(field, &PickerField::pressed, this, [this, time] { pickPlanningTime(time); });
        row->addWidget(field, 1);
        return field;
    };
    dayStart_ = add(u"Начало дня"_s, &PlanningSettings::dayStart);
    dayEnd_ = add(u"Конец дня"_s, &PlanningSettings::dayEnd);
}

void PlanningSettingsDialog::buildNumbers()
{
    const auto add = [this](const QString& label, int least, int PlanningSettings::*number) {
        // With a point: a field that swallows it would make 305 of "30,5".
        auto* field = new NumberField(Digits::withSignAndDecimals,
            {.label = label, .help = leastMinutesText(least), .suffix = u"мин"_s, .limit = 5});
        // Set before edited is connected, so filling the field cannot reach refresh while save_ is
        // not yet built.
        field->setText(QString::number(typed_.*number));
        connect(field, &TextField::edited, this, [this, field, number] {
            // Text that is no whole number, such as "30,5" or an empty one, becomes 0. That is
            // below both least values, so refresh marks the field and disables saving.
            typed_.*number = field->text().toInt();
            refresh();
        });
        body()->addWidget(field);
        return field;
    };
    duration_ = add(u"Типовая длительность"_s, leastDuration, &PlanningSettings::defaultDurationMinutes);
    step_ = add(u"Шаг времени"_s, leastStep, &PlanningSettings::slotStepMinutes);
}

void PlanningSettingsDialog::toggleDay(int day)
{
    // removeAll returns how many it removed; 0 means the day was not chosen, so it is added.
    if (!typed_.workingDays.removeAll(day))
        typed_.workingDays.append(day);
    // Keeps the comparison with opened_ honest: from 1, 2, 3, switching day 2 off and on would
    // otherwise leave 1, 3, 2 and count as unsaved work.
    std::ranges::sort(typed_.workingDays);
    refresh();
}

void PlanningSettingsDialog::refresh()
{
    for (int i = 0; i < days_.size(); ++i)
        days_[i]->setChecked(typed_.workingDays.contains(i + 1));
    dayStart_->setValue(typed_.dayStart);
    dayEnd_->setValue(typed_.dayEnd);

    const bool hasDays = !typed_.workingDays.isEmpty();
    dayMissing_->setVisible(!hasDays);
    // Equal times are wrong too, and so is a day over midnight, such as 22:00 to 06:00.
    const bool isInOrder = minutesOfDay(typed_.dayStart) < minutesOfDay(typed_.dayEnd);
    dayEnd_->setError(isInOrder ? QString() : u"Должен быть позже начала дня"_s);
    const auto check = [](NumberField* field, int minutes, int least) {
        field->setError(minutes < least ? leastMinutesText(least) : QString());
        return minutes >= least;
    };
    // Both checks run before the && below. Called inside it, the second could be skipped and its
    // field would keep an outdated error.
    const bool isLongEnough = check(duration_, typed_.defaultDurationMinutes, leastDuration);
    const bool isStepLongEnough = check(step_, typed_.slotStepMinutes, leastStep);
    save_->setEnabled(hasDays && isInOrder && isLongEnough && isStepLongEnough);
}

Task<> PlanningSettingsDialog::pickPlanningTime(QString PlanningSettings::*end)
{
    const auto time = co_await showTimePickerDialog(*this, {.initial = typed_.*end});
    // A picker closed without a choice gives no value, and the old time stays.
    typed_.*end = time.value_or(typed_.*end);
    refresh();
}
