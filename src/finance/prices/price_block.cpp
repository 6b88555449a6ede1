/*
 * Shows one price row as a block instead of a table line, using the same column definitions as the
 * table. The constructor creates the widgets once, and refresh() fills them for a row, so it can
 * be called again whenever the row changes. The first column becomes the heading, and the others
 * become captioned values or a status chip.
 */
#include "finance/prices/price_block.h"

#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/labeled_value.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

PriceBlock::PriceBlock(const PriceTable& table)
    : table_(table), name_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})), note_(noteLabel({})),
      edit_(new IconButton({.icon = u"edit"_s, .hint = u"Указать цену"_s})), chip_(new StatusChip)
{
    QVBoxLayout* column = columnIn(this, 12);
    QHBoxLayout* head = addRow(column, 8);
    QVBoxLayout* names = addColumn(head, 2, 1);
    names->addWidget(name_);
    names->addWidget(note_);
    head->addWidget(edit_, 0, Qt::AlignTop);
    auto* values = new QWidget;
    // Values stand in pairs from a width of 340 on and one below another when narrower.
    auto* cells = new EvenColumns(values, {.columns = [](int width) { return width < 340 ? 1 : 2; }, .gap = 12});
    // Skips the heading column, so the table must have at least one column.
    for (const PriceColumn& shown : table.columns.sliced(1)) {
        values_.append(new LabeledValue(shown.column.title));
        cells->addWidget(values_.constLast());
    }
    column->addWidget(values);
    column->addWidget(chip_, 0, Qt::AlignLeft);
    connect(edit_, &IconButton::clicked, this, &PriceBlock::pressed);
}

void PriceBlock::refresh(const PriceRow& row, const TableButton& button)
{
    const TableCell name = table_.columns.first().cell(row);
    name_->setText(name.text);
    note_->setText(name.detail);
    note_->setVisible(!name.detail.isEmpty());
    // Hidden first so that a chip from an earlier refresh does not remain when no cell brings one
    // now.
    chip_->hide();
    for (qsizetype i = 0; i < values_.size(); ++i) {
        // values_ starts at the second column, so value 0 belongs to column 1. A cell with a chip
        // hides its captioned value and uses the one shared chip below; if several cells had
        // chips, the last would win.
        const TableCell cell = table_.columns[i + 1].cell(row);
        values_[i]->setVisible(!cell.chip);
        values_[i]->setValue(cell.text);
        values_[i]->setColor(cell.color);
        if (cell.chip) {
            chip_->set(*cell.chip);
            chip_->show();
        }
    }
    // An obstacle's hint comes before the usual ones, as it tells why the price cannot be changed
    // now.
    edit_->setHint(row.obstacle ? row.obstacle->hint : row.price ? u"Изменить цену"_s : u"Указать цену"_s);
    edit_->setEnabled(button.isEnabled);
    edit_->setBusy(button.isBusy);
    setElementKey(edit_, button.elementKey);
}
