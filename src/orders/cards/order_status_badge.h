#pragma once

#include "order_data/order_status.h"

#include <QWidget>

class ElidedLabel;

// The stage of an order: a dot in its colour, its name, and below it what is known in more detail.
class OrderStatusBadge : public QWidget {
    Q_OBJECT

public:
    explicit OrderStatusBadge(QWidget* parent = nullptr);

    void set(const QString& label, Argb color, const QString& detail = {});
    void set(const QJsonObject& order, const OrderStatusCatalog& catalog);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel *label_, *detail_;
    QColor color_;
};
