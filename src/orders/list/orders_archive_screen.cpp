#include "orders/list/orders_archive_screen.h"

#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_routes.h"
#include "order_data/order_status.h"
#include "orders/cards/archive_card.h"
#include "orders/cards/order_card_texts.h"
#include "orders/list/paged_orders_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/back_button.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"

#include <QScrollBar>
#include <QStackedWidget>

using namespace Qt::StringLiterals;

static const QString restore = u"restore"_s, reopen = u"reopen"_s, deleteForever = u"delete"_s;

static QList<TableColumn> columnsFor(bool mayDelete)
{
    return {{.title = u"№"_s, .width = 90}, {.title = u"Клиент"_s, .share = 2}, {.title = u"Адрес"_s, .share = 3},
        {.title = u"Статус"_s, .width = 110}, {.title = u"Позиций"_s, .width = 84}, {.title = u"Дата"_s, .width = 80},
        {.width = mayDelete ? 120 : 64}};
}

OrdersArchiveScreen::OrdersArchiveScreen(const Services& services)
    : services_(services), state_(services.api, services.session, notices_, dialogs_),
      table_(new DataTable({.columns = columnsFor(state_.mayDelete()), .rowHeight = 48, .isClickable = true})),
      cards_(new LazyRows({.padding = {24, 8, 24, 8}})), lists_(new QStackedWidget),
      view_(new PagedOrdersView(
          state_, lists_, {.title = u"Архив"_s, .key = u"archive"_s, .narrowSearchHint = u"Поиск в архиве"_s}))
{
    columnIn(this, 0)->addWidget(view_);
    auto* back = setElementKey(new BackButton(u"К настройкам"_s), u"archive-back-to-settings"_s);
    view_->bar()->setLeading(back);
    auto* framed = new QWidget;
    columnIn(framed, 0, {16, 16, 16, 16})->addWidget(table_);
    lists_->addWidget(framed);
    lists_->addWidget(cards_);

    connect(back, &BackButton::clicked, this, [this] { services_.navigation.goTo(u"/settings"_s); });
    connect(table_, &DataTable::rowPressed, this, &OrdersArchiveScreen::open);
    connect(table_, &DataTable::buttonPressed, this, &OrdersArchiveScreen::run);
    connect(view_, &PagedOrdersView::reshaped, this, &OrdersArchiveScreen::refresh);
    connect(view_, &PagedOrdersView::pageTurned, this, [this] {
        table_->scrollToTop();
        cards_->verticalScrollBar()->setValue(0);
    });
    connect(&state_, &OrdersArchiveState::changed, this, &OrdersArchiveScreen::refresh);
    state_.loadOrdersListPage();
}

void OrdersArchiveScreen::refresh()
{
    const bool isSearch = !state_.searchText().trimmed().isEmpty();
    view_->content()->setEmpty(
        {.icon = u"archive"_s, .text = isSearch ? u"Ничего не найдено"_s : u"Архив пуст"_s, .iconSize = 64});
    lists_->setCurrentIndex(view_->isWide() ? 0 : 1);
    if (view_->isWide()) {
        table_->show(tableRowsOf(state_.items(), orderIdOf, [this](const QJsonObject& order) { return rowOf(order); }));
    } else {
        const auto make = [this](const QJsonObject& order) {
            auto* card = new ArchiveCard;
            connect(card, &ArchiveCard::clicked, this, [this, id = orderIdOf(order)] { open(id); });
            connect(card, &ArchiveCard::buttonPressed, this,
                [this, id = orderIdOf(order)](const QString& action) { run(id, action); });
            return card;
        };
        cards_->show(rowsOf(state_.items(), orderIdOf, make,
            [this](ArchiveCard* card, const QJsonObject& order) { card->refresh(order, actionsOf(order)); }));
    }
    view_->refresh();
}

TableRow OrdersArchiveScreen::rowOf(const QJsonObject& order) const
{
    const StatusChipOptions status = archiveStatusChip(order);
    return {.cells = {{.text = textOr(order.value("order_number_display"_L1), u"—"_s), .weight = Weight::bold},
                {.text = orderClientText(order), .lines = 2}, {.text = orderAddressText(order), .lines = 2},
                {.chip = status, .hint = status.text}, {.text = textOr(order.value("items_count"_L1), u"0"_s)},
                {.text = formatOrderListDate(order)}, {.buttons = actionsOf(order)}},
        .isBusy = state_.isBusy(orderIdOf(order))};
}

QList<TableButton> OrdersArchiveScreen::actionsOf(const QJsonObject& order) const
{
    const OrderAccess access = orderAccessOf(order);
    const bool isCancelled = orderStageOf(order) == OrderStage::cancelled;
    QList<TableButton> actions;
    if (isCancelled && access.canChangeStatus)
        actions.append({.name = reopen, .icon = u"restart_alt"_s, .hint = u"Вернуть в работу"_s});
    if (!isCancelled && access.canRestore)
        actions.append({.name = restore, .icon = u"unarchive"_s, .hint = u"Восстановить"_s});
    if (state_.mayDelete())
        actions.append({.name = deleteForever,
            .icon = u"delete_forever"_s,
            .hint = u"Удалить из архива"_s,
            .color = &UiColors::error});
    return actions;
}

void OrdersArchiveScreen::open(const QString& orderId)
{
    const QJsonObject order = state_.orderWithId(orderId);
    services_.navigation.push(orderLocation(orderId), OrderRouteSeed{.orderId = orderId, .order = order});
}

void OrdersArchiveScreen::run(const QString& orderId, const QString& action)
{
    const QJsonObject order = state_.orderWithId(orderId);
    if (action == restore)
        state_.restoreArchivedOrder(order);
    else if (action == reopen)
        state_.reopenArchivedOrder(order);
    else
        state_.deleteArchivedOrder(order);
}
