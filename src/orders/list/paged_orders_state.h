#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "order_data/orders_page.h"

// Orders that come page by page, with a search: what the orders list and the archive have in common. Only the load that
// began last may change what is shown.
class PagedOrdersState : public State {
    Q_OBJECT

public:
    explicit PagedOrdersState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const QList<QJsonObject>& items() const { return page_.items; } // in the server's order
    QJsonObject orderWithId(const QString& id) const; // as it is shown now; empty: it has left the page
    // For an action on it: read again when this computer has seen a newer revision than the row shows.
    Task<QJsonObject> currentOrder(QString id);
    // The order was open: its row shows what was done there and what a colleague has done since, and goes when the
    // order has left these ones. Where it is known to be old and can't be read, the member is told: an old sum looks
    // like the new one.
    Task<> followOrder(QString id);
    bool isOutdated(const QJsonObject& order) const;
    int skip() const { return page_.skip; }
    int total() const { return page_.total; }
    // What the shown orders were asked for with; nothing: none came yet. Another page, filter or search begins at the
    // top of the list.
    const std::optional<OrdersQuery>& shownQuery() const { return shownQuery_; }
    bool isLoading() const { return load_.isRunning() || load_.newest() == 0; } // also before the first one begins
    const QString& errorText() const { return load_.error(); }
    const QString& searchText() const { return searchText_; }

    Task<> loadOrdersListPage(bool resetSkip = false); // the page that is shown, or the first one
    Task<> readAgain(); // the page that is shown; when that fails it stays as it is, without a word
    // With each key: an answer under way is for another text. The search itself follows after a pause.
    void searchEdited(const QString& text);
    void searchOrders(const QString& text);
    void goToOrdersPage(int skip);

protected:
    virtual OrdersQuery query() const = 0; // without search and page
    const OrdersPage& page() const { return page_; }
    ApiClient& api() const { return api_; }

private:
    enum class Failure { isShown, isSilent };
    Task<> load(Failure failure);
    Task<bool> readRow(QString id); // false: it does not show how the order stands, or no longer belongs here
    void countInOtherStage(const QString& before, const QString& now);

    ApiClient& api_;
    OrdersPage page_;
    std::optional<OrdersQuery> shownQuery_;
    int skip_ = 0; // of the page asked for
    NewestLoad load_;
    QString searchText_;
};
