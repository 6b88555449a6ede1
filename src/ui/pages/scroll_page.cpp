#include "ui/pages/scroll_page.h"

#include "ui/layouts.h"
#include "ui/pages/centred_layout.h"

ScrollPage::ScrollPage(ScrollPageOptions options, QWidget* parent) : QScrollArea(parent)
{
    setFrameShape(NoFrame);
    setWidgetResizable(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    auto* canvas = new QWidget;
    auto* middle = new CentredLayout(canvas, options.mostWidth);
    middle->setContentsMargins(options.padding);
    auto* column = new QWidget(canvas);
    content_ = columnIn(column, options.gap);
    middle->addWidget(column);
    setWidget(canvas);
    canvas->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false); // the page behind it gives the colour
}
