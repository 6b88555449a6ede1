#include "demo/orders/order_operations.h"
#include "demo/orders/order_products.h"

#include <cmath>

using namespace Qt::StringLiterals;

// Recalculation and commercial offers. The prices are made up, but they add up.

namespace {

QJsonObject partOf(const QString& group, double base)
{
    return {{u"group_key"_s, group}, {u"base"_s, base}, {u"markup_percent"_s, 56.25},
        {u"markup_amount"_s, std::round(base * 0.5625)}};
}

// What a position is made of: its cost in fixed shares.
QJsonObject breakdownOf(const QJsonObject& item)
{
    const double cost = numberOf(item, u"unit_cost");
    const double width = numberOf(item, u"width_mm");
    const double height = numberOf(item, u"height_mm");
    const double perimeter = 2 * (width + height);
    const double frame = std::round(cost * 0.25);
    const double sash = std::round(cost * 0.2);
    const double glass = std::round(cost * 0.35);
    const double hardware = cost - frame - sash - glass;
    const auto profile = [&](const QString& role, const QString& article, double total) {
        return QJsonObject{{u"role"_s, role}, {u"article"_s, article}, {u"length_mm"_s, perimeter}, {u"quantity"_s, 1},
            {u"unit_price"_s, total > 0 ? QJsonValue(std::round(total / perimeter * 1000)) : QJsonValue()},
            {u"total"_s, total}};
    };
    return {
        {u"profiles"_s, QJsonArray{profile(u"frame"_s, u"F-70"_s, frame), profile(u"sash"_s, u"S-77"_s, sash)}},
        {u"glass_units"_s,
            QJsonArray{QJsonObject{{u"formula"_s, u"4М1-10-4М1-10-4И"_s}, {u"width_mm"_s, width - 120},
                {u"height_mm"_s, height - 120}, {u"quantity"_s, 1},
                {u"unit_price_per_sqm"_s, std::round(glass / (width * height) * 1e6)}, {u"total"_s, glass}}}},
        {u"hardware"_s,
            QJsonArray{QJsonObject{{u"group_key"_s, u"window_hardware"_s}, {u"name"_s, u"Комплект фурнитуры"_s},
                {u"article"_s, u"K-1"_s}, {u"quantity"_s, 1}, {u"unit"_s, u"компл."_s}, {u"unit_price"_s, hardware},
                {u"total"_s, hardware}}}},
        {u"extras"_s, QJsonArray()},
        {u"markup"_s,
            QJsonObject{{u"total"_s, numberOf(item, u"unit_price") - cost},
                {u"groups"_s,
                    QJsonArray{partOf(u"profiles"_s, frame + sash), partOf(u"glass_units"_s, glass),
                        partOf(u"window_hardware"_s, hardware)}}}},
    };
}

QJsonObject resultOf(const QJsonObject& position, QLatin1StringView idKey)
{
    QJsonObject result{{idKey, position.value("id"_L1)}, {u"pricing_path"_s, u"pricing_v2"_s},
        {u"breakdown"_s, breakdownOf(position)}, {u"pricing_profile"_s, QJsonObject{{u"name"_s, u"Розница"_s}}}};
    for (const QLatin1StringView key :
        {"pricing_status"_L1, "pricing_issues"_L1, "unit_cost"_L1, "unit_price"_L1, "total_price"_L1})
        result.insert(key, position.value(key));
    if (textOf(position, u"pricing_status") == u"price_incomplete")
        result.insert("reason"_L1, u"price_incomplete"_s);
    return result;
}

// Positions without a purchase price stay without one.
void priceAnew(DemoOrder& order)
{
    for (QJsonObject& item : order.items)
        if (textOf(item, u"pricing_status") != u"price_incomplete")
            setPrice(item, demoPriceOf(item));
    for (QJsonObject& group : order.groups)
        priceAssembly(group, order.items);
}

QJsonObject recalculated(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    const double before = numberOf(summaryOf(service, *request.member, order), u"total_price");
    priceAnew(order);
    const QJsonObject after = fullOrderOf(service, *request.member, order);
    QJsonArray items;
    for (const QJsonObject& item : std::as_const(order.items))
        items.append(resultOf(item, "item_id"_L1));
    QJsonArray groups;
    for (const QJsonObject& group : objectsOf(listOf(after, u"assembly_groups")))
        groups.append(resultOf(group, "assembly_group_id"_L1));
    const double delta = numberOf(after, u"total_price") - before;
    return {{u"items"_s, items}, {u"assembly_groups"_s, groups}, {u"total_cost"_s, after.value("total_cost"_L1)},
        {u"total_price"_s, after.value("total_price"_L1)}, {u"commercial_state"_s, after.value("commercial_state"_L1)},
        {u"diff"_s,
            QJsonObject{{u"delta"_s, delta},
                {u"reason_display"_s, delta != 0 ? QJsonArray{u"изменились цены поставщиков"_s} : QJsonArray()}}}};
}

DemoReply issueOffer(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    if (order.items.isEmpty())
        return DemoReply::failure(422, u"В заказе нет позиций"_s);
    const QString mode = textOf(request.json(), u"pricing_terms_mode");
    if (mode != "order_terms"_L1 && mode != "previous_offer_terms"_L1)
        return DemoReply::failure(422, u"Не выбраны условия КП"_s);
    if (mode == "order_terms"_L1)
        priceAnew(order);
    DemoOffer offer{.id = newDemoId(),
        .version = order.offers.isEmpty() ? 1 : order.offers.last().version + 1,
        .issuedAt = QDateTime::currentDateTimeUtc(),
        .validUntil = QDateTime::currentDateTimeUtc().addDays(14),
        .total = numberOf(summaryOf(service, *request.member, order), u"total_price")};
    for (const QJsonObject& item : std::as_const(order.items))
        offer.lines.insert(textOf(item, u"id"), item);
    order.offers.append(offer);
    if (order.status == "measurement"_L1)
        order.status = u"calculation"_s;
    note(order, request, {.action = u"commercial_offer_issued"_s, .title = u"Выпущено КП v%1"_s.arg(offer.version)});
    QJsonObject answer = offerJson(order, offer);
    answer.insert("pricing_terms_mode"_L1, mode);
    return {.status = 201, .json = answer};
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
    onOrderWrite(service, "POST", u"/api/orders/:id/commercial-offers/issue"_s, OrderRight::edit,
        [&service](const DemoRequest& request, DemoOrder& order) { return issueOffer(service, request, order); });
    onOrderRead(service, u"/api/orders/:id/commercial-offers"_s, [](const DemoRequest&, DemoOrder& order) {
        QJsonArray offers;
        for (const DemoOffer& offer : std::as_const(order.offers))
            offers.prepend(offerJson(order, offer));
        return QJsonObject{{u"offers"_s, offers}};
    });
}
