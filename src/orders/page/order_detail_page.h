#pragma once

#include "orders/open_order/order_page_state.h"
#include "ui/services.h"

#include <QElapsedTimer>

class LoadView;
class OrderClientCard;
class OrderPageAppBar;
class OrderPageArea;
class OrderPageBanners;
class OrderTotalsBar;
class PositionsSection;

// The page of one order. `extra` may hold an OrderRouteSeed: then the client shows before the server has answered.
class OrderDetailPage : public Page {
    Q_OBJECT

public:
    OrderDetailPage(const Services& services, const QString& orderId, const std::any& extra = {});

    bool prepareToLeave(const std::any& result) override;
    Task<bool> finishWrites() override { return state_.writeQuantities(); }
    void shown() override;
    void seenAgain() override;

protected:
    bool event(QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void connectActions(QSettings& preferences);
    void refresh();
    Task<> leaveWhenWritten(std::any result);
    void leave(const std::any& result = {});

    SessionController& session_;
    Navigation& navigation_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    OrderPageState state_;
    bool isLeaving_ = false; // the quantities are being written
    QElapsedTimer leavingSince_;
    bool isOrderGone_ = false;

    OrderPageAppBar* bar_;
    OrderPageBanners* banners_;
    OrderClientCard* client_;
    PositionsSection* positions_;
    LoadView* view_;
    OrderTotalsBar* totals_;
    OrderPageArea* area_;
};
