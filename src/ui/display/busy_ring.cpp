#include "ui/display/busy_ring.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

BusyRing::BusyRing(int size, QWidget* parent) : QWidget(parent), size_(size), spinner_(this)
{
    setFixedSize(size, size);
    setAccessibleName(u"Загрузка"_s);
}

void BusyRing::setText(const QString& text)
{
    constexpr int gap = 12, line = 20;
    text_ = text;
    const int width = QFontMetrics(textFont()).horizontalAdvance(text) + 4;
    setFixedSize(std::max(size_, text.isEmpty() ? 0 : width), text.isEmpty() ? size_ : size_ + gap + line);
    setAccessibleName(text.isEmpty() ? u"Загрузка"_s : text);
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
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    const QRect ring((width() - size_) / 2, 0, size_, size_);
    spinner_.draw(painter, ring.adjusted(1, 1, -1, -1), colors.main, size_ > 24 ? 3 : 2);
    if (text_.isEmpty() || !spinner_.isShown())
        return;
    painter.setFont(textFont());
    painter.setPen(colors.secondaryText);
    drawLine(painter, rect().adjusted(0, height() - 20, 0, 0), text_, Qt::AlignHCenter);
}
