#pragma once

#include "api/api_client.h"
#include "core/clock.h"

// Lists of a catalog that are read often and change rarely, each by its key. One memory per kind of item.
template <typename Item> struct KnownLists {
    // A read that was forgotten, or that a newer one has replaced, still answers those who wait for it, and nobody
    // else.
    struct Read {
        Task<QList<Item>> items;
        bool isNetworkFirst;
        QDateTime answeredAt = {};

        bool serves(bool networkFirst) const
        {
            constexpr std::chrono::milliseconds staysKnown = std::chrono::minutes(5);
            if (!items.isReady())
                return isNetworkFirst || !networkFirst;
            return !networkFirst && isYounger(answeredAt, staysKnown);
        }
    };
    QHash<QString, std::shared_ptr<Read>> reads; // the newest of each key; a write to the catalog forgets them
    QHash<QString, QList<Item>> last; // what was shown last, also after a write
};

// The list as it is known, or else what `read` answers. Those who ask at the same time share a request; `networkFirst`
// asks the server also when the list is known.
template <typename Item>
Task<QList<Item>> knownList(ApiClient& api, QString key, bool networkFirst, std::function<Task<QList<Item>>()> read)
{
    const auto memory = api.memory<KnownLists<Item>>();
    if (const auto known = memory->reads.value(key); !known || !known->serves(networkFirst))
        memory->reads.insert(key, std::make_shared<typename KnownLists<Item>::Read>(read(), networkFirst));
    const auto current = memory->reads.value(key);
    const QList<Item> items = co_await current->items;
    if (!current->answeredAt.isValid())
        current->answeredAt = currentTime();
    if (memory->reads.value(key) == current)
        memory->last.insert(key, items);
    co_return items;
}
