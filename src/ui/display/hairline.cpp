#include "ui/display/hairline.h"

#include "ui/theme/colors.h"

#include <QPainter>

Hairline::Hairline(Qt::Orientation direction, QWidget* parent) : QWidget(parent)
{
    if (direction == Qt::Horizontal)
        setFixedHeight(1);
    else
        setFixedWidth(1);
}

void Hairline::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).outline);
}
