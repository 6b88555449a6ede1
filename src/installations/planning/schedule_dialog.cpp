#include "installations/planning/schedule_dialog.h"

#include "core/clock.h"
#include "core/text.h"
#include "installations/records/days_and_hours.h"
#include "ui/dialogs/date_dialogs.h"
#include "ui/dialogs/time_dialog.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/picker_field.h"

#include <QVBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

InstallationScheduleDialog::InstallationScheduleDialog(
    const InstallationSummary& installation, const QList<InstallationAssignee>& known, Sending<ScheduleChoice> sending)
    : SendingDialog(
        {.title = u"Планирование "_s + installation.orderNumber, .width = 420, .gap = 16}, std::move(sending)),
      present_(installation.assignee()), choice_(installation.schedule),
      period_(new PickerField({.label = u"Дата или период"_s, .icon = u"event"_s})),
      startTime_(
          new PickerField({.label = u"Время начала"_s, .icon = u"schedule"_s, .clearHint = u"Очистить время"_s})),
      endTime_(
          new PickerField({.label = u"Время окончания"_s, .icon = u"schedule"_s, .clearHint = u"Очистить время"_s})),
      installer_(new DropdownField({.label = u"Монтажник"_s, .icon = u"engineering"_s}))
{
    if (!choice_.startDate.isValid())
        choice_.startDate = currentTime().toLocalTime().date();
    opened_ = choice_;
    body()->addWidget(period_);
    connect(period_, &PickerField::pressed, this, &InstallationScheduleDialog::pickSchedulePeriod);
    buildTimes();
    showInstallers(known);
    body()->addWidget(installer_);
    connect(installer_, &DropdownField::chosen, this, [this](const QString& id) {
        const auto chosen = std::ranges::find(installers_, id, &InstallationAssignee::id);
        choice_.assignee = chosen == installers_.end() ? AssigneeRef() : chosen->ref();
    });
    addCancelButton();
    connect(addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled}), &Button::clicked, this,
        [this] { submit(choice_); });
    refresh();
}

void InstallationScheduleDialog::showInstallers(const QList<InstallationAssignee>& known)
{
    installers_ = installerChoices(known, present_);
    QList<Choice> installers{{{}, u"Не назначен"_s}};
    for (const InstallationAssignee& one : std::as_const(installers_))
        installers.append({one.id, one.name});
    installer_->setChoices(installers, {});
}

void InstallationScheduleDialog::buildTimes()
{
    const auto add = [this](PickerField* field, QString ScheduleChoice::*time) {
        body()->addWidget(field);
        connect(field, &PickerField::cleared, this, [this, time] {
            (choice_.*time).clear();
            refresh();
        });
    };
    add(startTime_, &ScheduleChoice::startTime);
    add(endTime_, &ScheduleChoice::endTime);
    connect(startTime_, &PickerField::pressed, this, &InstallationScheduleDialog::pickScheduleStartTime);
    connect(endTime_, &PickerField::pressed, this, &InstallationScheduleDialog::pickScheduleEndTime);
}

void InstallationScheduleDialog::refresh()
{
    const bool isPeriod = choice_.endDate.isValid() && choice_.endDate != choice_.startDate;
    period_->setValue(formatDate(choice_.startDate) + (isPeriod ? u" — "_s + formatDate(choice_.endDate) : QString()));
    const auto show = [](PickerField* field, const QString& time) {
        const bool isShown = parseTimeOfDay(time).has_value(); // "24:00" is the server's, and travels back unseen
        field->setValue(isShown ? time : u"Не указано"_s, !isShown);
        field->setClearable(isShown);
    };
    show(startTime_, choice_.startTime);
    show(endTime_, choice_.endTime);
    installer_->setCurrent(choice_.assignee.id);
}

Task<> InstallationScheduleDialog::pickSchedulePeriod()
{
    constexpr int daysBack = 365, daysAhead = 3650;
    const QDate today = currentTime().toLocalTime().date();
    const auto period = co_await showDateRangeDialog(*this,
        {.first = today.addDays(-daysBack),
            .last = today.addDays(daysAhead),
            .initial = DateRange{choice_.startDate, std::max(choice_.startDate, choice_.endDate)},
            .keepsLength = choice_.startDate.daysTo(choice_.endDate) == opened_.startDate.daysTo(opened_.endDate),
            .helpText = u"Период монтажа"_s});
    if (!period)
        co_return;
    choice_.startDate = period->from;
    choice_.endDate = period->to == period->from ? QDate() : period->to;
    refresh();
}

static TimePick timePickOf(const QString& time, const QString& usual, const QString& title)
{
    return {.initial = parseTimeOfDay(time) ? time : usual, .helpText = title};
}

Task<> InstallationScheduleDialog::pickScheduleStartTime()
{
    const auto time =
        co_await showTimePickerDialog(*this, timePickOf(choice_.startTime, u"09:00"_s, u"Время начала"_s));
    choice_.startTime = time.value_or(choice_.startTime);
    refresh();
}

Task<> InstallationScheduleDialog::pickScheduleEndTime()
{
    const auto time =
        co_await showTimePickerDialog(*this, timePickOf(choice_.endTime, u"18:00"_s, u"Время окончания"_s));
    choice_.endTime = time.value_or(choice_.endTime);
    refresh();
}
