/*
 * Two sets of filter controls over the same feed state, a full bar and a compact version. Neither
 * keeps the chosen values: a choice goes to the state's setter, and the state's change signal
 * brings it back through refresh(), which sets the controls and hides those that do not apply. The
 * scope travels between control and state as a text key.
 */
#include "administration/activity/activity_filters.h"

#include "administration/activity/activity_feed_state.h"
#include "core/text.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/segmented_choice.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/picker_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

// The keys tie the segments to the scopes and stay within this file: keyOf() turns a scope into
// its key, connectScope() turns the key back.
const QString own = u"self"_s;
const QString companys = u"company"_s;

QString keyOf(ActivityScope scope)
{
    return scope == ActivityScope::company ? companys : own;
}

// Shared by both filter widgets. A key other than the company's counts as one's own scope, the
// narrower of the two.
void connectScope(SegmentedChoice* choice, ActivityFeedState& state)
{
    QObject::connect(choice, &SegmentedChoice::chosen, &state, [&state](const QString& key) {
        state.setActivityScope(key == companys ? ActivityScope::company : ActivityScope::self);
    });
}

} // namespace

ActivityFilterBar::ActivityFilterBar(ActivityFeedState& state)
    : state_(state),
      module_(setElementKey(new DropdownField({.label = u"Модуль"_s, .height = 36}), u"activity-module-filter"_s)),
      scope_(new SegmentedChoice({{own, u"Мои действия"_s}, {companys, u"Команда"_s}})),
      actor_(setElementKey(new DropdownField({.label = u"Сотрудник"_s, .height = 36}), u"activity-actor-filter"_s)),
      period_(new PickerField({.label = u"Период"_s, .icon = u"date_range"_s, .height = 36}))
{
    auto* row = new FlowLayout(this, {.gap = 12, .lineGap = 8});
    constexpr int label = 20; // the height of the labels over the fields beside it
    auto* scope = new QWidget;
    // The scope control has no label above it, so a top margin of the labels' height brings it
    // level with the fields.
    columnIn(scope, 0, {0, label, 0, 0})->addWidget(scope_);
    for (QWidget* part : std::initializer_list<QWidget*>{module_, scope, actor_, period_})
        row->addWidget(part);
    for (QWidget* field : std::initializer_list<QWidget*>{module_, actor_, period_})
        field->setFixedWidth(field == period_ ? 288 : 240); // two whole dates and a cross
    // The choice with an empty key stands for no narrowing, as an empty module does in the filter.
    QList<Choice> modules{{{}, u"Все модули"_s}};
    for (const ActivityModule& one : activityModules())
        modules.append({one.code, one.label});
    module_->setChoices(modules);
    // Until the colleagues arrive the list offers the whole team only.
    setMembers({});

    connect(module_, &DropdownField::chosen, &state_, &ActivityFeedState::setActivityModule);
    connect(actor_, &DropdownField::chosen, &state_, &ActivityFeedState::setActivityActor);
    connect(period_, &PickerField::pressed, this, &ActivityFilterBar::pickActivityPeriod);
    connect(period_, &PickerField::cleared, &state_, [this] { state_.setActivityPeriod({}); });
    connectScope(scope_, state_);
    connect(&state_, &ActivityFeedState::changed, this, &ActivityFilterBar::refresh);
    refresh();
}

// Replaces the whole list, so the entry for the whole team, with its empty key, has to be put
// first again each time.
void ActivityFilterBar::setMembers(const QList<ActivityActor>& members)
{
    QList<Choice> choices{{{}, u"Вся команда"_s}};
    for (const ActivityActor& one : members)
        choices.append({one.userId, one.displayName});
    actor_->setChoices(choices);
}

void ActivityFilterBar::refresh()
{
    const ActivityFilter& filter = state_.filter();
    module_->setCurrent(filter.module);
    scope_->setVisible(state_.canViewCompany());
    scope_->setCurrent(keyOf(filter.scope));
    // A colleague can be chosen only among the company's entries, so the field needs both the
    // right and the company scope.
    actor_->setVisible(state_.canViewCompany() && filter.scope == ActivityScope::company);
    actor_->setCurrent(filter.actorUserId);
    const auto day = [](QDate date) { return formatDate(date.startOfDay()); };
    // The second argument is true when no period is set and the text only stands in for a value.
    period_->setValue(filter.period ? day(filter.period->from) + u" — "_s + day(filter.period->to) : u"Любой период"_s,
        !filter.period);
    period_->setClearable(filter.period.has_value());
}

Task<> ActivityFilterBar::pickActivityPeriod()
{
    const QDate today = QDate::currentDate();
    // The range begins on 1 January three years back: on 10 August 2025 the first day offered is 1
    // January 2022.
    const auto period = co_await showDateRangeDialog(*this,
        {.first = QDate(today.year() - 3, 1, 1),
            .last = today,
            .initial = state_.filter().period,
            .helpText = u"Период журнала"_s,
            .confirmText = u"Применить"_s});
    // Without a result the filter stays as it was. Removing the period goes through the field's
    // cross instead.
    if (period)
        state_.setActivityPeriod(period);
}

// module_ remembers the module that the filter has at this moment, so the first chip can return to
// it after "Все" has cleared the filter. It is declared before one_, whose text is made from it.
ActivityCompactFilters::ActivityCompactFilters(ActivityFeedState& state)
    : state_(state), module_(state.filter().module), one_(new ChoiceChip({.text = activityModuleOf(module_).label})),
      all_(new ChoiceChip({.text = u"Все"_s})),
      scope_(new SegmentedChoice({{.key = own, .text = u"Мои"_s, .icon = u"person"_s},
          {.key = companys, .text = u"Команда"_s, .icon = u"group"_s}}))
{
    QVBoxLayout* column = columnIn(this, 12);
    QHBoxLayout* chips = addRow(column, 8);
    chips->addWidget(one_);
    chips->addWidget(all_);
    chips->addStretch(1);
    column->addWidget(scope_);
    connect(one_, &ChoiceChip::clicked, &state_, [this] { state_.setActivityModule(module_); });
    connect(all_, &ChoiceChip::clicked, &state_, [this] { state_.setActivityModule({}); });
    connectScope(scope_, state_);
    connect(&state_, &ActivityFeedState::changed, this, &ActivityCompactFilters::refresh);
    refresh();
}

void ActivityCompactFilters::refresh()
{
    const QString module = state_.filter().module;
    // Without a module of the page both chips would mean the same, so they are hidden together.
    one_->setVisible(!module_.isEmpty());
    all_->setVisible(!module_.isEmpty());
    one_->setChecked(module == module_);
    all_->setChecked(module.isEmpty());
    scope_->setVisible(state_.canViewCompany());
    scope_->setCurrent(keyOf(state_.filter().scope));
    // With neither chips nor scope to choose, the whole widget goes away and leaves no gap above
    // the list.
    setVisible(!module_.isEmpty() || state_.canViewCompany());
}
