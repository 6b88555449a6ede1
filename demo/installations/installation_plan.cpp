#include "demo/installations/installation_lines.h"
#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// Who has been where, and who goes where next.

namespace {

constexpr int newOnesPerDay = 3;
const QString planned = u"planned"_s;

bool isWorkingDay(QDate day)
{
    return day.dayOfWeek() != Qt::Sunday;
}

QDate workingDay(QDate day, int step) // this one, or the next one in that direction
{
    return isWorkingDay(day) ? day : day.addDays(step);
}

QDate workingDaysBefore(QDate day, int count)
{
    while (count-- > 0)
        day = workingDay(day.addDays(-1), -1);
    return day;
}

QDate lastDayOfMonth(QDate day)
{
    return {day.year(), day.month(), day.daysInMonth()};
}

QList<DemoInstaller> sampleInstallers()
{
    QList<DemoInstaller> installers;
    for (const DemoMember& member : DemoPeople().members)
        if (member.companyId == demoCompany && textOf(member.membership, u"role") == "installer"_L1)
            installers.append({u"member"_s, textOf(member.me, u"id"), textOf(member.me, u"full_name")});
    for (const QJsonObject& external : sampleExternalInstallers())
        installers.append({u"external"_s, textOf(external, u"id"), textOf(external, u"display_name")});
    return installers;
}

// Gives each installation the next free installer: three new ones a day, every fourth two or three days long.
class Diary {
public:
    Diary() : installers_(sampleInstallers()), gone_(installers_.takeLast())
    {
        for (int windows = 1; windows <= mostSampleWindows; ++windows)
            estimates_.append(sampleLines(windows, true));
    }

    void goTo(QDate day)
    {
        day_ = workingDay(day, 1);
        begunOnDay_ = 0;
    }
    DemoInstallation& add(const DemoOrder& order, const QString& status)
    {
        if (begunOnDay_++ == newOnesPerDay) {
            goTo(day_.addDays(1));
            begunOnDay_ = 1;
        }
        const bool isLong = ++count_ % 4 == 0;
        const QDate saturday = day_.addDays(Qt::Saturday - day_.dayOfWeek());
        const QDate end = isLong ? std::min(day_.addDays(1 + count_ / 4 % 2), saturday) : day_;
        return add(order, status, day_, end);
    }
    DemoInstallation& add(const DemoOrder& order, const QString& status, QDate start, QDate end)
    {
        const bool isShort = start == end && count_ % 5 != 0;
        const bool isAfternoon = isShort && count_ % 2 == 0;
        DemoSchedule schedule{start, end, isAfternoon ? u"13:30"_s : u"09:00"_s,
            !isShort          ? u"18:00"_s
                : isAfternoon ? u"17:30"_s
                              : u"13:00"_s};
        schedule.installer = nextFree(schedule);
        plan_.append({.id = u"f3000000-0000-0000-0000-%1"_s.arg(order.number, 12, 10, QChar(u'0')),
            .orderId = order.id,
            .status = status,
            .schedule = schedule,
            .lines = estimates_[sampleWindowsOf(order) - 1]});
        const bool isBegun = status == "completed"_L1 || status == "in_progress"_L1;
        const QDate dayBefore = std::min(start, QDate::currentDate()).addDays(-1);
        const QString confirmed = dayBefore.toString(Qt::ISODate) + u"T12:40:00Z"_s;
        if (isBegun || count_ % 3 != 0)
            plan_.last().facts.insert("task_confirmed_at"_L1, confirmed);
        if (isBegun || count_ % 4 == 0)
            plan_.last().facts.insert("materials_confirmed_at"_L1, confirmed);
        return plan_.last();
    }
    const DemoInstaller& gone() const { return gone_; }
    QList<DemoInstallation> take() { return std::move(plan_); }

private:
    DemoInstaller nextFree(const DemoSchedule& schedule)
    {
        constexpr int memory = 24; // none that is further back can still be under way
        const auto isBusy = [&](const DemoInstaller& installer) {
            return std::any_of(plan_.cend() - std::min<qsizetype>(memory, plan_.size()), plan_.cend(),
                [&](const DemoInstallation& other) {
                    return other.schedule.startDate <= schedule.endDate && other.schedule.endDate >= schedule.startDate
                        && other.schedule.installer == installer;
                });
        };
        for (qsizetype tried = 1; tried < installers_.size() && isBusy(installers_[turn_ % installers_.size()]);
             ++tried)
            ++turn_;
        return installers_[turn_++ % installers_.size()];
    }

    QList<QList<QJsonObject>> estimates_; // shared by all of one size
    QList<DemoInstaller> installers_;
    DemoInstaller gone_; // the last one of the list
    QList<DemoInstallation> plan_;
    QDate day_;
    int begunOnDay_ = 0;
    int count_ = 0;
    qsizetype turn_ = 0;
};

// A client who fills every card.
const DemoOrder* withLongestName(const DemoOrders& orders, const QList<const DemoOrder*>& among)
{
    return *std::ranges::max_element(
        among, {}, [&](const DemoOrder* order) { return orders.clients.value(order->clientId).name.size(); });
}

void addSamples(Diary& diary, QList<const DemoOrder*>& orders, QDate today) // the last one has the longest name
{
    using enum SampleInstallation;
    const auto mark = [](DemoInstallation& one, SampleInstallation sample) -> DemoInstallation& {
        one.sample = sample;
        return one;
    };
    const QDate before = workingDaysBefore(today, 1);
    mark(diary.add(*orders.takeFirst(), planned, before, before), overdue);
    const QDate lastDay = lastDayOfMonth(today.addDays(3)); // whoever is under way today is free by then
    mark(diary.add(*orders.takeFirst(), planned, lastDay, lastDay.addDays(2)), acrossMonths);

    diary.goTo(today.addDays(1));
    const DemoSchedule taken = diary.add(*orders.takeFirst(), planned).schedule;
    mark(diary.add(*orders.takeFirst(), planned), overlap).schedule = taken;
    DemoSchedule& open = mark(diary.add(*orders.takeFirst(), planned), withoutInstaller).schedule;
    open = {open.startDate, open.startDate, {}, {}};
    const DemoOrder& unpriced = *orders.takeFirst();
    mark(diary.add(unpriced, planned), missingPrice).lines = sampleLines(sampleWindowsOf(unpriced), false);
    mark(diary.add(*orders.takeFirst(), planned), installerLeft).schedule.installer = diary.gone();
    mark(diary.add(*orders.takeLast(), planned), longName);
    mark(diary.add(*orders.takeFirst(), u"cancelled"_s), cancelled);
}

} // namespace

QList<DemoInstallation> plannedInstallations(QDate today, int mostFinished)
{
    const DemoOrders orders; // as they are before anybody changes them
    QList<const DemoOrder*> done, underWay, ready; // the oldest first
    for (auto order = orders.orders.rbegin(); order != orders.orders.rend(); ++order) {
        if (order->sample || !sampleScenarioOf(*order).value_or(false))
            continue;
        auto& group = order->status == "completed"_L1 ? done : order->status == "ready"_L1 ? ready : underWay;
        group.append(&*order);
    }
    done = done.last(std::min<qsizetype>(done.size(), mostFinished));
    Diary diary;
    const QDate lastDay = workingDay(today, -1); // what is under way began before it, whatever the hour is now
    diary.goTo(workingDaysBefore(lastDay, 1 + int(done.size() + underWay.size() - 1) / newOnesPerDay));
    for (const DemoOrder* order : std::as_const(done)) {
        QDate& end = diary.add(*order, u"completed"_s).schedule.endDate;
        end = std::min(end, workingDaysBefore(lastDay, 2));
    }
    for (const DemoOrder* order : std::as_const(underWay)) {
        QDate& end = diary.add(*order, u"in_progress"_s).schedule.endDate;
        end = std::max(end, lastDay);
    }
    const DemoOrder* longest = withLongestName(orders, ready);
    ready.removeOne(longest);
    ready.resize(ready.size() * 2 / 3); // the others still wait
    ready.append(longest);
    addSamples(diary, ready, today);
    for (const DemoOrder* order : std::as_const(ready))
        diary.add(*order, planned);
    return diary.take();
}
