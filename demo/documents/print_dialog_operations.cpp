#include "demo/documents/documents.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// What the print dialog asks before a document is made.

namespace {

// Down to the cost of the last offer; its own discount makes room for another one. All sums are with the tax.
QJsonObject discountLimitsOf(const DemoOrder& order)
{
    if (order.offers.isEmpty())
        return {};
    const DemoTotals totals = totalsOf(asIssued(order, order.offers.last()));
    const double total = totals.price() + totals.customerDiscount;
    const double cost = totals.withTax(totals.cost);
    const double limit = std::max(0.0, total - cost);
    return {{u"customer_discount_total_amount"_s, total}, {u"customer_discount_total_cost"_s, cost},
        {u"customer_discount_limit_amount"_s, limit},
        {u"customer_discount_max_percent"_s, total > 0 ? std::floor(limit / total * 10000) / 100 : 0}};
}

QJsonObject printDialogState(const DemoRequest& request, const DemoOrder& order)
{
    const QJsonObject context = objectOf(request.json(), u"context");
    const QJsonObject options = objectOf(request.json(), u"options");
    const QStringList itemIds = textsOf(listOf(context, u"item_ids"));
    const QList<QJsonObject> positions = positionsOf(itemIds.isEmpty() ? order : withPositions(order, itemIds));
    const auto blocked = std::ranges::count_if(positions,
        [](const QJsonObject& position) { return textOf(position, u"pricing_status") == "price_incomplete"_L1; });
    const auto ready = std::ranges::count_if(positions, [](const QJsonObject& position) {
        return textOf(position, u"pricing_status") != "price_incomplete"_L1
            && textOf(objectOf(position, u"position_status"), u"status") == "ready"_L1;
    });
    const bool isOffer = textOf(context, u"document_type") == "commercial_proposal"_L1;
    QJsonObject state = isOffer ? discountLimitsOf(order) : QJsonObject();
    for (const QLatin1StringView key : {"document_type"_L1, "scope"_L1})
        state.insert(key, context.value(key));
    state.insert("preset_id"_L1, options.value("preset_id"_L1));
    state.insert("options"_L1, options);
    state.insert("total_positions"_L1, positions.size());
    state.insert("ready_positions"_L1, qint64(ready));
    state.insert("blocked_positions"_L1, qint64(blocked));
    state.insert("can_export_pdf"_L1, !positions.isEmpty() && (!isOffer || blocked == 0));
    state.insert("requires_blocked_confirmation"_L1, blocked > 0);
    return state;
}

DemoReply keepPrintOptions(const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject context = objectOf(request.json(), u"context");
    const QJsonObject kept{{u"options"_s, objectOf(request.json(), u"options")},
        {u"scope"_s, context.value("scope"_L1)}, {u"selected_item_ids"_s, listOf(context, u"item_ids")}};
    order.facts.insert("financial_print_options"_L1, QJsonObject{{u"commercial_proposal"_s, kept}});
    return {.json = QJsonObject{{u"financial_print_options"_s, order.facts.value("financial_print_options"_L1)}}};
}

} // namespace

void addPrintDialogOperations(DemoService& service)
{
    service.on("POST", u"/api/orders/:id/production-specification/print-dialog-state"_s,
        [&service](const DemoRequest& request) -> DemoReply {
            const DemoOrder* order = orderFor(service, request);
            return order ? DemoReply{.json = printDialogState(request, *order)}
                         : DemoReply::failure(404, u"Заказ не найден"_s);
        });
    onOrderWrite(service, "PUT", u"/api/orders/:id/financial-print-options"_s, OrderRight::edit, keepPrintOptions);
}
