#include "orders/list/orders_list_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "order_data/order_record.h"
#include "order_data/order_routes.h"
#include "orders/cards/order_cards.h"
#include "orders/list/order_form_dialog.h"
#include "orders/list/orders_filter_bar.h"
#include "orders/list/paged_orders_view.h"
#include "orders/orders_rights.h"
#include "orders/statuses/order_status_operations.h"
#include "orders/statuses/order_statuses_editor.h"
#include "ui/controls/connect_work.h"
#include "ui/controls/floating_button.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/toast.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/lists/pager.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

#include <QScrollBar>

using namespace Qt::StringLiterals;

// Beside and above the floating button, which lies over the pager and the end of the list.
static constexpr int roomUnderLastCard = 96, roomBesideWideButton = 256, roomBesideRoundButton = 88;

OrdersListScreen::OrdersListScreen(const Services& services)
    : services_(services), state_(services.api, services.session), filters_(new OrdersFilterBar(state_)),
      rows_(setElementKey(
          new LazyRows({.mostWidth = 2000, .padding = {24, 8, 24, roomUnderLastCard}, .gap = 6, .usualHeight = 62}),
          u"orders-compact-card-list"_s)),
      view_(new PagedOrdersView(
          state_, rows_, {.title = u"Заказы"_s, .key = u"orders"_s, .narrowSearchHint = u"Поиск заказа"_s})),
      create_(new FloatingButton(this, u"add"_s, u"Новый заказ"_s)),
      actions_(new OrderStatusOperations(*this, services.api, services.navigation))
{
    columnIn(this, 0)->addWidget(view_);
    view_->bar()->setLeading(buildShellMenuButton());
    view_->addAbove(filters_);
    reshape();

    connect(create_, &FloatingButton::clicked, this, &OrdersListScreen::createOrder);
    connect(view_->content(), &LoadView::emptyPressed, this, &OrdersListScreen::createOrder);
    connect(view_, &PagedOrdersView::reshaped, this, &OrdersListScreen::reshape);
    connect(view_, &PagedOrdersView::pageTurned, rows_, [this] { rows_->verticalScrollBar()->setValue(0); });
    connectWork(filters_, &OrdersFilterBar::statusesWanted, this, [this] { return designStatuses(); });
    connect(&state_, &OrdersListState::changed, this, &OrdersListScreen::refresh);
    connect(actions_, &OrderStatusOperations::orderChanged, &state_, [this] { state_.loadOrdersListPage(); });
    connect(actions_, &OrderStatusOperations::busyChanged, this, &OrdersListScreen::refresh);
    connect(&services_.session, &SessionController::changed, this, &OrdersListScreen::refresh);
    state_.reloadOrdersScreen();
}

void OrdersListScreen::seenAgain()
{
    if (!isOrderOpen_)
        state_.reloadOrdersScreen();
}

void OrdersListScreen::reshape()
{
    const bool isWide = view_->isWide();
    create_->setLong(isWide);
    view_->pager()->setRoomAtEnd(isWide ? roomBesideWideButton : roomBesideRoundButton);
    refresh();
}

static StatePanelOptions emptyPanelOf(const OrdersListState& state, const SessionState& session)
{
    const QString icon = u"inbox"_s;
    if (!hasCompanyContext(session))
        return {.icon = icon,
            .text = u"Вы пока не состоите в компании. Если вас пригласили, откройте ссылку из приглашения."_s};
    if (!canReadOrders(session))
        return {.icon = icon, .text = u"Заказы вам не видны. Если они нужны для работы, попросите руководителя."_s};
    if (!state.searchText().isEmpty())
        return {.icon = icon, .text = u"Ничего не найдено"_s};
    if (!state.statusFilter().isEmpty())
        return {.icon = icon, .text = u"Заказов в этом статусе нет"_s};
    return {.icon = icon,
        .text = u"Заказов пока нет"_s,
        .buttonText = canCreateOrders(session) ? u"Создать первый заказ"_s : QString(),
        .buttonIcon = u"add"_s};
}

void OrdersListScreen::refresh()
{
    filters_->refresh(services_.session.state());
    actions_->setCatalog(state_.catalog());
    if (!state_.isLoading())
        view_->content()->setEmpty(emptyPanelOf(state_, services_.session.state()));
    create_->setVisible(canCreateOrders(services_.session.state()));
    rows_->show(cards());
    view_->refresh();
}

RowSource OrdersListScreen::cards()
{
    const QString shape = view_->isWide() ? u"wide "_s : u"narrow "_s; // a card cannot change from one to the other
    return rowsOf(
        state_.items(), [shape](const QJsonObject& order) { return shape + orderIdOf(order); },
        [this](const QJsonObject& order) { return newCard(order); },
        [this](OrderCard* card, const QJsonObject& order) {
            card->refresh(order, state_.catalog());
            card->menuButton()->setBusy(actions_->isBusy(orderIdOf(order)));
        });
}

OrderCard* OrdersListScreen::newCard(const QJsonObject& order)
{
    const QString id = orderIdOf(order);
    OrderCard* card = view_->isWide() ? static_cast<OrderCard*>(new OrderDesktopCard) : new OrderListCard;
    setElementKey(card, u"orders-desktop-card-"_s + id);
    connect(card, &OrderCard::clicked, this, [this, id] { openOrderFromList(state_.orderWithId(id)); });
    const auto entries = [this, id] {
        return orderRowMenuOf(state_.orderWithId(id), state_.catalog(), services_.session.state());
    };
    offerMenu<OrderRowAction>(
        *this, card, card->menuButton(), entries, [this, id](OrderRowAction action) { run(action, id); });
    return card;
}

Task<> OrdersListScreen::openOrderFromList(QJsonObject order)
{
    const QString id = orderIdOf(order);
    if (id.isEmpty())
        co_return;
    const int sectionChanges = services_.navigation.sectionChanges();
    isOrderOpen_ = true;
    const auto result =
        co_await services_.navigation.push(orderLocation(id), OrderRouteSeed{.orderId = id, .order = order});
    isOrderOpen_ = false;
    if (services_.navigation.sectionChanges() != sectionChanges)
        state_.reloadOrdersScreen(); // in the archive or with the assistant others have joined the list
    else if (result && std::any_cast<OrderHasGone>(&*result))
        co_await state_.loadOrdersListPage();
    else
        co_await state_.followOrder(id); // the others stay where they are
}

Task<> OrdersListScreen::createOrder()
{
    const auto made = std::make_shared<OrderInMaking>();
    co_await openDialog(*this, new NewOrderDialog(services_.api, made));
    // Whoever closes the form while a slow server is at work, or after its answer got lost, has perhaps made one, too,
    // and would enter it again where nothing tells.
    const bool isUnderWay = made->attempt && !made->attempt->isReady();
    if (isUnderWay)
        showTopToast(*this, u"Заказ создаётся и появится в списке"_s);
    else if (!made->isDone && !made->isUnanswered())
        co_return;
    rows_->verticalScrollBar()->setValue(0);
    state_.showNewOrder();
    if (isUnderWay) {
        QString failure;
        try {
            co_await *made->attempt;
        } catch (const std::exception& refusal) {
            failure = wordsOfFailure(refusal, u"Не удалось создать заказ"_s);
        }
        if (!failure.isEmpty())
            showTopToast(*this, failure, {.type = TopToastType::error});
        state_.readAgain();
    }
    if (made->isDone)
        showTopToast(*this, u"Заказ создан"_s, {.type = TopToastType::success});
}

Task<> OrdersListScreen::editOrder(QJsonObject order)
{
    if (!co_await openDialog(*this, new EditOrderDialog(services_.api, order))) {
        co_await state_.followOrder(orderIdOf(order)); // a save may still be under way
        co_return;
    }
    state_.loadOrdersListPage();
    showTopToast(*this, u"Данные заказа обновлены"_s, {.type = TopToastType::success});
}

Task<> OrdersListScreen::designStatuses()
{
    // The list may have been open for days.
    co_await showBusyWhile(filters_->configureButton(), state_.loadOrderStatusCatalog());
    if (co_await editOrderStatuses(*this, services_.api, state_.catalog()))
        co_await state_.loadOrderStatusCatalog();
}

Task<> OrdersListScreen::run(OrderRowAction action, QString orderId)
{
    const int press = press_.begin();
    const QJsonObject order = co_await state_.currentOrder(orderId);
    if (!press_.end(press, {}) || order.isEmpty())
        co_return; // it has left the page while the menu was open, or something else was chosen since
    if (action == OrderRowAction::edit)
        editOrder(order);
    else
        actions_->run(action, order);
}
