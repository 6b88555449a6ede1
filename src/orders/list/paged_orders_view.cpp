#include "orders/list/paged_orders_view.h"

#include "orders/list/paged_orders_state.h"
#include "ui/controls/icon_button.h"
#include "ui/element_key.h"
#include "ui/fields/search_field.h"
#include "ui/layouts.h"
#include "ui/lists/pager.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"

using namespace Qt::StringLiterals;

static constexpr int leastWideWindow = 1000;

PagedOrdersView::PagedOrdersView(PagedOrdersState& state, QWidget* list, const PagedOrdersViewOptions& options)
    : state_(state), narrowSearchHint_(options.narrowSearchHint), bar_(new PageBar(options.title)),
      search_(setElementKey(new SearchField({}), options.key + u"-search"_s)),
      pager_(new Pager(options.key + u"-pagination"_s, ordersPageSize)), column_(columnIn(this, 0)),
      searchRow_(new QWidget)
{
    auto* orders = new QWidget;
    auto* ordersColumn = columnIn(orders, 0);
    ordersColumn->addWidget(list, 1);
    ordersColumn->addWidget(pager_);
    content_ = new LoadView(orders, Reload::keepsContentUntilFailure);
    rowIn(searchRow_, 0, {24, 8, 24, 4});
    column_->addWidget(bar_);
    column_->addWidget(searchRow_);
    column_->addWidget(content_, 1);

    auto* reload = new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s});
    bar_->addAction(reload);
    search_->setClearHint(u"Очистить поиск"_s);
    placeSearch();

    connect(reload, &IconButton::clicked, &state_, [this] { state_.loadOrdersListPage(); });
    connect(content_, &LoadView::retried, &state_, [this] { state_.loadOrdersListPage(); });
    connect(search_, &SearchField::edited, &state_, &PagedOrdersState::searchEdited);
    connect(search_, &SearchField::searched, &state_, &PagedOrdersState::searchOrders);
    connect(pager_, &Pager::wanted, &state_, &PagedOrdersState::goToOrdersPage);
}

void PagedOrdersView::addAbove(QWidget* row)
{
    column_->insertWidget(column_->indexOf(content_), row);
}

void PagedOrdersView::refresh()
{
    search_->setText(state_.searchText());
    content_->show(state_.isLoading(), state_.errorText(), state_.items().isEmpty());
    if (!state_.isLoading() && state_.errorText().isEmpty())
        search_->tellFound(state_.total());
    pager_->set(state_.skip(), int(state_.items().size()), state_.total());
    if (std::exchange(shownQuery_, state_.shownQuery()) != state_.shownQuery())
        emit pageTurned();
}

void PagedOrdersView::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    const bool isWide = window()->width() >= leastWideWindow;
    if (std::exchange(isWide_, isWide) == isWide)
        return;
    placeSearch();
    emit reshaped();
}

void PagedOrdersView::placeSearch()
{
    const bool hadFocus = search_->editor()->hasFocus();
    search_->setHint(isWide_ ? u"Поиск по номеру, клиенту, адресу..."_s : narrowSearchHint_);
    searchRow_->setVisible(!isWide_);
    if (isWide_) {
        bar_->addBeside(search_);
    } else {
        search_->setMaximumWidth(QWIDGETSIZE_MAX);
        searchRow_->layout()->addWidget(search_);
    }
    if (hadFocus)
        search_->editor()->setFocus();
}
