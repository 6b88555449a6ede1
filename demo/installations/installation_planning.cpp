#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// When the company works, and when somebody is free.

namespace {

int minutesOf(const QString& time)
{
    return time.left(2).toInt() * 60 + time.mid(3, 2).toInt();
}

QString timeOf(int minutes)
{
    return u"%1:%2"_s.arg(minutes / 60, 2, 10, QChar(u'0')).arg(minutes % 60, 2, 10, QChar(u'0'));
}

// The free periods of one day, one after the other, each as long as an installation usually takes.
class FreePeriods {
public:
    FreePeriods(DemoService& service, const DemoRequest& request)
        : all_(service.data<DemoInstallations>()), settings_(planningOf(all_, request.member->companyId)),
          installers_(installersOf(service, request.member->companyId))
    {
        const auto value = [&](const QString& key) { return request.query.queryItemValue(key); };
        if (const DemoInstaller asked{value(u"assignee_kind"_s), value(u"assignee_id"_s)}; !asked.id.isEmpty())
            installers_.removeIf([&](const DemoInstaller& one) { return one != asked; });
    }

    void addOf(QDate day, int limit, QJsonArray& slots_) const
    {
        if (!listOf(settings_, u"working_days").contains(day.dayOfWeek()))
            return;
        const int end = minutesOf(textOf(settings_, u"day_end_time"));
        const int step = std::max(1, integerOf(settings_, u"slot_step_minutes", 30));
        int start = minutesOf(textOf(settings_, u"day_start_time"));
        const int length = std::min(integerOf(settings_, u"default_duration_minutes", 240), end - start);
        const QDateTime now = QDateTime::currentDateTime();
        while (day == now.date() && start < minutesOf(now.time().toString(u"HH:mm"_s)))
            start += step;
        while (length > 0 && start + length <= end && slots_.size() < limit) {
            const DemoSchedule schedule{day, day, timeOf(start), timeOf(start + length)};
            if (isSomebodyFree(schedule))
                slots_.append(QJsonObject{{u"scheduled_start_date"_s, day.toString(Qt::ISODate)},
                    {u"scheduled_end_date"_s, day.toString(Qt::ISODate)},
                    {u"scheduled_start_time"_s, schedule.startTime}, {u"scheduled_end_time"_s, schedule.endTime}});
            start += isSomebodyFree(schedule) ? length : step;
        }
    }

private:
    bool isSomebodyFree(DemoSchedule schedule) const
    {
        return std::ranges::any_of(installers_, [&](const DemoInstaller& installer) {
            schedule.installer = installer;
            return conflictsOf(all_, schedule, {}).isEmpty();
        });
    }

    const DemoInstallations& all_;
    QJsonObject settings_;
    QList<DemoInstaller> installers_;
};

DemoReply availability(DemoService& service, const DemoRequest& request)
{
    constexpr int daysAhead = 60;
    const QDate asked = QDate::fromString(request.query.queryItemValue(u"start_from"_s), Qt::ISODate);
    const QDate first = std::max(asked, QDate::currentDate());
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    const FreePeriods periods(service, request);
    QJsonArray found;
    for (int day = 0; day < daysAhead && found.size() < limit; ++day)
        periods.addOf(first.addDays(day), limit, found);
    return {.json = QJsonObject{{u"slots"_s, found}}};
}

} // namespace

QJsonObject planningOf(const DemoInstallations& all, const QString& companyId)
{
    static const QJsonObject usual{{u"working_days"_s, QJsonArray{1, 2, 3, 4, 5, 6}}, {u"day_start_time"_s, u"09:00"_s},
        {u"day_end_time"_s, u"18:00"_s}, {u"default_duration_minutes"_s, 240}, {u"slot_step_minutes"_s, 30}};
    return all.planning.value(companyId, usual);
}

void addInstallationPlanning(DemoService& service)
{
    onInstallations(service, "GET", u"/availability"_s, InstallationRight::read,
        [&service](const DemoRequest& request) { return availability(service, request); });
    onInstallations(service, "GET", u"/schedule-settings"_s, InstallationRight::read,
        [&service](const DemoRequest& request) -> DemoReply {
            const QString company = request.member->companyId;
            QJsonObject settings = planningOf(service.data<DemoInstallations>(), company);
            settings.insert("company_id"_L1, company); // tells more than it takes
            return {.json = settings};
        });
}
