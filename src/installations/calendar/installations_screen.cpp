#include "installations/calendar/installations_screen.h"

#include "core/clock.h"
#include "installations/calendar/installation_calendar_view.h"
#include "installations/calendar/installation_list_view.h"
#include "installations/calendar/installation_summary_panel.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/tab_strip.h"
#include "ui/dialogs/sheet.h"
#include "ui/layouts.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

#include <QStackedWidget>

using namespace Qt::StringLiterals;

InstallationsScreen::InstallationsScreen(const Services& services)
    : services_(services), state_(services.api, services.session, notices_),
      settings_(new IconButton({.icon = u"settings"_s, .hint = u"Настройки монтажа"_s})),
      reload_(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s})),
      tabs_(new TabStrip({{.key = u"calendar"_s, .text = u"Календарь"_s, .icon = u"calendar_month"_s},
          {.key = u"list"_s, .text = u"Все монтажи"_s, .icon = u"view_list"_s}})),
      views_(new QStackedWidget)
{
    columnIn(this, 0);
    buildBar();
    buildTabs();
    connect(&state_, &InstallationsState::changed, this, &InstallationsScreen::refresh);
    state_.reloadInstallationsScreen();
    refresh();
}

void InstallationsScreen::buildBar()
{
    auto* bar = new PageBar(u"Монтажные работы"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addBeside(settings_);
    bar->addAction(reload_);
    layout()->addWidget(bar);
    connect(reload_, &IconButton::clicked, &state_, &InstallationsState::reloadInstallationsScreen);
}

void InstallationsScreen::buildTabs()
{
    auto* calendar = new InstallationCalendarView(state_);
    auto* list = new InstallationListView(state_);
    layout()->addWidget(tabs_);
    layout()->addWidget(views_);
    views_->addWidget(calendar);
    views_->addWidget(list);
    connect(tabs_, &TabStrip::chosen, this, [this](const QString& key) {
        tabs_->setCurrent(key);
        views_->setCurrentIndex(key == "list"_L1);
    });
    tabs_->setCurrent(u"calendar"_s);

    connect(calendar, &InstallationCalendarView::openWanted, this, &InstallationsScreen::openInstallationFromScreen);
    connect(calendar, &InstallationCalendarView::rescheduleWanted, this, &InstallationsScreen::rescheduleFromScreen);
    connect(list, &InstallationListView::openWanted, this, &InstallationsScreen::openInstallationFromScreen);
    connect(list, &InstallationListView::rescheduleWanted, this, &InstallationsScreen::rescheduleFromScreen);
    connect(list, &InstallationListView::periodWanted, this, &InstallationsScreen::pickListPeriod);
}

void InstallationsScreen::refresh()
{
    settings_->setVisible(state_.mayManage());
    reload_->setBusy(state_.isCalendarLoading() || state_.isListLoading());
}

Task<> InstallationsScreen::openInstallationFromScreen(InstallationSummary installation)
{
    const InstallationRecord record = co_await fetchMyInstallation(services_.api, installation.id);
    showAdaptive(*this, new InstallationSummaryPanel(record, []() -> Task<> { co_return; }));
}

Task<> InstallationsScreen::rescheduleFromScreen(InstallationSummary)
{
    co_return;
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
    if (day)
        state_.selectCalendarDay(*day);
}
