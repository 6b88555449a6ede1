#include "ui/display/icon_view.h"

#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

IconView::IconView(const QString& icon, int size, QColor UiColors::*color, QWidget* parent)
    : QWidget(parent), icon_(icon), role_(color)
{
    setSize(size);
}

void IconView::setIcon(const QString& icon)
{
    if (std::exchange(icon_, icon) != icon)
        update();
}

void IconView::setSize(int size)
{
    setFixedSize(size, size);
}

void IconView::setColor(QColor UiColors::*color)
{
    role_ = color;
    color_ = QColor();
    update();
}

void IconView::setColor(const QColor& color)
{
    color_ = color;
    update();
}

void IconView::paintEvent(QPaintEvent* /*event*/)
{
    const QColor ink = color_.isValid() ? color_ : colorsOf(this).*role_;
    QPainter painter(this);
    drawIcon(painter, rect(), icon_, isEnabled() ? ink : faded(ink, disabledShare));
}
