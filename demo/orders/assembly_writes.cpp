#include "construction/assembly.h"
#include "demo/catalogs/prices.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/order_products.h"

using namespace Qt::StringLiterals;

// Assembled positions as the constructor saves them. Each module is a position of its own.

namespace {

// What keeps an assembled position from being complete.
QJsonArray blockersOf(const DemoCatalogs& catalogs, const DemoOrder& order, const QJsonObject& group)
{
    QJsonArray unfinished;
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules"))) {
        QJsonObject item = objectOf(module, u"item");
        completePosition(catalogs, item, productionOf(catalogs, order));
        const QJsonObject status = objectOf(item, u"position_status");
        if (const QString word = textOf(status, u"status"); word == "blocked"_L1 || word == "input_required"_L1)
            unfinished.append(QJsonObject{{u"moduleIndex"_s, module.value("module_index"_L1)},
                {u"completionReasons"_s, status.value("reasons"_L1)}});
    }
    QJsonArray unjoined;
    for (const QJsonObject& connection : objectsOf(listOf(group, u"connections")))
        if (textOf(connection, u"profile_system_element_id").isEmpty())
            unjoined.append(u"Не выбран соединитель между изделиями %1 и %2"_s.arg(
                textOf(connection, u"from_module_index"), textOf(connection, u"to_module_index")));
    QJsonArray blockers;
    if (!unfinished.isEmpty())
        blockers.append(QJsonObject{{u"code"_s, u"modules_incomplete"_s}, {u"modules"_s, unfinished}});
    if (!unjoined.isEmpty())
        blockers.append(QJsonObject{{u"code"_s, u"connectors_missing"_s}, {u"messages"_s, unjoined}});
    return blockers;
}

// With what the connector profile says about itself, and as long as the edges that it joins.
QJsonObject joined(const DemoCatalogs& catalogs, QJsonObject connection, const QJsonArray& modules)
{
    const auto moduleAt = [&](QLatin1StringView end) {
        for (const QJsonValue& module : modules)
            if (module["module_index"_L1] == connection.value(end))
                return AssemblyModule::fromJson(module.toObject(), 0);
        return AssemblyModule();
    };
    connection.insert("length_mm"_L1,
        std::round(joinedLengthMm(
            moduleAt("from_module_index"_L1), moduleAt("to_module_index"_L1), textOf(connection, u"side"))));
    const QJsonObject* profile = withId(catalogs.elements, textOf(connection, u"profile_system_element_id"));
    const QJsonObject known = profile ? *profile : QJsonObject();
    connection.insert("joint_gap_mm"_L1, known.value("width_mm"_L1).toInt());
    connection.insert("connector_width_mm"_L1, known.value("width_mm"_L1).toInt());
    connection.insert("connector_name"_L1, textOrNull(textOf(known, u"name")));
    connection.insert("connector_article"_L1, textOrNull(textOf(known, u"article")));
    connection.insert("cost_per_meter"_L1, numberOrNull(connectorPriceOf(known, textOf(connection, u"finish_mode"))));
    return connection;
}

// Each module is a position of its own; the first one that the order already has gives the group its number.
QJsonObject savedModule(
    const DemoCatalogs& catalogs, DemoOrder& order, QJsonObject module, int number, const QJsonValue& pieces)
{
    QJsonObject changes = module.take("item"_L1).toObject();
    changes.insert("quantity"_L1, pieces);
    QString itemId = module.take("item_id"_L1).toString();
    QJsonObject* item = withId(order.items, itemId);
    if (!item) {
        itemId = newDemoId();
        item = &order.items.emplaceBack(QJsonObject{{u"id"_s, itemId}});
    }
    changePosition(catalogs, order, *item, changes);
    setPosition(*item, number, {});
    module.insert("id"_L1, u"module-"_s + itemId);
    module.insert("order_item_id"_L1, itemId);
    module.insert("position_number"_L1, number);
    return module;
}

int numberOfGroup(const DemoOrder& order, const QJsonObject& body)
{
    for (const QJsonValue& module : listOf(body, u"modules"))
        if (const QJsonObject* item = withId(order.items, module["item_id"_L1].toString()))
            return integerOf(*item, u"position_number");
    return nextPositionNumber(order);
}

DemoReply saveGroup(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order, QJsonObject group)
{
    const QJsonObject body = request.json();
    const bool isComplete = textOf(body, u"save_mode") == "complete"_L1;
    if (isComplete && !blockersOf(catalogs, order, body).isEmpty())
        return DemoReply::failure(422, u"Сборная позиция не завершена"_s, u"assembly_incomplete"_s);
    for (const QJsonValue& module : listOf(body, u"modules"))
        if (const auto refusal = refusalToSave(catalogs, module["item"_L1].toObject(), productionOf(catalogs, order)))
            return *refusal;

    const int number =
        group.contains("position_number"_L1) ? integerOf(group, u"position_number") : numberOfGroup(order, body);
    QStringList former = moduleItemIds(group);
    for (auto member = body.begin(); member != body.end(); ++member)
        group.insert(member.key(), *member);
    QJsonArray modules;
    for (const QJsonValue& module : listOf(body, u"modules"))
        modules.append(savedModule(catalogs, order, module.toObject(), number, group.value("quantity"_L1)));
    group.insert("modules"_L1, modules);
    QJsonArray connections;
    for (const QJsonObject& connection : objectsOf(listOf(body, u"connections")))
        connections.append(joined(catalogs, connection, listOf(body, u"modules")));
    group.insert("connections"_L1, connections);
    group.insert("completion_status"_L1, isComplete ? u"complete"_s : u"draft"_s);
    setPosition(group, number, textOf(group, u"position_label"));
    for (const QString& kept : moduleItemIds(group))
        former.removeAll(kept);
    order.items.removeIf([&former](const QJsonObject& item) { return former.contains(textOf(item, u"id")); });

    QJsonObject* saved = withId(order.groups, textOf(group, u"id"));
    if (!saved)
        saved = &order.groups.emplaceBack();
    *saved = group;
    priceAssemblies(order);
    note(order, request, {.action = u"updated"_s, .title = u"Сборная позиция сохранена"_s, .position = group});
    return {.json = *saved};
}

DemoReply addGroup(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    return saveGroup(catalogs, request, order, {{u"id"_s, newDemoId()}});
}

DemoReply changeGroup(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject* group = withId(order.groups, request.id(1));
    return group ? saveGroup(catalogs, request, order, *group) : DemoReply::failure(404, u"Позиция не найдена"_s);
}

// One module stays, as an ordinary position under the number of the group.
DemoReply dissolveGroup(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject* group = withId(order.groups, request.id(1));
    if (!group)
        return DemoReply::failure(404, u"Позиция не найдена"_s);
    const QJsonObject body = request.json();
    QString keptId;
    for (const QJsonValue& module : listOf(*group, u"modules"))
        if (module["module_index"_L1] == body.value("keep_module_index"_L1))
            keptId = module["order_item_id"_L1].toString();
    QJsonObject* item = withId(order.items, keptId);
    if (!item)
        return DemoReply::failure(422, u"В сборной позиции нет такого изделия"_s);
    changePosition(catalogs, order, *item, objectOf(body, u"item"));
    setPosition(*item, integerOf(*group, u"position_number"), textOf(*group, u"position_label"));
    const QJsonObject kept = *item;
    const QStringList former = moduleItemIds(*group);
    order.items.removeIf(
        [&](const QJsonObject& one) { return textOf(one, u"id") != keptId && former.contains(textOf(one, u"id")); });
    order.groups.removeIf([&](const QJsonObject& one) { return textOf(one, u"id") == request.id(1); });
    note(order, request, {.action = u"updated"_s, .title = u"Сборная позиция разобрана"_s, .position = kept});
    return {.json = kept};
}

// The widest straight one has no coloured article.
QJsonObject connectorOption(const QJsonObject& profile, const QString& finishMode)
{
    const int gapMm = integerOf(profile, u"width_mm");
    const bool isColored = finishMode == "matching_frame"_L1;
    const bool isSelectable = !isColored || gapMm != 70;
    const std::optional<double> price = connectorPriceOf(profile, finishMode);
    return {{u"id"_s, profile.value("id"_L1)}, {u"article"_s, profile.value("article"_L1)},
        {u"name"_s, profile.value("name"_L1)}, {u"section_depth_mm"_s, profile.value("mounting_depth_mm"_L1)},
        {u"joint_gap_mm"_s, gapMm}, {u"finish_mode"_s, finishMode}, {u"price_per_meter"_s, numberOrNull(price)},
        {u"pricing_status"_s, price ? u"price_ready"_s : u"price_incomplete"_s},
        {u"pricing_issues"_s, price ? QJsonArray() : QJsonArray{u"Нет закупочной цены соединителя"_s}},
        {u"reinforcement_status"_s, gapMm == 20 ? u"not_required"_s : u"required"_s},
        {u"reinforcement_article"_s, gapMm == 20 ? QJsonValue() : QJsonValue(u"R-C20"_s)},
        {u"reinforcement_name"_s, gapMm == 20 ? QJsonValue() : QJsonValue(u"Армирование соединителя 2 мм"_s)},
        {u"is_selectable"_s, isSelectable},
        {u"blockers"_s, isSelectable ? QJsonArray() : QJsonArray{u"Нет артикула в цвет рамы"_s}}};
}

DemoReply connectorOptions(const DemoCatalogs& catalogs, const DemoRequest& request, const DemoOrder& /*order*/)
{
    const QString systemId = request.query.queryItemValue(u"profile_system_id"_s);
    QJsonArray options;
    for (const QJsonObject& element : catalogs.elements)
        if (textOf(element, u"system_id") == systemId && textOf(element, u"additional_type") == "connector"_L1)
            options.append(connectorOption(element, request.query.queryItemValue(u"finish_mode"_s)));
    return {.json = options};
}

} // namespace

void addAssemblyWrites(DemoService& service)
{
    onCatalogWrite(service, "POST", u"assembly-groups/"_s, addGroup);
    onCatalogWrite(service, "PUT", u"assembly-groups/:id"_s, changeGroup);
    onCatalogWrite(service, "POST", u"assembly-groups/:id/dissolve"_s, dissolveGroup);

    const auto onRequest = [&service](const QByteArray& method, const QString& path,
                               DemoReply (*work)(const DemoCatalogs&, const DemoRequest&, const DemoOrder&)) {
        service.on(method, u"/api/orders/:id/assembly-groups/"_s + path, [&service, work](const DemoRequest& request) {
            const DemoOrder* order = orderFor(service, request);
            return order ? work(service.data<DemoCatalogs>(), request, *order)
                         : DemoReply::failure(404, u"Заказ не найден"_s);
        });
    };
    onRequest("GET", u"connector-options"_s, connectorOptions);
    onRequest("POST", u"preview"_s,
        [](const DemoCatalogs& catalogs, const DemoRequest& request, const DemoOrder& order) -> DemoReply {
            return {.json = QJsonObject{{u"blockers"_s, blockersOf(catalogs, order, request.json())}}};
        });
}
