#include "assistant/order_actions/eligible_order_picker.h"

#include "assistant/conversation/conversation_message.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/search_field.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

AiEligibleOrderPicker::AiEligibleOrderPicker(ApiClient& api, const QString& productionId)
    : DialogOf({.title = u"Добавить в существующий заказ"_s, .width = 608}), orders_(api, productionId)
{
    buildSearch();
    buildList();
    addCancelButton(u"Отменить"_s);
    connect(&orders_, &State::changed, this, &AiEligibleOrderPicker::refresh);
    search();
    refresh();
}

void AiEligibleOrderPicker::buildSearch()
{
    auto* row = addRow(body(), 4);
    typed_ = setElementKey(new SearchField(u"Номер заказа или клиент"_s), u"ai-workspace-order-search"_s);
    find_ = new IconButton({.icon = u"arrow_forward"_s, .hint = u"Найти"_s});
    row->addWidget(typed_);
    row->addWidget(find_);
    connect(typed_, &SearchField::searched, this, &AiEligibleOrderPicker::search);
    connect(find_, &IconButton::clicked, this, &AiEligibleOrderPicker::search);
}

void AiEligibleOrderPicker::buildList()
{
    constexpr int height = 330; // always: a dialog that grows and shrinks while somebody searches moves under the mouse
    rows_ = new KeyedRows({.gap = 1, .hasDividers = true});
    auto* area = new ScrollPage({.padding = {}, .gap = 0});
    area->content()->addWidget(rows_);
    area->content()->addStretch();
    view_ = new LoadView(area);
    view_->setFixedHeight(height);
    view_->setEmpty({.icon = u"receipt_long"_s, .text = u"Подходящие доступные заказы не найдены."_s});
    connect(view_, &LoadView::retried, this, &AiEligibleOrderPicker::search);

    error_ = new ElidedLabel({}, {.color = &UiColors::error, .lines = 0, .alignment = Qt::AlignHCenter});
    more_ = setElementKey(new Button({.text = u"Показать ещё"_s,
                              .icon = u"expand_more"_s,
                              .kind = ButtonKind::text,
                              .busyText = u"Загружаем…"_s}),
        u"ai-workspace-orders-load-more"_s);
    connect(more_, &Button::clicked, &orders_, &EligibleOrders::loadMore);
    auto* list = addColumn(body(), 8);
    list->addWidget(view_);
    list->addWidget(error_);
    list->addWidget(more_, 0, Qt::AlignHCenter);
}

void AiEligibleOrderPicker::search()
{
    orders_.search(typed_->text());
}

void AiEligibleOrderPicker::choose(const QString& orderId)
{
    for (const AiEligibleOrder& order : orders_.orders())
        if (order.orderId == orderId)
            return closeWith(order);
}

void AiEligibleOrderPicker::refresh()
{
    const bool isFirstPage = orders_.orders().isEmpty();
    find_->setEnabled(!isFirstPage || !orders_.isLoading());
    view_->show(isFirstPage && orders_.isLoading(), isFirstPage ? orders_.error() : QString(), isFirstPage);
    if (!orders_.isLoading() && orders_.error().isEmpty())
        typed_->tellFound(orders_.orders().size(), orders_.hasMore());
    error_->setText(orders_.error());
    error_->setVisible(!isFirstPage && !orders_.error().isEmpty());
    more_->setVisible(!isFirstPage && orders_.hasMore());
    more_->setBusy(orders_.isLoading());
    rows_->show(rowsOf(
        orders_.orders(), &AiEligibleOrder::orderId,
        [this](const AiEligibleOrder& order) {
            auto* row = setElementKey(new ListRow, u"ai-workspace-order-"_s + order.orderId);
            connect(row, &ListRow::clicked, this, [this, id = order.orderId] { choose(id); });
            return row;
        },
        [](ListRow* row, const AiEligibleOrder& order) {
            row->set({.title = order.orderNumberDisplay,
                .detail = joinWithDots({order.clientDisplayName, order.status}),
                .detailLines = 2,
                .icon = u"receipt_long"_s,
                .hasChevron = true});
        }));
}
