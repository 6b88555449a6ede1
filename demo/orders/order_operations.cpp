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
    const auto words = [](const QJsonValue& value) {
        return value.isBool() ? (value.toBool() ? u"да"_s : u"нет"_s) : textOf(value);
    };
    return {{u"label"_s, label}, {u"before_display"_s, words(before)}, {u"after_display"_s, words(after)}};
}

QJsonArray changesOfPosition(const QJsonObject& before, const QJsonObject& after)
{
    const auto factsOf = [](const QJsonObject& position) {
        const QJsonObject words = objectOf(objectOf(position, u"position_status"), u"commercial_preview");
        const auto linesOf = [&](QStringView part) {
            const QJsonObject block = objectOf(words, part);
            return QStringList(textOf(block, u"title")) + textsOf(listOf(block, u"lines"));
        };
        const QString size = textOf(position, u"width_mm") + u" × "_s + textOf(position, u"height_mm") + u" мм"_s;
        const QString sashes = textOf(words, u"construction_line").section(u' ', 0, -3); // the size stands behind them
        return QList<std::pair<QString, QStringList>>{{u"Количество"_s, {textOf(position, u"quantity")}},
            {u"Размер"_s, {size}}, {u"Изделие"_s, {textOf(words, u"title")}}, {u"Конструкция"_s, {sashes}},
            {u"Заполнение"_s, linesOf(u"glass")}, {u"Фурнитура"_s, linesOf(u"hardware")},
            {u"Комментарий"_s, {textOf(position, u"notes")}}};
    };
    const auto without = [](QStringList lines, const QStringList& known) {
        lines.removeIf([&](const QString& line) { return known.contains(line); });
        return lines.join(u", "_s);
    };
    const auto was = factsOf(before), is = factsOf(after);
    QJsonArray changes;
    for (qsizetype i = 0; i < is.size(); ++i)
        if (was[i] != is[i])
            changes.append(
                changeOf(is[i].first, without(was[i].second, is[i].second), without(is[i].second, was[i].second)));
    return changes;
}

QJsonObject historyEntry(const QDateTime& time, const OrderEvent& event)
{
    return {{u"occurred_at"_s, time.toString(Qt::ISODateWithMs)}, {u"action"_s, event.action},
        {u"title"_s, textOrNull(event.title)}, {u"position_id"_s, event.position.value("id"_L1)},
        {u"position_label"_s, textOrNull(labelOf(event.position))}, {u"changes"_s, event.changes}};
}

void note(DemoOrder& order, const DemoRequest& request, const OrderEvent& event)
{
    QJsonObject entry = historyEntry(QDateTime::currentDateTimeUtc(), event);
    entry.insert("actor"_L1, actorOf(*request.member));
    order.history.prepend(entry);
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
