#include "demo/orders/order_operations.h"

#include "demo/orders/pricing_rules.h"

using namespace Qt::StringLiterals;

namespace {

bool isGranted(const DemoOrderRights& rights, OrderRight right)
{
    switch (right) {
    case OrderRight::edit:
        return rights.canEdit;
    case OrderRight::price:
        return rights.canPrice;
    case OrderRight::changeStatus:
        return rights.canChangeStatus;
    case OrderRight::restore:
        return rights.canRestore;
    case OrderRight::reassign:
        return rights.canReassign;
    case OrderRight::remove:
        return rights.canDelete;
    }
    return false;
}

std::optional<DemoReply> refusalOf(DemoService& service, const DemoRequest& request, DemoOrder* order, OrderRight right)
{
    if (!order)
        return DemoReply::failure(404, u"Заказ не найден"_s);
    const DemoOrderRights rights = DemoOrderReader(service, *request.member).rightsOf(*order);
    if (!isGranted(rights, right))
        return right == OrderRight::price && isGranted(rights, OrderRight::edit)
            ? notAllowed()
            : DemoReply::failure(403, u"Заказ доступен только для просмотра"_s, u"order_read_only"_s);
    return refusalOfRevision(request, *order);
}

} // namespace

std::optional<DemoReply> refusalOfRevision(const DemoRequest& request, const DemoOrder& order)
{
    const QByteArray named = QByteArray(request.headers.value("if-match")).replace('"', "");
    if (named.isEmpty())
        return DemoReply::failure(428, u"Не указано, какую версию заказа вы меняете"_s);
    if (named.toInt() != order.revision)
        return DemoReply::failure(409, u"Заказ уже изменён другим сотрудником"_s, u"order_revision_conflict"_s);
    return std::nullopt;
}

QString productionOf(const DemoCatalogs& catalogs, const DemoOrder& order)
{
    const QString chosen = textOf(order.facts, u"production_id");
    return chosen.isEmpty() ? mainProductionOf(catalogs, order.companyId) : chosen;
}

DemoOrder* orderFor(DemoService& service, const DemoRequest& request)
{
    DemoOrder* order = service.data<DemoOrders>().find(request.id());
    return order && DemoOrderReader(service, *request.member).rightsOf(*order).canRead ? order : nullptr;
}

void onOrderRead(
    DemoService& service, const QString& pattern, std::function<QJsonObject(const DemoRequest&, DemoOrder&)> answer)
{
    service.on("GET", pattern, [&service, answer = std::move(answer)](const DemoRequest& request) -> DemoReply {
        DemoOrder* order = orderFor(service, request);
        // Whoever may not see an order is told the same as if it did not exist.
        const QJsonObject json = order ? answer(request, *order) : QJsonObject();
        return json.isEmpty() ? DemoReply::failure(404, order ? u"Позиция не найдена"_s : u"Заказ не найден"_s)
                              : DemoReply{.json = json};
    });
}

void onOrderWrite(DemoService& service, const QByteArray& method, const QString& pattern, OrderRight right,
    std::function<DemoReply(const DemoRequest&, DemoOrder&)> work)
{
    service.on(method, pattern, [&service, right, work = std::move(work)](const DemoRequest& request) -> DemoReply {
        DemoOrder* order = orderFor(service, request);
        if (const auto refusal = refusalOf(service, request, order, right))
            return *refusal;
        DemoReply reply = work(request, *order);
        order = service.data<DemoOrders>().find(request.id()); // it may be gone now
        if (reply.status >= 300 || !order)
            return reply;
        const int revision = ++order->revision;
        reply.headers.emplaceBack("ETag", '"' + QByteArray::number(revision) + '"');
        if (reply.json.isObject()) {
            QJsonObject json = reply.json.toObject();
            json.insert("revision"_L1, revision);
            reply.json = json;
        }
        return reply;
    });
}

void onCatalogWrite(DemoService& service, const QByteArray& method, const QString& path,
    DemoReply (*work)(const DemoCatalogs&, const DemoRequest&, DemoOrder&))
{
    onOrderWrite(service, method, u"/api/orders/:id/"_s + path, OrderRight::edit,
        [&service, work](const DemoRequest& request, DemoOrder& order) {
            return work(service.data<DemoCatalogs>(), request, order);
        });
}

QJsonObject changeOf(const QString& label, const QJsonValue& before, const QJsonValue& after)
{
    return {{u"label"_s, label}, {u"before"_s, before.isUndefined() ? QJsonValue() : before},
        {u"after"_s, after.isUndefined() ? QJsonValue() : after}};
}

void note(DemoOrder& order, const DemoRequest& request, const OrderEvent& event)
{
    order.history.prepend({{u"occurred_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODate)},
        {u"action"_s, event.action}, {u"title"_s, textOrNull(event.title)},
        {u"actor"_s, QJsonObject{{u"display_name"_s, request.member->me.value("full_name"_L1)}}},
        {u"position_label"_s, textOrNull(event.positionLabel)}, {u"changes"_s, event.changes}});
}

void addOrderOperations(DemoService& service)
{
    addAssemblyWrites(service); // first: "connector-options" stands where others have the id of a group
    addOrderReading(service);
    addOrderChanges(service);
    addOrderStatusOperations(service);
    addOrderStatusesOperations(service);
    addOrderItemOperations(service);
    addItemWrites(service);
    addOrderPriceOperations(service);
    addPricingRules(service);
    addPricingTerms(service);
    addMarkupProfiles(service);
    addAdditionalMaterials(service);
    addGlazingBarOperations(service);
    addStaticsSettings(service);
}
