#include "installations/records/order_awaiting_installation.h"

#include "installations/records/lenient_json.h"
#include "order_data/order_status.h"

using namespace Qt::StringLiterals;

OrderAwaitingInstallation parseOrderAwaitingInstallation(const QJsonObject& order)
{
    const QJsonObject client = firstMap(order, {"client"_L1}), state = firstMap(order, {"installation_state"_L1});
    const QJsonValue required = firstOf(order, {"installation_required"_L1});
    if (!required.isUndefined() && !required.isBool())
        throw FormatError(u"Whether an order is installed is neither true nor false"_s);
    const OrderAwaitingInstallation usual;
    return {.id = firstText(order, {"id"_L1, "order_id"_L1}),
        .productionId = firstText(order, {"production_id"_L1}),
        .orderNumber = firstTextOr(order, {"order_number_display"_L1, "order_number"_L1}, usual.orderNumber),
        .status = firstText(order, {"status"_L1}),
        .isInstallationRequired = required.isBool() ? std::optional(required.toBool()) : std::nullopt,
        .installationStatus = firstText(state, {"status"_L1}),
        .clientName =
            firstTextOr(order, {"client_name"_L1}, firstTextOr(client, {"name"_L1, "full_name"_L1}, usual.clientName)),
        .clientPhone = firstTextOr(order, {"client_phone"_L1}, firstText(client, {"phone"_L1})),
        .address = firstTextOr(order, {"address"_L1}, usual.address)};
}

bool isAwaitingInstallation(const OrderAwaitingInstallation& order)
{
    return order.status == codeOf(OrderStage::ready) && order.isInstallationRequired == true
        && order.installationStatus != "planned"_L1 && order.installationStatus != "in_progress"_L1;
}
