#include "installations/calendar/installations_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "core/clock.h"
#include "installations/calendar/installation_calendar_view.h"
#include "installations/calendar/installation_list_view.h"
#include "installations/calendar/installation_summary_panel.h"
#include "installations/card/installation_card.h"
#include "installations/planning/schedule_dialog.h"
#include "installations/records/installation_display.h"
#include "installations/settings/installation_settings_menu.h"
#include "installations/settings/installers_panel.h"
#include "installations/settings/planning_settings_panel.h"
#include "installations/settings/works_price_list_dialog.h"
#include "ui/controls/connect_work.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/tab_strip.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/thin_progress.h"
#include "ui/layouts.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

#include <QShowEvent>
#include <QStackedWidget>
#include <QUrl>
#include <QUrlQuery>

using namespace Qt::StringLiterals;

InstallationsScreen::InstallationsScreen(const Services& services, const QString& location)
    : services_(services), state_(services.api, services.session, notices_),
      settings_(new IconButton({.icon = u"settings"_s, .hint = u"Настройки монтажа"_s})),
      reload_(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s})),
      add_(new Button({.text = u"Новый монтаж"_s, .icon = u"add"_s, .kind = ButtonKind::filled})),
      tabs_(new TabStrip({{.key = u"calendar"_s, .text = u"Календарь"_s, .icon = u"calendar_month"_s},
          {.key = u"list"_s, .text = u"Все монтажи"_s, .icon = u"format_list_bulleted"_s}})),
      views_(new QStackedWidget), opening_(new ThinProgress(2, this))
{
    columnIn(this, 0);
    buildBar();
    buildTabs();
    connect(&state_, &InstallationsState::changed, this, &InstallationsScreen::refresh);
    connect(&state_, &InstallationsState::routeInstallationFound, this, [this](const InstallationSummary& found) {
        if (isVisible()) // else the member has gone on to something else
            openInstallationFromScreen(found);
    });
    locationChanged(location, {});
    refresh();
}

void InstallationsScreen::buildBar()
{
    auto* bar = new PageBar(u"Монтажные работы"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addBeside(settings_);
    bar->addAction(add_);
    bar->addAction(reload_);
    layout()->addWidget(bar);
    connect(add_, &Button::clicked, this, [this] { openInstallationCard({}); });
    connect(settings_, &IconButton::clicked, this, &InstallationsScreen::openInstallationSettingsMenu);
    connectWork(reload_, &IconButton::clicked, &state_, [this] { return state_.reloadInstallationsScreen(); });
}

template <typename View> View* InstallationsScreen::addView()
{
    auto* view = new View(state_);
    views_->addWidget(view);
    connect(view, &View::openWanted, this, &InstallationsScreen::openInstallationFromScreen);
    connect(view, &View::rescheduleWanted, this, &InstallationsScreen::rescheduleFromScreen);
    return view;
}

void InstallationsScreen::buildTabs()
{
    layout()->addWidget(tabs_);
    layout()->addWidget(views_);
    addView<InstallationCalendarView>();
    connect(addView<InstallationListView>(), &InstallationListView::periodWanted, this,
        &InstallationsScreen::pickListPeriod);
    connect(tabs_, &TabStrip::chosen, this, &InstallationsScreen::showTab);
    showTab(u"calendar"_s);
    opening_->hide();
}

void InstallationsScreen::showTab(const QString& key)
{
    tabs_->setCurrent(key);
    views_->setCurrentIndex(key == "list"_L1 ? 1 : 0);
}

void InstallationsScreen::locationChanged(const QString& location, const std::any& /*extra*/)
{
    state_.openRouteInstallation(QUrlQuery(QUrl(location)).queryItemValue(u"installation_id"_s, QUrl::FullyDecoded));
}

void InstallationsScreen::showEvent(QShowEvent* event)
{
    Page::showEvent(event);
    if (!event->spontaneous()) // for the first time, or after something was planned elsewhere
        state_.readAgain();
}

// While the window lay behind another one, the office may have moved what a fitter is about to drive to.
bool InstallationsScreen::event(QEvent* event)
{
    const bool isBack = event->type() == QEvent::WindowActivate && isVisible();
    if (isBack && !state_.isCalendarLoading() && !state_.isListLoading())
        state_.readAgain();
    if (isBack && panel_)
        readPanelAnew();
    return Page::event(event);
}

void InstallationsScreen::refresh()
{
    settings_->setVisible(state_.mayManage());
    add_->setVisible(state_.mayManage());
}

Task<> InstallationsScreen::openInstallationFromScreen(InstallationSummary installation)
{
    return state_.mayManage() ? openInstallationCard(installation) : openInstallationPanel(installation.id);
}

Task<> InstallationsScreen::openInstallationCard(InstallationSummary installation)
{
    if (co_await showInstallationCard(*this, services_.api, installation, state_.listedAssignees()))
        state_.reloadAfterWrite();
}

Task<> InstallationsScreen::openInstallationPanel(QString id)
{
    if (!opening_->isHidden())
        co_return;
    opening_->setGeometry(views_->x(), views_->y(), views_->width(), opening_->height());
    opening_->raise();
    opening_->show();
    const BusyGuard opening(this, [this] { opening_->hide(); });
    try {
        const InstallationRecord record = co_await fetchMyInstallation(services_.api, id);
        if (isVisible()) {
            panel_ = new InstallationSummaryPanel(record, [this, id] { return openMyAssignmentPdf(id); });
            showAdaptive(*this, panel_.data());
        }
    } catch (const std::exception& failure) {
        notices_.tell(wordsOfFailure(failure, u"Не удалось открыть монтаж"_s), TopToastType::error);
    }
}

Task<> InstallationsScreen::readPanelAnew()
{
    const QPointer<InstallationSummaryPanel> panel = panel_;
    try {
        const InstallationRecord record = co_await fetchMyInstallation(services_.api, panel->installationId());
        if (panel)
            panel->show(record);
    } catch (const std::exception& failure) {
        if (!panel || !isRefusedForGood(failure))
            co_return; // without a network he still reads where it was
        panel->cancel(); // somebody else drives there by now
        notices_.tell(wordsOfFailure(failure, u"Не удалось открыть монтаж"_s), TopToastType::error);
    }
}

Task<> InstallationsScreen::openMyAssignmentPdf(QString id)
{
    try {
        const DownloadedFile file = co_await fetchMyInstallationAssignmentPdf(services_.api, id);
        co_await outlet_.deliver(DocumentAction::preview, file);
    } catch (const std::exception& failure) {
        notices_.tell(wordsOfFailure(failure, u"Не удалось подготовить PDF"_s), TopToastType::error);
    }
}

Task<> InstallationsScreen::rescheduleFromScreen(InstallationSummary installation)
{
    const auto move = std::make_shared<Rescheduling>(Rescheduling{.shown = installation});
    const Sending<ScheduleChoice> sending{
        .send = [this, move](const ScheduleChoice& choice) { return state_.applyReschedule(move, choice); },
        .colleaguesText = [move](const ScheduleChoice&) { return move->colleaguesText; }};
    auto* dialog = new InstallationScheduleDialog(installation, state_.listedAssignees(), sending);
    connect(&state_, &InstallationsState::changed, dialog,
        [this, dialog] { dialog->showInstallers(state_.listedAssignees()); }); // they may still be on their way
    co_await openDialog(*this, dialog);
}

Task<> InstallationsScreen::pickListPeriod()
{
    const int year = currentTime().toLocalTime().date().year();
    const auto period = co_await showDateRangeDialog(*this,
        {.first = QDate(year - 5, 1, 1),
            .last = QDate(year + 5, 12, 31),
            .initial = state_.listPeriod(),
            .helpText = u"Период монтажей"_s,
            .saveText = u"Готово"_s});
    if (period)
        state_.setListPeriod(*period);
}

Task<> InstallationsScreen::pickCalendarDate()
{
    const int year = currentTime().toLocalTime().date().year();
    const auto day = co_await showDatePickerDialog(*this,
        {.first = QDate(year - 5, 1, 1),
            .last = QDate(year + 10, 12, 31),
            .initial = state_.selectedDay(),
            .helpText = u"Дата в календаре монтажей"_s});
    if (!day)
        co_return;
    state_.selectCalendarDay(*day);
    showTab(u"calendar"_s); // the member may have come from the list
}

Task<> InstallationsScreen::openInstallationSettingsMenu()
{
    const auto section = co_await showAdaptive(
        *this, new InstallationSettingsMenu(int(state_.knownAssignees().size()), state_.selectedDay()));
    if (!section)
        co_return;
    switch (*section) {
    case InstallationSettingsSection::installers:
        openInstallersDialog();
        break;
    case InstallationSettingsSection::planning:
        openPlanningSettingsDialog();
        break;
    case InstallationSettingsSection::workTypes:
        showWorksPriceList(*this, services_.api);
        break;
    }
}

Task<> InstallationsScreen::openInstallersDialog()
{
    const SessionState& session = services_.session.state();
    auto* panel = new InstallersPanel(services_.api, state_.knownAssignees(),
        {.canManageTeam = canManageTeam(session), .canEditExternal = canEditInstallationSettings(session)});
    connect(
        &state_, &InstallationsState::changed, panel, [this, panel] { panel->showMembers(state_.knownAssignees()); });
    const auto wantsTeam = co_await showAdaptive(*this, panel);
    state_.reloadAssignees();
    if (wantsTeam.value_or(false))
        services_.navigation.push(u"/settings/team"_s);
}

Task<> InstallationsScreen::openPlanningSettingsDialog()
{
    const bool mayEdit = canEditInstallationSettings(services_.session.state());
    const auto wantsCalendar =
        co_await showAdaptive(*this, new PlanningSettingsPanel(services_.api, state_.selectedDay(), mayEdit));
    if (wantsCalendar.value_or(false))
        pickCalendarDate();
}
