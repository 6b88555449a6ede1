#include "demo/installations/installations.h"
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// The list of orders, and one order with everything in it.

namespace {

struct Filter {
    QString search;
    QString status;
    bool isArchived = false;
    bool isMineOnly = false;
};

Filter filterOf(const DemoRequest& request)
{
    const auto value = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    return {.search = value(u"search"_s),
        .status = value(u"status"_s),
        .isArchived = value(u"archived"_s) == "true"_L1,
        .isMineOnly = value(u"mine_only"_s) == "true"_L1};
}

QString digitsOf(QString text)
{
    return text.removeIf([](QChar one) { return !one.isDigit(); });
}

bool stands(const QString& word, const DemoOrder& order, const DemoClient& client)
{
    for (const QString& text : {order.displayNumber(), client.name, client.phone, order.address})
        if (text.contains(word, Qt::CaseInsensitive))
            return true;
    const QString digits = digitsOf(word);
    return digits.size() > 4 && digitsOf(client.phone).contains(digits);
}

bool fits(const DemoOrders& orders, const DemoOrder& order, const Filter& filter, const QString& readerId)
{
    const bool isAway = order.archivedAt.isValid() || order.status == "cancelled"_L1;
    if (isAway != filter.isArchived || (filter.isMineOnly && order.managerId != readerId))
        return false;
    return fitsSearch(order, orders.clients.value(order.clientId), filter.search);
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

DemoReply listManagers(DemoService& service, const DemoRequest& request)
{
    const QStringList roles{u"company_owner"_s, u"senior_manager"_s, u"manager"_s};
    QJsonArray managers;
    for (const DemoMember* member : service.data<DemoPeople>().ofCompany(request.member->companyId))
        if (const QString role = textOf(member->membership, u"role"); roles.contains(role))
            managers.append(QJsonObject{{u"id"_s, member->me.value("id"_L1)},
                {u"display_name"_s, member->me.value("full_name"_L1)}, {u"role"_s, role}});
    return {.json = QJsonObject{{u"items"_s, managers}}};
}

} // namespace

QJsonArray historyOf(DemoService& service, const DemoOrder& order)
{
    const auto timeOf = [](const QJsonObject& event) { return textOf(event, u"occurred_at"); };
    auto& installations = service.data<DemoInstallations>();
    const DemoInstallation* last =
        isTrue(order.facts, u"installation_required") ? installations.ofOrder(order.id) : nullptr;
    QList<QJsonObject> history;
    std::ranges::merge(order.history, last ? installations.find(last->id)->orderHistory : QList<QJsonObject>(),
        std::back_inserter(history), std::greater(), timeOf, timeOf);
    QJsonArray events;
    for (QJsonObject event : std::as_const(history)) {
        if (const DemoMember* actor = service.data<DemoPeople>().withUserId(textOf(event, u"actor_id")))
            event.insert("actor"_L1, actorOf(*actor));
        events.append(event);
    }
    return events;
}

bool fitsSearch(const DemoOrder& order, const DemoClient& client, const QString& search)
{
    const QStringList words = search.split(u' ', Qt::SkipEmptyParts);
    return std::ranges::all_of(words, [&](const QString& word) { return stands(word, order, client); });
}

void addOrderReading(DemoService& service)
{
    service.on(
        "GET", u"/api/orders/page"_s, [&service](const DemoRequest& request) { return listOrders(service, request); });
    service.on("GET", u"/api/orders/responsible-managers"_s,
        [&service](const DemoRequest& request) { return listManagers(service, request); });

    onOrderRead(service, u"/api/orders/:id"_s, [&service](const DemoRequest& request, DemoOrder& order) {
        return summaryOf(service, *request.member, order);
    });
    onOrderRead(service, u"/api/orders/:id/full"_s, [&service](const DemoRequest& request, DemoOrder& order) {
        return fullOrderOf(service, *request.member, order);
    });
    onOrderRead(service, u"/api/orders/:id/change-history"_s, [&service](const DemoRequest&, DemoOrder& order) {
        return QJsonObject{{u"items"_s, historyOf(service, order)}};
    });
    const auto part = [&service](const QString& list) {
        return [&service, list](const DemoRequest& request, DemoOrder& order) {
            for (const QJsonValue& one : listOf(fullOrderOf(service, *request.member, order), list))
                if (one["id"_L1] == request.id(1))
                    return one.toObject();
            return QJsonObject();
        };
    };
    onOrderRead(service, u"/api/orders/:id/items/:id"_s, part(u"items"_s));
    onOrderRead(service, u"/api/orders/:id/assembly-groups/:id"_s, part(u"assembly_groups"_s));
}
