#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// How the company names and colours the stages of its orders.

namespace {

QJsonObject stage(const QString& code, const QString& label, qint64 color, int place)
{
    return {{u"status_code"_s, code}, {u"label"_s, label}, {u"color_value"_s, color}, {u"sort_order"_s, place}};
}

QJsonObject substatus(int number, const QString& stageCode, const QString& label, qint64 color)
{
    return {{u"id"_s, u"substatus-%1"_s.arg(number)}, {u"system_status"_s, stageCode}, {u"label"_s, label},
        {u"color_value"_s, color}, {u"sort_order"_s, number}, {u"is_active"_s, true}};
}

bool mayDesign(const DemoRequest& request)
{
    const QString role = textOf(request.member->membership, u"role");
    return role == "company_owner"_L1 || role == "senior_manager"_L1
        || listOf(request.member->me, u"company_capabilities").contains(u"orders.manage"_s);
}

int placeOf(const QJsonArray& substatuses, const QString& id)
{
    for (int place = 0; place < substatuses.size(); ++place)
        if (substatuses[place]["id"_L1] == id)
            return place;
    return -1;
}

DemoReply saveSubstatus(DemoOrders& orders, const DemoRequest& request)
{
    QJsonObject saved = request.json();
    if (trimmedTextOf(saved, u"label").isEmpty())
        return DemoReply::failure(422, u"Укажите название подстатуса"_s);
    if (request.ids.isEmpty()) {
        saved.insert("id"_L1, newDemoId());
        saved.insert("is_active"_L1, true);
        orders.substatuses.append(saved);
        return {.status = 201, .json = saved};
    }
    const int place = placeOf(orders.substatuses, request.id());
    if (place < 0)
        return DemoReply::failure(404, u"Подстатус не найден"_s);
    QJsonObject substatus = orders.substatuses[place].toObject();
    for (auto member = saved.constBegin(); member != saved.constEnd(); ++member)
        substatus.insert(member.key(), *member);
    orders.substatuses[place] = substatus;
    return {.json = substatus};
}

DemoReply removeSubstatus(DemoOrders& orders, const DemoRequest& request)
{
    const int place = placeOf(orders.substatuses, request.id());
    if (place < 0)
        return DemoReply::failure(404, u"Подстатус не найден"_s);
    orders.substatuses.removeAt(place);
    return {.status = 204};
}

DemoReply saveStages(DemoOrders& orders, const DemoRequest& request)
{
    const QJsonArray statuses = listOf(request.json(), u"statuses");
    if (statuses.size() != orders.systemStatuses.size())
        return DemoReply::failure(422, u"Нужны все этапы"_s);
    orders.systemStatuses = statuses;
    return {.json = QJsonObject{{u"system_statuses"_s, statuses}}};
}

} // namespace

void prepareStatuses(DemoOrders& orders)
{
    orders.systemStatuses = {
        stage(u"measurement"_s, u"Замер"_s, 0xFF9E9E9E, 0),
        stage(u"calculation"_s, u"КП"_s, 0xFFFF9800, 1),
        stage(u"in_work"_s, u"В работе"_s, 0xFF66BB6A, 2),
        stage(u"production"_s, u"Производство"_s, 0xFF7E57C2, 3),
        stage(u"ready"_s, u"Готовность"_s, 0xFF26A69A, 4),
        stage(u"on_installation"_s, u"На монтаже"_s, 0xFF5C6BC0, 5),
        stage(u"completed"_s, u"Завершено"_s, 0xFF43A047, 6),
        stage(u"cancelled"_s, u"Отменён"_s, 0xFFEF5350, 7),
    };
    orders.substatuses = {
        substatus(1, u"calculation"_s, u"Ждём решения клиента"_s, 0xFF42A5F5),
        substatus(2, u"calculation"_s, u"Клиент просит скидку"_s, 0xFF8D6E63),
        substatus(3, u"production"_s, u"Ждём стеклопакеты"_s, 0xFFEF5350),
    };
}

void addOrderStatusesOperations(DemoService& service)
{
    service.on("GET", u"/api/order-statuses"_s, [&service](const DemoRequest&) -> DemoReply {
        const auto& orders = service.data<DemoOrders>();
        return {
            .json = QJsonObject{{u"system_statuses"_s, orders.systemStatuses}, {u"substatuses"_s, orders.substatuses}}};
    });
    const auto on = [&service](const QByteArray& method, const QString& path,
                        DemoReply (*work)(DemoOrders&, const DemoRequest&)) {
        service.on(method, u"/api/order-statuses/"_s + path, [&service, work](const DemoRequest& request) {
            return mayDesign(request) ? work(service.data<DemoOrders>(), request)
                                      : DemoReply::failure(403, u"Недостаточно прав"_s);
        });
    };
    on("PUT", u"system"_s, saveStages);
    on("POST", u"substatuses"_s, saveSubstatus);
    on("PATCH", u"substatuses/:id"_s, saveSubstatus);
    on("DELETE", u"substatuses/:id"_s, removeSubstatus);
}
