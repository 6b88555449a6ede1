#include "catalog_data/productions.h"

#include "api/cached_reads.h"

#include <algorithm>

using namespace Qt::StringLiterals;

Task<QList<QJsonObject>> fetchActiveProductions(ApiClient& api, bool networkFirst)
{
    co_return objectsOf(co_await getCachedList(api,
        {.cacheNamespace = u"reference:productions"_s,
            .key = u"productions:true"_s,
            .path = u"/api/productions/"_s,
            .query = {{u"is_active"_s, u"true"_s}},
            .forceNetwork = networkFirst}));
}

QString pickDefaultProductionId(const QList<QJsonObject>& productions, const QString& preferredId)
{
    const auto idOf = [](const QJsonObject& production) { return textOf(production, u"id"); };
    if (!preferredId.isEmpty() && std::ranges::find(productions, preferredId, idOf) != productions.end())
        return preferredId;
    for (const QJsonObject& production : productions)
        if (textOf(production, u"code") == "main"_L1)
            return idOf(production);
    return productions.isEmpty() ? QString() : idOf(productions.first());
}

QString productionDisplayName(const QJsonObject& production)
{
    QStringList words{trimmedTextOf(production, u"name"), trimmedTextOf(production, u"code")};
    words.removeAll(QString());
    return words.isEmpty() ? u"Производство"_s : words.join(u" · "_s);
}
