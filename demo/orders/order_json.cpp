#include "construction/position_record.h"
#include "demo/installations/installations.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// How an order looks from outside, to one reader.

namespace {

QJsonValue dateOrNull(const QDateTime& time)
{
    return time.isValid() ? QJsonValue(time.toString(Qt::ISODate)) : QJsonValue();
}

QJsonObject accessJson(const DemoOrderRights& rights)
{
    return {{u"can_edit"_s, rights.canEdit}, {u"can_change_status"_s, rights.canChangeStatus},
        {u"can_restore"_s, rights.canRestore}, {u"can_reassign"_s, rights.canReassign},
        {u"level"_s, rights.canEdit ? u"edit"_s : u"read"_s}, {u"relation"_s, rights.relation},
        {u"can_archive"_s, rights.canEdit}, {u"can_permanently_delete"_s, rights.canDelete}};
}

QJsonValue managerJson(DemoService& service, const QString& userId)
{
    const DemoMember* manager = service.data<DemoPeople>().withUserId(userId);
    if (!manager)
        return QJsonValue::Null;
    return QJsonObject{{u"id"_s, userId}, {u"display_name"_s, manager->me.value("full_name"_L1)}};
}

// However it was written: an empty note is none, and what a client leaves out of a construction has its usual value.
bool isSamePosition(const QJsonObject& one, const QJsonObject& other)
{
    for (const QStringView key : {u"quantity", u"width_mm", u"height_mm", u"notes"})
        if (textOf(one, key) != textOf(other, key))
            return false;
    return one.value("configuration"_L1) == other.value("configuration"_L1)
        || constructionFromPositionRecord(one) == constructionFromPositionRecord(other);
}

QString stateOfLine(const QJsonObject& item, const DemoOffer& offer)
{
    const auto line = offer.lines.constFind(textOf(item, u"id"));
    if (line == offer.lines.constEnd())
        return u"new"_s;
    return isSamePosition(*line, item) ? u"frozen"_s : u"changed"_s;
}

// How a position has come to differ from the offer, and when: what the history of its order tells since then.
QJsonObject changeDetails(const DemoOrder& order, const QJsonObject& item, const DemoOffer& offer)
{
    const QJsonObject* group = groupWithItem(order, textOf(item, u"id"));
    QJsonArray events;
    for (const QJsonObject& event : order.history)
        if (event.value("position_id"_L1) == (group ? *group : item).value("id"_L1)
            && QDateTime::fromString(textOf(event, u"occurred_at"), Qt::ISODate) >= offer.issuedAt)
            events.append(QJsonObject{
                {u"created_at"_s, event.value("occurred_at"_L1)}, {u"changes"_s, event.value("changes"_L1)}});
    return {{u"base_offer_version"_s, offer.version}, {u"base_offer_issued_at"_s, dateOrNull(offer.issuedAt)},
        {u"base_offer_valid_until"_s, dateOrNull(offer.validUntil)},
        {u"changes"_s, changesOfPosition(offer.lines.value(textOf(item, u"id")), item)}, {u"events"_s, events}};
}

void addLineStates(QJsonObject& state, const DemoOrder& order, const DemoOffer& offer)
{
    QJsonObject states;
    QJsonObject details;
    for (const QString& id : offer.lines.keys())
        states.insert(id, u"removed"_s);
    for (const QJsonObject& item : order.items) {
        const QString id = textOf(item, u"id");
        states.insert(id, stateOfLine(item, offer));
        if (states.value(id) == "changed"_L1)
            details.insert(id, changeDetails(order, item, offer));
    }
    state.insert("line_states_by_item_id"_L1, states);
    state.insert("line_change_details_by_item_id"_L1, details);
}

QJsonArray groupsWithItems(const DemoOrder& order)
{
    QHash<QString, QJsonObject> items;
    for (const QJsonObject& item : order.items)
        items.insert(textOf(item, u"id"), item);
    QJsonArray groups;
    for (QJsonObject group : order.groups) {
        QJsonArray modules;
        for (const QJsonValue& entry : listOf(group, u"modules")) {
            QJsonObject module = entry.toObject();
            module.insert("item"_L1, items.value(textOf(module, u"order_item_id")));
            modules.append(module);
        }
        group.insert("modules"_L1, modules);
        group.insert("total_price"_L1, numberOf(group, u"unit_price") * integerOf(group, u"quantity", 1));
        groups.append(group);
    }
    return groups;
}

QJsonObject numberingStatusOf(const DemoOrder& order)
{
    QSet<int> seen;
    bool needsAttention = false;
    int highest = 0;
    for (const QJsonObject& item : order.items) {
        const int number = integerOf(item, u"position_number");
        highest = std::max(highest, number);
        seen.insert(number);
    }
    needsAttention = highest != seen.size();
    return {{u"needs_attention"_s, needsAttention}, {u"frozen_after_offer"_s, !order.offers.isEmpty()}};
}

void hidePurchasePrices(QJsonObject& position)
{
    for (const QLatin1StringView key : {"unit_cost"_L1, "purchase_costs"_L1, "price_parts"_L1, "breakdown"_L1})
        position.remove(key);
}

} // namespace

bool hasChangedSince(const DemoOrder& order, const DemoOffer& offer)
{
    return order.items.size() != offer.lines.size() || std::ranges::any_of(order.items, [&](const QJsonObject& item) {
        return stateOfLine(item, offer) != "frozen"_L1;
    });
}

QList<QJsonObject> positionsOf(const DemoOrder& order)
{
    QList<QJsonObject> positions = objectsOf(groupsWithItems(order));
    QSet<QString> joined; // modules are part of their assembled position
    for (const QJsonObject& group : order.groups)
        for (const QString& id : moduleItemIds(group))
            joined.insert(id);
    for (const QJsonObject& item : order.items)
        if (!joined.contains(textOf(item, u"id")))
            positions.append(item);
    std::ranges::sort(positions, {},
        [](const QJsonObject& one) { return std::pair(integerOf(one, u"position_number"), textOf(one, u"id")); });
    return positions;
}

DemoOrder asIssued(DemoOrder order, const DemoOffer& offer)
{
    order.items = offer.lines.values();
    order.groups = offer.groups;
    order.facts = offer.facts;
    order.terms = offer.terms;
    order.nextTerms = {};
    order.customerDiscount = offer.customerDiscount;
    return order;
}

DemoOrder withPositions(DemoOrder order, const QStringList& ids)
{
    QStringList kept = ids;
    order.groups.removeIf([&](const QJsonObject& group) {
        const QStringList modules = moduleItemIds(group);
        const auto isNamed = [&](const QString& id) { return ids.contains(id); };
        if (!isNamed(textOf(group, u"id")) && std::ranges::none_of(modules, isNamed))
            return true;
        kept += modules;
        return false;
    });
    order.items.removeIf([&](const QJsonObject& item) { return !kept.contains(textOf(item, u"id")); });
    return order;
}

QJsonObject commercialStateOf(const DemoOrder& order)
{
    if (order.offers.isEmpty())
        return {{u"status"_s, u"not_issued"_s}, {u"has_active_offer"_s, false}};
    const DemoOffer& offer = order.offers.last();
    const bool isAccepted = order.status != "measurement"_L1 && order.status != "calculation"_L1;
    const bool isExpired = offer.validUntil < QDateTime::currentDateTimeUtc();
    const QString status = isAccepted ? u"locked"_s : isExpired ? u"expired"_s : u"issued"_s;
    return {{u"status"_s, status}, {u"raw_status"_s, isAccepted ? u"accepted"_s : u"issued"_s},
        {u"offer_id"_s, offer.id}, {u"version"_s, offer.version}, {u"issued_at"_s, dateOrNull(offer.issuedAt)},
        {u"valid_until"_s, dateOrNull(offer.validUntil)}, {u"has_active_offer"_s, true}, {u"is_locked"_s, isAccepted},
        {u"lock_reason"_s, isAccepted ? QJsonValue(u"Клиент принял КП"_s) : QJsonValue()},
        {u"line_count"_s, offer.lines.size()}};
}

QJsonObject offerJson(const DemoOrder& order, const DemoOffer& offer)
{
    const bool isCurrent = offer.id == order.offers.last().id;
    return {{u"offer_id"_s, offer.id}, {u"version"_s, offer.version}, {u"issued_at"_s, dateOrNull(offer.issuedAt)},
        {u"valid_until"_s, dateOrNull(offer.validUntil)}, {u"is_current"_s, isCurrent},
        {u"status"_s, isCurrent ? commercialStateOf(order).value("status"_L1) : QJsonValue(u"superseded"_s)},
        {u"line_count"_s, positionsOf(asIssued(order, offer)).size()}, {u"total_amount"_s, offer.total},
        {u"pricing_terms_mode"_s, offer.termsMode}, {u"scope"_s, offer.isPartial ? u"selected_items"_s : u"order"_s}};
}

QJsonObject summaryOf(DemoService& service, const DemoMember& reader, DemoOrder& order)
{
    const DemoClient client = service.data<DemoOrders>().clients.value(order.clientId);
    const DemoTotals totals = totalsOf(order);
    QJsonObject json = order.facts;
    const QJsonObject members{{u"id"_s, order.id}, {u"order_number"_s, order.number},
        {u"order_number_display"_s, order.displayNumber()}, {u"status"_s, order.status},
        {u"revision"_s, order.revision}, {u"access"_s, accessJson(DemoOrderReader(service, reader).rightsOf(order))},
        {u"archived_at"_s, dateOrNull(order.archivedAt)}, {u"client_id"_s, order.clientId},
        {u"client"_s, QJsonObject{{u"id"_s, client.id}, {u"name"_s, client.name}, {u"phone"_s, client.phone}}},
        {u"address"_s, textOrNull(order.address)}, {u"created_at"_s, dateOrNull(order.createdAt)},
        {u"items_count"_s, totals.positions}, {u"total_price"_s, totals.price()}, {u"total_cost"_s, totals.cost},
        {u"discount_amount"_s, totals.discount}, {u"responsible_manager"_s, managerJson(service, order.managerId)},
        {u"commercial_state"_s, commercialStateOf(order)},
        {u"pricing_terms"_s, QJsonObject{{u"tax_terms"_s, order.terms.value("tax_terms"_L1)}}}};
    for (auto member = members.begin(); member != members.end(); ++member)
        json.insert(member.key(), *member);
    if (const DemoInstallation* installation = service.data<DemoInstallations>().ofOrder(order.id))
        json.insert("installation_state"_L1, installationStateOf(*installation));
    if (!seesPurchasePrices(reader))
        json.remove("total_cost"_L1);
    for (const QJsonValue& substatus : std::as_const(service.data<DemoOrders>().substatuses))
        if (substatus["id"_L1] == order.facts.value("substatus_id"_L1))
            json.insert("substatus"_L1, substatus);
    return json;
}

void leaveOutPurchasePrices(QJsonObject& order)
{
    order.remove("total_cost"_L1);
    for (const QLatin1StringView list : {"items"_L1, "assembly_groups"_L1}) {
        QJsonArray positions;
        for (QJsonObject position : objectsOf(order.value(list).toArray())) {
            hidePurchasePrices(position);
            QJsonArray modules;
            for (QJsonObject module : objectsOf(listOf(position, u"modules"))) {
                QJsonObject item = objectOf(module, u"item");
                hidePurchasePrices(item);
                module.insert("item"_L1, item);
                modules.append(module);
            }
            if (!modules.isEmpty())
                position.insert("modules"_L1, modules);
            positions.append(position);
        }
        order.insert(list, positions);
    }
}

QJsonObject fullOrderOf(DemoService& service, const DemoMember& reader, DemoOrder& order)
{
    QJsonObject json = summaryOf(service, reader, order);
    if (!order.offers.isEmpty()) {
        QJsonObject state = objectOf(json, u"commercial_state");
        addLineStates(state, order, order.offers.last());
        json.insert("commercial_state"_L1, state);
    }
    QJsonArray items;
    for (QJsonObject item : std::as_const(order.items)) {
        const QJsonObject* group = groupWithItem(order, textOf(item, u"id"));
        item.insert("assembly_group_id"_L1, group ? group->value("id"_L1) : QJsonValue::Null);
        items.append(item);
    }
    json.insert("items"_L1, items);
    json.insert("assembly_groups"_L1, groupsWithItems(order));
    if (!seesPurchasePrices(reader))
        leaveOutPurchasePrices(json);
    json.insert("position_numbering_status"_L1, numberingStatusOf(order));
    return json;
}
