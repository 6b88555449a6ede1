#include "administration/people/people_section.h"

#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

PeopleSection::PeopleSection(const QString& icon, const QString& title, const QString& emptyText, QWidget* parent)
    : QWidget(parent), count_(new StatusChip), rows_(new KeyedRows), empty_(new Card)
{
    QVBoxLayout* column = columnIn(this, 8);
    QHBoxLayout* heading = addRow(column, 8);
    heading->addWidget(new IconView(icon));
    heading->addWidget(headingLabel(title));
    heading->addWidget(count_);
    heading->addStretch(1);
    columnIn(empty_)->addWidget(new ElidedLabel(emptyText, {.color = &UiColors::secondaryText, .lines = 0}));
    column->addWidget(empty_);
    column->addWidget(rows_);
}

void PeopleSection::show(const RowSource& rows)
{
    count_->set({.text = QString::number(rows.keys.size()), .isPill = true});
    empty_->setVisible(rows.keys.isEmpty());
    rows_->setVisible(!rows.keys.isEmpty());
    rows_->show(rows);
}
