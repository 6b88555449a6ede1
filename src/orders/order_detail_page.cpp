#include "orders/order_detail_page.h"

#include "orders/positions_section.h"
#include "ui/icon_button.h"
#include "ui/layouts.h"
#include "ui/load_view.h"
#include "ui/page_bar.h"

using namespace Qt::StringLiterals;

namespace {

QJsonObject summaryIn(const std::any& extra, const QString& orderId)
{
    const auto* seed = std::any_cast<OrderRouteSeed>(&extra);
    return seed && orderSeedMatches(*seed, orderId) ? seed->order : QJsonObject();
}

} // namespace

OrderDetailPage::OrderDetailPage(const Services& services, const QString& orderId, const std::any& extra)
    : navigation_(services.navigation),
      state_(services.api, services.navigation, notices_, dialogs_, orderId, summaryIn(extra, orderId)),
      bar_(new PageBar({})), positions_(new PositionsSection(state_))
{
    view_ = new LoadView(positions_);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar_);
    column->addWidget(view_, 1);

    auto* back = new IconButton({.icon = u"arrow_back"_s, .hint = u"Назад"_s});
    bar_->setLeading(back);
    connect(back, &IconButton::clicked, this, [this] {
        if (navigation_.canPopRoute(this))
            navigation_.back(this);
        else if (mayLeave({}))
            leave();
    });
    connect(view_, &LoadView::retried, &state_, [this] { state_.reloadOrderDetail(); });
    connect(&state_, &OrderPageState::changed, this, &OrderDetailPage::refresh);
    connect(&state_, &OrderPageState::orderGone, this, &OrderDetailPage::leave);
    state_.reloadOrderDetail();
    refresh();
}

void OrderDetailPage::refresh()
{
    bar_->setTitle(textOr(state_.order().value("order_number_display"_L1), u"Заказ"_s));
    view_->show(state_.isLoading() && !state_.isFullOrderLoaded(), state_.loadErrorText());
    positions_->refresh();
}

bool OrderDetailPage::mayLeave(const std::any& result)
{
    if (!state_.hasPendingQuantities())
        return true;
    if (!std::exchange(isLeaving_, true))
        leaveWhenWritten(result);
    return false;
}

Task<> OrderDetailPage::leaveWhenWritten(std::any result)
{
    const bool isWritten = co_await state_.flushPendingQuantities();
    isLeaving_ = false;
    if (!isWritten)
        co_return; // the member has been told, and sees the quantity that holds
    if (navigation_.canPopRoute(this))
        navigation_.back(this, result, true);
    else
        leave();
}

void OrderDetailPage::leave()
{
    if (navigation_.canPopRoute(this))
        navigation_.back(this, {}, true);
    else
        navigation_.goTo(u"/orders"_s);
}
