/*
 * Builds a page that scrolls up and down: a canvas fills the viewport, and a `CentredLayout` keeps
 * the column that `content_` lays out within the given width. `bringIntoSight` climbs from a
 * widget to the page around it and scrolls there later; outside such a page it does nothing.
 */
#include "ui/pages/scroll_page.h"

#include "ui/layouts.h"
#include "ui/pages/centred_layout.h"

#include <QTimer>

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

void bringIntoSight(QWidget* child)
{
    QWidget* page = child;
    while (page && !qobject_cast<ScrollPage*>(page))
        page = page->parentWidget();
    if (!page)
        return;
    // What changes in this turn of the event loop takes a few layout passes to find its height.
    const auto show = [child, area = static_cast<ScrollPage*>(page)] {
        constexpr int around = 32;
        if (child->isVisible())
            area->ensureWidgetVisible(child, 0, around);
    };
    // It scrolls in the next turn, in the one after it and 100 ms later. With `child` as their
    // context the timers end when it is destroyed.
    QTimer::singleShot(0, child, [child, show] {
        show();
        for (const int milliseconds : {0, 100})
            QTimer::singleShot(milliseconds, child, show);
    });
}
