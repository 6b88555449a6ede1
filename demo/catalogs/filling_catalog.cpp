/*
 * Serves the filling catalog: paged listing, types and colors, usage in orders, changing, deleting
 * and duplicating. Usage is not stored but worked out from the order positions by usesOf on each
 * request that needs it, so it follows the orders without any bookkeeping. The list shows it as a
 * count, the usage request spells it out, and deletion is refused while there is any.
 * completeFilling copies type and color names into a filling and must run again whenever their ids
 * change.
 */
#include "construction/position_record.h"
#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"

#include <QSet>

using namespace Qt::StringLiterals;

// The fillings as their catalog has them: switched off or not, and with the orders that they stand in.

namespace {

// One position that contains the filling. The order is held by id and looked up again when the
// answer is built.
struct FillingUse {
    QString orderId;
    QJsonObject item;
};
using FillingUses = QHash<QString, QList<FillingUse>>; // by filling

// A set, because the main glass and an override may be the same filling; such a position then
// counts as one use and not two.
QSet<QString> fillingsOf(const QJsonObject& item)
{
    const Construction construction = constructionFromPositionRecord(item);
    QSet<QString> ids;
    if (construction.glassSnapshot)
        ids.insert(construction.glassSnapshot->id);
    for (const GlassSnapshot& filling : construction.fillingOverrides)
        ids.insert(filling.id);
    return ids;
}

// Only orders that somebody has looked at have positions; the samples get theirs now.
FillingUses usesOf(DemoService& service)
{
    auto& orders = service.data<DemoOrders>();
    FillingUses uses;
    // The orders are not const here, since opening one may fill in its positions. Orders that are
    // neither samples nor opened are passed over, so they add nothing to the usage.
    for (DemoOrder& order : orders.orders)
        if (order.sample || order.isOpened)
            for (const QJsonObject& item : orders.open(order).items)
                for (const QString& id : fillingsOf(item))
                    uses[id].append({order.id, item});
    return uses;
}

DemoReply fillingList(DemoService& service, const DemoRequest& request)
{
    const FillingUses uses = usesOf(service);
    const QString production = request.query.queryItemValue(u"production_id"_s);
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    // Counts down over matching fillings only. With skip 2 and limit 3 the first two of this
    // production are passed over and the next three returned.
    int skipped = request.query.queryItemValue(u"skip"_s).toInt();
    QJsonArray fillings;
    for (QJsonObject filling : service.data<DemoCatalogs>().fillings) {
        // The production is tested before skipping, so that other productions' fillings do not use
        // up the skip. A missing or unreadable limit reads as 0 and gives an empty list, so
        // callers have to send one.
        if (textOf(filling, u"production_id") != production || fillings.size() == limit)
            continue;
        if (skipped-- > 0)
            continue;
        // The loop variable is a copy, so the count goes into the reply and the catalog record
        // stays as it was.
        filling.insert("order_usage_count"_L1, uses.value(textOf(filling, u"id")).size());
        fillings.append(filling);
    }
    return {.json = fillings};
}

DemoReply ofProduction(const QList<QJsonObject>& records, const DemoRequest& request)
{
    const QString production = request.query.queryItemValue(u"production_id"_s);
    QJsonArray list;
    for (const QJsonObject& record : records)
        if (textOf(record, u"production_id") == production)
            list.append(record);
    return {.json = list};
}

QJsonObject useJson(DemoOrders& orders, const FillingUse& use)
{
    // Used without a null check because the id comes from usesOf in the same request, which read
    // it from these very orders.
    const DemoOrder* order = orders.find(use.orderId);
    QJsonObject json{{u"order_number_display"_s, order->displayNumber()},
        {u"client_name"_s, orders.clients.value(order->clientId).name},
        {u"order_created_at"_s, order->createdAt.toString(Qt::ISODate)},
        {u"order_archived_at"_s,
            order->archivedAt.isValid() ? QJsonValue(order->archivedAt.toString(Qt::ISODate)) : QJsonValue()}};
    for (const auto key : {"position_number"_L1, "position_label"_L1, "width_mm"_L1, "height_mm"_L1, "quantity"_L1})
        json.insert(key, use.item.value(key));
    return json;
}

DemoReply fillingUsage(DemoService& service, const DemoRequest& request)
{
    // Limits the listed items only; both counts cover every use. A filling in 60 positions of 20
    // orders reports 60 and 20 with 50 items. One that is unused or unknown gets zeros and an
    // empty list, not a 404.
    constexpr qsizetype most = 50;
    const QList<FillingUse> uses = usesOf(service).value(request.id());
    auto& orders = service.data<DemoOrders>();
    QSet<QString> orderIds;
    QJsonArray items;
    for (const FillingUse& use : uses) {
        orderIds.insert(use.orderId);
        if (items.size() < most)
            items.append(useJson(orders, use));
    }
    return {
        .json = QJsonObject{{u"usage_count"_s, uses.size()}, {u"order_count"_s, orderIds.size()}, {u"items"_s, items}}};
}

DemoReply unknownFilling()
{
    return DemoReply::failure(404, u"Заполнение не найдено"_s);
}

DemoReply updateFilling(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject* filling = withId(catalogs.fillings, request.id());
    if (!filling)
        return unknownFilling();
    applyChanges(*filling, request.json());
    // The changes may have brought another type or color id, and the stored names have to follow
    // it before the record is returned.
    completeFilling(catalogs, *filling);
    return {.json = *filling};
}

DemoReply removeFilling(DemoService& service, const DemoRequest& request)
{
    auto& fillings = service.data<DemoCatalogs>().fillings;
    if (!withId(fillings, request.id()))
        return unknownFilling();
    // Checked after existence, so an unknown id answers 404 even if a position still names it. The
    // refusal keeps orders from pointing at a filling that is gone.
    if (usesOf(service).contains(request.id()))
        return DemoReply::failure(409, u"Заполнение используется в заказах"_s);
    fillings.removeIf([&](const QJsonObject& filling) { return filling[u"id"] == request.id(); });
    return {.json = QJsonObject{{u"success"_s, true}}};
}

DemoReply duplicateFilling(DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject* original = withId(catalogs.fillings, request.id());
    if (!original)
        return unknownFilling();
    // Copied before the append below, which may move the list's records and leave the pointer
    // dangling.
    QJsonObject copy = *original;
    int number = 1;
    // Finds the lowest free number: if "x-copy-1" exists, the next copy of "x" is "x-copy-2". A
    // number freed by deletion is used again.
    while (withId(catalogs.fillings, u"%1-copy-%2"_s.arg(request.id()).arg(number)))
        ++number;
    copy.insert("id"_L1, u"%1-copy-%2"_s.arg(request.id()).arg(number));
    // Trimming matters when the original has no formula: the result is then the suffix alone,
    // without its leading space.
    copy.insert("formula"_L1, QString(textOf(*original, u"formula") + u" (копия)"_s).trimmed());
    copy.insert("order_usage_count"_L1, 0);
    catalogs.fillings.append(copy);
    return {.status = 201, .json = copy};
}

} // namespace

// An unknown type leaves the type fields as they were, while an unknown or absent color sets the
// color name to null.
void completeFilling(const DemoCatalogs& catalogs, QJsonObject& filling)
{
    if (const QJsonObject* type = withId(catalogs.fillingTypes, textOf(filling, u"filling_type_id"))) {
        filling.insert("filling_type_name"_L1, type->value("name"_L1));
        filling.insert("filling_type_system_code"_L1, type->value("system_code"_L1));
    }
    const QJsonObject* color = withId(catalogs.fillingColors, textOf(filling, u"filling_color_id"));
    filling.insert("filling_color_name"_L1, color ? color->value("name"_L1) : QJsonValue());
}

void addFillingCatalog(DemoService& service)
{
    const QString fillings = u"/api/glass-types/"_s;
    service.on("GET", fillings, [&service](const DemoRequest& request) { return fillingList(service, request); });
    service.on("GET", fillings + u"filling-types"_s, [&service](const DemoRequest& request) {
        return ofProduction(service.data<DemoCatalogs>().fillingTypes, request);
    });
    service.on("GET", fillings + u"filling-colors"_s, [&service](const DemoRequest& request) {
        return ofProduction(service.data<DemoCatalogs>().fillingColors, request);
    });
    service.on("GET", fillings + u":id/usage"_s,
        [&service](const DemoRequest& request) { return fillingUsage(service, request); });
    service.on("PUT", fillings + u":id"_s,
        [&service](const DemoRequest& request) { return updateFilling(service.data<DemoCatalogs>(), request); });
    service.on("DELETE", fillings + u":id"_s,
        [&service](const DemoRequest& request) { return removeFilling(service, request); });
    service.on("POST", fillings + u":id/duplicate"_s,
        [&service](const DemoRequest& request) { return duplicateFilling(service.data<DemoCatalogs>(), request); });
}
