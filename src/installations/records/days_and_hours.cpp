#include "installations/records/days_and_hours.h"

#include "core/json.h"
#include "core/text.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

QDate parseDateOnly(const QJsonValue& value)
{
    constexpr int dateLength = 10;
    const QString text = textOf(value).trimmed();
    // Without an hour it is no moment: where summer time begins at midnight, its local midnight does not exist.
    if (text.size() == dateLength)
        return QDate::fromString(text, Qt::ISODate);
    const auto moment = tryParseDateTime(text);
    return moment ? moment->toLocalTime().date() : QDate();
}

std::optional<QDateTime> parseLocalDateTime(const QJsonValue& value)
{
    const auto moment = tryParseDateTime(textOf(value));
    return moment ? std::optional(moment->toLocalTime()) : std::nullopt;
}

QString formatIsoDate(QDate day)
{
    return day.toString(Qt::ISODate);
}

QString normalizeClockText(const QJsonValue& value)
{
    static const QRegularExpression clock(u"^([0-9]{1,2}):([0-9]{2})"_s);
    const auto match = clock.match(textOf(value).trimmed());
    return match.hasMatch() ? match.captured(1).rightJustified(2, u'0') + u':' + match.captured(2) : QString();
}

std::optional<QTime> parseTimeOfDay(QStringView clock)
{
    const auto minutes = minutesOfDay(clock);
    constexpr int day = 24 * 60;
    return minutes && *minutes < day ? std::optional(QTime(*minutes / 60, *minutes % 60)) : std::nullopt;
}

std::optional<int> minutesOfDay(QStringView clock)
{
    const QString text = normalizeClockText(clock.toString());
    const int minute = text.mid(3).toInt();
    return text.isEmpty() || minute > 59 ? std::nullopt : std::optional(text.left(2).toInt() * 60 + minute);
}

QString clockText(int minutesOfDay)
{
    return QTime(minutesOfDay / 60, minutesOfDay % 60).toString(u"HH:mm"_s);
}
