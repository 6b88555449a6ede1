#include "installations/records/installation_display.h"

#include "core/clock.h"
#include "core/text.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

enum class Stage { unknown, draft, planned, confirmed, rescheduled, inProgress, completed, cancelled };

Stage stageOf(const QString& status)
{
    using enum Stage;
    static const QHash<QString, Stage> stages{{u"draft"_s, draft}, {u"planned"_s, planned}, {u"scheduled"_s, planned},
        {u"assigned"_s, planned}, {u"confirmed"_s, confirmed}, {u"ready"_s, confirmed}, {u"in_progress"_s, inProgress},
        {u"started"_s, inProgress}, {u"completed"_s, completed}, {u"done"_s, completed}, {u"cancelled"_s, cancelled},
        {u"canceled"_s, cancelled}, {u"rescheduled"_s, rescheduled}};
    return stages.value(status.trimmed().toLower(), unknown);
}

} // namespace

QString installationStatusLabel(const QString& status)
{
    switch (stageOf(status)) {
    case Stage::draft:
        return u"Черновик"_s;
    case Stage::planned:
        return u"Запланирован"_s;
    case Stage::confirmed:
        return u"Подтверждён"_s;
    case Stage::rescheduled:
        return u"Перенесён"_s;
    case Stage::inProgress:
        return u"В работе"_s;
    case Stage::completed:
        return u"Завершён"_s;
    case Stage::cancelled:
        return u"Отменён"_s;
    default:
        return isNonBlank(status) ? status : u"Статус не указан"_s;
    }
}

QColor installationStatusColor(const QString& status, const UiColors& colors)
{
    switch (stageOf(status)) {
    case Stage::completed:
        return 0x388E3C;
    case Stage::inProgress:
        return 0x1976D2;
    case Stage::cancelled:
        return colors.error;
    case Stage::rescheduled:
        return 0xEF6C00;
    case Stage::confirmed:
        return 0x00796B;
    default:
        return colors.main;
    }
}

InstallationCalendarTone calendarToneOf(const InstallationSummary& installation)
{
    return calendarToneOf(installation, currentTime().toLocalTime().date());
}

InstallationCalendarTone calendarToneOf(const InstallationSummary& installation, QDate today)
{
    using enum InstallationCalendarTone;
    const ScheduleChoice& schedule = installation.schedule;
    const QDate lastDay = schedule.endDate.isValid() ? schedule.endDate : schedule.startDate;
    switch (stageOf(installation.status)) {
    case Stage::inProgress:
        return inProgress;
    case Stage::planned:
    case Stage::confirmed:
    case Stage::rescheduled:
        return lastDay.isValid() && lastDay < today ? overdue : planned;
    default:
        return muted;
    }
}

bool canBeMoved(const InstallationSummary& installation)
{
    const InstallationCalendarTone tone = calendarToneOf(installation);
    return tone == InstallationCalendarTone::planned || tone == InstallationCalendarTone::overdue;
}

QColor toneColor(InstallationCalendarTone tone, const UiColors& colors)
{
    switch (tone) {
    case InstallationCalendarTone::planned:
        return colors.isDark ? 0x64B5F6 : 0x1976D2;
    case InstallationCalendarTone::inProgress:
        return colors.isDark ? 0xFFD54F : 0xFF8F00;
    case InstallationCalendarTone::overdue:
        return colors.isDark ? 0xE57373 : 0xD32F2F;
    case InstallationCalendarTone::muted:
        break;
    }
    return colors.secondaryText;
}

QString toneStatusLabel(const InstallationSummary& installation, InstallationCalendarTone tone)
{
    return tone == InstallationCalendarTone::overdue ? u"Просрочен"_s : installationStatusLabel(installation.status);
}

QString installationDateText(const InstallationSummary& installation)
{
    const auto& [startDate, endDate, startTime, endTime, assignee] = installation.schedule;
    QString text = periodText(installation.schedule);
    if (text.isEmpty())
        return u"Дата не назначена"_s;
    if (!startTime.isEmpty())
        text += u", "_s + startTime;
    if (!startTime.isEmpty() && !endTime.isEmpty())
        text += u'–' + endTime;
    return text;
}

QString confirmationText(const InstallationSummary& installation)
{
    if (installation.isTaskConfirmed && installation.areMaterialsConfirmed)
        return u"Задание и материалы подтверждены"_s;
    if (installation.isTaskConfirmed)
        return u"Материалы не подтверждены"_s;
    return installation.areMaterialsConfirmed ? u"Задание не подтверждено"_s : u"Требует подтверждения"_s;
}

QColor confirmationColor(const InstallationSummary& installation, const UiColors& colors)
{
    if (installation.isTaskConfirmed && installation.areMaterialsConfirmed)
        return 0x388E3C;
    return installation.isTaskConfirmed || installation.areMaterialsConfirmed ? QColor(0xEF6C00) : colors.error;
}
