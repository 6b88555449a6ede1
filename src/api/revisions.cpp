#include "api/revisions.h"

using namespace Qt::StringLiterals;

std::optional<int> readRevision(const QJsonObject& json)
{
    return parseInt(json.value(u"revision"));
}

int Revisions::remember(const QString& entityKey, int revision)
{
    const auto known = known_.find(entityKey);
    if (known == known_.end()) {
        known_.insert(entityKey, {revision, {}});
        return revision;
    }
    return known->highest = std::max(known->highest, revision);
}

std::optional<int> Revisions::of(const QString& entityKey) const
{
    const auto known = known_.constFind(entityKey);
    return known == known_.constEnd() ? std::nullopt : std::optional(known->highest);
}

void Revisions::noteOwnWrite(const QString& entityKey, std::optional<int> from, std::optional<int> to)
{
    if (!from || !to || *from >= *to)
        return;
    remember(entityKey, *to);
    known_[entityKey].ownSteps.insert(*from, *to);
}

std::optional<int> Revisions::afterOwnWrites(const QString& entityKey, std::optional<int> shown) const
{
    if (!shown)
        return of(entityKey);
    const auto known = known_.constFind(entityKey);
    int revision = *shown;
    while (known != known_.constEnd() && known->ownSteps.contains(revision))
        revision = known->ownSteps.value(revision);
    return revision;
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
