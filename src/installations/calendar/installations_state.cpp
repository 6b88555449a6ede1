#include "installations/calendar/installations_state.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "core/clock.h"
#include "installations/records/planning_requests.h"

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
    : api_(api), session_(session), notices_(notices), selectedDay_(currentTime().toLocalTime().date())
{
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
    touch();
    QString error;
    std::optional<CalendarLoadResult> loaded;
    try {
        loaded = co_await fetchCalendarMonth(month, calendarSearch_);
    } catch (const std::exception& failure) {
        error = messageOf(failure, u"Не удалось загрузить календарь монтажей"_s);
    }
    if (!calendarLoad_.end(load, error))
        co_return;
    touch();
    if (!loaded) {
        if (isMonthLoaded() && !month_.isEmpty()) // it stays in sight, so nothing else tells
            notices_.tell(error, TopToastType::error);
        co_return;
    }
    month_ = loaded->month;
    later_ = loaded->later;
    loadedMonth_ = month;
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
        knownAssignees_ = mergeFetchedAssignees(knownAssignees_, co_await fetchInstallationAssignees(api_));
        touch();
    } catch (const std::exception&) { // the installations name theirs; the next load of the calendar asks again
        areAssigneesRequested_ = false;
    }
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
    touch();
    const DateRange period = listPeriod_.value_or(DateRange());
    const InstallationsQuery query{
        .from = period.from, .to = period.to, .status = statusFilter_, .search = listSearch_};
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
    if (loaded) {
        list_ = *loaded;
        knownAssignees_ = mergeAssigneesFromInstallations(knownAssignees_, list_);
    } else if (!list_.isEmpty()) {
        notices_.tell(error, TopToastType::error);
    }
}

Task<> InstallationsState::reloadInstallationsScreen()
{
    co_await allEnded(loadInstallationCalendar(), loadInstallationList());
}

const InstallationSummary* InstallationsState::installationWithId(const QString& id) const
{
    for (const auto* installations : {&month_, &list_})
        for (const InstallationSummary& one : *installations)
            if (one.id == id)
                return &one;
    return nullptr;
}
