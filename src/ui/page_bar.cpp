#include "ui/page_bar.h"

#include "ui/elided_label.h"
#include "ui/layouts.h"

#include <QPainter>

PageBar::PageBar(const QString& title, QWidget* parent)
    : QWidget(parent), title_(new ElidedLabel(title, {.size = 22, .weight = Weight::medium})), row_(rowIn(this, 8))
{
    constexpr int height = 56;
    setFixedHeight(height);
    row_->setContentsMargins(24, 0, 16, 0);
    row_->addWidget(title_);
    beside_ = addRow(row_, 8, 1);
    beside_->setContentsMargins(16, 0, 0, 0);
    row_->addStretch(0);
    actions_ = addRow(row_, 8);
}

void PageBar::setTitle(const QString& title)
{
    title_->setText(title);
}

void PageBar::setLeading(QWidget* control)
{
    delete std::exchange(leading_, control);
    row_->setContentsMargins(control ? 8 : 24, 0, 16, 0);
    if (control)
        row_->insertWidget(0, control);
}

void PageBar::addBeside(QWidget* control, int mostWidth)
{
    control->setMaximumWidth(mostWidth);
    beside_->addWidget(control, 1, Qt::AlignVCenter);
}

void PageBar::addAction(QWidget* control)
{
    actions_->addWidget(control);
}

const UiColors& PageBar::colors() const
{
    const UiColors& outside = colorsOf(parentWidget());
    colors_ = outside;
    colors_.surface = outside.bar;
    colors_.text = outside.onBar;
    colors_.secondaryText = mixed(outside.bar, outside.onBar, 0.75);
    if (outside.bar != outside.surface) {
        colors_.main = outside.onBar;
        colors_.onMain = outside.bar;
        colors_.accent = outside.onBar;
        colors_.outline = mixed(outside.bar, outside.onBar, 0.3);
    }
    return colors_;
}

void PageBar::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& outside = colorsOf(parentWidget());
    QPainter painter(this);
    painter.fillRect(rect(), outside.bar);
    if (outside.bar.lightness() > 128 || outside.isDark) // a coloured bar needs no line
        painter.fillRect(0, height() - 1, width(), 1, outside.outline);
}
