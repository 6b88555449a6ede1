#include "orders/cards/order_status_badge.h"

#include "order_data/order_record.h"
#include "orders/cards/order_card_texts.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

static constexpr int dotSize = 8, dotGap = 8;

OrderStatusBadge::OrderStatusBadge(QWidget* parent)
    : QWidget(parent), label_(new ElidedLabel({}, {.size = 13, .weight = Weight::medium})),
      detail_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2}))
{
    auto* column = columnIn(this, 1, {dotSize + dotGap, 0, 0, 0});
    column->addWidget(label_);
    column->addWidget(detail_);
}

void OrderStatusBadge::set(const QString& label, Argb color, const QString& detail)
{
    label_->setText(label);
    detail_->setText(detail);
    detail_->setVisible(!detail.isEmpty());
    color_ = QColor::fromRgba(color);
    update();
}

void OrderStatusBadge::set(const QJsonObject& order, const OrderStatusCatalog& catalog)
{
    const QString status = orderStatusOf(order);
    set(orderStatusLabelOf(status, catalog), orderStatusColorOf(status, catalog), orderStatusDetailText(order));
}

void OrderStatusBadge::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    drawBox(
        painter, QRect(0, label_->geometry().center().y() + 1 - dotSize / 2, dotSize, dotSize), dotSize / 2, color_);
}
