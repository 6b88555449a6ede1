/*
 * Shows the planning settings fetched from the server and, to those who may edit, offers the
 * dialog that changes them. load fills settings_ and refresh draws from it; a retry and a
 * successful save both start load again. Saving goes through a RecordChange whose form holds
 * weekdays by name, so formOf turns numbers into names and update turns them back before sending.
 * The panel answers true when the button with the day is pressed.
 */
#include "installations/settings/planning_settings_panel.h"

#include "catalog_data/changed_record.h"
#include "core/text.h"
#include "installations/records/planning_requests.h"
#include "installations/settings/planning_settings_dialog.h"
#include "installations/settings/planning_settings_texts.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

// buildContent runs in the initializer list and assigns days_, hours_, duration_ and step_.
// Declared after view_ with initializers of their own, these would be overwritten again.
PlanningSettingsPanel::PlanningSettingsPanel(ApiClient& api, QDate day, bool mayEdit)
    : DialogOf({.title = u"Планирование"_s, .width = 520, .sheetShare = 72, .isTall = true, .mostHeight = 520}),
      api_(api), view_(new LoadView(buildContent(mayEdit)))
{
    body()->addWidget(view_, 1);
    connect(view_, &LoadView::retried, this, &PlanningSettingsPanel::load);
    auto* open = new Button({.text = u"Открыть "_s + formatDate(day),
        .icon = u"edit_calendar"_s,
        .kind = ButtonKind::outlined,
        .height = 44,
        .isWide = true});
    connect(open, &Button::clicked, this, [this] { closeWith(true); });
    auto* foot = new QWidget;
    rowIn(foot, 0, {12, 0, 0, 0})->addWidget(open); // as wide as the content
    setFooter(foot);
    // Comes last because load calls refresh at once, which needs view_ and the content.
    load();
}

QWidget* PlanningSettingsPanel::buildContent(bool mayEdit)
{
    auto* content = new QWidget;
    auto* column = columnIn(content, 16);
    auto* days = addColumn(column, 8);
    days->addWidget(workingDaysLabel());
    // The layout belongs to days_, and refresh gets it back through days_->layout().
    new FlowLayout(days_ = new QWidget, {.gap = 6});
    days->addWidget(days_);
    const auto addRowOf = [column](const QString& icon, const QString& title) {
        auto* row = addRow(column, 12);
        auto* value = new ElidedLabel({}, {.weight = Weight::bold});
        row->addWidget(new IconView(icon));
        row->addWidget(new ElidedLabel(title), 1);
        row->addWidget(value);
        return value;
    };
    hours_ = addRowOf(u"schedule"_s, u"Рабочее время"_s);
    duration_ = addRowOf(u"timelapse"_s, u"Длительность по умолчанию"_s);
    step_ = addRowOf(u"more_time"_s, u"Шаг слотов"_s);
    if (mayEdit) {
        auto* edit =
            new Button({.text = u"Изменить настройки"_s, .icon = u"edit_calendar"_s, .kind = ButtonKind::filled});
        connect(edit, &Button::clicked, this, &PlanningSettingsPanel::editPlanningSettings);
        column->addWidget(edit, 0, Qt::AlignLeft);
    }
    column->addStretch(1);
    return content;
}

Task<> PlanningSettingsPanel::load()
{
    const int load = load_.begin();
    refresh();
    QString problem;
    std::optional<PlanningSettings> settings;
    try {
        settings = co_await fetchPlanningSettings(api_);
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось загрузить настройки планирования"_s);
    }
    // When end does not accept this load's number, the result is dropped and neither settings_ nor
    // the view is touched.
    if (!load_.end(load, problem))
        co_return;
    // After a failure there are no new settings; the earlier ones stay, and the error reaches the
    // view through load_.
    settings_ = settings.value_or(settings_);
    refresh();
}

void PlanningSettingsPanel::refresh()
{
    view_->show(load_.isRunning(), load_.error());
    // refresh runs at the start and at the end of a load, so without removing the old chips each
    // day would appear again.
    qDeleteAll(days_->findChildren<StatusChip*>());
    for (const int day : std::as_const(settings_.workingDays))
        days_->layout()->addWidget(new StatusChip({.text = weekdayName(day), .role = &UiColors::main}));
    hours_->setText(settings_.dayStart + u'–' + settings_.dayEnd);
    duration_->setText(formatDurationMinutes(settings_.defaultDurationMinutes));
    step_->setText(u"%1 мин"_s.arg(settings_.slotStepMinutes));
}

// The days by their names: a colleague's are told in them.
static QJsonObject formOf(const QJsonObject& settings)
{
    // Parsing and writing back gives a server record the same keys and shapes as the JSON of the
    // dialog, so the two can be compared.
    QJsonObject form = planningSettingsToJson(parsePlanningSettings(settings));
    QJsonArray names;
    for (const QJsonValue& day : listOf(form, u"working_days"))
        names.append(weekdayName(day.toInt()));
    form.insert("working_days"_L1, names);
    return form;
}

static std::shared_ptr<RecordChange> changeOf(ApiClient& api, const PlanningSettings& opened)
{
    // The coroutine takes the client as a parameter, not as a capture: parameters are kept with a
    // suspended coroutine, while captures go with the lambda. The settings are one record, hence a
    // list of one.
    const auto read = [](ApiClient& from) -> Task<QList<QJsonObject>> {
        co_return QList{co_await fetchPlanningRecord(from)};
    };
    const auto update = [&api](QJsonObject settings) {
        const QJsonArray names = listOf(settings, u"working_days");
        QJsonArray days;
        // Walking the days from 1 to 7 gives sorted numbers whatever the order of the names: "Ср",
        // "Пн" becomes 1, 3. A name of no day is left out.
        for (int day = 1; day <= 7; ++day)
            if (names.contains(weekdayName(day)))
                days.append(day);
        settings.insert("working_days"_L1, days);
        return savePlanningSettings(api, settings);
    };
    return std::make_shared<RecordChange>(RecordChange{.update = update,
        .read = [&api, read] { return read(api); },
        .formOf = formOf,
        .labels = {{u"working_days"_s, u"Рабочие дни"_s}, {u"day_start_time"_s, u"Начало дня"_s},
            {u"day_end_time"_s, u"Конец дня"_s}, {u"default_duration_minutes"_s, u"Типовая длительность, мин"_s},
            {u"slot_step_minutes"_s, u"Шаг времени, мин"_s}},
        .opened = planningSettingsToJson(opened)});
}

Task<> PlanningSettingsPanel::editPlanningSettings()
{
    // Made once, before the dialog opens, so each attempt to save from it uses the same
    // RecordChange, based on the settings it was opened with.
    const auto change = changeOf(api_, settings_);
    // Takes all it needs as parameters, for the same reason as read above; the shared pointer
    // keeps the change alive while a save is suspended.
    const auto send = [](ApiClient& api, std::shared_ptr<RecordChange> saved, QJsonObject settings) -> Task<> {
        co_await changeKnowingly(api, saved, formOf(settings));
    };
    const auto saved = co_await openDialog(*this,
        new PlanningSettingsDialog(
            settings_, [&api = api_, change, send](const QJsonObject& typed) { return send(api, change, typed); }));
    if (!saved)
        co_return;
    showTopToast(*this, u"Настройки планирования сохранены"_s, {.type = TopToastType::success});
    // Fetched again instead of copied from the dialog, so the panel shows what the server now
    // holds.
    load();
}
