#include "demo/activity.h"

#include "demo/installations/installation_operations.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int daysToRemember = 30;
constexpr int longestWork = 60; // days from a sample's first to its last

QJsonObject entityOf(const QString& type, const QString& id, const QString& label)
{
    return {{u"type"_s, type}, {u"id"_s, id}, {u"label"_s, label}};
}

// "Статус изменён: «В работе» → «Производство»"
QString summaryOf(const QJsonObject& entry)
{
    static const QHash<QString, QString> words{{u"created"_s, u"Создан заказ"_s},
        {u"archived"_s, u"Заказ архивирован"_s}, {u"restored"_s, u"Заказ восстановлен"_s},
        {u"reassigned"_s, u"Сменён ответственный"_s}, {u"status_changed"_s, u"Статус изменён"_s}};
    const QString action = textOf(entry, u"action"), position = textOf(entry, u"position_label");
    const QString title = textOr(entry.value("title"_L1), words.value(action, u"Заказ изменён"_s));
    if (!position.isEmpty())
        return title + u": "_s + position;
    if (action != "status_changed"_L1 && action != "reassigned"_L1)
        return title;
    const QJsonObject change = listOf(entry, u"changes").first().toObject();
    return u"%1: «%2» → «%3»"_s.arg(title, textOf(change, u"before_display"), textOf(change, u"after_display"));
}

// What was done with orders stands in their own histories, also in those of the samples.
void addOrders(QList<QJsonObject>& events, DemoService& service, const QString& companyId, const QDateTime& since)
{
    auto& orders = service.data<DemoOrders>();
    const QString first = since.toString(Qt::ISODateWithMs);
    const auto isNew = [&](const QJsonObject& entry) { return textOf(entry, u"occurred_at") >= first; };
    for (DemoOrder& order : orders.orders) {
        const bool isYoung = order.createdAt >= since.addDays(-longestWork);
        if (order.companyId != companyId || !(isYoung || (order.isOpened && isNew(order.history.first()))))
            continue;
        const QJsonArray history = historyOf(service, orders.open(order));
        for (qsizetype place = 0; place < history.size() && isNew(history[place].toObject()); ++place) {
            const QJsonObject entry = history[place].toObject();
            events.append({{u"id"_s, order.id + u"/%1"_s.arg(history.size() - place, 6, 10, QChar(u'0'))},
                {u"module"_s, u"orders"_s}, {u"action"_s, u"order."_s + textOf(entry, u"action")},
                {u"summary"_s, summaryOf(entry)}, {u"occurred_at"_s, entry.value("occurred_at"_L1)},
                {u"actor"_s, entry.value("actor"_L1)},
                {u"entity"_s, entityOf(u"order"_s, order.id, u"Заказ "_s + order.displayNumber())}});
        }
    }
}

void addInstallations(
    QList<QJsonObject>& events, DemoService& service, const QString& companyId, const QDateTime& since)
{
    static const QHash<QString, QString> words{{u"created"_s, u"Монтаж запланирован"_s},
        {u"rescheduled"_s, u"Монтаж перенесён"_s}, {u"started"_s, u"Монтаж начат"_s},
        {u"completed"_s, u"Монтаж завершён"_s}, {u"cancelled"_s, u"Монтаж отменён"_s}};
    const InstallationAnswers answers(service);
    auto& all = service.data<DemoInstallations>();
    for (const DemoInstallation& one : std::as_const(all.installations)) {
        const DemoOrder* order = answers.orderOf(one);
        if (!order || order->companyId != companyId || one.schedule.endDate < since.date())
            continue;
        for (const QJsonObject& event : std::as_const(all.find(one.id)->events)) {
            const QString type = textOf(event, u"event_type"), time = textOf(event, u"created_at");
            if (words.contains(type) && time >= since.toString(Qt::ISODateWithMs))
                events.append({{u"id"_s, event.value("id"_L1)}, {u"module"_s, u"installations"_s},
                    {u"action"_s, u"installation."_s + type}, {u"summary"_s, words.value(type)},
                    {u"occurred_at"_s, time}, {u"actor"_s, event.value("actor"_L1)},
                    {u"entity"_s,
                        entityOf(u"installation"_s, one.id, u"Монтаж по заказу "_s + order->displayNumber())}});
        }
    }
}

DemoReply page(DemoService& service, const DemoRequest& request)
{
    const auto asked = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    const DemoMember& member = *request.member;
    const bool isOfAll = asked(u"scope"_s) == "company"_L1;
    if (isOfAll && textOf(member.membership, u"role") != "company_owner"_L1
        && !hasCompanyRight(member, u"activity.view_company"_s))
        return notAllowed();
    const QString& companyId = member.companyId;
    QList<QJsonObject> events;
    for (const QJsonObject& event : std::as_const(service.data<DemoActivity>().events))
        if (event.value("company_id"_L1) == companyId)
            events.append(event);
    const QDateTime since = QDateTime::currentDateTimeUtc().addDays(-daysToRemember);
    addOrders(events, service, companyId, since);
    addInstallations(events, service, companyId, since);
    const QString actor = isOfAll ? asked(u"actor_user_id"_s) : textOf(member.me, u"id");
    const QString module = asked(u"module"_s), from = asked(u"date_from"_s), to = asked(u"date_to"_s);
    events.removeIf([&](const QJsonObject& event) {
        const QString time = textOf(event, u"occurred_at"); // all in one form
        return (!actor.isEmpty() && textOf(objectOf(event, u"actor"), u"user_id") != actor)
            || (!module.isEmpty() && textOf(event, u"module") != module) || time < from
            || (!to.isEmpty() && time >= to);
    });
    const int first = asked(u"cursor"_s).toInt(), limit = asked(u"limit"_s).toInt();
    const qsizetype end = std::min<qsizetype>(first + limit, events.size());
    std::ranges::partial_sort(events, events.begin() + end, std::greater(),
        [](const QJsonObject& event) { return std::pair(textOf(event, u"occurred_at"), textOf(event, u"id")); });
    const QJsonValue next = end < events.size() ? QJsonValue(QString::number(end)) : QJsonValue();
    return {.json = QJsonObject{{u"items"_s, listToJson(events.mid(first, limit))}, {u"next_cursor"_s, next}}};
}

void write(DemoService& service, const DemoMember& actor, const QDateTime& time, QJsonObject event)
{
    event.insert("id"_L1, newDemoId());
    event.insert("occurred_at"_L1, time.toUTC().toString(Qt::ISODateWithMs));
    event.insert("actor"_L1, actorOf(actor));
    service.data<DemoActivity>().events.append(event);
}

} // namespace

void noteAccess(DemoService& service, const DemoMember& actor, const QString& companyId, const QString& action,
    const QString& summary)
{
    write(service, actor, QDateTime::currentDateTime(),
        {{u"company_id"_s, companyId}, {u"module"_s, u"access"_s}, {u"action"_s, action}, {u"summary"_s, summary}});
}

void addActivityOperations(DemoService& service)
{
    const DemoMember& owner = service.data<DemoPeople>().members.first();
    const auto add = [&](int days, const QString& module, const QString& action, const QString& summary) {
        write(service, owner, QDateTime(QDate::currentDate().addDays(-days), QTime(10, 5 * days)),
            {{u"company_id"_s, owner.companyId}, {u"module"_s, module}, {u"action"_s, action},
                {u"summary"_s, summary}});
    };
    add(1, u"finance"_s, u"price_list.applied"_s, u"Применён прайс поставщика, изменено цен: 214"_s);
    add(6, u"access"_s, u"member.invited"_s, u"Приглашён новый сотрудник: Анна Тихонова"_s);
    add(8, u"finance"_s, u"price_list.applied"_s, u"Применён прайс поставщика, изменено цен: 38"_s);
    service.on(
        "GET", u"/api/activity/events"_s, [&service](const DemoRequest& request) { return page(service, request); });
}
