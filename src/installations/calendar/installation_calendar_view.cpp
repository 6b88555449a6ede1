#include "installations/calendar/installation_calendar_view.h"

#include "installations/calendar/day_heading.h"
#include "installations/calendar/installation_event_card.h"
#include "installations/calendar/installation_filter_bar.h"
#include "installations/calendar/month_grid.h"
#include "ui/display/hairline.h"
#include "ui/display/thin_progress.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

#include <QScrollBar>

#include <algorithm>

using namespace Qt::StringLiterals;

InstallationCalendarView::InstallationCalendarView(InstallationsState& state)
    : state_(state), filters_(new CalendarFilterBar(state)), progress_(new ThinProgress), month_(new MonthGrid),
      heading_(new DayHeading), instead_(new LoadView(new QWidget)),
      cards_(new LazyRows({.padding = {16, 0, 16, 16}, .gap = 10, .usualHeight = 82})),
      monthColumn_(new ScrollPage({.padding = {}})), line_(new Hairline(Qt::Vertical))
{
    auto* column = columnIn(this, 0);
    column->addWidget(filters_);
    column->addWidget(new Hairline);
    column->addWidget(progress_);
    column->addWidget(buildContent(), 1);
    QSizePolicy keepsItsPlace = progress_->sizePolicy();
    keepsItsPlace.setRetainSizeWhenHidden(true);
    progress_->setSizePolicy(keepsItsPlace);
    instead_->setEmpty({.icon = u"event_available"_s, .text = u"На этот день монтажей нет"_s, .iconSize = 34});
    instead_->setErrorLook(
        {.icon = u"event_busy"_s, .buttonText = u"Повторить"_s, .buttonIcon = u"refresh"_s, .iconSize = 42});

    connect(instead_, &LoadView::retried, &state_, &InstallationsState::loadInstallationCalendar);
    connect(month_, &MonthGrid::monthShifted, &state_, &InstallationsState::shiftCalendarMonth);
    connect(month_, &MonthGrid::dayWanted, &state_, &InstallationsState::selectCalendarDay);
    connect(&state_, &InstallationsState::changed, this, &InstallationCalendarView::refresh);
}

QWidget* InstallationCalendarView::buildContent()
{
    auto* content = new QWidget;
    auto* columns = rowIn(content, 0);
    columns->addWidget(monthColumn_);
    columns->addWidget(line_);
    besideMonth_ = addColumn(columns, 0, 1);
    besideMonth_->addWidget(cards_, 1);
    auto* above = new QWidget;
    aboveCards_ = columnIn(above, 0);
    aboveCards_->addWidget(instead_);
    cards_->setHeader(above);
    placeParts();
    return content;
}

void InstallationCalendarView::placeParts()
{
    monthColumn_->setVisible(isWide_);
    line_->setVisible(isWide_);
    if (isWide_) {
        monthColumn_->content()->addWidget(month_);
        besideMonth_->insertWidget(0, heading_);
    } else {
        aboveCards_->insertWidget(0, month_);
        aboveCards_->insertWidget(1, heading_);
    }
}

void InstallationCalendarView::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWide = 820, leastRoomy = 1050;
    monthColumn_->setFixedWidth(width() < leastRoomy ? 340 : 380);
    instead_->setMinimumHeight(std::max(180, isWide_ ? height() * 2 / 3 : 0));
    if (std::exchange(isWide_, width() >= leastWide) != isWide_)
        placeParts();
    month_->growTo(isWide_ ? height() - filters_->height() : 0);
    QWidget::resizeEvent(event);
}

void InstallationCalendarView::showEvent(QShowEvent* event)
{
    refresh();
    QWidget::showEvent(event);
}

void InstallationCalendarView::refresh()
{
    if (!isVisible()) // the other tab has it all to itself
        return;
    const QList<InstallationSummary> installations = state_.monthInstallations();
    const bool isLoading = state_.isCalendarLoading();
    // Nothing to show is no free month as long as the last answer was an error.
    const bool isKnown = state_.isMonthLoaded() && (state_.calendarError().isEmpty() || !installations.isEmpty());
    MonthKnowledge knowledge = MonthKnowledge::known;
    if (!isKnown)
        knowledge = isLoading ? MonthKnowledge::loading : MonthKnowledge::failed;

    const QDate month = state_.shownMonth(), day = state_.selectedDay();
    const InstallationsByDay days = groupInstallationsByDay(installations, month);
    const bool isCounted = isKnown || (isLoading && !installations.isEmpty()); // the old number stays until the new one
    filters_->refresh(isCounted ? installationCountText(installations.size()) : QString());
    progress_->setVisible(isLoading);
    month_->days().show(month, day, days, knowledge);
    month_->showMonth(month, state_.futureMonths());
    showDay(days.value(day), isKnown);
}

void InstallationCalendarView::showDay(QList<InstallationSummary> installations, bool isKnown)
{
    heading_->show(state_.selectedDay(), isKnown ? installationCountText(installations.size()) : QString());
    if (!isKnown)
        installations.clear();
    const QDate day = state_.selectedDay();
    std::ranges::sort(installations, [day](const InstallationSummary& a, const InstallationSummary& b) {
        return compareByStartTimeThenOrder(a, b, day);
    });
    instead_->setVisible(installations.isEmpty());
    instead_->show(!isKnown && state_.isCalendarLoading(), isKnown ? QString() : state_.calendarError(), true);
    const auto make = [this](const InstallationSummary&) {
        auto* card = new InstallationEventCard;
        connect(card, &InstallationEventCard::openWanted, this, &InstallationCalendarView::openWanted);
        connect(card, &InstallationEventCard::rescheduleWanted, this, &InstallationCalendarView::rescheduleWanted);
        return card;
    };
    cards_->show(rowsOf(installations, &InstallationSummary::id, make,
        [this, day](InstallationEventCard* card, const InstallationSummary& installation) {
            card->refresh(installation, state_.mayManage(), day);
        }));
    if (std::exchange(shownDay_, day) != day && isWide_) // in a narrow window the month scrolls with them
        cards_->verticalScrollBar()->setValue(0);
}
