#pragma once

#include <QHash>
#include <QList>
#include <QString>

#include <functional>
#include <type_traits>

class QWidget;

// What a list of row widgets shows: an id for each row, and how the row is made and brought up to date.
struct RowSource {
    QList<QString> keys;
    std::function<QWidget*(qsizetype)> make;
    std::function<void(QWidget*, qsizetype)> refresh;
};

// rowsOf(state_.clients(), &ClientRecord::id,
//     [this](const ClientRecord& client) { return new ClientRow(client.id); },
//     [](ClientRow* row, const ClientRecord& client) { row->refresh(client); })
template <typename Item, typename KeyOf, typename Make, typename Refresh>
RowSource rowsOf(const QList<Item>& items, KeyOf keyOf, Make make, Refresh refresh)
{
    using Row = std::remove_pointer_t<std::invoke_result_t<Make, const Item&>>;
    RowSource source;
    QHash<QString, int> seen;
    for (const Item& item : items) {
        const QString key = std::invoke(keyOf, item);
        const int times = seen[key]++; // ids of the server may be missing or come twice
        source.keys << (times ? key + QChar(0) + QString::number(times) : key);
    }
    source.make = [items, make](qsizetype index) -> QWidget* { return make(items[index]); };
    source.refresh = [items, refresh](QWidget* row, qsizetype index) { refresh(static_cast<Row*>(row), items[index]); };
    return source;
}

// Several lists below each other, of different rows. An id that goes from one to another takes its row along.
inline RowSource joined(const QList<RowSource>& parts)
{
    RowSource all;
    QList<std::pair<qsizetype, qsizetype>> places; // the part, and the row in it
    for (qsizetype part = 0; part < parts.size(); ++part) {
        all.keys += parts[part].keys;
        for (qsizetype row = 0; row < parts[part].keys.size(); ++row)
            places.append({part, row});
    }
    all.make = [parts, places](qsizetype index) {
        const auto [part, row] = places[index];
        return parts[part].make(row);
    };
    all.refresh = [parts, places](QWidget* widget, qsizetype index) {
        const auto [part, row] = places[index];
        parts[part].refresh(widget, row);
    };
    return all;
}
