#include "demo/documents/document_design.h"
#include "demo/documents/documents.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

DemoPrintedOrder printedOrder(DemoService& service, const DemoOrder& order, const DemoOffer* offer)
{
    const DemoMember* manager = service.data<DemoPeople>().withUserId(order.managerId);
    const bool hasOwnDesign = offer && !offer->design.isEmpty(); // the samples' offers are older than any change
    return {.order = offer ? asIssued(order, *offer) : order,
        .client = service.data<DemoOrders>().clients.value(order.clientId),
        .managerName = manager ? textOf(manager->me, u"full_name") : QString(),
        .design = hasOwnDesign ? offer->design
            : offer            ? firstDocumentDesignOf(service, order.companyId)
                               : documentDesignOf(service, order.companyId),
        .offer = offer};
}

namespace {

DemoReply answerOf(const DemoDocument& document)
{
    return DemoReply::file(document.pdf, "application/pdf", document.name.toUtf8() + ".pdf");
}

const DemoOffer* offerOf(const DemoOrder& order, const QString& id)
{
    const auto found = std::ranges::find(order.offers, id, &DemoOffer::id);
    return found == order.offers.end() ? nullptr : &*found;
}

// Once it is issued an offer is printed as it was, also with other options. Positions that it lacks can only be
// printed from the order.
const DemoOffer* offerToPrint(const DemoOrder& order, const QStringList& itemIds)
{
    if (order.offers.isEmpty())
        return nullptr;
    const DemoOffer& offer = order.offers.last();
    const bool hasAll = std::ranges::all_of(
        itemIds, [&](const QString& id) { return !withPositions(asIssued(order, offer), {id}).items.isEmpty(); });
    return hasAll ? &offer : nullptr;
}

DemoReply printOrder(DemoService& service, const DemoRequest& request, const DemoOrder& order)
{
    const QJsonObject body = request.json();
    const QJsonObject context = objectOf(body, u"context");
    QJsonObject options = objectOf(body, u"options");
    const QString type = textOf(context, u"document_type");
    options.insert("document_type"_L1, type);
    const bool isPartial = textOf(context, u"scope") != "order"_L1;
    const QStringList itemIds = isPartial ? textsOf(listOf(context, u"item_ids")) : QStringList();

    const bool isOffer = type == "commercial_proposal"_L1;
    DemoPrintedOrder printed = printedOrder(service, order, isOffer ? offerToPrint(order, itemIds) : nullptr);
    if (options.contains("customer_discount_enabled"_L1))
        if (const double discount = customerDiscountIn(options); discount != printed.order.customerDiscount) {
            printed.order.customerDiscount = discount;
            printed.offer = nullptr; // no version has this price
        }
    if (isPartial)
        printed.order = withPositions(printed.order, itemIds);
    if (printed.order.items.isEmpty())
        return DemoReply::failure(422, u"Нет позиций для печати"_s);
    if (isOffer)
        return answerOf(commercialOffer(printed, options));
    if (type.startsWith("glass_order"_L1))
        return answerOf(glassOrder(printed, options));
    if (type == "spross_layout"_L1)
        return answerOf(glazingBarSheet(printed, options));
    if (type.startsWith("production_specification"_L1))
        return answerOf(productionSpecification(service.data<DemoCatalogs>(), printed, options));
    return DemoReply::failure(422, u"Такого документа нет"_s);
}

// The position as the chosen source of prices has it.
DemoReply withPricedPosition(DemoService& service, const DemoRequest& request, const DemoOrder& order,
    const std::function<DemoReply(const DemoPrintedOrder&, const QJsonObject& position)>& work)
{
    if (!seesPurchasePrices(*request.member))
        return notAllowed();
    const QJsonObject body = request.json();
    const DemoOffer* offer = nullptr;
    if (textOf(body, u"source") == "commercial_offer"_L1) {
        offer = offerOf(order, textOf(body, u"offer_id"));
        if (!offer)
            return DemoReply::failure(404, u"КП не найдено"_s);
    }
    DemoPrintedOrder printed = printedOrder(service, order, offer);
    if (!offer)
        priceAnew(printed.order); // as the breakdown on the screen
    const QList<QJsonObject> positions = positionsOf(withPositions(printed.order, {request.id(1)}));
    return positions.isEmpty() ? DemoReply::failure(404, u"Позиция не найдена"_s) : work(printed, positions.first());
}

// The work gets an order that the member may read.
void onPrint(DemoService& service, const QByteArray& method, const QString& path,
    std::function<DemoReply(const DemoRequest&, const DemoOrder&)> work)
{
    service.on(method, u"/api/orders/:id/"_s + path,
        [&service, work = std::move(work)](const DemoRequest& request) -> DemoReply {
            const DemoOrder* order = orderFor(service, request);
            return order ? work(request, *order) : DemoReply::failure(404, u"Заказ не найден"_s);
        });
}

} // namespace

void addDocumentOperations(DemoService& service)
{
    addPrintDialogOperations(service);
    onPrint(service, "POST", u"production-specification/export-pdf"_s,
        [&service](const DemoRequest& request, const DemoOrder& order) { return printOrder(service, request, order); });
    onPrint(service, "POST", u"assembly-specification/export-pdf"_s,
        [&service](const DemoRequest& request, const DemoOrder& order) {
            return answerOf(assemblySpecification(
                printedOrder(service, order, nullptr), objectOf(request.json(), u"print_options")));
        });
    onPrint(service, "GET", u"commercial-offers/:id/export-pdf"_s,
        [&service](const DemoRequest& request, const DemoOrder& order) {
            const DemoOffer* offer = offerOf(order, request.id(1));
            return offer ? answerOf(commercialOffer(printedOrder(service, order, offer), offer->printOptions))
                         : DemoReply::failure(404, u"КП не найдено"_s);
        });
    onPrint(service, "POST", u"items/:id/price-composition/print-dialog-state"_s,
        [&service](const DemoRequest& request, const DemoOrder& order) {
            const QJsonObject options = objectOf(request.json(), u"options");
            return withPricedPosition(
                service, request, order, [&](const DemoPrintedOrder& printed, const QJsonObject& position) {
                    return DemoReply{.json = priceCompositionChoices(order, printed, position, options)};
                });
        });
    onPrint(service, "POST", u"items/:id/price-composition/export-pdf"_s,
        [&service](const DemoRequest& request, const DemoOrder& order) {
            const QJsonObject options = objectOf(request.json(), u"options");
            return withPricedPosition(
                service, request, order, [&](const DemoPrintedOrder& printed, const QJsonObject& position) {
                    return answerOf(priceComposition(printed, position, options));
                });
        });
}
