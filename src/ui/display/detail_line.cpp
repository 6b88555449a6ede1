#include "ui/display/detail_line.h"

#include "ui/layouts.h"
#include "ui/theme/icons.h"

#include <QPainter>

DetailLine::DetailLine(const QString& icon, const QString& text, QWidget* parent)
    : DetailLine(icon, paragraphLabel(text))
{
    setParent(parent);
}

DetailLine::DetailLine(const QString& icon, ElidedLabel* text) : icon_(new IconView(icon, 19)), text_(text)
{
    auto* row = rowIn(this, 10, {0, 4, 0, 4});
    row->addWidget(icon_, 0, Qt::AlignTop);
    row->addWidget(text_, 1);
}

void DetailLine::setText(const QString& text)
{
    text_->setText(text);
}

static constexpr int smallIcon = 15;

CardInfoRow::CardInfoRow(const QString& icon, const QString& text, QWidget* parent)
    : ElidedLabel(text, {.size = 12, .color = &UiColors::secondaryText}, parent), icon_(icon)
{
    constexpr int gap = 6;
    setContentsMargins(smallIcon + gap, 0, 0, 0);
}

void CardInfoRow::paintEvent(QPaintEvent* event)
{
    ElidedLabel::paintEvent(event);
    QPainter painter(this);
    drawIcon(painter, QRectF(0, (height() - smallIcon) / 2, smallIcon, smallIcon), icon_, colorsOf(this).secondaryText);
}
