#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// How an installation looks from outside.

namespace {

QJsonValue dayOrNull(QDate day)
{
    return day.isValid() ? QJsonValue(day.toString(Qt::ISODate)) : QJsonValue();
}

QJsonValue timeOrNull(const QString& time)
{
    return time.isEmpty() ? QJsonValue() : QJsonValue(time + u":00"_s);
}

QJsonObject scheduleJson(const DemoSchedule& schedule)
{
    const DemoInstaller& installer = schedule.installer;
    const QJsonObject assignee{{u"kind"_s, installer.kind}, {u"id"_s, installer.id}, {u"name"_s, installer.name}};
    return {{u"scheduled_start_date"_s, dayOrNull(schedule.startDate)},
        {u"scheduled_end_date"_s, dayOrNull(schedule.endDate)},
        {u"scheduled_start_time"_s, timeOrNull(schedule.startTime)},
        {u"scheduled_end_time"_s, timeOrNull(schedule.endTime)},
        {u"assignee"_s, installer.id.isEmpty() ? QJsonValue() : QJsonValue(assignee)}};
}

void addMoney(QJsonObject& json, const QList<QJsonObject>& lines)
{
    double sale = 0, cost = 0;
    int unpriced = 0;
    for (const QJsonObject& line : lines) {
        sale += numberOf(line, u"sale_amount");
        cost += numberOf(line, u"cost_amount");
        unpriced += line.value("sale_amount"_L1).isNull();
    }
    json.insert("total_sale_amount"_L1, sale);
    json.insert("total_cost_amount"_L1, cost);
    json.insert("unpriced_line_count"_L1, unpriced);
    json.insert("pricing_complete"_L1, unpriced == 0);
}

QJsonArray productsOf(const DemoOrder& order)
{
    QJsonArray products;
    for (const QJsonObject& position : positionsOf(order))
        products.append(QJsonObject{{u"position_number"_s, position["position_number"_L1]},
            {u"width_mm"_s, position["width_mm"_L1]}, {u"height_mm"_s, position["height_mm"_L1]},
            {u"quantity"_s, integerOf(position, u"quantity", 1)}});
    return products;
}

} // namespace

InstallationAnswers::InstallationAnswers(DemoService& service) : service_(service)
{
    for (DemoOrder& order : service.data<DemoOrders>().orders)
        orders_.insert(order.id, &order);
}

DemoOrder* InstallationAnswers::orderOf(const DemoInstallation& installation) const
{
    return orders_.value(installation.orderId);
}

QJsonObject InstallationAnswers::summaryOf(const DemoInstallation& one) const
{
    const DemoOrder& order = *orderOf(one);
    const DemoClient client = service_.data<DemoOrders>().clients.value(order.clientId);
    const QString address = textOr(one.facts.value("address_override"_L1), order.address);
    QJsonObject json = scheduleJson(one.schedule);
    const QJsonObject members{{u"id"_s, one.id}, {u"revision"_s, one.revision}, {u"status"_s, one.status},
        {u"order_id"_s, order.id}, {u"order_revision"_s, order.revision}, {u"effective_address"_s, textOrNull(address)},
        {u"task_confirmed_at"_s, one.facts.value("task_confirmed_at"_L1)},
        {u"materials_confirmed_at"_s, one.facts.value("materials_confirmed_at"_L1)},
        {u"order"_s,
            QJsonObject{{u"id"_s, order.id}, {u"order_number"_s, order.number},
                {u"order_number_display"_s, order.displayNumber()}, {u"status"_s, order.status},
                {u"revision"_s, order.revision}, {u"client_name"_s, client.name}, {u"client_phone"_s, client.phone},
                {u"address"_s, textOrNull(order.address)},
                {u"production_id"_s, textOr(order.facts["production_id"_L1], demoMainProduction)}}}};
    for (auto member = members.begin(); member != members.end(); ++member)
        json.insert(member.key(), *member);
    addMoney(json, one.lines);
    QJsonArray warnings;
    if (one.isActive())
        for (const DemoInstallation* other : conflictsOf(service_.data<DemoInstallations>(), one.schedule, one.id))
            warnings.append(QJsonObject{{u"installation_id"_s, other->id}, {u"message"_s, u"В то же время занят"_s}});
    json.insert("conflict_warnings"_L1, warnings);
    return json;
}

QJsonObject InstallationAnswers::recordOf(const DemoInstallation& one) const
{
    const DemoOrder& order = service_.data<DemoOrders>().open(*orderOf(one));
    QJsonObject json = one.facts;
    applyChanges(json, summaryOf(one));
    for (const QString& key : {u"floor"_s, u"has_elevator"_s}) {
        const QJsonValue own = one.facts.value(key + u"_override"_s);
        json.insert(u"effective_"_s + key, own.isUndefined() || own.isNull() ? order.facts.value(key) : own);
    }
    json.insert("effective_contact_phone"_L1, one.facts.value("contact_phone_override"_L1));
    QJsonObject orderJson = objectOf(json, u"order");
    const QJsonArray products = productsOf(order);
    int units = 0;
    for (const QJsonValue& product : products)
        units += product["quantity"_L1].toInt();
    orderJson.insert("products"_L1, products);
    orderJson.insert("product_units"_L1, units);
    json.insert("order"_L1, orderJson);
    QJsonArray lines;
    for (QJsonObject line : one.lines) {
        line.insert("sort_order"_L1, lines.size());
        lines.append(line);
    }
    json.insert("lines"_L1, lines);
    json.insert("events"_L1, listToJson(one.events));
    return json;
}

QJsonObject withoutMoney(QJsonObject installation)
{
    const auto remove = [](QJsonObject& json, std::initializer_list<QLatin1StringView> keys) {
        for (const QLatin1StringView key : keys)
            json.remove(key);
    };
    remove(installation,
        {"total_sale_amount"_L1, "total_cost_amount"_L1, "unpriced_line_count"_L1, "pricing_complete"_L1});
    QJsonArray lines;
    for (QJsonObject line : objectsOf(listOf(installation, u"lines"))) {
        remove(line, {"unit_sale_price"_L1, "unit_cost_price"_L1, "sale_amount"_L1, "cost_amount"_L1});
        lines.append(line);
    }
    if (installation.contains("lines"_L1))
        installation.insert("lines"_L1, lines);
    return installation;
}

QJsonObject installationStateOf(const DemoInstallation& installation)
{
    QJsonObject json = scheduleJson(installation.schedule);
    json.insert("id"_L1, installation.id);
    json.insert("status"_L1, installation.status);
    json.insert("assignee_id"_L1, textOrNull(installation.schedule.installer.id));
    json.insert("assignee_name"_L1, textOrNull(installation.schedule.installer.name));
    return json;
}
