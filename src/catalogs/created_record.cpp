#include "catalogs/created_record.h"

#include "core/json.h"

#include <algorithm>

std::optional<QJsonObject> createdRecord(
    const QList<QJsonObject>& before, const QList<QJsonObject>& now, const QJsonObject& sent)
{
    const auto idOf = [](const QJsonObject& record) { return textOf(record, u"id"); };
    const auto carriesIt = [&](const QJsonObject& record) {
        return std::ranges::all_of(
            sent.keys(), [&](const QString& key) { return textOf(record, key) == textOf(sent, key); });
    };
    for (const QJsonObject& record : now)
        if (carriesIt(record) && std::ranges::find(before, idOf(record), idOf) == before.end())
            return record;
    return {};
}
