#include "orders/page/order_detail_page.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "glazing_bars/screen/layout_screen.h"
#include "order_data/order_requests.h"
#include "orders/page/glazing_bar_entry.h"
#include "orders/page/order_client_card.h"
#include "orders/page/order_history_sheet.h"
#include "orders/page/order_page_app_bar.h"
#include "orders/page/order_page_area.h"
#include "orders/page/order_page_banners.h"
#include "orders/page/responsible_manager.h"
#include "orders/positions/positions_section.h"
#include "orders/prices/change_order_pricing.h"
#include "orders/prices/issue_commercial_offer.h"
#include "orders/prices/offer_versions.h"
#include "orders/prices/order_totals_bar.h"
#include "orders/prices/recalculate_order.h"
#include "ui/controls/connect_work.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/set_blocked.h"

#include <QEvent>

using namespace Qt::StringLiterals;

namespace {

QJsonObject summaryIn(const std::any& extra, const QString& orderId)
{
    const auto* seed = std::any_cast<OrderRouteSeed>(&extra);
    return seed && orderSeedMatches(*seed, orderId) ? seed->order : QJsonObject();
}

Task<> restoreOrderFromArchive(OrderPageState& state)
{
    const bool isDone = co_await state.write(
        [&state](std::optional<int> revision) { return postOrderRestore(state.api(), state.orderId(), revision); },
        std::not_fn(isArchivedOrder));
    if (!isDone)
        co_return;
    state.notices().tell(u"Заказ восстановлен из архива"_s, TopToastType::success);
    co_await state.reloadOrderDetail(); // until then it looks archived, and could be restored again
}

} // namespace

OrderDetailPage::OrderDetailPage(const Services& services, const QString& orderId, const std::any& extra)
    : session_(services.session), navigation_(services.navigation),
      state_(services.api, services.navigation, notices_, dialogs_, orderId, summaryIn(extra, orderId)),
      bar_(new OrderPageAppBar), banners_(new OrderPageBanners(state_)), client_(new OrderClientCard),
      positions_(new PositionsSection(state_)), view_(new LoadView(positions_, Reload::keepsContent)),
      totals_(new OrderTotalsBar(state_)), area_(new OrderPageArea(client_, view_, totals_))
{
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar_);
    column->addWidget(banners_);
    column->addWidget(area_, 1);
    view_->setWaitingText(u"Загружаем позиции заказа…"_s);
    connectActions(services.preferences);
    state_.reloadOrderDetail();
    refresh();
}

void OrderDetailPage::connectActions(QSettings& preferences)
{
    connect(&state_, &OrderPageState::changed, this, &OrderDetailPage::refresh);
    connect(&state_, &OrderPageState::savedPositionShown, area_, &OrderPageArea::showPositions);
    connect(&state_, &OrderPageState::orderGone, this, [this] {
        isOrderGone_ = true;
        leave();
    });
    connect(view_, &LoadView::retried, &state_, [this] { state_.reloadOrderDetail(); });
    connect(bar_, &OrderPageAppBar::backPressed, this, [this] {
        if (navigation_.canPopRoute(this))
            navigation_.back(this);
        else if (prepareToLeave({}))
            leave();
    });
    connect(bar_, &OrderPageAppBar::historyPressed, this,
        [this] { openOrderHistorySheet(*this, state_.api(), state_.orderId()); });
    connect(bar_, &OrderPageAppBar::reassignPressed, &state_, [this] { setResponsibleManager(state_, *this); });
    connect(bar_, &OrderPageAppBar::calculatePressed, &state_, [this] { recalculateOrder(state_); });
    const auto changePricing = [this] { changeOrderPricing(state_, *this); };
    connect(bar_, &OrderPageAppBar::pricingPressed, &state_, changePricing);
    connect(positions_, &PositionsSection::pricingPressed, &state_, changePricing);
    connect(positions_, &PositionsSection::glazingBarsPressed, &state_, [this, &preferences] {
        positions_->showGlazingBarsOpening(true);
        openGlazingBarLayout(state_, *this, [this, &preferences](const QList<QJsonObject>& bars) {
            positions_->showGlazingBarsOpening(false);
            return showGlazingBarLayout(
                *this, state_.api(), preferences, textOf(session_.state().me, u"id"), state_.orderAsWeKnowIt(), bars);
        });
    });
    connect(bar_, &OrderPageAppBar::offerPressed, &state_, [this] { issueCommercialOffer(state_, *this); });
    connect(client_, &OrderClientCard::offerVersionsPressed, &state_,
        [this] { openCommercialOfferPreview(state_, *this); });
    connectWork(bar_, &OrderPageAppBar::restorePressed, &state_, [this] { return restoreOrderFromArchive(state_); });
}

void OrderDetailPage::refresh()
{
    const bool isKnown = !state_.order().isEmpty();
    const bool isBlocked = state_.isOrderPageBlocked();
    const bool mayPrice = canManageCommercialPricing(session_.state());
    bar_->refresh(state_, mayPrice);
    positions_->setMayPrice(mayPrice);
    totals_->setMayPrice(mayPrice);
    banners_->refresh();
    client_->setVisible(isKnown);
    client_->show(state_.order(), state_.isFullOrderLoaded());
    client_->setOfferOpening(state_.offerDocumentBusy());
    view_->show(state_.isLoading() && !state_.isWaitingForSavedPosition(), state_.loadErrorText());
    totals_->setVisible(state_.isFullOrderLoaded());
    if (state_.isFullOrderLoaded()) {
        positions_->refresh();
        totals_->refresh();
    }
    for (QWidget* area : std::initializer_list<QWidget*>{client_, positions_, totals_})
        setBlocked(area, isBlocked);
    const QString work = isLeaving_ ? u"Сохраняем количество…"_s
        : state_.isCalculating()    ? u"Рассчитываем стоимость заказа…"_s
        : state_.isWaiting()        ? u"Ждём ответа сервера…"_s
                                    : QString();
    setBlocked(view_, !work.isEmpty() && state_.isHeldUp(), BlockLook::veil, work);
}

bool OrderDetailPage::prepareToLeave(const std::any& result)
{
    if (!state_.hasPendingQuantities())
        return true;
    if (!std::exchange(isLeaving_, true)) {
        leavingSince_.start();
        leaveWhenWritten(result);
        return false;
    }
    constexpr int slowness = 2000; // ms; whoever asks again then need not wait: they are written without the page, too
    return leavingSince_.hasExpired(slowness);
}

Task<> OrderDetailPage::leaveWhenWritten(std::any result)
{
    const auto operation = state_.beginOrderOperation(); // nobody works in a page that is about to close
    const bool isWritten = co_await state_.writeQuantities();
    isLeaving_ = false;
    if (isWritten) // else the member has been told, and sees the quantity that holds
        leave(result);
}

void OrderDetailPage::leave(const std::any& result)
{
    if (!isVisible())
        return; // the member is elsewhere and stays there
    if (navigation_.canPopRoute(this))
        navigation_.back(this, isOrderGone_ ? std::any(OrderHasGone()) : result, true);
    else
        navigation_.goTo(u"/orders"_s);
}

void OrderDetailPage::shown()
{
    if (isOrderGone_)
        QMetaObject::invokeMethod(
            this, [this] { leave(); }, Qt::QueuedConnection);
}

// While the window lay behind another one, the order may have been changed there, or by a colleague. A quantity that is
// being saved has the order read anyway; to wait for it would take the very press that brought the window back.
bool OrderDetailPage::event(QEvent* event)
{
    if (event->type() == QEvent::WindowActivate && isVisible() && state_.isFullOrderLoaded() && state_.isTotalSettled())
        seenAgain();
    return Page::event(event);
}

void OrderDetailPage::showEvent(QShowEvent* event)
{
    state_.setInSight(true);
    Page::showEvent(event);
}

void OrderDetailPage::hideEvent(QHideEvent* event)
{
    state_.setInSight(false);
    Page::hideEvent(event);
}

void OrderDetailPage::seenAgain()
{
    state_.comeIntoSight();
}
