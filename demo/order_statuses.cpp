#include "demo/order_operations.h"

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
}
