#include "installations/planning/scheduling_dialog.h"

#include "core/clock.h"
#include "core/text.h"
#include "order_data/order_record.h"
#include "ui/controls/choice_chip.h"
#include "ui/dialogs/date_dialogs.h"
#include "ui/dialogs/month_picker.h"
#include "ui/dialogs/time_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/picker_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

static QDate lastPlannableDay()
{
    constexpr int yearsAhead = 3;
    return {currentTime().toLocalTime().date().year() + yearsAhead, 12, 31};
}

InstallationSchedulingDialog::InstallationSchedulingDialog(ApiClient& api, const QJsonObject& order)
    : DialogOf({.icon = u"event_available"_s, .width = 460, .gap = 16, .isTall = true}), dialogs_(*this),
      notices_(*this), state_(api, dialogs_, notices_, order), colleagues_(*this), view_(new LoadView(buildForm()))
{
    body()->addWidget(view_, 1);
    connect(view_, &LoadView::retried, &state_, &InstallationSchedulingState::loadSchedulingData);
    addCancelButton()->setFocus(); // a hasty Enter plans nothing
    save_ = addButton({.text = {}, .icon = u"event_available"_s, .kind = ButtonKind::filled});
    connect(save_, &Button::clicked, this, &InstallationSchedulingDialog::save);
    connect(&state_, &InstallationSchedulingState::changed, this, &InstallationSchedulingDialog::refresh);
    refresh();
}

void InstallationSchedulingDialog::cancel()
{
    if (state_.isOrderOutdated() || isBusy()) // a slow server may plan it all the same
        closeWith(true);
    else
        DialogOf::cancel();
}

QWidget* InstallationSchedulingDialog::buildForm()
{
    auto* form = new QWidget;
    auto* column = columnIn(form, 12);
    column->addWidget(buildOrder());
    column->addWidget(nearest_ = buildNearestPeriods());

    days_ = new MonthPicker({.first = currentTime().toLocalTime().date(),
        .last = lastPlannableDay(),
        .shown = state_.choice().startDate,
        .isDense = true});
    connect(days_, &MonthPicker::dayPressed, &state_,
        [this](QDate day) { state_.chooseStart(day, state_.choice().startTime); });
    column->addWidget(days_);

    installer_ = new DropdownField({.label = u"Исполнитель (необязательно)"_s});
    connect(installer_, &DropdownField::chosen, &state_, &InstallationSchedulingState::chooseInstaller);
    column->addWidget(installer_);
    buildTimes(column);
    column->addStretch(1);
    return form;
}

QWidget* InstallationSchedulingDialog::buildOrder()
{
    const QJsonObject& order = state_.order();
    auto* texts = new QWidget;
    auto* column = columnIn(texts, 2);
    column->addWidget(new ElidedLabel(
        textOr(order.value("order_number_display"_L1), u"Заказ"_s), {.size = 16, .weight = Weight::bold}));
    column->addWidget(new ElidedLabel(textOr(clientMapOfOrder(order).value("name"_L1), u"Клиент"_s), {.lines = 2}));
    if (const QString address = textOf(order, u"address").trimmed(); !address.isEmpty())
        column->addWidget(new ElidedLabel(address, {.size = 12, .color = &UiColors::secondaryText, .lines = 2}));
    return texts;
}

QWidget* InstallationSchedulingDialog::buildNearestPeriods()
{
    auto* nearest = new QWidget;
    auto* column = columnIn(nearest, 8);
    column->addWidget(new ElidedLabel(
        u"Ближайшие даты"_s, {.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText}));
    auto* chips = new QWidget;
    auto* row = new FlowLayout(chips);
    for (size_t i = 0; i < periods_.size(); ++i) {
        row->addWidget(periods_[i] = new ChoiceChip({}));
        connect(periods_[i], &ChoiceChip::clicked, &state_,
            [this, i] { state_.choosePeriod(shownPeriods_[qsizetype(i)]); });
    }
    chips->setMinimumHeight(periods_.front()->sizeHint().height()); // nothing jumps when they arrive
    column->addWidget(chips);
    return nearest;
}

void InstallationSchedulingDialog::buildTimes(QBoxLayout* form)
{
    auto* row = addRow(form, 8);
    startTime_ = new PickerField({.label = u"Начало"_s});
    endDate_ = new PickerField({.label = u"Окончание"_s});
    endTime_ = new PickerField({.label = u"Время"_s});
    row->addWidget(startTime_, 3);
    row->addWidget(endDate_, 4);
    row->addWidget(endTime_, 3);
    connect(startTime_, &PickerField::pressed, this, &InstallationSchedulingDialog::pickStartTime);
    connect(endDate_, &PickerField::pressed, this, &InstallationSchedulingDialog::pickEndDate);
    connect(endTime_, &PickerField::pressed, this, &InstallationSchedulingDialog::pickEndTime);
}

void InstallationSchedulingDialog::refresh()
{
    setTitle(state_.isNew() ? u"Запланировать монтаж"_s : u"Изменить дату монтажа"_s);
    save_->setText(state_.isNew() ? u"Запланировать"_s : u"Сохранить дату"_s);
    save_->setEnabled(state_.isReady());
    view_->show(state_.isLoading(), state_.loadError());
    colleagues_.showNew(state_.colleaguesPlan());
    refreshNearestPeriods();

    const ScheduleChoice& choice = state_.choice();
    days_->setPeriod(choice.startDate, std::max(choice.startDate, choice.endDate));
    if (std::exchange(shownDay_, choice.startDate) != choice.startDate)
        days_->showDay(choice.startDate);

    QList<Choice> installers{{{}, u"Назначить позже"_s}};
    for (const InstallationAssignee& one : state_.installers())
        installers.append({one.id, one.organization.isEmpty() ? one.name : one.name + u" · "_s + one.organization});
    installer_->setChoices(installers, {});
    installer_->setCurrent(choice.assignee.id);

    startTime_->setValue(choice.startTime);
    const bool hasEnd = choice.endDate.isValid();
    endDate_->setValue(hasEnd ? choice.endDate.toString(u"dd.MM.yy"_s) : u"Автоматически"_s, !hasEnd);
    const bool hasEndTime = !choice.endTime.isEmpty();
    endTime_->setValue(hasEndTime ? choice.endTime : u"—"_s, !hasEndTime);
}

void InstallationSchedulingDialog::refreshNearestPeriods()
{
    static const QStringList months{u"янв"_s, u"фев"_s, u"мар"_s, u"апр"_s, u"мая"_s, u"июн"_s, u"июл"_s, u"авг"_s,
        u"сен"_s, u"окт"_s, u"ноя"_s, u"дек"_s};
    shownPeriods_ = state_.nearestPeriods();
    nearest_->setVisible(!shownPeriods_.isEmpty() || state_.arePeriodsLoading());
    for (size_t i = 0; i < periods_.size(); ++i) {
        const bool isThere = qsizetype(i) < shownPeriods_.size();
        periods_[i]->setVisible(isThere);
        if (!isThere)
            continue;
        const AvailabilitySlot& period = shownPeriods_[qsizetype(i)];
        const QDate day = period.startDate;
        periods_[i]->set({.text = u"%1 %2, %3"_s.arg(day.day()).arg(months[day.month() - 1], period.startTime)});
        periods_[i]->setChecked(state_.isChosen(period));
    }
}

Task<> InstallationSchedulingDialog::pickStartTime()
{
    if (const auto time = co_await showTimePickerDialog(*this, {.initial = state_.choice().startTime}))
        state_.chooseStart(state_.choice().startDate, *time);
}

Task<> InstallationSchedulingDialog::pickEndDate()
{
    const ScheduleChoice choice = state_.choice();
    const auto day = co_await showDatePickerDialog(*this,
        {.first = choice.startDate, .last = lastPlannableDay(), .initial = std::max(choice.startDate, choice.endDate)});
    if (day)
        state_.chooseEnd(*day, state_.choice().endTime);
}

Task<> InstallationSchedulingDialog::pickEndTime()
{
    const ScheduleChoice choice = state_.choice();
    const auto time =
        co_await showTimePickerDialog(*this, {.initial = choice.endTime.isEmpty() ? choice.startTime : choice.endTime});
    if (time)
        state_.chooseEnd(state_.choice().endDate, *time);
}

Task<> InstallationSchedulingDialog::save()
{
    if (isBusy())
        co_return;
    setBusy(true);
    const BusyGuard busy(this, [this] { setBusy(false); });
    if (co_await state_.scheduleInstallationForOrder())
        closeWith(true);
}

Task<bool> openInstallationScheduling(QWidget& opener, ApiClient& api, QJsonObject order)
{
    constexpr int leastWidthForSide = 700;
    const bool isWide = opener.window()->width() >= leastWidthForSide;
    const auto hasChanged = co_await openDialog(opener, new InstallationSchedulingDialog(api, order),
        isWide ? DialogShape::rightSheet : DialogShape::bottomSheet);
    co_return hasChanged.value_or(false);
}
