#include "api/revisions.h"

using namespace Qt::StringLiterals;

std::optional<int> readRevision(const QJsonObject& json)
{
    const auto revision = parseInteger(json.value(u"revision"));
    return revision ? std::optional(int(*revision)) : std::nullopt;
}

int Revisions::remember(const QString& entityKey, int revision)
{
    const auto known = revisions_.constFind(entityKey);
    if (known != revisions_.constEnd() && *known >= revision)
        return *known;
    revisions_.insert(entityKey, revision);
    return revision;
}

std::optional<int> Revisions::of(const QString& entityKey) const
{
    const auto known = revisions_.constFind(entityKey);
    return known == revisions_.constEnd() ? std::nullopt : std::optional(*known);
}

QJsonObject Revisions::apply(const QString& entityKey, QJsonObject json, const ApiReply* reply)
{
    auto revision = readRevision(json);
    if (!revision && reply) {
        bool isNumber = false;
        const int tag = reply->header("etag").replace('"', "").trimmed().toInt(&isNumber);
        if (isNumber)
            revision = tag;
    }
    if (revision) {
        remember(entityKey, *revision);
        if (!json.contains("revision"_L1))
            json.insert("revision"_L1, *revision);
    }
    return json;
}
