#include "orders/cards/order_cards.h"

#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_status.h"
#include "orders/cards/order_card_texts.h"
#include "orders/cards/order_installation_line.h"
#include "orders/cards/order_status_badge.h"
#include "ui/controls/menu.h"
#include "ui/display/detail_line.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

OrderCard::OrderCard(CardOptions options)
    : Card(options), menu_(new MenuButton), client_(new ElidedLabel), address_(new CardInfoRow(u"place"_s)),
      manager_(new CardInfoRow(u"person"_s)), created_(new CardInfoRow(u"event"_s)), status_(new OrderStatusBadge),
      readOnly_(
          setElementKey(new StatusChip({.text = u"Только просмотр"_s, .isPill = true}), u"order-read-only-badge"_s))
{
}

void OrderCard::refresh(const QJsonObject& order, const OrderStatusCatalog& catalog)
{
    order_ = order;
    const QString client = orderClientText(order);
    setAccessibleName(u"Заказ "_s + orderNumberOf(order) + u", "_s + client);
    setAccessibleDescription(
        orderStatusLabelOf(orderStatusOf(order), catalog) + u", "_s + orderItemsSummaryText(order));
    client_->setText(client);
    address_->setText(orderAddressText(order));
    manager_->setText(responsibleManagerLabel(order));
    created_->setText(formatOrderListDate(order));
    status_->set(order, catalog);
    readOnly_->setVisible(!orderAccessOf(order).canEdit);
}

OrderDesktopCard::OrderDesktopCard()
    : OrderCard({.isClickable = true, .padding = 0}), number_(new ElidedLabel({}, {.weight = Weight::bold})),
      items_(new CardInfoRow(u"inventory_2"_s))
{
    client_->setLook({.size = 13, .lines = 2}); // neither the name, nor the price, nor the number of the house is cut
    TextLook twoLines = items_->look();
    twoLines.lines = 2;
    for (CardInfoRow* info : {items_, address_})
        info->setLook(twoLines);
    auto* names = new QWidget; // takes more only where all the other columns have enough
    names->setMinimumWidth(146);
    auto* nameColumn = columnIn(names, 2);
    nameColumn->addWidget(number_);
    nameColumn->addWidget(client_);
    auto* state = new QWidget;
    state->setFixedWidth(152);
    auto* stateColumn = columnIn(state, 4);
    stateColumn->addWidget(status_);
    stateColumn->addWidget(readOnly_, 0, Qt::AlignLeft);
    created_->setFixedWidth(112);

    auto* row = rowIn(this, 12, {16, 10, 8, 10});
    row->addWidget(names, 3, Qt::AlignVCenter);
    auto* place = addColumn(row, 4, 5);
    place->addStretch(1); // the two lines stay together beside a higher state
    place->addWidget(address_);
    place->addWidget(manager_);
    place->addStretch(1);
    row->addWidget(state, 0, Qt::AlignVCenter);
    row->addWidget(items_, 4);
    row->addWidget(created_);
    row->addWidget(menu_);
}

void OrderDesktopCard::refresh(const QJsonObject& order, const OrderStatusCatalog& catalog)
{
    OrderCard::refresh(order, catalog);
    number_->setText(orderNumberOf(order));
    items_->setText(orderItemsSummaryText(order));
}

static constexpr int avatar = 42, besideAvatar = 12, narrowPadding = 14;

OrderListCard::OrderListCard()
    : OrderCard({.isClickable = true, .padding = 0}), installation_(new OrderInstallationLine)
{
    client_->setLook({.size = 16, .weight = Weight::medium});
    auto* column = columnIn(this, 6, {narrowPadding + avatar + besideAvatar, narrowPadding, 8, 8});
    auto* top = addRow(column, 12);
    top->addWidget(client_, 1);
    status_->setMaximumWidth(128);
    top->addWidget(status_, 0, Qt::AlignTop);
    column->addWidget(address_);
    auto* people = new QWidget;
    auto* flow = new FlowLayout(people);
    flow->addWidget(manager_);
    flow->addWidget(readOnly_);
    column->addWidget(people);
    column->addWidget(installation_);
    auto* bottom = addRow(column);
    bottom->addWidget(created_, 1);
    bottom->addWidget(menu_);
}

void OrderListCard::refresh(const QJsonObject& order, const OrderStatusCatalog& catalog)
{
    OrderCard::refresh(order, catalog);
    number_ = textOr(order.value("order_number"_L1), u"?"_s);
    installation_->setVisible(order.value("installation_state"_L1).isObject());
    installation_->set(installationStateOf(order));
    update();
}

void OrderListCard::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    const UiColors& colors = colorsOf(this);
    const QRectF place(narrowPadding, narrowPadding, avatar, avatar);
    QPainter painter(this);
    drawBox(painter, place, avatar / 2.0, faded(colors.main, choiceShare));
    painter.setPen(colors.main);
    painter.setFont(textFont(12, Weight::bold));
    drawLine(painter, place, number_, Qt::AlignHCenter);
}
