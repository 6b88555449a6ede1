#pragma once

#include <QJsonObject>

#include <algorithm>

// The record with this id in a list of them, or null.
template <typename List> auto* withId(List& records, const QString& id)
{
    const auto found = std::ranges::find_if(records, [&id](const QJsonObject& one) { return one[u"id"] == id; });
    return found == records.end() ? nullptr : &*found;
}

// What a PUT does: members that it leaves out stay.
inline void applyChanges(QJsonObject& record, const QJsonObject& changes)
{
    for (auto change = changes.begin(); change != changes.end(); ++change)
        record.insert(change.key(), change.value());
}
