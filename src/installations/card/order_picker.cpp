#include "installations/card/order_picker.h"

#include "installations/card/order_picker_state.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/fields/search_field.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/lists/load_more_row.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

namespace {

class InstallationOrderPicker : public DialogOf<OrderAwaitingInstallation> {
public:
    InstallationOrderPicker(ApiClient& api, QString currentOrderId);

private:
    void refresh();
    ListRow* buildRow(const OrderAwaitingInstallation& order);

    OrderPickerState state_;
    const QString currentOrderId_;
    SearchField* search_;
    KeyedRows* rows_;
    LoadView* view_;
    ElidedLabel* error_;
    LoadMoreRow* more_;
};

} // namespace

static QWidget* pageOf(KeyedRows* rows)
{
    auto* page = new ScrollPage({.padding = {12, 4, 12, 12}});
    page->content()->addWidget(rows);
    page->content()->addStretch(1);
    return page;
}

InstallationOrderPicker::InstallationOrderPicker(ApiClient& api, QString currentOrderId)
    : DialogOf({.title = u"Выберите заказ"_s, .width = 720, .isTall = true, .mostHeight = 680}), state_(api),
      currentOrderId_(std::move(currentOrderId)),
      search_(setElementKey(new SearchField(u"Номер, клиент или адрес"_s, 400), u"installation-order-search"_s)),
      rows_(new KeyedRows({.gap = 1, .hasDividers = true})), view_(new LoadView(pageOf(rows_))),
      error_(new ElidedLabel({}, {.color = &UiColors::error, .lines = 2, .alignment = Qt::AlignHCenter})),
      more_(new LoadMoreRow)
{
    constexpr int side = 24;
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 0);
    auto* searchPlace = new QWidget;
    rowIn(searchPlace, 0, {side, 4, side, 12})->addWidget(search_);
    search_->setLabel(u"Поиск заказа"_s);
    search_->setClearHint(u"Очистить поиск"_s);
    column->addWidget(searchPlace);
    column->addWidget(new Hairline);
    column->addWidget(view_, 1);
    error_->setContentsMargins(side, 8, side, 0);
    column->addWidget(error_);
    column->addWidget(more_);
    setContent(content);

    setElementKey(more_->button(), u"installation-order-load-more"_s);
    connect(more_, &LoadMoreRow::wanted, &state_, [this] { state_.loadOrdersAwaitingInstallation(false); });
    connect(view_, &LoadView::retried, &state_, [this] { state_.loadOrdersAwaitingInstallation(true); });
    connect(search_, &SearchField::edited, &state_, &OrderPickerState::onOrderSearchChanged);
    connect(search_, &SearchField::searched, &state_, &OrderPickerState::searchOrders);
    connect(&state_, &OrderPickerState::changed, this, &InstallationOrderPicker::refresh);
    state_.loadOrdersAwaitingInstallation(true);
    refresh();
    search_->editor()->setFocus();
}

void InstallationOrderPicker::refresh()
{
    const QList<OrderAwaitingInstallation>& orders = state_.orders();
    const bool isEmpty = orders.isEmpty();
    view_->setEmpty({.icon = u"assignment"_s,
        .text = state_.hasMore() ? u"В загруженной части списка нет заказов с монтажом. Нажмите «Показать ещё»."_s
                                 : u"Подходящих заказов не найдено\n\nВыбрать можно готовый заказ со сценарием "
                                   "«С монтажом», монтаж которого ещё не запланирован."_s});
    view_->show(state_.isLoading(), isEmpty ? state_.error() : QString(), isEmpty);
    if (!state_.isLoading() && state_.error().isEmpty())
        search_->tellFound(orders.size(), state_.hasMore());
    rows_->show(rowsOf(
        orders, &OrderAwaitingInstallation::id,
        [this](const OrderAwaitingInstallation& order) { return buildRow(order); },
        [this](ListRow* row, const OrderAwaitingInstallation& order) {
            const bool isCurrent = order.id == currentOrderId_;
            row->set({.title = order.orderNumber + u" · "_s + order.clientName,
                .titleLines = 2,
                .detail = order.address,
                .detailLines = 2,
                .icon = u"assignment"_s,
                .hasChevron = true,
                .isCurrent = isCurrent});
        }));
    error_->setText(state_.error());
    error_->setVisible(!isEmpty && !state_.error().isEmpty());
    more_->set(state_.hasMore() && !state_.isSearchPending(), state_.isLoadingMore());
}

ListRow* InstallationOrderPicker::buildRow(const OrderAwaitingInstallation& order)
{
    auto* row = setElementKey(new ListRow, u"installation-ready-order-"_s + order.id);
    connect(row, &ListRow::clicked, this, [this, id = order.id] {
        const auto chosen = std::ranges::find(state_.orders(), id, &OrderAwaitingInstallation::id);
        if (chosen != state_.orders().end())
            closeWith(*chosen);
    });
    return row;
}

Task<std::optional<OrderAwaitingInstallation>> showInstallationOrderPicker(
    QWidget& opener, ApiClient& api, QString currentOrderId)
{
    co_return co_await showAdaptive(
        opener, new InstallationOrderPicker(api, std::move(currentOrderId)), DialogShape::wholeWindow);
}
