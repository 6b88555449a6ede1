#include "installations/calendar/installations_state.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "core/clock.h"
#include "installations/card/colleagues_text.h"
#include "installations/records/installation_display.h"
#include "installations/records/planning_requests.h"
#include "order_data/order_errors.h"

using namespace Qt::StringLiterals;

// The server searches for everybody but installers.
static QList<InstallationSummary> fittingSearch(QList<InstallationSummary> installations, const QString& search)
{
    const QString wanted = search.trimmed();
    installations.removeIf([&](const InstallationSummary& one) {
        return !one.orderNumber.contains(wanted, Qt::CaseInsensitive)
            && !one.clientName.contains(wanted, Qt::CaseInsensitive)
            && !one.address.contains(wanted, Qt::CaseInsensitive);
    });
    return installations;
}

InstallationsState::InstallationsState(ApiClient& api, const SessionController& session, Notices& notices)
    : api_(api), session_(session), notices_(notices), today_(currentTime().toLocalTime().date()), selectedDay_(today_)
{
    everyMinute_.start(std::chrono::minutes(1)); // one timer until midnight would oversleep with the computer
    connect(&everyMinute_, &QTimer::timeout, this, &InstallationsState::followToday);
    connect(&session, &SessionController::changed, this, &InstallationsState::touch); // the member's rights
}

bool InstallationsState::isInstaller() const
{
    return ::isInstaller(session_.state());
}

bool InstallationsState::mayManage() const
{
    return canManageInstallations(session_.state()) && !isInstaller();
}

QList<InstallationSummary> InstallationsState::monthInstallations() const
{
    return isInstaller() ? fittingSearch(month_, calendarSearch_) : filterByInstaller(month_);
}

QList<FutureMonthCount> InstallationsState::futureMonths() const
{
    if (!isMonthLoaded() && !isCalendarLoading()) // those between it and the last loaded one would be missing
        return {};
    return countFutureMonths(filterByInstaller(later_), shownMonth());
}

QList<InstallationAssignee> InstallationsState::installerChoices() const
{
    return isInstaller() ? QList<InstallationAssignee>() : knownAssignees_;
}

QList<InstallationSummary> InstallationsState::filterByInstaller(QList<InstallationSummary> installations) const
{
    if (!installerFilter_.isEmpty())
        installations.removeIf(
            [this](const InstallationSummary& one) { return one.schedule.assignee.id != installerFilter_; });
    return installations;
}

void InstallationsState::selectCalendarDay(QDate day)
{
    const QDate before = shownMonth();
    selectedDay_ = day;
    touch();
    if (shownMonth() != before)
        loadInstallationCalendar();
}

void InstallationsState::shiftCalendarMonth(int step)
{
    selectCalendarDay(shownMonth().addMonths(step));
}

void InstallationsState::showToday()
{
    selectCalendarDay(currentTime().toLocalTime().date());
}

void InstallationsState::followToday()
{
    if (isPlanMissed_ || today_ != currentTime().toLocalTime().date())
        readAgain(); // the office has planned on since yesterday
}

void InstallationsState::changeInstallerFilter(const QString& installerId)
{
    installerFilter_ = installerId;
    touch();
}

void InstallationsState::searchCalendar(const QString& text)
{
    calendarSearch_ = text;
    if (isInstaller())
        touch();
    else
        loadInstallationCalendar();
}

Task<> InstallationsState::loadInstallationCalendar()
{
    const int load = calendarLoad_.begin();
    const QDate month = shownMonth();
    const QString search = isInstaller() ? QString() : calendarSearch_;
    touch();
    QString error;
    std::optional<CalendarLoadResult> loaded;
    try {
        loaded = co_await fetchCalendarMonth(month, search);
    } catch (const std::exception& failure) {
        error = messageOf(failure, u"Не удалось загрузить календарь монтажей"_s);
    }
    if (!calendarLoad_.end(load, error))
        co_return;
    touch();
    isPlanMissed_ = !loaded && calendarError().isEmpty();
    if (!loaded) {
        if (search != loadedSearch_) // what an older search left looks like a free month
            loadedMonth_ = QDate();
        if (!calendarError().isEmpty() && isMonthLoaded() && !month_.isEmpty()) // it stays, so nothing else tells
            notices_.tell(error, TopToastType::error);
        co_return;
    }
    month_ = loaded->month;
    later_ = loaded->later;
    loadedMonth_ = month;
    loadedSearch_ = search;
    knownAssignees_ = mergeAssigneesFromInstallations(knownAssignees_, month_ + later_);
    loadAssigneesOnce();
}

Task<InstallationsState::CalendarLoadResult> InstallationsState::fetchCalendarMonth(QDate month, QString search)
{
    const InstallationsQuery inMonth{.from = month, .to = lastDayOfMonth(month), .search = search};
    const InstallationsQuery afterIt{.from = month.addMonths(1)};
    const auto fetch = isInstaller() ? fetchMyInstallations : fetchInstallations;
    const auto shown = fetch(api_, inMonth), later = fetch(api_, afterIt);
    co_await allEnded(shown, later);
    co_return {co_await shown, co_await later};
}

Task<> InstallationsState::loadAssigneesOnce()
{
    if (!canManageInstallations(session_.state()) || std::exchange(areAssigneesRequested_, true))
        co_return;
    try {
        listedAssignees_ = mergeFetchedAssignees({}, co_await fetchInstallationAssignees(api_));
        knownAssignees_ = mergeFetchedAssignees(knownAssignees_, listedAssignees_);
        touch();
    } catch (const std::exception&) { // the installations name theirs; the next load of the calendar asks again
        areAssigneesRequested_ = false;
    }
}

void InstallationsState::reloadAssignees()
{
    areAssigneesRequested_ = false;
    loadAssigneesOnce();
}

QList<InstallationSummary> InstallationsState::listInstallations() const
{
    return isInstaller() ? fittingSearch(list_, listSearch_) : list_;
}

void InstallationsState::changeListStatusFilter(const QString& status)
{
    if (status == statusFilter_)
        return;
    statusFilter_ = status;
    loadInstallationList();
}

void InstallationsState::setListPeriod(DateRange period)
{
    listPeriod_ = period;
    loadInstallationList();
}

void InstallationsState::clearListPeriod()
{
    if (!listPeriod_)
        return;
    listPeriod_.reset();
    loadInstallationList();
}

void InstallationsState::searchList(const QString& text)
{
    listSearch_ = text;
    if (isInstaller())
        touch();
    else
        loadInstallationList();
}

Task<> InstallationsState::loadInstallationList()
{
    const int load = listLoad_.begin();
    isListDue_ = false;
    touch();
    const DateRange period = listPeriod_.value_or(DateRange());
    const InstallationsQuery query{.from = period.from,
        .to = period.to,
        .status = statusFilter_,
        .search = isInstaller() ? QString() : listSearch_};
    QString error;
    std::optional<QList<InstallationSummary>> loaded;
    try {
        loaded = co_await (isInstaller() ? fetchMyInstallations : fetchInstallations)(api_, query);
    } catch (const std::exception& failure) {
        error = messageOf(failure, u"Не удалось загрузить монтажи"_s);
    }
    if (!listLoad_.end(load, error))
        co_return;
    touch();
    if (!loaded && query != listed_) // it would stand there as the answer to this question
        list_.clear();
    if (loaded) {
        list_ = *loaded;
        listed_ = query;
        knownAssignees_ = mergeAssigneesFromInstallations(knownAssignees_, list_);
    } else if (!listError().isEmpty() && !list_.isEmpty()) {
        notices_.tell(error, TopToastType::error);
    }
}

void InstallationsState::setListInSight(bool isInSight)
{
    isListInSight_ = isInSight;
    if (isInSight && isListDue_)
        loadInstallationList();
}

Task<> InstallationsState::reloadInstallationsScreen()
{
    const QDate before = std::exchange(today_, currentTime().toLocalTime().date());
    if (before != today_ && selectedDay_ == before)
        selectCalendarDay(today_);
    areAssigneesRequested_ = false;
    isListDue_ = true;
    if (isListInSight_)
        co_await allEnded(loadInstallationCalendar(), loadInstallationList());
    else
        co_await loadInstallationCalendar();
}

Task<> InstallationsState::readAgain()
{
    calendarLoad_.keepContent();
    if (isListInSight_)
        listLoad_.keepContent();
    return reloadInstallationsScreen();
}

Task<> InstallationsState::reloadAfterWrite()
{
    loadedSearch_.reset();
    listed_.reset();
    return reloadInstallationsScreen();
}

const InstallationSummary* InstallationsState::installationWithId(const QString& id) const
{
    for (const auto* installations : {&month_, &list_})
        for (const InstallationSummary& one : *installations)
            if (one.id == id)
                return &one;
    return nullptr;
}

Task<bool> InstallationsState::applyReschedule(std::shared_ptr<Rescheduling> move, ScheduleChoice choice)
{
    if (choice.startTime.isEmpty())
        choice.startTime = u"09:00"_s;
    QString problem;
    for (int writes = 0; writes < 2; ++writes) { // the order may have moved on for another reason
        const InstallationSummary shown = move->shown;
        if (!canBeMoved(shown)) { // any more
            problem = u"Не удалось перенести монтаж: "_s + installationStatusLabel(shown.status);
            break;
        }
        const ScheduleChoice sent = move->with(choice).schedule;
        bool isLost = false;
        try {
            co_await rescheduleInstallation(api_, shown.id, {shown.orderId, shown.orderRevision}, sent, false);
            problem.clear();
            break;
        } catch (const std::exception& failure) {
            problem = u"Не удалось перенести монтаж: "_s + failureText(failure);
            isLost = mayHaveArrived(failure);
            if (!isLost && !isOrderRevisionConflict(failure))
                break;
        }
        if (isLost)
            move->sent.append(sent);
        try {
            move->shown = (co_await fetchInstallation(api_, shown.id)).summary;
        } catch (const std::exception&) {
            break; // the next press is refused likewise, and looks again
        }
        if (isStoredAs(move->shown.schedule, sent)) { // only the answer was lost
            problem.clear();
            break;
        }
        const QList<ReplacedValue> news = move->with(choice).replaced;
        move->told += news;
        if (!news.isEmpty())
            move->colleaguesText = colleaguesText(news, ::installerChoices(knownAssignees_, move->shown.assignee()));
        if (isLost || !news.isEmpty())
            break;
    }
    if (!problem.isEmpty()) {
        notices_.tell(problem, TopToastType::error);
        co_return false;
    }
    notices_.tell(u"Монтаж "_s + move->shown.orderNumber + u" перенесён"_s, TopToastType::success);
    reloadAfterWrite();
    co_return true;
}

void InstallationsState::openRouteInstallation(const QString& id)
{
    routeInstallationId_ = id.trimmed();
    link_.outdate();
    touch();
}

void InstallationsState::settle()
{
    const bool isLoading = isCalendarLoading() || isListLoading();
    if (!routeInstallationId_.isEmpty() && (!isLoading || installationWithId(routeInstallationId_)))
        findRouteInstallation();
}

Task<> InstallationsState::findRouteInstallation()
{
    const QString id = std::exchange(routeInstallationId_, {});
    const int link = link_.begin();
    const bool mayReadOne = mayManage() || isInstaller(); // others find it in the list, or not at all
    if (!installationWithId(id) && !mayReadOne && isListDue_)
        co_await loadInstallationList();
    std::optional<InstallationSummary> found;
    QString problem;
    if (const InstallationSummary* loaded = installationWithId(id)) {
        found = *loaded;
    } else if (mayReadOne) {
        try {
            found = (co_await (mayManage() ? fetchInstallation : fetchMyInstallation)(api_, id)).summary;
        } catch (const std::exception& failure) {
            problem = u"Не удалось открыть монтаж: "_s + failureText(failure);
        }
    }
    if (!link_.end(link, problem))
        co_return;
    if (!problem.isEmpty())
        notices_.tell(problem, TopToastType::error);
    if (found)
        emit routeInstallationFound(*found);
}
