#include "core/merged_changes.h"

#include "core/json.h"

#include <algorithm>
#include <functional>

namespace {

// One place of the document in each version; undefined where it isn't there.
struct Place {
    QJsonValue opened, mine, now;
    QList<QJsonValue> attempts;

    Place part(const std::function<QJsonValue(const QJsonValue& whole)>& of) const
    {
        Place part{of(opened), of(mine), of(now), {}};
        for (const QJsonValue& attempt : attempts)
            part.attempts.append(of(attempt));
        return part;
    }
};

bool isNothing(const QJsonValue& value)
{
    return value.isUndefined() || value.isNull();
}

class Merge {
public:
    explicit Merge(const EditedVersions& versions) : idKeys_(versions.idKeys), told_(versions.told) { }

    QJsonObject mergedObject(const Place& place, const QStringList& path)
    {
        QStringList keys = place.mine.toObject().keys() + place.now.toObject().keys();
        keys.removeDuplicates();
        QJsonObject object;
        for (const QString& key : std::as_const(keys)) {
            const Place member = place.part([&key](const QJsonValue& whole) { return whole.toObject().value(key); });
            if (const QJsonValue value = merged(member, path + QStringList(key)); !value.isUndefined())
                object.insert(key, value);
        }
        return object;
    }

    QList<ReplacedValue> replaced;

private:
    QJsonValue merged(const Place& place, const QStringList& path)
    {
        const auto isNow = [&place](const QJsonValue& value) { return isSameValue(value, place.now); };
        if (isNow(place.mine))
            return place.now;
        const auto isTold = [&](const ReplacedValue& value) { return value.path == path && isNow(value.theirs); };
        if (isNow(place.opened) || std::ranges::any_of(place.attempts, isNow) || std::ranges::any_of(told_, isTold))
            return place.mine;
        // Who was told has decided, also when he went back to what he had opened.
        const auto isDecided = [&path](const ReplacedValue& value) {
            return value.path.size() >= path.size() && value.path.first(path.size()) == path;
        };
        // He may have taken back what an attempt of his had changed: it can have arrived, under the colleague's change.
        const auto isOtherwise = [&place](const QJsonValue& attempt) {
            return !attempt.isUndefined() && !isSameValue(attempt, place.opened);
        };
        if (isSameValue(place.mine, place.opened) && std::ranges::none_of(told_, isDecided)
            && std::ranges::none_of(place.attempts, isOtherwise))
            return place.now;
        if (place.mine.isObject() && place.now.isObject())
            return mergedObject(place, path);
        if (hasIds(place.mine, true) && hasIds(place.now) && (isNothing(place.opened) || hasIds(place.opened)))
            return mergedList(place, path);
        replaced.append({path, place.now, place.mine});
        return place.mine;
    }

    // What only the other one has comes last. The member's order holds when he changed it.
    QJsonArray mergedList(const Place& place, const QStringList& path)
    {
        const QStringList mine = idsIn(place.mine), opened = idsIn(place.opened), now = idsIn(place.now);
        const auto common = [](QStringList ids, const QStringList& others) {
            ids.removeIf([&others](const QString& id) { return !others.contains(id); });
            return ids;
        };
        QStringList ids = common(mine, opened) == common(opened, mine) ? now + mine : mine + now;
        ids.removeDuplicates();
        QJsonArray list;
        for (const QString& id : std::as_const(ids)) {
            const Place entry = place.part([&](const QJsonValue& whole) { return entryOf(whole, id); });
            if (const QJsonValue value = merged(entry, path + QStringList(id)); !value.isUndefined())
                list.append(value);
        }
        for (const QJsonObject& entry : objectsOf(place.mine.toArray()))
            if (idOf(entry).isEmpty())
                list.append(entry); // the server has not seen it yet
        return list;
    }

    QString idOf(const QJsonObject& entry) const
    {
        for (const QString& key : idKeys_)
            if (const QString id = textOf(entry, key); !id.isEmpty())
                return id;
        return {};
    }

    QStringList idsIn(const QJsonValue& list) const
    {
        QStringList ids;
        for (const QJsonObject& entry : objectsOf(list.toArray()))
            if (const QString id = idOf(entry); !id.isEmpty())
                ids.append(id);
        return ids;
    }

    // When an id comes twice, nobody knows which entry is meant.
    bool hasIds(const QJsonValue& list, bool mayHaveNewEntries = false) const
    {
        const QJsonArray entries = list.toArray();
        QStringList ids = idsIn(list);
        const bool areAllThere =
            ids.size() == entries.size() || (mayHaveNewEntries && objectsOf(entries).size() == entries.size());
        return list.isArray() && areAllThere && ids.removeDuplicates() == 0;
    }

    QJsonValue entryOf(const QJsonValue& list, const QString& id) const
    {
        for (const QJsonObject& entry : objectsOf(list.toArray()))
            if (idOf(entry) == id)
                return entry;
        return QJsonValue::Undefined;
    }

    const QStringList& idKeys_;
    const QList<ReplacedValue>& told_;
};

} // namespace

bool isSameValue(const QJsonValue& one, const QJsonValue& other)
{
    if (one == other || (isNothing(one) && isNothing(other)))
        return true;
    if (one.isArray() && other.isArray())
        return std::ranges::equal(one.toArray(), other.toArray(), isSameValue);
    if (one.isObject() && other.isObject()) {
        const QJsonObject a = one.toObject(), b = other.toObject();
        return std::ranges::all_of(
            a.keys() + b.keys(), [&](const QString& key) { return isSameValue(a.value(key), b.value(key)); });
    }
    const auto isPlain = [](const QJsonValue& value) { return value.isDouble() || value.isString(); };
    return isPlain(one) && isPlain(other) && textOf(one) == textOf(other);
}

MergedChanges mergedChanges(const EditedVersions& versions)
{
    Merge merge(versions);
    Place whole{versions.opened, versions.mine, versions.now, {}};
    for (const QJsonObject& attempt : versions.attempts)
        whole.attempts.append(attempt);
    const QJsonObject document = merge.mergedObject(whole, {});
    return {document, merge.replaced};
}

QJsonObject withChanges(const QJsonObject& record, const QJsonObject& before, const QJsonObject& after)
{
    return mergedChanges({.opened = before, .mine = after, .now = record}).document;
}
