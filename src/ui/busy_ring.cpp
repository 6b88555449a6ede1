/*
 * Shows a turning ring of fixed size as a sign of loading. The spinner is active from the show
 * event to the hide event, so a hidden ring does not keep it running.
 */
#include "ui/busy_ring.h"

#include "ui/colors.h"

#include <QPainter>

using namespace Qt::StringLiterals;

BusyRing::BusyRing(int size, QWidget* parent) : QWidget(parent), size_(size), spinner_(this)
{
    setFixedSize(size, size);
    setAccessibleName(u"Загрузка"_s);
}

void BusyRing::showEvent(QShowEvent* event)
{
    spinner_.setActive(true);
    QWidget::showEvent(event);
}

void BusyRing::hideEvent(QHideEvent* event)
{
    spinner_.setActive(false);
    QWidget::hideEvent(event);
}

void BusyRing::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    // The ring keeps one pixel from the edges: a size of 24 leaves 22 for it.
    spinner_.draw(painter, rect().adjusted(1, 1, -1, -1), colorsOf(this).main, size_ > 24 ? 3 : 2);
}
