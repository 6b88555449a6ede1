#include "installations/card/order_picker.h"

Task<std::optional<OrderAwaitingInstallation>> showInstallationOrderPicker(
    QWidget& /*opener*/, ApiClient& /*api*/, QString /*currentOrderId*/)
{
    co_return std::nullopt;
}
