#include "installations/calendar/installations_by_day.h"

#include "core/text.h"
#include "installations/calendar/installation_month.h"

#include <QLocale>

#include <algorithm>

using namespace Qt::StringLiterals;

InstallationsByDay groupInstallationsByDay(const QList<InstallationSummary>& installations, QDate month)
{
    InstallationsByDay days;
    for (const InstallationSummary& installation : installations) {
        const ScheduleChoice& schedule = installation.schedule;
        if (!schedule.startDate.isValid())
            continue;
        const QDate end = schedule.endDate.isValid() ? schedule.endDate : schedule.startDate;
        const QDate last = std::min(end, lastDayOfMonth(month));
        for (QDate day = std::max(schedule.startDate, firstDayOfMonth(month)); day <= last; day = day.addDays(1))
            days[day].append(installation);
    }
    return days;
}

// It began the evening before.
static bool endsANight(const ScheduleChoice& schedule, QDate day)
{
    return day > schedule.startDate && day == schedule.endDate && !schedule.endTime.isEmpty()
        && schedule.endTime <= schedule.startTime;
}

bool compareByStartTimeThenOrder(const InstallationSummary& a, const InstallationSummary& b, QDate day)
{
    const auto timeOf = [day](const InstallationSummary& one) {
        if (endsANight(one.schedule, day))
            return u"00:00"_s;
        return one.schedule.startTime.isEmpty() ? u"99:99"_s : one.schedule.startTime; // the whole day comes last
    };
    const QString first = timeOf(a), second = timeOf(b);
    return first == second ? a.orderNumber < b.orderNumber : first < second;
}

QList<InstallationCalendarTone> tonesOf(const QList<InstallationSummary>& installations)
{
    QList<InstallationCalendarTone> tones;
    for (const InstallationSummary& installation : installations)
        if (const auto tone = calendarToneOf(installation); !tones.contains(tone))
            tones.append(tone);
    std::ranges::sort(tones, std::greater());
    return tones;
}

QString installationCountText(qsizetype count)
{
    return russianCountPhrase(count, u"монтаж", u"монтажа", u"монтажей");
}

QString longDayText(QDate day)
{
    return QLocale(QLocale::Russian).toString(day, u"d MMMM, dddd"_s);
}

QString timeRangeText(const InstallationSummary& installation, QDate day)
{
    const ScheduleChoice& schedule = installation.schedule;
    if (schedule.startTime.isEmpty())
        return u"Весь день"_s;
    if (endsANight(schedule, day))
        return u"до "_s + schedule.endTime;
    return schedule.endTime.isEmpty() ? schedule.startTime : schedule.startTime + u'–' + schedule.endTime;
}
