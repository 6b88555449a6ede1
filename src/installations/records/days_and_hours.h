#pragma once

#include <QDateTime>
#include <QJsonValue>

#include <optional>

// A planned day is a QDate and an hour a text "HH:MM": neither has a time zone. Only events are moments.

QDate parseDateOnly(const QJsonValue& value); // a moment counts as the local day that it falls on; null: none
std::optional<QDateTime> parseLocalDateTime(const QJsonValue& value);
QString formatIsoDate(QDate day); // as it travels

QString normalizeClockText(const QJsonValue& value); // "9:05" and "09:05:00" give "09:05"; empty: no hour
// Nothing for what no clock shows. "24:00" is an hour to the server: it stays a text and travels back as it came.
std::optional<QTime> parseTimeOfDay(QStringView clock);
std::optional<int> minutesOfDay(QStringView clock); // "24:00" gives 1440
QString clockText(int minutesOfDay); // "09:05"
