#pragma once

#include "api/api_reply.h"

// The server has called the values of an installation by several names. These readers take the first of the keys whose
// value fits; one that does not is skipped. (`firstOf` takes the first that is there, whether it fits or not.)

using JsonKeys = std::initializer_list<QLatin1StringView>;

QString firstText(const QJsonObject& json, JsonKeys keys); // trimmed; empty: none
QString firstTextOr(const QJsonObject& json, JsonKeys keys, const QString& fallback);
std::optional<bool> firstBool(const QJsonObject& json, JsonKeys keys); // also "true" and 1
std::optional<int> firstInt(const QJsonObject& json, JsonKeys keys); // a number's fraction is cut off
double firstNumberOr(const QJsonObject& json, JsonKeys keys, double fallback = 0);
QJsonObject firstMap(const QJsonObject& json, JsonKeys keys);

// The records of a list, however the answer wraps it.
template <typename Record> QList<Record> readList(const QJsonValue& answer, Record (*read)(const QJsonObject&))
{
    QList<Record> records;
    const QJsonArray list = unwrapListResponse(answer);
    records.reserve(list.size());
    for (const QJsonValue& entry : list)
        records.append(read(entry.toObject()));
    return records;
}
