#include "order_data/order_record.h"

#include "core/json.h"
#include "core/numbers.h"

#include <cmath>

using namespace Qt::StringLiterals;

QString orderIdOf(const QJsonObject& order)
{
    return textOf(order, u"id");
}

QString orderNumberOf(const QJsonObject& order, const QString& fallback)
{
    return textOr(firstOf(order, {"order_number_display"_L1, "order_number"_L1}), fallback);
}

QString orderStatusOf(const QJsonObject& order)
{
    return textOf(order, u"status");
}

QJsonObject clientMapOfOrder(const QJsonObject& order)
{
    return objectOf(order, u"client");
}

QString clientIdOf(const QJsonObject& order)
{
    return textOr(order.value("client_id"_L1), textOf(clientMapOfOrder(order), u"id"));
}

std::optional<bool> installationRequiredOf(const QJsonObject& order)
{
    const QJsonValue choice = order.value("installation_required"_L1);
    return choice.isBool() ? std::optional(choice.toBool()) : std::nullopt;
}

QJsonObject installationStateOf(const QJsonObject& order)
{
    return objectOf(order, u"installation_state");
}

bool isArchivedOrder(const QJsonObject& order)
{
    return !firstOf(order, {"archived_at"_L1}).isUndefined();
}

bool isReleasedOrder(const QJsonObject& order)
{
    return !firstOf(order, {"released_at"_L1}).isUndefined();
}

std::optional<ResponsibleManager> responsibleManagerOf(const QJsonObject& order)
{
    const QJsonValue manager = order.value("responsible_manager"_L1);
    if (!manager.isObject())
        return std::nullopt;
    const QJsonObject json = manager.toObject();
    return ResponsibleManager{
        .id = textOf(json, u"id"),
        .displayName = textOr(firstOf(json, {"display_name"_L1, "full_name"_L1}), u"Без имени"_s),
    };
}

QJsonObject commercialStateOf(const QJsonObject& order)
{
    return objectOf(order, u"commercial_state");
}

bool hasActiveOffer(const QJsonObject& order)
{
    return isTrue(commercialStateOf(order), u"has_active_offer");
}

QHash<QString, QString> lineStatesByItemId(const QJsonObject& order)
{
    QHash<QString, QString> states;
    const QJsonObject byId = objectOf(commercialStateOf(order), u"line_states_by_item_id");
    for (auto line = byId.begin(); line != byId.end(); ++line)
        states.insert(line.key(), textOf(*line));
    return states;
}

QHash<QString, QJsonObject> lineChangeDetailsByItemId(const QJsonObject& order)
{
    QHash<QString, QJsonObject> details;
    const QJsonObject byId = objectOf(commercialStateOf(order), u"line_change_details_by_item_id");
    for (auto line = byId.begin(); line != byId.end(); ++line)
        details.insert(line.key(), line->toObject());
    return details;
}

QJsonObject positionNumberingStatusOf(const QJsonObject& order)
{
    return objectOf(order, u"position_numbering_status");
}

bool isNumberingFrozenAfterOffer(const QJsonObject& order)
{
    return isTrue(positionNumberingStatusOf(order), u"frozen_after_offer");
}

double taxMultiplierOf(const QJsonObject& order)
{
    for (const QStringView terms : {u"pricing_terms", u"pricing_terms_summary"}) {
        // A decimal comma is not read here: the server writes a point.
        const QJsonValue rate = objectOf(objectOf(order, terms), u"tax_terms").value("rate_percent"_L1);
        if (const double percent = textOf(rate).toDouble(); percent > 0 && std::isfinite(percent))
            return 1 + percent / 100;
    }
    return 1;
}

QString shownNumberOf(const QJsonObject& position)
{
    return textOr(firstOf(position, {"position_display_label"_L1, "position_number"_L1}), u"—"_s);
}

QList<QJsonObject> orderItemsOf(const QJsonObject& order)
{
    return objectsOf(listOf(order, u"items"));
}

QList<QJsonObject> assemblyGroupsOf(const QJsonObject& order)
{
    return objectsOf(listOf(order, u"assembly_groups"));
}

QString moduleItemIdOf(const QJsonObject& module)
{
    return textOr(module.value("order_item_id"_L1), textOf(objectOf(module, u"item"), u"id"));
}

std::optional<int> quantityOf(const QJsonObject& itemOrAnswer)
{
    const auto quantity = parseInteger(itemOrAnswer.value("quantity"_L1));
    return quantity ? std::optional(wholeNumber(double(*quantity))) : std::nullopt;
}

std::optional<int> storedItemQuantity(const QJsonObject& order, const QString& itemId)
{
    const auto item = findMapById(order.value("items"_L1), itemId);
    return item ? quantityOf(*item) : std::nullopt;
}

std::optional<QJsonObject> findMapById(const QJsonValue& list, const QString& id)
{
    for (const QJsonValue& entry : list.toArray())
        if (entry.isObject() && textOf(entry["id"_L1]) == id)
            return entry.toObject();
    return std::nullopt;
}

int highestPositionNumber(const QJsonArray& items)
{
    int highest = 0;
    for (const QJsonValue& item : items)
        if (const QJsonValue number = item.toObject().value("position_number"_L1); number.isDouble())
            highest = std::max(highest, number.toInt());
    return highest;
}
