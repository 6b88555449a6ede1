#include "demo/catalogs/prices.h"
#include "demo/documents/document_design.h"
#include "demo/documents/documents.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// Recalculation and commercial offers. The prices are made up, but they add up.

namespace {

// Positions that only waited for the purchase price of their sash.
void priceCompleted(const DemoCatalogs& catalogs, DemoOrder& order)
{
    const bool isSashPriced = purchasePriceOf(catalogs, demoMainProduction, demoUnpricedSash, 0).has_value();
    for (QJsonObject& item : order.items)
        if (isSashPriced && item.contains("purchase_costs"_L1) && pricePartsOf(item).isEmpty())
            priceItem(item, order.terms);
}

// What makes today's price another one than that of the offer.
QJsonArray whyDearer(const DemoOrder& order)
{
    if (order.offers.isEmpty())
        return {u"изменились цены поставщиков"_s};
    const DemoOffer& offer = order.offers.last();
    QJsonArray reasons;
    if (offer.terms != order.terms)
        reasons.append(u"изменились условия заказа"_s);
    if (hasChangedSince(order, offer))
        reasons.append(u"изменились позиции"_s);
    DemoOrder issued = asIssued(order, offer);
    priceAnew(issued);
    if (std::abs(totalsOf(issued).price() - offer.total) >= 1)
        reasons.append(u"изменились цены поставщиков"_s);
    return reasons;
}

QJsonObject recalculated(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    const double before = order.offers.isEmpty() ? totalsOf(order).price() : order.offers.last().total;
    priceCompleted(service.data<DemoCatalogs>(), order);
    priceAnew(order);
    QJsonObject answer = pricesOf(service, *request.member, order);
    const double delta = totalsOf(order).price() - before;
    answer.insert("diff"_L1,
        QJsonObject{{u"delta"_s, delta}, {u"reason_display"_s, delta != 0 ? whyDearer(order) : QJsonArray()}});
    return answer;
}

// Nobody can be offered what has no price.
std::optional<DemoReply> refusalToOffer(const DemoOrder& order)
{
    QStringList unpriced;
    for (const QJsonObject& position : positionsOf(order))
        if (pricePartsOf(position).isEmpty())
            unpriced << labelOf(position);
    if (unpriced.isEmpty())
        return std::nullopt;
    return DemoReply::failure(422, u"Нет цены у позиций: "_s + unpriced.join(u", "_s));
}

// The closing text is asked for with each offer.
QJsonObject keptPrintOptions(const DemoOrder& order)
{
    const QJsonObject kept = objectOf(order.facts, u"financial_print_options");
    QJsonObject options = objectOf(objectOf(kept, u"commercial_proposal"), u"options");
    options.remove("footer_text"_L1);
    return options;
}

DemoReply issueOffer(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    if (order.items.isEmpty())
        return DemoReply::failure(422, u"В заказе нет позиций"_s);
    const QJsonObject body = request.json();
    const QString mode = textOf(body, u"pricing_terms_mode");
    if (mode != "order_terms"_L1 && mode != "previous_offer_terms"_L1)
        return DemoReply::failure(422, u"Не выбраны условия КП"_s);
    const bool isPartial = textOf(body, u"scope") == "selected_items"_L1;
    const QStringList chosen = textsOf(listOf(body, u"item_ids"));
    if (isPartial && withPositions(order, chosen).items.isEmpty())
        return DemoReply::failure(422, u"Не выбраны позиции"_s);
    if (auto refusal = refusalToOffer(isPartial ? withPositions(order, chosen) : order))
        return *refusal;
    // From now on the order costs what its client has been told.
    if (mode == "previous_offer_terms"_L1 && !order.offers.isEmpty())
        order.nextTerms = order.offers.last().terms;
    priceAnew(order);
    const QJsonObject printOptions =
        body.contains("print_options"_L1) ? objectOf(body, u"print_options") : keptPrintOptions(order);
    order.customerDiscount = customerDiscountIn(printOptions);
    const DemoOrder offered = isPartial ? withPositions(order, chosen) : order;
    DemoOffer offer{.id = newDemoId(),
        .version = order.offers.isEmpty() ? 1 : order.offers.last().version + 1,
        .issuedAt = QDateTime::currentDateTimeUtc(),
        .validUntil = QDateTime::currentDateTimeUtc().addDays(14),
        .total = totalsOf(offered).price(),
        .terms = offered.terms,
        .termsMode = mode,
        .isPartial = isPartial,
        .customerDiscount = offered.customerDiscount,
        .groups = offered.groups,
        .facts = offered.facts,
        .printOptions = printOptions,
        .footerText = trimmedTextOf(body, u"footer_text"),
        .design = documentDesignOf(service, order.companyId)};
    for (const QJsonObject& item : std::as_const(offered.items))
        offer.lines.insert(textOf(item, u"id"), item);
    order.offers.append(offer);
    if (order.status == "measurement"_L1)
        moveOrder(service, request, order, u"calculation"_s);
    note(order, request, {.action = u"commercial_offer_issued"_s, .title = u"Выдано КП v%1"_s.arg(offer.version)});
    return {.status = 201, .json = offerJson(order, offer)};
}

} // namespace

void addOrderPriceOperations(DemoService& service)
{
    onOrderWrite(service, "POST", u"/api/orders/:id/recalculate"_s, OrderRight::edit,
        [&service](const DemoRequest& request, DemoOrder& order) -> DemoReply {
            return {.json = recalculated(service, request, order)};
        });
    service.on("POST", u"/api/orders/:id/recalculate/preview"_s, [&service](const DemoRequest& request) {
        const DemoOrder* order = orderFor(service, request);
        if (!order)
            return DemoReply::failure(404, u"Заказ не найден"_s);
        DemoOrder copy = *order;
        return DemoReply{.json = recalculated(service, request, copy)};
    });
    onOrderWrite(service, "POST", u"/api/orders/:id/commercial-offers/issue"_s, OrderRight::price,
        [&service](const DemoRequest& request, DemoOrder& order) { return issueOffer(service, request, order); });
    onOrderRead(service, u"/api/orders/:id/commercial-offers"_s, [](const DemoRequest&, DemoOrder& order) {
        QJsonArray offers;
        for (const DemoOffer& offer : std::as_const(order.offers))
            offers.prepend(offerJson(order, offer));
        return QJsonObject{{u"offers"_s, offers}};
    });
}
