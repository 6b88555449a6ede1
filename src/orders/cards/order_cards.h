#pragma once

#include "order_data/order_status.h"
#include "ui/controls/card.h"

#include <QJsonObject>

class CardInfoRow;
class ElidedLabel;
class MenuButton;
class OrderInstallationLine;
class OrderStatusBadge;
class StatusChip;

// An order of the list. A click opens it; the menu comes from its button or a right click.
class OrderCard : public Card {
    Q_OBJECT

public:
    explicit OrderCard(CardOptions options);

    const QJsonObject& order() const { return order_; } // as it was last shown
    MenuButton* menuButton() const { return menu_; }
    virtual void refresh(const QJsonObject& order, const OrderStatusCatalog& catalog);

protected:
    MenuButton* menu_;
    ElidedLabel* client_;
    CardInfoRow *address_, *manager_, *created_;
    OrderStatusBadge* status_;
    StatusChip* readOnly_;

private:
    QJsonObject order_;
};

// One line, for windows that are wide enough.
class OrderDesktopCard : public OrderCard {
    Q_OBJECT

public:
    OrderDesktopCard();
    void refresh(const QJsonObject& order, const OrderStatusCatalog& catalog) override;

private:
    ElidedLabel* number_;
    CardInfoRow* items_;
};

class OrderListCard : public OrderCard {
    Q_OBJECT

public:
    OrderListCard();
    void refresh(const QJsonObject& order, const OrderStatusCatalog& catalog) override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString number_;
    OrderInstallationLine* installation_;
};
