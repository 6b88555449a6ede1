#include "demo/installations/installations.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/pricing_rules.h"

using namespace Qt::StringLiterals;

// New orders, their details and clients, who is responsible, the archive.

namespace {

DemoReply saveClient(DemoService& service, const QString& id, const DemoRequest& request)
{
    const QJsonObject body = request.json();
    const DemoClient client{.id = id, .name = trimmedTextOf(body, u"name"), .phone = trimmedTextOf(body, u"phone")};
    if (client.name.isEmpty())
        return DemoReply::failure(422, u"Укажите имя клиента"_s);
    service.data<DemoOrders>().clients.insert(id, client);
    return {.json = QJsonObject{{u"id"_s, id}, {u"name"_s, client.name}, {u"phone"_s, client.phone}}};
}

DemoReply createOrder(DemoService& service, const DemoRequest& request)
{
    if (!mayCreateOrders(service, *request.member))
        return notAllowed();
    if (!service.data<DemoOrders>().clients.contains(textOf(request.json(), u"client_id")))
        return DemoReply::failure(422, u"Клиент не найден"_s);
    return {.status = 201, .json = summaryOf(service, *request.member, newOrder(service, request, request.json()))};
}

// Only what the request names is changed; null clears it.
void changeDetails(DemoOrder& order, const DemoRequest& request)
{
    const std::pair<QString, QString> labels[] = {{u"address"_s, u"Адрес"_s}, {u"notes"_s, u"Примечания"_s},
        {u"production_id"_s, {}}, {u"substatus_id"_s, {}}, {u"installation_required"_s, u"Монтаж"_s}};
    const QJsonObject body = request.json();
    QJsonArray changes;
    for (const auto& [key, label] : labels) {
        if (!body.contains(key))
            continue;
        const QJsonValue before = key == "address"_L1 ? QJsonValue(order.address) : order.facts.value(key);
        if (!label.isEmpty() && before != body.value(key))
            changes.append(changeOf(label, before, body.value(key)));
        if (key == "address"_L1)
            order.address = textOf(body, key);
        else
            order.facts.insert(key, body.value(key));
    }
    note(order, request, {.action = u"updated"_s, .changes = changes});
}

DemoReply changeManager(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    auto& people = service.data<DemoPeople>();
    const DemoMember* next = people.withUserId(textOf(request.json(), u"manager_id"));
    if (!next || next->companyId != order.companyId)
        return DemoReply::failure(422, u"Этого сотрудника нельзя назначить"_s);
    const DemoMember* before = people.withUserId(order.managerId);
    note(order, request,
        {.action = u"reassigned"_s,
            .changes = {changeOf(u"Ответственный"_s, before ? before->me.value("full_name"_L1) : QJsonValue(),
                next->me.value("full_name"_L1))}});
    order.managerId = textOf(next->me, u"id");
    return {.json = summaryOf(service, *request.member, order)};
}

} // namespace

bool mayCreateOrders(DemoService& service, const DemoMember& member)
{
    const DemoOrder made{
        .companyId = member.companyId, .status = u"measurement"_s, .managerId = textOf(member.me, u"id")};
    return DemoOrderReader(service, member).rightsOf(made).canEdit;
}

DemoOrder& newOrder(DemoService& service, const DemoRequest& request, const QJsonObject& facts)
{
    auto& orders = service.data<DemoOrders>();
    int highest = 0;
    for (const DemoOrder& order : std::as_const(orders.orders))
        highest = std::max(highest, order.number);
    DemoOrder order{.id = newDemoId(),
        .companyId = request.member->companyId,
        .number = highest + 1,
        .status = u"measurement"_s,
        .clientId = textOf(facts, u"client_id"),
        .managerId = textOf(request.member->me, u"id"),
        .address = textOf(facts, u"address"),
        .createdAt = QDateTime::currentDateTimeUtc(),
        .isOpened = true,
        .facts = {{u"production_id"_s, facts.value("production_id"_L1)}, {u"notes"_s, facts.value("notes"_L1)},
            {u"discount_percent"_s, u"0.00"_s}},
        .terms = startingTerms(service, *request.member, textOf(facts, u"production_id"))};
    note(order, request, {.action = u"created"_s});
    orders.orders.prepend(order);
    return orders.orders.first();
}

void addOrderChanges(DemoService& service)
{
    service.on("POST", u"/api/clients/"_s,
        [&service](const DemoRequest& request) { return saveClient(service, newDemoId(), request); });
    service.on("PUT", u"/api/clients/:id"_s, [&service](const DemoRequest& request) {
        if (!service.data<DemoOrders>().clients.contains(request.id()))
            return DemoReply::failure(404, u"Клиент не найден"_s);
        return saveClient(service, request.id(), request);
    });
    service.on(
        "POST", u"/api/orders/"_s, [&service](const DemoRequest& request) { return createOrder(service, request); });

    onOrderWrite(service, "PUT", u"/api/orders/:id"_s, OrderRight::edit,
        [&service](const DemoRequest& request, DemoOrder& order) -> DemoReply {
            changeDetails(order, request);
            return {.json = summaryOf(service, *request.member, order)};
        });
    onOrderWrite(service, "PUT", u"/api/orders/:id/responsible-manager"_s, OrderRight::reassign,
        [&service](const DemoRequest& request, DemoOrder& order) { return changeManager(service, request, order); });
    onOrderWrite(service, "POST", u"/api/orders/:id/restore"_s, OrderRight::restore,
        [](const DemoRequest& request, DemoOrder& order) -> DemoReply {
            order.archivedAt = {};
            note(order, request, {.action = u"restored"_s});
            return {.status = 204};
        });
    onOrderWrite(service, "DELETE", u"/api/orders/:id/archive"_s, OrderRight::remove,
        [&service](const DemoRequest& request, DemoOrder&) -> DemoReply {
            service.data<DemoOrders>().orders.removeIf([&](const DemoOrder& one) { return one.id == request.id(); });
            service.data<DemoInstallations>().installations.removeIf(
                [&](const DemoInstallation& one) { return one.orderId == request.id(); });
            return {.status = 204};
        });
}
