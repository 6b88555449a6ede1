/*
 * Edits the main facts of an installation: order, installer, period, times, address, floor, lift,
 * phone and notes. Edits go into the draft through card_.change, except for the order, which
 * card_.chooseOrder takes. refresh copies the draft back into the fields whenever the card signals
 * a change. The pickers for order, period and time are coroutines that wait for a dialog and
 * change nothing when it gives no answer. When the card refuses a save, leadToProblem takes the
 * member to the first field with an error.
 */
#include "installations/card/card_main_data.h"

#include "core/clock.h"
#include "core/text.h"
#include "installations/card/installation_card_state.h"
#include "installations/card/order_picker.h"
#include "installations/records/days_and_hours.h"
#include "ui/dialogs/date_dialogs.h"
#include "ui/dialogs/time_dialog.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/fields/picker_field.h"
#include "ui/pages/scroll_page.h"

#include <QBoxLayout>

using namespace Qt::StringLiterals;

CardMainData::CardMainData(InstallationCardState& card)
    : CardSection(u"event"_s, u"Основное"_s, u"Заказ, расписание и данные объекта"_s), card_(card),
      order_(setElementKey(new PickerField({.label = u"Заказ"_s}), u"installation-order-picker-field"_s)),
      period_(new PickerField({.label = u"Дата или период"_s})),
      startTime_(new PickerField({.label = u"Время начала"_s})),
      endTime_(new PickerField({.label = u"Время окончания"_s})),
      installer_(new DropdownField({.label = u"Монтажник"_s})), elevator_(new DropdownField({.label = u"Лифт"_s})),
      address_(new TextField({.label = u"Адрес монтажа"_s, .help = u"Пусто — адрес из заказа"_s})),
      phone_(new TextField({.label = u"Контактный телефон"_s, .help = u"Пусто — телефон из заказа"_s})),
      notes_(new TextField({.label = u"Примечания"_s, .leastLines = 2, .mostLines = 4})),
      floor_(new NumberField(Digits::withSign, {.label = u"Этаж"_s, .help = u"Пусто — значение из заказа"_s}))
{
    buildFields();
    connectPickers();
    connectText(address_, &InstallationDraft::address);
    connectText(floor_, &InstallationDraft::floor);
    connectText(phone_, &InstallationDraft::phone);
    connectText(notes_, &InstallationDraft::notes);
    connect(&card_, &InstallationCardState::changed, this, &CardMainData::refresh);
    connect(&card_, &InstallationCardState::refused, this, &CardMainData::leadToProblem);
    refresh();
}

void CardMainData::buildFields()
{
    // The empty key means no override. refresh and chooseElevatorOverride use the same spellings,
    // so a change here has to be made there too.
    elevator_->setChoices({{{}, u"Как в заказе"_s}, {u"true"_s, u"Есть"_s}, {u"false"_s, u"Нет"_s}});
    // A width of 900 gives three columns, 700 two and 600 one.
    auto* grid = new EvenColumns(nullptr, {.columns = [](int width) {
        return width >= 900 ? 3 : width >= 620 ? 2 : 1;
    }});
    for (QWidget* field : std::initializer_list<QWidget*>{
             order_, installer_, period_, startTime_, endTime_, address_, floor_, elevator_, phone_})
        grid->addWidget(field);
    body()->addLayout(grid);
    body()->addWidget(notes_);
}

void CardMainData::connectPickers()
{
    connect(order_, &PickerField::pressed, this, &CardMainData::openCardOrderPicker);
    connect(installer_, &DropdownField::chosen, this, &CardMainData::chooseCardAssignee);
    connect(elevator_, &DropdownField::chosen, this, &CardMainData::chooseElevatorOverride);
    connect(period_, &PickerField::pressed, this, &CardMainData::pickInstallationPeriod);
    connect(period_, &PickerField::cleared, this, &CardMainData::clearInstallationSchedule);
    // Serves both time fields: the pointer to member says which text of the schedule is read,
    // written and cleared.
    const auto connectTime = [this](PickerField* field, QString ScheduleChoice::*time, const QString& question,
                                 const QString& usual) {
        // Both texts are captured by copy, because the parameters refer to temporaries that are
        // gone when the field is pressed.
        connect(field, &PickerField::pressed, this, [=, this] { pickInstallationTime(time, question, usual); });
        connect(field, &PickerField::cleared, this, [=, this] { clearInstallationTime(time); });
    };
    connectTime(startTime_, &ScheduleChoice::startTime, u"Время начала"_s, u"09:00"_s);
    connectTime(endTime_, &ScheduleChoice::endTime, u"Время окончания"_s, u"18:00"_s);
}

void CardMainData::connectText(TextField* field, QString InstallationDraft::*text)
{
    // The floor comes this way too: the draft keeps it as the text that was typed, not as a
    // number.
    connect(field, &TextField::edited, this,
        [=, this](const QString& typed) { card_.change([&](InstallationDraft& draft) { draft.*text = typed; }); });
}

void CardMainData::refresh()
{
    const InstallationSummary& summary = card_.summary();
    const InstallationDraft& draft = card_.draft();
    const SiteOfOrder site = card_.siteOfOrder();
    order_->setVisible(card_.isNew());
    // The order has a number and a client to show once the draft has its id; the second argument
    // is true just when nothing is chosen.
    order_->setValue(draft.orderId.isEmpty() ? u"Не выбран"_s : summary.orderNumber + u" · "_s + summary.clientName,
        draft.orderId.isEmpty());
    address_->setText(draft.address);
    // The hint carries the value of the order, so an empty field still shows which address that
    // is. Floor and phone do the same.
    address_->setHint(site.address);
    floor_->setText(draft.floor);
    floor_->setHint(site.floor ? QString::number(*site.floor) : QString());
    phone_->setText(draft.phone);
    phone_->setHint(site.phone);
    notes_->setText(draft.notes);
    // Three states: no value gives the empty key, so "as in the order" stays distinct from an
    // explicit "no lift".
    elevator_->setCurrent(draft.hasElevator ? (*draft.hasElevator ? u"true"_s : u"false"_s) : QString());
    // A closed installation makes these fields read-only, and a card that isn't idle disables
    // them. The fold lets pickers and dropdowns share the code without a common pointer type.
    const auto setLocked = [this](auto... fields) {
        (fields->setReadOnly(card_.isInstallationClosed()), ...);
        (fields->setEnabled(card_.isIdle()), ...);
    };
    setLocked(order_, installer_, period_, startTime_, endTime_, elevator_);
    for (TextField* field : {address_, static_cast<TextField*>(floor_), phone_, notes_}) // they work during a save, too
        field->setReadOnly(card_.isInstallationClosed());
    showInstallers();
    showSchedule();
    showProblems();
}

void CardMainData::showInstallers()
{
    QList<Choice> choices{{{}, u"Не назначен"_s}};
    // chooseCardAssignee searches the result of the same call, so an id offered here can be found
    // there.
    for (const InstallationAssignee& installer : installerChoices(card_.installers(), card_.summary().assignee()))
        choices << Choice{installer.id, installer.name};
    installer_->setChoices(choices);
    installer_->setCurrent(card_.draft().schedule.assignee.id);
}

void CardMainData::showSchedule()
{
    const ScheduleChoice& schedule = card_.draft().schedule;
    // The start date decides alone: without it the period counts as not set, whatever the end date
    // holds.
    const bool hasDate = schedule.startDate.isValid();
    period_->setValue(hasDate ? periodText(schedule) : u"Не назначено"_s, !hasDate);
    period_->setClearable(hasDate);
    const auto showTime = [](PickerField* field, const QString& time) {
        // A text that parseTimeOfDay can't read counts as not given. pickInstallationTime makes
        // the same test before it falls back on its usual time.
        const bool isSet = parseTimeOfDay(time).has_value();
        field->setValue(isSet ? time : u"Не указано"_s, !isSet);
        field->setClearable(isSet);
    };
    showTime(startTime_, schedule.startTime);
    showTime(endTime_, schedule.endTime);
}

void CardMainData::showProblems()
{
    // The errors are set even where they are empty, so one that no longer holds is replaced.
    const CardProblems problems = card_.problems();
    order_->setError(problems.order);
    period_->setError(problems.period);
    startTime_->setError(problems.startTime);
    endTime_->setError(problems.endTime);
    floor_->setError(problems.floor);
}

// The save that was refused may have been pressed far below.
void CardMainData::leadToProblem()
{
    showProblems();
    // The order of this list decides: with errors in both the period and the floor, the period
    // gets the focus. These are the fields that showProblems fills, so a new kind of error needs a
    // place in both.
    for (FieldFrame* field : std::initializer_list<FieldFrame*>{order_, period_, startTime_, endTime_, floor_}) {
        if (field->error().isEmpty())
            continue;
        bringIntoSight(field);
        return field->setFocus();
    }
}

void CardMainData::chooseCardAssignee(const QString& id)
{
    // Stays empty when no installer has the id, and the draft then has no assignee. Of several
    // entries with one id the first is taken.
    AssigneeRef chosen;
    for (const InstallationAssignee& installer : installerChoices(card_.installers(), card_.summary().assignee()))
        if (installer.id == id && chosen.id.isEmpty())
            chosen = installer.ref();
    card_.change([&](InstallationDraft& draft) { draft.schedule.assignee = chosen; });
}

Task<> CardMainData::openCardOrderPicker()
{
    // The whole order is handed over, not just its id, since refresh shows number and client out
    // of the summary.
    if (const auto order = co_await showInstallationOrderPicker(*this, card_.api(), card_.draft().orderId))
        card_.chooseOrder(*order);
}

Task<> CardMainData::pickInstallationPeriod()
{
    // In 2026 the dialog reaches from 1 January 2025 to 31 December 2036.
    const int year = currentTime().toLocalTime().date().year();
    const ScheduleChoice shown = card_.draft().schedule, stored = card_.summary().schedule;
    // keepsLength is true when the shown and the stored period span equally many days: 10 to 12
    // March and 17 to 19 March both give 2. daysTo returns 0 for an invalid date, so a single day
    // without an end counts as 0.
    DateRangePick pick{.first = QDate(year - 1, 1, 1),
        .last = QDate(year + 10, 12, 31),
        .keepsLength = shown.startDate.daysTo(shown.endDate) == stored.startDate.daysTo(stored.endDate),
        .helpText = u"Период монтажа"_s};
    // A single day has no end date in the draft, so its start serves as both ends.
    if (shown.startDate.isValid())
        pick.initial = {shown.startDate, shown.endDate.isValid() ? shown.endDate : shown.startDate};
    const auto range = co_await showDateRangeDialog(*this, pick);
    if (!range)
        co_return;
    card_.change([&](InstallationDraft& draft) {
        draft.schedule.startDate = range->from;
        // The reverse of the above: 12 to 12 March leaves the end date invalid, 12 to 14 March
        // keeps the 14th.
        draft.schedule.endDate = range->to == range->from ? QDate() : range->to;
    });
}

void CardMainData::clearInstallationSchedule()
{
    // Names the assignee alone, so the other members of the schedule return to their defaults: the
    // times go together with the dates. The assignee is read before the old schedule is replaced.
    card_.change([](InstallationDraft& draft) { draft.schedule = {.assignee = draft.schedule.assignee}; });
}

// The texts come by value because the coroutine goes on after its caller has returned, when
// references could dangle.
Task<> CardMainData::pickInstallationTime(QString ScheduleChoice::*time, QString helpText, QString usual)
{
    const QString shown = card_.draft().schedule.*time;
    const auto picked =
        co_await showTimePickerDialog(*this, {.initial = parseTimeOfDay(shown) ? shown : usual, .helpText = helpText});
    if (picked)
        card_.change([&](InstallationDraft& draft) { draft.schedule.*time = *picked; });
}

void CardMainData::clearInstallationTime(QString ScheduleChoice::*time)
{
    card_.change([=](InstallationDraft& draft) { (draft.schedule.*time).clear(); });
}

void CardMainData::chooseElevatorOverride(const QString& key)
{
    // An empty key takes the override away, "true" gives true, and another key gives false.
    card_.change([&](InstallationDraft& draft) {
        draft.hasElevator = key.isEmpty() ? std::nullopt : std::optional(key == "true"_L1);
    });
}
