#include "ui/pages/section_area.h"

#include "ui/layouts.h"
#include "ui/pages/section_menu.h"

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
    if (isWide == menu_->isStrip())
        arrange(isWide);
}

void SectionArea::arrange(bool isWide)
{
    layout_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    menu_->setStrip(!isWide, options_.hasDescriptionsAbove);
    menu_->setMinimumWidth(isWide ? options_.menuWidth : 0);
    menu_->setMaximumWidth(isWide ? options_.menuWidth : QWIDGETSIZE_MAX);
}
