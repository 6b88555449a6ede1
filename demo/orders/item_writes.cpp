#include "construction/position_record.h"
#include "demo/checks/checks.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/order_products.h"

using namespace Qt::StringLiterals;

// How positions come into an order, and how they change. What is made from the configuration follows it each time, but
// for the price that the client was told: it stays until the next offer.

void changePosition(const DemoCatalogs& catalogs, const DemoOrder& order, QJsonObject& item, const QJsonObject& changes)
{
    for (auto member = changes.begin(); member != changes.end(); ++member)
        item.insert(member.key(), *member);
    completePosition(catalogs, item, productionOf(catalogs, order));
    QJsonObject status = objectOf(item, u"position_status");
    status.insert(
        "statics_analysis"_L1, staticsAnalysis(constructionFromPositionRecord(item), staticsSettingsOf(order)));
    item.insert("position_status"_L1, status);
    const bool isOffered = !order.offers.isEmpty() && order.offers.last().lines.contains(textOf(item, u"id"));
    if (isOffered && !pricePartsOf(item).isEmpty())
        changeQuantity(item, integerOf(item, u"quantity", 1));
    else
        priceItem(item, order.terms);
}

QJsonObject appendPosition(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order, QJsonObject item)
{
    item.insert("id"_L1, newDemoId());
    item.insert("quantity"_L1, std::max(1, integerOf(item, u"quantity")));
    setPosition(item, nextPositionNumber(order), {});
    changePosition(catalogs, order, item, {});
    order.items.append(item);
    note(order, request, {.action = u"updated"_s, .title = u"Позиция добавлена"_s, .position = item});
    return item;
}

namespace {

DemoReply addItem(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject item = request.json();
    if (const auto refusal = refusalToSave(catalogs, item, productionOf(catalogs, order)))
        return *refusal;
    return {.status = 201, .json = appendPosition(catalogs, request, order, item)};
}

DemoReply changeItem(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    QJsonObject* item = withId(order.items, request.id(1));
    if (!item)
        return DemoReply::failure(404, u"Позиция не найдена"_s);
    const QJsonObject body = request.json();
    if (body.contains("quantity"_L1) && integerOf(body, u"quantity") < 1)
        return DemoReply::failure(422, u"Количество должно быть не меньше 1"_s);
    const QJsonObject before = *item;
    if (body.contains("configuration"_L1)) {
        if (const auto refusal = refusalToSave(catalogs, body, productionOf(catalogs, order)))
            return *refusal;
        changePosition(catalogs, order, *item, body);
    } else {
        for (auto member = body.begin(); member != body.end(); ++member)
            item->insert(member.key(), *member);
        changeQuantity(*item, integerOf(*item, u"quantity", 1));
    }
    priceAssemblies(order);
    note(order, request,
        {.action = u"updated"_s,
            .title = u"Позиция изменена"_s,
            .position = *item,
            .changes = changesOfPosition(before, *item)});
    return {.json = *item};
}

} // namespace

void addItemWrites(DemoService& service)
{
    onCatalogWrite(service, "POST", u"items/"_s, addItem);
    onCatalogWrite(service, "PUT", u"items/:id"_s, changeItem);
}
