/*
 * Pairs an icon with a text in two sizes, one for details and one for cards; both keep the label
 * so that the text can be replaced later.
 */
#include "ui/detail_line.h"

#include "ui/elided_label.h"
#include "ui/icon_view.h"
#include "ui/layouts.h"

DetailLine::DetailLine(const QString& icon, const QString& text, QWidget* parent)
    : QWidget(parent), text_(paragraphLabel(text))
{
    auto* row = rowIn(this, 10, {0, 4, 0, 4});
    // Aligned to the top, so the icon stays beside the first line when the text wraps.
    row->addWidget(new IconView(icon, 19), 0, Qt::AlignTop);
    row->addWidget(text_, 1);
}

void DetailLine::setText(const QString& text)
{
    text_->setText(text);
}

CardInfoRow::CardInfoRow(const QString& icon, const QString& text, QWidget* parent)
    : QWidget(parent), text_(new ElidedLabel(text, {.size = 12, .color = &UiColors::secondaryText}))
{
    auto* row = rowIn(this, 6);
    row->addWidget(new IconView(icon, 15));
    row->addWidget(text_, 1);
}

void CardInfoRow::setText(const QString& text)
{
    text_->setText(text);
}
