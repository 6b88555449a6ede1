#include "demo/orders/order_operations.h"
#include "demo/orders/order_products.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// What can be done with the positions of an order.

QStringList moduleItemIds(const QJsonObject& group)
{
    QStringList ids;
    for (const QJsonValue& module : listOf(group, u"modules"))
        ids << textOf(module["order_item_id"_L1]);
    return ids;
}

QString labelOf(const QJsonObject& position)
{
    return textOf(position, u"position_display_label");
}

int nextPositionNumber(const DemoOrder& order)
{
    int highest = 0;
    for (const QJsonObject& item : order.items)
        highest = std::max(highest, integerOf(item, u"position_number"));
    return highest + 1;
}

const QJsonObject* groupWithItem(const DemoOrder& order, const QString& itemId)
{
    const auto found = std::ranges::find_if(
        order.groups, [&](const QJsonObject& group) { return moduleItemIds(group).contains(itemId); });
    return found == order.groups.end() ? nullptr : &*found;
}

namespace {

DemoReply noSuchItem()
{
    return DemoReply::failure(404, u"Позиция не найдена"_s);
}

DemoReply duplicateItem(const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject* item = withId(order.items, request.id(1));
    if (!item)
        return noSuchItem();
    QJsonObject copy = *item;
    copy.insert("id"_L1, newDemoId());
    setPosition(copy, nextPositionNumber(order), textOf(copy, u"position_label"));
    order.items.append(copy);
    note(order, request, {.action = u"updated"_s, .title = u"Позиция добавлена"_s, .position = copy});
    return {.status = 201, .json = copy};
}

DemoReply removeItem(const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject* item = withId(order.items, request.id(1));
    if (!item)
        return noSuchItem();
    if (groupWithItem(order, request.id(1)))
        return DemoReply::failure(409, u"Изделие входит в сборную позицию"_s);
    note(order, request, {.action = u"updated"_s, .title = u"Позиция удалена"_s, .position = *item});
    order.items.removeIf([&](const QJsonObject& one) { return textOf(one, u"id") == request.id(1); });
    return {.status = 204};
}

DemoReply removeGroup(const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject* group = withId(order.groups, request.id(1));
    if (!group)
        return noSuchItem();
    const QStringList joined = moduleItemIds(*group);
    note(order, request, {.action = u"updated"_s, .title = u"Сборная позиция удалена"_s, .position = *group});
    order.items.removeIf([&](const QJsonObject& item) { return joined.contains(textOf(item, u"id")); });
    order.groups.removeIf([&](const QJsonObject& one) { return textOf(one, u"id") == request.id(1); });
    return {.status = 204};
}

std::optional<DemoReply> refusalToRenumber(const DemoRequest& request, const DemoOrder& order)
{
    if (order.offers.isEmpty() || isTrue(request.json(), u"confirm_after_offer"))
        return std::nullopt;
    return DemoReply::failure(409, u"По заказу уже выдано КП: подтвердите новые номера"_s, u"offer_issued"_s);
}

DemoReply numberItem(const DemoRequest& request, DemoOrder& order)
{
    QJsonObject* item = withId(order.items, request.id(1));
    if (!item)
        return noSuchItem();
    if (const auto refusal = refusalToRenumber(request, order))
        return *refusal;
    const QJsonObject body = request.json();
    const QString before = labelOf(*item);
    setPosition(*item, integerOf(body, u"position_number", 1), textOf(body, u"position_label"));
    note(order, request, {.action = u"updated"_s, .changes = {changeOf(u"Номер позиции"_s, before, labelOf(*item))}});
    return {.json = *item};
}

// By their present numbers; the modules of an assembled position share one.
DemoReply renumber(const DemoRequest& request, DemoOrder& order)
{
    if (const auto refusal = refusalToRenumber(request, order))
        return *refusal;
    std::multimap<int, QJsonObject*> positions;
    for (QJsonObject& group : order.groups)
        positions.emplace(integerOf(group, u"position_number"), &group);
    for (QJsonObject& item : order.items)
        if (!groupWithItem(order, textOf(item, u"id")))
            positions.emplace(integerOf(item, u"position_number"), &item);
    int number = 0;
    for (const auto& [before, position] : positions) {
        setPosition(*position, ++number, textOf(*position, u"position_label"));
        for (const QString& id : moduleItemIds(*position))
            setPosition(*withId(order.items, id), number, {});
    }
    note(order, request, {.action = u"updated"_s, .title = u"Позиции перенумерованы"_s});
    return {.json = QJsonObject{{u"items_count"_s, number}}};
}

} // namespace

void addOrderItemOperations(DemoService& service)
{
    const auto on = [&service](const QByteArray& method, const QString& path,
                        DemoReply (*work)(const DemoRequest&, DemoOrder&)) {
        onOrderWrite(service, method, u"/api/orders/:id/"_s + path, OrderRight::edit, work);
    };
    on("POST", u"items/renumber"_s, renumber);
    on("DELETE", u"items/:id"_s, removeItem);
    on("POST", u"items/:id/duplicate"_s, duplicateItem);
    on("PATCH", u"items/:id/position"_s, numberItem);
    on("DELETE", u"assembly-groups/:id"_s, removeGroup);
}
