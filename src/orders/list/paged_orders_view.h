#pragma once

#include "order_data/orders_page.h"

#include <QWidget>

class IconButton;
class LoadView;
class PageBar;
class PagedOrdersState;
class Pager;
class QVBoxLayout;
class SearchField;
struct StatePanelOptions;

struct PagedOrdersViewOptions {
    QString title;
    QString key; // "orders": the names of its parts begin with it
    QString narrowSearchHint;
};

// The frame of the orders list and of the archive: page bar with search and refresh, the orders, the pager below them.
class PagedOrdersView : public QWidget {
    Q_OBJECT

public:
    // `list` shows the orders.
    PagedOrdersView(PagedOrdersState& state, QWidget* list, const PagedOrdersViewOptions& options);

    PageBar* bar() const { return bar_; }
    LoadView* content() const { return content_; }
    Pager* pager() const { return pager_; }
    void addAbove(QWidget* row); // between the page bar and the orders

    bool isWide() const { return isWide_; } // enough for one line an order
    void refresh();

signals:
    void reshaped(); // `isWide` has changed
    void pageTurned(); // to other orders: the list begins at its top

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void placeSearch();

    PagedOrdersState& state_;
    QString narrowSearchHint_;
    PageBar* bar_;
    SearchField* search_;
    LoadView* content_;
    Pager* pager_;
    QVBoxLayout* column_;
    QWidget* searchRow_; // below the page bar, where that has no room
    bool isWide_ = true;
    std::optional<OrdersQuery> shownQuery_;
};
