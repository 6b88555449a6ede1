#include "installations/records/planning_settings.h"

#include "core/clock.h"
#include "core/numbers.h"
#include "installations/records/days_and_hours.h"
#include "installations/records/lenient_json.h"

using namespace Qt::StringLiterals;

static QString hourOr(const QJsonValue& value, const QString& fallback)
{
    const QString hour = normalizeClockText(value);
    return hour.isEmpty() ? fallback : hour;
}

PlanningSettings parsePlanningSettings(const QJsonObject& json)
{
    PlanningSettings settings;
    if (const QJsonValue days = firstOf(json, {"working_days"_L1}); !days.isUndefined()) {
        if (!days.isArray())
            throw FormatError(u"The working days are no list"_s);
        settings.workingDays.clear();
        for (const QJsonValue& day : days.toArray())
            if (day.isDouble())
                settings.workingDays.append(wholeNumber(day.toDouble()));
    }
    settings.dayStart = hourOr(json.value("day_start_time"_L1), settings.dayStart);
    settings.dayEnd = hourOr(json.value("day_end_time"_L1), settings.dayEnd);
    settings.defaultDurationMinutes =
        firstInt(json, {"default_duration_minutes"_L1}).value_or(settings.defaultDurationMinutes);
    settings.slotStepMinutes = firstInt(json, {"slot_step_minutes"_L1}).value_or(settings.slotStepMinutes);
    return settings;
}

QJsonObject planningSettingsToJson(const PlanningSettings& settings)
{
    return {{u"working_days"_s, listToJson(settings.workingDays)}, {u"day_start_time"_s, settings.dayStart},
        {u"day_end_time"_s, settings.dayEnd}, {u"default_duration_minutes"_s, settings.defaultDurationMinutes},
        {u"slot_step_minutes"_s, settings.slotStepMinutes}};
}

static QDate dayOrToday(const QJsonValue& value)
{
    const QDate day = parseDateOnly(value);
    return day.isValid() ? day : currentTime().toLocalTime().date();
}

AvailabilitySlot parseAvailabilitySlot(const QJsonObject& json)
{
    return {.startDate = dayOrToday(json.value("scheduled_start_date"_L1)),
        .endDate = dayOrToday(json.value("scheduled_end_date"_L1)),
        .startTime = hourOr(json.value("scheduled_start_time"_L1), u"09:00"_s),
        .endTime = hourOr(json.value("scheduled_end_time"_L1), u"13:00"_s)};
}
