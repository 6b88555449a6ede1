#include "ui/controls/section_card.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"

SectionCard::SectionCard(const QString& title, QWidget* trailing, QWidget* parent)
    : Card({.padding = 14, .radius = 12}, parent)
{
    setEdge(&UiColors::outline);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(10);
    QHBoxLayout* line = addRow(column, 8);
    line->addWidget(new ElidedLabel(title, {.size = 15, .weight = Weight::bold}), 1);
    if (trailing)
        line->addWidget(trailing);
    body_ = addColumn(column, 8);
}
