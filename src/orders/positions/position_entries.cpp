#include "orders/positions/position_entries.h"

#include "core/json.h"
#include "order_data/order_record.h"
#include "orders/positions/position_texts.h"

#include <QMap>
#include <QSet>

using namespace Qt::StringLiterals;

namespace {

constexpr qint64 unnumbered = 100000; // after everything that has a number, in the server's order

std::optional<qint64> numberOfItem(const QJsonObject& item)
{
    if (const auto number = positionNumberOf(item.value("position_label"_L1)))
        return number;
    if (const auto number = positionNumberOf(item.value("position_display_label"_L1)))
        return number;
    return parseLooseInt(item.value("position_number"_L1));
}

std::optional<qint64> numberOfGroup(const QJsonObject& group)
{
    if (const auto number = positionNumberOf(group.value("name"_L1)))
        return number;
    std::optional<qint64> lowest;
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules")))
        if (const auto number = numberOfItem(objectOf(module, u"item")))
            lowest = std::min(*number, lowest.value_or(*number));
    return lowest;
}

// What the server calls it, and with it the client's offer. An assembled position may only know it from its modules.
int givenNumberOf(const PositionListEntry& entry)
{
    if (!entry.isAssembly())
        return integerOf(entry.item, u"position_number");
    const QJsonObject module = listOf(entry.group, u"modules").first().toObject();
    const int number = integerOf(entry.group, u"position_number");
    return number > 0 ? number : integerOf(objectOf(module, u"item"), u"position_number");
}

// By the number that is shown; without one, by the first that its texts name ("ОК-3").
qint64 placeOf(const PositionListEntry& entry, qsizetype placeInAnswer)
{
    if (const int given = givenNumberOf(entry); given > 0)
        return given;
    const auto named = entry.isAssembly() ? numberOfGroup(entry.group) : numberOfItem(entry.item);
    return named.value_or(unnumbered + placeInAnswer);
}

} // namespace

QList<PositionListEntry> sortedPositionEntries(const QList<QJsonObject>& items, const QList<QJsonObject>& groups)
{
    // By number; equal ones stay as they are: assembled positions first, then the server's order.
    QMap<std::pair<qint64, qsizetype>, PositionListEntry> sorted;
    QSet<QString> assembledItemIds;
    for (qsizetype place = 0; place < groups.size(); ++place) {
        const QJsonObject& group = groups[place];
        for (const QJsonObject& module : objectsOf(listOf(group, u"modules")))
            assembledItemIds.insert(moduleItemIdOf(module));
        const PositionListEntry entry{.id = textOf(group, u"id"), .group = group};
        sorted.insert({placeOf(entry, place), sorted.size()}, entry);
    }
    for (qsizetype place = 0; place < items.size(); ++place) {
        const QJsonObject& item = items[place];
        const QString id = textOf(item, u"id");
        const PositionListEntry entry{.id = id, .item = item};
        if (id.isEmpty() || !assembledItemIds.contains(id))
            sorted.insert({placeOf(entry, place), sorted.size()}, entry);
    }
    QList<PositionListEntry> entries = sorted.values();
    for (int i = 0; i < entries.size(); ++i) {
        const int given = givenNumberOf(entries[i]);
        entries[i].displayNumber = given > 0 ? given : i + 1;
    }
    return entries;
}
