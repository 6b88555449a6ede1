/*
 * Places a menu beside its content or above it, by its own width. `resizeEvent` calls `arrange`
 * only when the width crosses the limit, and the menu's `isStrip` is the one record of the present
 * state.
 */
#include "ui/pages/section_area.h"

#include "ui/layouts.h"
#include "ui/pages/section_menu.h"
#include "ui/theme/colors.h"

#include <QPainter>
#include <QResizeEvent>

SectionArea::SectionArea(SectionMenu* menu, QWidget* content, SectionAreaOptions options)
    : menu_(menu), options_(options), layout_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), options.gap))
{
    layout_->addWidget(menu, 0, options.isPartOfPage ? Qt::AlignTop : Qt::Alignment());
    layout_->addWidget(content, 1);
    arrange(true);
}

void SectionArea::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    const bool isWide = width() >= options_.leastWideWidth;
    // Equal values mean that the menu is in the wrong form: at a width of 700 with a limit of 760
    // both are false, so the column becomes a strip.
    if (isWide == menu_->isStrip())
        arrange(isWide);
}

void SectionArea::paintEvent(QPaintEvent* /*event*/)
{
    if (!options_.hasDivider)
        return;
    const QRect menu = menu_->geometry();
    const int middle = options_.gap / 2;
    const QRect line =
        menu_->isStrip() ? QRect(0, menu.bottom() + middle, width(), 1) : QRect(menu.right() + middle, 0, 1, height());
    QPainter(this).fillRect(line, colorsOf(this).outline);
}

void SectionArea::arrange(bool isWide)
{
    layout_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    menu_->setStrip(!isWide, options_.hasDescriptionsAbove);
    menu_->setObjectName(isWide ? options_.keyBeside : options_.keyAbove);
    // Equal limits pin the column; both are lifted again for the strip.
    menu_->setMinimumWidth(isWide ? options_.menuWidth : 0);
    menu_->setMaximumWidth(isWide ? options_.menuWidth : QWIDGETSIZE_MAX);
}
