#include "installations/card/line_list.h"

#include "core/text.h"
#include "installations/card/line_box.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/keyed_rows.h"

#include <QResizeEvent>

using namespace Qt::StringLiterals;

static constexpr int leastTableWidth = 760;

LineList::LineList()
    : table_(new DataTable({.columns = {{.title = u"Тип"_s, .width = 100}, {.title = u"Наименование"_s},
                                {.title = u"Кол-во"_s, .width = 116, .alignment = Qt::AlignRight},
                                {.title = u"Цена"_s, .width = 124, .alignment = Qt::AlignRight},
                                {.title = u"Затраты"_s, .width = 124, .alignment = Qt::AlignRight}, {.width = 140}},
        .rowHeight = 0,
        .leastWidth = leastTableWidth - 2,
        .mostRowsHeight = QWIDGETSIZE_MAX})),
      boxes_(new KeyedRows)
{
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(table_);
    column->addWidget(boxes_);
    connect(table_, &DataTable::buttonPressed, this, &LineList::press);
}

static QStringList keysOf(const QList<InstallationLine>& lines)
{
    QStringList keys;
    QHash<QString, int> seen;
    for (const InstallationLine& line : lines) {
        const QString name = line.id.isEmpty() ? u"new "_s + line.name : line.id;
        keys << name + u' ' + QString::number(seen[name]++);
    }
    return keys;
}

void LineList::refresh(const QList<InstallationLine>& lines, bool isLocked)
{
    if (std::exchange(isLocked_, isLocked) == isLocked && lines == lines_)
        return;
    lines_ = lines;
    keys_ = keysOf(lines);
    leaving_.clear();
    showLines();
}

void LineList::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    const auto isWide = [](const QSize& size) { return size.width() >= leastTableWidth; };
    if (isWide(event->size()) != isWide(event->oldSize()))
        showLines();
}

QList<TableButton> LineList::actionsOf(qsizetype index) const
{
    return {{.name = u"up"_s, .icon = u"arrow_upward"_s, .hint = u"Выше"_s, .isEnabled = !isLocked_ && index > 0},
        {.name = u"down"_s,
            .icon = u"arrow_downward"_s,
            .hint = u"Ниже"_s,
            .isEnabled = !isLocked_ && index + 1 < lines_.size()},
        {.name = u"edit"_s, .icon = u"edit"_s, .hint = u"Изменить"_s, .isEnabled = !isLocked_},
        {.name = u"remove"_s, .icon = u"delete"_s, .hint = u"Удалить"_s, .isEnabled = !isLocked_}};
}

static QString amountText(std::optional<double> roubles)
{
    return roubles ? formatMoney(*roubles, 0, 2) : u"—"_s;
}

void LineList::showLines()
{
    const bool isWide = width() >= leastTableWidth;
    const auto keyOf = [](const QString& key) { return key; };
    table_->setVisible(isWide);
    boxes_->setVisible(!isWide);
    if (!isWide) {
        const auto make = [this](const QString& key) {
            auto* box = new LineBox(actionsOf(0));
            connect(box, &LineBox::actionWanted, this, [this, key](const QString& action) { press(key, action); });
            return box;
        };
        return boxes_->show(rowsOf(keys_, keyOf, make, [this](LineBox* box, const QString& key) {
            const qsizetype index = keys_.indexOf(key);
            box->refresh(lines_[index], actionsOf(index));
        }));
    }
    table_->show(tableRowsOf(keys_, keyOf, [this](const QString& key) {
        const qsizetype index = keys_.indexOf(key);
        const InstallationLine& line = lines_[index];
        constexpr int mostLines = 4;
        return TableRow{.cells = {{.text = labelOf(line.kind), .color = &UiColors::secondaryText},
                            {.text = line.name, .lines = mostLines, .weight = Weight::medium},
                            {.text = quantityText(line)}, {.text = amountText(line.saleAmount)},
                            {.text = amountText(line.costAmount)}, {.buttons = actionsOf(index)}}};
    }));
}

void LineList::press(const QString& key, const QString& action)
{
    const qsizetype index = keys_.indexOf(key);
    if (index < 0 || leaving_.contains(key))
        return;
    const InstallationLine line = lines_[index];
    if (action == "edit"_L1)
        emit editWanted(line);
    else if (action == "remove"_L1) {
        leaving_.insert(key); // pressed again before the row has gone, its bin would take one that says the same
        emit removeWanted(line);
    } else
        emit moveWanted(line, action == "up"_L1 ? -1 : 1);
}
