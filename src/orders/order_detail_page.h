#pragma once

#include "orders/order_page_state.h"
#include "ui/services.h"

class LoadView;
class PageBar;
class PositionsSection;

// The page of one order.
class OrderDetailPage : public Page {
    Q_OBJECT

public:
    OrderDetailPage(const Services& services, const QString& orderId, const std::any& extra = {});

    bool mayLeave(const std::any& result) override;

private:
    void refresh();
    void leave();
    Task<> leaveWhenWritten(std::any result);

    Navigation& navigation_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    OrderPageState state_;
    bool isLeaving_ = false; // the quantities are being written

    PageBar* bar_;
    PositionsSection* positions_;
    LoadView* view_;
};
