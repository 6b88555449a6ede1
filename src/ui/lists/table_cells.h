#pragma once

#include "ui/display/status_chip.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"

#include <QList>

#include <functional>
#include <optional>

// What a DataTable shows. Its cells are painted, not widgets, so that thousands of rows scroll smoothly.

struct TableColumn {
    QString title;
    int width = 0; // 0: a share of what the others leave
    int share = 1;
    Qt::Alignment alignment = Qt::AlignLeft;
};

struct TableButton {
    QString name; // told when it is pressed
    QString icon = {};
    QString text = {};
    QString hint = {}; // shows on a disabled one, too
    QColor UiColors::*color = &UiColors::secondaryText;
    QString elementKey = {};
    bool isEnabled = true;
    bool isBusy = false; // a ring in its place
};

enum class TableMark { none, tick, toggle };

struct TableCell {
    QString text = {};
    QString detail = {}; // muted, below
    int lines = 1; // most lines of the text
    int size = 13;
    Weight weight = Weight::normal;
    QColor UiColors::*color = &UiColors::text;
    std::optional<StatusChipOptions> chip = {}; // below the texts
    TableMark mark = TableMark::none; // before the text
    bool isMarked = false;
    bool isMarkEnabled = true;
    QString markHint = {};
    QList<TableButton> buttons = {}; // at the end
    QString hint = {};
};

struct TableRow {
    QList<TableCell> cells;
    QString elementKey = {};
    bool isBusy = false; // its controls take nothing
    bool isDimmed = false;
    QColor tint = {};
};

// Rows are asked for when they come into view.
struct TableSource {
    QList<QString> keys;
    std::function<TableRow(qsizetype)> rowAt;
};

// tableRowsOf(prices, &PriceRecord::id, [](const PriceRecord& price) { return TableRow{.cells = {...}}; })
template <typename Item, typename KeyOf, typename Make>
TableSource tableRowsOf(const QList<Item>& items, KeyOf keyOf, Make make)
{
    TableSource source;
    source.keys.reserve(items.size());
    for (const Item& item : items)
        source.keys << std::invoke(keyOf, item);
    source.rowAt = [items, make](qsizetype index) { return make(items[index]); };
    return source;
}
