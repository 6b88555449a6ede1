#include "pricing/price_breakdown_dialog.h"

#include "order_data/order_record.h"
#include "ui/display/elided_label.h"
#include "ui/display/labeled_value.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/lists/data_table.h"

using namespace Qt::StringLiterals;

namespace {

QWidget* summaryTiles(const QList<PriceFigure>& figures)
{
    auto* tiles = new QWidget;
    auto* flow = new FlowLayout(tiles, {.gap = 20, .lineGap = 12, .alignment = Qt::AlignLeft | Qt::AlignTop});
    for (const PriceFigure& figure : figures) {
        auto* tile = new LabeledValue(figure.caption, figure.value);
        constexpr int leastWidth = 108;
        tile->setMinimumWidth(leastWidth);
        flow->addWidget(tile);
    }
    return tiles;
}

// A name and three figures, in the same proportions in both dialogs.
DataTable* breakdownTable(const QStringList& titles, const QString& key, bool isClickable = false)
{
    QList<TableColumn> columns;
    for (const int share : {22, 12, 11, 12})
        columns.append({.title = titles[columns.size()],
            .share = share,
            .alignment = columns.isEmpty() ? Qt::AlignLeft : Qt::AlignRight});
    auto* table = new DataTable({.columns = columns, .rowHeight = 0, .isClickable = isClickable});
    setElementKey(table, key);
    return table;
}

// As high as its rows: the dialog scrolls.
void showAll(DataTable* table, const TableSource& rows)
{
    table->show(rows);
    table->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Minimum);
}

TableRow rowOf(const BreakdownLineRow& line)
{
    const QColor alertTint(0xdc, 0x26, 0x26, 20);
    QColor UiColors::*color = line.needsAttention ? &UiColors::error : &UiColors::text;
    const Weight weight = line.needsAttention ? Weight::bold : Weight::normal;
    return {.cells = {{.text = line.label, .lines = 2, .weight = weight, .color = color},
                {.text = line.quantity, .weight = weight, .color = color},
                {.text = line.unitPrice, .weight = weight, .color = color},
                {.text = rubleText(line.total), .weight = Weight::bold, .color = color}},
        .tint = line.needsAttention ? alertTint : QColor()};
}

} // namespace

QString priceBreakdownTitle(const QJsonObject& position)
{
    return u"Состав цены позиции "_s + shownNumberOf(position);
}

PriceBreakdownDialog::PriceBreakdownDialog(const QString& title, const PriceBreakdown& breakdown, bool canPrint)
    : DialogOf({.title = title, .width = 868, .gap = 18, .mostHeight = 620}), breakdown_(breakdown)
{
    body()->addWidget(summaryTiles(breakdown.totals));
    if (!breakdown.groups.isEmpty())
        addGroups();
    if (canPrint) {
        Button* print = addButton({.text = u"Печать"_s, .icon = u"print"_s, .kind = ButtonKind::text});
        setElementKey(print, u"pricing-breakdown-print"_s);
        connect(print, &Button::clicked, this, [this] { closeWith(true); });
    }
    connect(addButton({.text = u"Закрыть"_s}), &Button::clicked, this, &Dialog::cancel);
}

void PriceBreakdownDialog::addGroups()
{
    const QString profile = breakdown_.profileName.isEmpty() ? QString() : u" ("_s + breakdown_.profileName + u')';
    body()->addWidget(headingLabel(u"Наценка по группам"_s + profile));
    auto* table =
        breakdownTable({u"Группа"_s, u"База"_s, u"Процент"_s, u"Сумма"_s}, u"pricing-breakdown-groups"_s, true);
    showAll(table, tableRowsOf(breakdown_.groups, &MarkupGroupRow::label, [](const MarkupGroupRow& group) {
        return TableRow{.cells = {{.text = group.label,
                                      .lines = 2,
                                      .buttons = {{.name = u"composition"_s,
                                          .icon = u"help_outline"_s,
                                          .hint = u"Показать состав группы"_s}}},
                            {.text = rubleText(group.base)}, {.text = formatPercentText(group.percent)},
                            {.text = rubleText(group.amount), .weight = Weight::bold}}};
    }));
    const auto showGroup = [this](const QString& label) {
        for (const MarkupGroupRow& group : std::as_const(breakdown_.groups))
            if (group.label == label)
                return showDialog(*this, new GroupCompositionDialog(group));
    };
    connect(table, &DataTable::buttonPressed, this, showGroup);
    connect(table, &DataTable::rowPressed, this, showGroup); // Enter on a row, too
    constexpr int mostWidth = 640; // the figures stay close to their names
    table->setMaximumWidth(mostWidth);
    body()->addWidget(table);
}

GroupCompositionDialog::GroupCompositionDialog(const MarkupGroupRow& group)
    : DialogOf({.title = u"Состав цены: "_s + group.label, .width = 748, .gap = 16, .mostHeight = 560})
{
    body()->addWidget(summaryTiles(groupSummaryTiles(group)));
    if (group.rows.isEmpty()) {
        body()->addWidget(noteLabel(u"Детальные строки для этой группы не переданы расчётом."_s));
    } else {
        auto* table = breakdownTable(
            {u"Комплектующая"_s, u"Кол-во"_s, group.priceColumn, u"Итого"_s}, u"pricing-group-composition"_s);
        showAll(table, tableRowsOf(group.rows, &BreakdownLineRow::label, rowOf));
        body()->addWidget(table);
    }
    connect(addButton({.text = u"Закрыть"_s}), &Button::clicked, this, &Dialog::cancel);
}
