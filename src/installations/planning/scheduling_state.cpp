#include "installations/planning/scheduling_state.h"

#include "core/clock.h"
#include "core/text.h"
#include "installations/card/colleagues_text.h"
#include "installations/records/days_and_hours.h"
#include "installations/records/installation_display.h"
#include "installations/records/installation_requests.h"
#include "installations/records/planning_requests.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QDate today()
{
    return currentTime().toLocalTime().date();
}

static bool hasPassed(QDate day, const QString& time)
{
    return QDateTime(day, parseTimeOfDay(time).value_or(QTime(0, 0))) <= currentTime().toLocalTime();
}

// An order tells less of its installation than a list of installations does, and names the installer in its own way.
static InstallationSummary plannedInstallationOf(const QJsonObject& order)
{
    const QJsonObject json = installationStateOf(order);
    InstallationSummary planned = parseInstallationSummary(json);
    if (planned.schedule.assignee.id.isEmpty())
        planned.schedule.assignee.id = textOf(json, u"assignee_id");
    if (planned.assigneeName.isEmpty())
        planned.assigneeName = textOf(json, u"assignee_name");
    return planned;
}

InstallationSchedulingState::InstallationSchedulingState(
    ApiClient& api, Dialogs& dialogs, Notices& notices, QJsonObject order)
    : api_(api), dialogs_(dialogs), notices_(notices), order_(std::move(order))
{
    if (!isNew())
        present_ = plannedInstallationOf(order_);
    initInstallationScheduling();
    loadSchedulingData();
}

bool InstallationSchedulingState::isNew() const
{
    const InstallationSummary planned = plannedInstallationOf(order_);
    return planned.id.isEmpty() || planned.status == "cancelled"_L1;
}

void InstallationSchedulingState::initInstallationScheduling()
{
    choice_ = present_.schedule;
    if (isNew()) {
        choice_.startTime = settings_.dayStart;
        choice_.startDate = nextDayFor(choice_.startTime);
    }
    if (choice_.startTime.isEmpty())
        choice_.startTime = u"09:00"_s;
    agreed_ = choice_;
    const bool isOver = choice_.startDate < today(); // also without a day
    chooseStart(isOver ? nextDayFor(choice_.startTime) : choice_.startDate, choice_.startTime);
    offered_ = choice_;
}

QDate InstallationSchedulingState::nextDayFor(const QString& time) const
{
    constexpr int week = 7;
    QDate day = today();
    if (!hasPassed(day, time))
        return day;
    day = day.addDays(1);
    for (int tried = 1; tried < week && !settings_.workingDays.contains(day.dayOfWeek()); ++tried)
        day = day.addDays(1);
    return day;
}

Task<> InstallationSchedulingState::loadSchedulingData()
{
    const int load = load_.begin();
    touch();
    const auto assignees = fetchInstallationAssignees(api_);
    const auto settings = fetchPlanningSettings(api_);
    co_await allEnded(assignees, settings);
    QString problem;
    try {
        known_ = co_await assignees;
        settings_ = co_await settings;
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось загрузить настройки планирования"_s);
    }
    if (!load_.end(load, problem))
        co_return;
    touch();
    if (!problem.isEmpty())
        co_return;
    initInstallationScheduling();
    chooseInstaller(choice_.assignee.id); // whose kind only the company's list tells
    offered_ = choice_;
}

Task<> InstallationSchedulingState::loadAvailabilitySlots()
{
    const int load = periodsLoad_.begin();
    QList<AvailabilitySlot> periods = nearestPeriods_;
    try {
        periods = co_await fetchAvailabilitySlots(api_, choice_.assignee, today());
        periods.removeIf([](const AvailabilitySlot& one) { return hasPassed(one.startDate, one.startTime); });
    } catch (const std::exception&) {
        // They only save some clicks.
    }
    if (!periodsLoad_.end(load, {}))
        co_return;
    nearestPeriods_ = periods;
    touch();
}

QList<InstallationAssignee> InstallationSchedulingState::installers() const
{
    return installerChoices(known_, present_.assignee());
}

bool InstallationSchedulingState::isChosen(const AvailabilitySlot& period) const
{
    return period.startDate == choice_.startDate && period.startTime == choice_.startTime;
}

void InstallationSchedulingState::chooseStart(QDate day, const QString& time)
{
    agreed_.assignee = choice_.assignee;
    choice_ = movedTo(agreed_, day, time, settings_);
    const bool isEndOpen = isNew() && choice_.endTime.isEmpty();
    if (isEndOpen || endsBeforeItStarts(choice_))
        fillEndFromDefaultDuration();
    touch();
}

void InstallationSchedulingState::choosePeriod(const AvailabilitySlot& period)
{
    chooseStart(period.startDate, period.startTime);
    ScheduleChoice whole = choice_;
    whole.endDate = period.endDate;
    whole.endTime = period.endTime;
    const bool isEndOpen = isNew() && agreed_.endTime.isEmpty();
    // A server that tells no end leaves one that has nothing to do with the start.
    if (isEndOpen && whole.endDate >= whole.startDate && !endsBeforeItStarts(whole))
        choice_ = whole; // the next start is of no free period, and takes the usual time
}

void InstallationSchedulingState::chooseEnd(QDate day, const QString& time)
{
    choice_.endDate = day;
    choice_.endTime = time;
    agreed_ = choice_;
    touch();
}

void InstallationSchedulingState::fillEndFromDefaultDuration()
{
    constexpr qint64 day = 24 * 60;
    const qint64 end = qint64(minutesOfDay(choice_.startTime).value_or(0)) + settings_.defaultDurationMinutes;
    choice_.endDate = choice_.startDate.addDays(end / day);
    choice_.endTime = clockText(int(end % day));
}

AssigneeRef InstallationSchedulingState::installerWithId(const QString& id) const
{
    const QList<InstallationAssignee> all = installers();
    const auto found = std::ranges::find(all, id, &InstallationAssignee::id);
    return found == all.end() ? AssigneeRef() : found->ref();
}

void InstallationSchedulingState::chooseInstaller(const QString& id)
{
    choice_.assignee = installerWithId(id);
    loadAvailabilitySlots();
    touch();
}

Task<InstallationRecord> InstallationSchedulingState::send(ScheduleChoice choice, bool allowConflict)
{
    const Guard shown{orderIdOf(order_), readRevision(order_)};
    if (!isNew())
        return rescheduleInstallation(api_, plannedInstallationOf(order_).id, shown, choice, allowConflict);
    QJsonObject body{{u"order_id"_s, order_.value("id"_L1)},
        {u"scheduled_start_date"_s, formatIsoDate(choice.startDate)}, {u"scheduled_start_time"_s, choice.startTime},
        {u"technical_assignment"_s, QJsonObject{{u"version"_s, 1}}}, {u"allow_conflict"_s, allowConflict}};
    insertIfSet(body, u"scheduled_end_date", formatIsoDate(choice.endDate));
    insertIfSet(body, u"scheduled_end_time", choice.endTime);
    if (!choice.assignee.id.isEmpty())
        body.insert("assignee"_L1, assigneeToJson(choice.assignee));
    return createInstallation(api_, shown, body);
}

// What a colleague has planned meanwhile stays where the member has chosen nothing else.
Task<> InstallationSchedulingState::readOrderAnew()
{
    order_ = co_await fetchOrder(api_, orderIdOf(order_));
    mustReadOrder_ = false;
    colleaguesPlan_.clear();
    const QList<ScheduleChoice> lost = lost_; // one that is not there yet may still arrive
    touch();
    if (isNew()) {
        if (!std::exchange(present_, {}).id.isEmpty())
            colleaguesPlan_ = u"Монтаж отменён"_s;
        co_return;
    }
    const ScheduleChoice opened = present_.schedule;
    present_ = plannedInstallationOf(order_);
    const auto [merged, replaced] = mergedSchedule(opened, choice_, present_.schedule, lost);
    choice_ = merged;
    choice_.assignee = installerWithId(merged.assignee.id); // an order does not tell the kind
    agreed_ = choice_;
    colleaguesPlan_ = colleaguesText(replaced, installers());
}

// A write whose answer was lost may have arrived.
static bool isPlannedAs(const QJsonObject& order, const ScheduleChoice& sent)
{
    const InstallationSummary planned = plannedInstallationOf(order);
    return planned.status == "planned"_L1 && isStoredAs(planned.schedule, sent);
}

Task<bool> InstallationSchedulingState::scheduleInstallationForOrder()
{
    const QString whatIsDone = isNew() ? u"Монтаж запланирован на "_s : u"Монтаж перенесён на "_s;
    const bool isSaved = co_await save();
    if (isSaved) // the row of the order does not show the day
        notices_.tell(whatIsDone + formatDate(choice_.startDate), TopToastType::success);
    co_return isSaved;
}

Task<bool> InstallationSchedulingState::save()
{
    const Confirmation overlap{
        .title = u"Пересечение расписания"_s, .confirmText = u"Назначить всё равно"_s, .cancelText = u"Вернуться"_s};
    const QString whatFailed = isNew() ? u"Не удалось запланировать монтаж"_s : u"Не удалось перенести монтаж"_s;
    constexpr int mostWrites = 2; // the order may have moved on for another reason
    QString problem = u"Монтаж уже изменён в другом окне или другим сотрудником"_s;
    bool isLost = false; // what was sent last
    for (int writes = 0;; ++writes) {
        ScheduleChoice sent;
        try {
            if (mustReadOrder_) {
                co_await readOrderAnew();
                if (isPlannedAs(order_, choice_))
                    co_return true;
                if (!isNew() && !canBeMoved(present_)) { // any more
                    problem = whatFailed + u": "_s + installationStatusLabel(present_.status);
                    mustReadOrder_ = true; // the next press looks again
                    break;
                }
                if (!colleaguesPlan_.isEmpty() || isLost || writes == mostWrites)
                    break;
            }
            sent = choice_;
            const auto saved = co_await sendSchedule(
                *this, dialogs_, overlap, [this, sent](bool allowConflict) { return send(sent, allowConflict); });
            co_return saved.has_value();
        } catch (const std::exception& failure) {
            if (mustReadOrder_) { // nothing was written: the next press looks again
                if (writes == 0)
                    problem = wordsOfFailure(failure, whatFailed);
                break;
            }
            problem = wordsOfFailure(failure, whatFailed);
            isLost = mayHaveArrived(failure);
            if (isLost)
                lost_.append(sent);
            mustReadOrder_ = isLost || isOrderRevisionConflict(failure);
            isOrderOutdated_ |= mustReadOrder_;
            if (!mustReadOrder_)
                break;
        }
    }
    notices_.tell(problem, TopToastType::error);
    co_return false;
}
