#pragma once

#include "orders/list/orders_archive_state.h"
#include "ui/lists/table_cells.h"
#include "ui/navigation.h"
#include "ui/services.h"

class DataTable;
class LazyRows;
class PagedOrdersView;
class QStackedWidget;

class OrdersArchiveScreen : public Page {
    Q_OBJECT

public:
    explicit OrdersArchiveScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

private:
    void refresh();
    TableRow rowOf(const QJsonObject& order) const;
    QList<TableButton> actionsOf(const QJsonObject& order) const;
    void open(const QString& orderId);
    void run(const QString& orderId, const QString& action);

    Services services_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    OrdersArchiveState state_;
    DataTable* table_;
    LazyRows* cards_; // in its place in narrow windows
    QStackedWidget* lists_;
    PagedOrdersView* view_;
};
