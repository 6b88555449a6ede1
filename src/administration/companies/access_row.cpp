/*
 * A card with an icon, a title and a muted detail line, and room for one control at the end. The
 * constructor builds the empty layout, and set() fills it and can be called again to show somebody
 * else.
 */
#include "administration/companies/access_row.h"

#include "ui/controls/copyable_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

AccessRow::AccessRow(QWidget* trailing)
    : Card({.padding = 0}), icon_(new IconView), title_(new CopyableLabel({.weight = Weight::medium, .lines = 2})),
      detail_(new CopyableLabel({.size = 12, .color = &UiColors::secondaryText, .lines = 3}))
{
    constexpr int besideControl = 8; // a control has space of its own around its pictogram
    QHBoxLayout* row = rowIn(this, 12, {16, 8, trailing ? besideControl : 16, 8});
    row->addWidget(icon_);
    QVBoxLayout* texts = addColumn(row, 2, 1);
    texts->addWidget(title_);
    texts->addWidget(detail_);
    // Without a control the right margin equals the left one, 16.
    if (trailing)
        row->addWidget(trailing);
}

void AccessRow::set(const AccessRowTexts& texts)
{
    icon_->setIcon(texts.icon);
    title_->setText(texts.title);
    detail_->setText(texts.detail);
}
