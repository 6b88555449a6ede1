/*
 * Builds journal entries from the server's JSON and works out how they are presented. A page is
 * parsed from the outside in: its items become events, and an event parses its own actor and, if
 * it has one, its entity. The free functions then take the parsed values and give the module's
 * label and icon, the heading of a day and the route to the entity.
 */
#include "administration/activity/activity_event.h"

#include "api/api_reply.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

ActivityActor ActivityActor::fromJson(const QJsonObject& json)
{
    return {.userId = trimmedTextOf(json, u"user_id"),
        .displayName = trimmedOrNull(json, u"display_name").value_or(u"Система"_s)};
}

// Only a literal false makes an entity not navigable. A missing field reads as undefined, which is
// not equal to false, so the entity stays navigable.
ActivityEntityRef ActivityEntityRef::fromJson(const QJsonObject& json)
{
    return {.type = trimmedTextOf(json, u"type"),
        .id = trimmedTextOf(json, u"id"),
        .label = trimmedTextOf(json, u"label"),
        .parentType = trimmedTextOf(json, u"parent_type"),
        .parentId = trimmedTextOf(json, u"parent_id"),
        .navigable = json.value(u"navigable") != QJsonValue(false)};
}

ActivityEvent ActivityEvent::fromJson(const QJsonObject& json)
{
    const QJsonObject entity = objectOf(json, u"entity");
    // A reference without a type or an id leads nowhere, so the event then gets no entity at all
    // instead of a half-filled one.
    const bool hasEntity = !firstOf(entity, {"type"_L1}).isUndefined() && !firstOf(entity, {"id"_L1}).isUndefined();
    // An unreadable time becomes the start of 1970 and not an invalid QDateTime, because the feed
    // derives day headings from it and needs a valid date.
    return {.id = textOf(json, u"id"),
        .module = textOf(firstOf(json, {"module"_L1, "module_key"_L1})),
        .action = textOf(firstOf(json, {"action"_L1, "action_code"_L1})),
        .occurredAt = tryParseDateTime(textOf(firstOf(json, {"occurred_at"_L1, "created_at"_L1})))
                          .value_or(QDateTime::fromMSecsSinceEpoch(0)),
        .actor = ActivityActor::fromJson(objectOf(json, u"actor")),
        .summary = trimmedTextOf(json, u"summary"),
        .entity = hasEntity ? std::optional(ActivityEntityRef::fromJson(entity)) : std::nullopt};
}

ActivityPage ActivityPage::fromJson(const QJsonObject& json)
{
    return {
        .items = recordsOf<ActivityEvent>(listOf(json, u"items")), .nextCursor = trimmedTextOf(json, u"next_cursor")};
}

const QList<ActivityModule>& activityModules()
{
    static const QList<ActivityModule> modules{{u"orders"_s, u"Заказы"_s, u"list_alt"_s},
        {u"installations"_s, u"Монтажные работы"_s, u"calendar_month"_s},
        {u"finance"_s, u"Финансы"_s, u"account_balance_wallet"_s}, {u"access"_s, u"Доступы"_s, u"manage_accounts"_s}};
    return modules;
}

// An unknown module keeps its own code and gets the general label and icon, so callers need no
// check of their own.
ActivityModule activityModuleOf(const QString& code)
{
    const auto found = std::ranges::find(activityModules(), code, &ActivityModule::code);
    return found == activityModules().end() ? ActivityModule{code, u"Другое"_s, u"history"_s} : *found;
}

// Items and offers are reached through their order: an order_item 7 with the parent order 12 gives
// "/orders/12/items/7", a commercial_offer there gives "/orders/12". Types not named here give an
// empty route.
QString activityEventRoute(const std::optional<ActivityEntityRef>& entity, bool canOpenInstallations)
{
    if (!entity || entity->id.isEmpty() || !entity->navigable)
        return {};
    const QString id = encodeUriComponent(entity->id);
    if (entity->type == "order"_L1)
        return u"/orders/"_s + id;
    if (entity->type == "installation"_L1)
        return canOpenInstallations ? u"/installations?installation_id="_s + id : QString();
    if (entity->parentType != "order"_L1 || entity->parentId.isEmpty())
        return {};
    const QString order = u"/orders/"_s + encodeUriComponent(entity->parentId);
    if (entity->type == "order_item"_L1)
        return order + u"/items/"_s + id;
    return entity->type == "commercial_offer"_L1 ? order : QString();
}

QString activityDayLabel(QDate day, QDate today)
{
    if (day == today)
        return u"Сегодня"_s;
    if (day == today.addDays(-1))
        return u"Вчера"_s;
    static const QStringList months{u"января"_s, u"февраля"_s, u"марта"_s, u"апреля"_s, u"мая"_s, u"июня"_s, u"июля"_s,
        u"августа"_s, u"сентября"_s, u"октября"_s, u"ноября"_s, u"декабря"_s};
    // month() counts from 1 and the list from 0, so March is months[2]. The day must be valid,
    // since an invalid date has month 0.
    return u"%1 %2 %3"_s.arg(day.day()).arg(months[day.month() - 1]).arg(day.year());
}
