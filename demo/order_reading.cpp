#include "demo/order_operations.h"

using namespace Qt::StringLiterals;

// The list of orders, and one order with everything in it.

namespace {

struct Filter {
    QStringList words; // each must stand somewhere in the order
    QString status;
    bool isArchived = false;
    bool isMineOnly = false;
};

Filter filterOf(const DemoRequest& request)
{
    const auto value = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    return {.words = value(u"search"_s).toLower().split(u' ', Qt::SkipEmptyParts),
        .status = value(u"status"_s),
        .isArchived = value(u"archived"_s) == "true"_L1,
        .isMineOnly = value(u"mine_only"_s) == "true"_L1};
}

bool fits(const DemoOrders& orders, const DemoOrder& order, const Filter& filter, const QString& readerId)
{
    const bool isAway = order.archivedAt.isValid() || order.status == "cancelled"_L1;
    if (isAway != filter.isArchived || (filter.isMineOnly && order.managerId != readerId))
        return false;
    if (filter.words.isEmpty())
        return true;
    const DemoClient client = orders.clients.value(order.clientId);
    const QString text =
        (QString::number(order.number) + u' ' + client.name + u' ' + client.phone + u' ' + order.address).toLower();
    return std::ranges::all_of(filter.words, [&](const QString& word) { return text.contains(word); });
}

DemoReply listOrders(DemoService& service, const DemoRequest& request)
{
    auto& orders = service.data<DemoOrders>();
    const Filter filter = filterOf(request);
    const DemoOrderReader reader(service, *request.member);
    QList<DemoOrder*> fitting;
    QHash<QString, int> counts;
    for (DemoOrder& order : orders.orders) {
        if (!fits(orders, order, filter, reader.userId()) || !reader.rightsOf(order).canRead)
            continue;
        ++counts[order.status];
        if (filter.status.isEmpty() || order.status == filter.status)
            fitting.append(&order);
    }
    const int skip = request.query.queryItemValue(u"skip"_s).toInt();
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    QJsonArray items;
    for (DemoOrder* order : fitting.mid(skip, limit))
        items.append(summaryOf(service, *request.member, orders.open(*order)));
    QJsonObject statusCounts;
    for (auto count = counts.begin(); count != counts.end(); ++count)
        statusCounts.insert(count.key(), *count);
    return {.json = QJsonObject{{u"items"_s, items}, {u"total"_s, fitting.size()}, {u"skip"_s, skip},
                {u"limit"_s, limit}, {u"status_counts"_s, statusCounts}}};
}

} // namespace

DemoOrder* orderFor(DemoService& service, const DemoRequest& request)
{
    DemoOrder* order = service.data<DemoOrders>().find(request.id());
    return order && DemoOrderReader(service, *request.member).rightsOf(*order).canRead ? order : nullptr;
}

void addOrderReading(DemoService& service)
{
    service.on(
        "GET", u"/api/orders/page"_s, [&service](const DemoRequest& request) { return listOrders(service, request); });

    // Whoever may not see an order is told the same as if it did not exist.
    const auto read = [&service](auto answer) {
        return [&service, answer](const DemoRequest& request) -> DemoReply {
            DemoOrder* order = orderFor(service, request);
            if (!order)
                return DemoReply::failure(404, u"Заказ не найден"_s);
            const QJsonObject json = answer(service, request, *order);
            return json.isEmpty() ? DemoReply::failure(404, u"Позиция не найдена"_s) : DemoReply{.json = json};
        };
    };
    service.on("GET", u"/api/orders/:id"_s, read([](DemoService& own, const DemoRequest& request, DemoOrder& order) {
        return summaryOf(own, *request.member, order);
    }));
    service.on(
        "GET", u"/api/orders/:id/full"_s, read([](DemoService& own, const DemoRequest& request, DemoOrder& order) {
            return fullOrderOf(own, *request.member, order);
        }));
    const auto part = [](const QString& list) {
        return [list](DemoService& own, const DemoRequest& request, DemoOrder& order) {
            for (const QJsonValue& one : listOf(fullOrderOf(own, *request.member, order), list))
                if (one["id"_L1] == request.id(1))
                    return one.toObject();
            return QJsonObject();
        };
    };
    service.on("GET", u"/api/orders/:id/items/:id"_s, read(part(u"items"_s)));
    service.on("GET", u"/api/orders/:id/assembly-groups/:id"_s, read(part(u"assembly_groups"_s)));
}
