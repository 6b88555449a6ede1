#include "demo/activity.h"

#include "demo/installations/installation_operations.h"

using namespace Qt::StringLiterals;

namespace {

struct Sample {
    QString module;
    QString action;
    QString summary;
    QString type; // empty: about nothing that can be opened
    QString label = {}; // before the order's number
};

const QList<Sample>& samples()
{
    static const QList<Sample> all{
        {u"orders"_s, u"order.price_recalculated"_s, u"Пересчитана стоимость заказа"_s, u"order"_s, u"Заказ "_s},
        {u"installations"_s, u"installation.scheduled"_s, u"Монтаж назначен, бригада Рустама Галиева"_s,
            u"installation"_s, u"Монтаж по заказу "_s},
        {u"orders"_s, u"order.status_changed"_s, u"Статус изменён: «В работе» → «Производство»"_s, u"order"_s,
            u"Заказ "_s},
        {u"finance"_s, u"price_list.applied"_s, u"Применён прайс поставщика, изменено 214 цен"_s, {}},
        {u"access"_s, u"member.invited"_s, u"Приглашён новый сотрудник: Анна Тихонова"_s, {}},
        {u"orders"_s, u"offer.issued"_s, u"Выдано КП v2"_s, u"order"_s, u"Заказ "_s},
    };
    return all;
}

QJsonObject actorOf(const QJsonObject& me)
{
    return {{u"user_id"_s, me.value(u"id")}, {u"display_name"_s, me.value(u"full_name")}};
}

// Some weeks of work of the sample company, made when somebody first asks for the journal or writes into it.
void fill(DemoActivity& activity, DemoService& service)
{
    if (!activity.events.isEmpty())
        return;
    auto& people = service.data<DemoPeople>();
    const QDateTime now = QDateTime::currentDateTimeUtc();
    const QString company = people.members.first().companyId;
    const QList<DemoMember*> members = people.ofCompany(company);
    const InstallationAnswers answers(service);
    const auto& installations = service.data<DemoInstallations>().installations;
    int number = 0;
    for (const DemoOrder& order : service.data<DemoOrders>().orders) {
        if (order.companyId != company || number == 90)
            continue;
        const Sample& sample = samples()[number % samples().size()];
        const QJsonObject& actor = members[number % 4]->me;
        QJsonObject event{{u"id"_s, u"event-%1"_s.arg(number)}, {u"company_id"_s, company},
            {u"module"_s, sample.module}, {u"action"_s, sample.action}, {u"summary"_s, sample.summary},
            {u"occurred_at"_s, now.addSecs(-number * 4700).toString(Qt::ISODate)}, {u"actor"_s, actorOf(actor)}};
        const DemoInstallation& installation = installations[installations.size() - 1 - number / samples().size()];
        const bool isInstallation = sample.type == "installation"_L1;
        const DemoOrder& named = isInstallation ? *answers.orderOf(installation) : order;
        if (!sample.type.isEmpty())
            event.insert("entity"_L1,
                QJsonObject{{u"type"_s, sample.type}, {u"id"_s, isInstallation ? installation.id : order.id},
                    {u"label"_s, sample.label + named.displayNumber()}});
        activity.events.append(event);
        ++number;
    }
}

bool passes(const QJsonObject& event, const DemoRequest& request)
{
    const auto asked = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    const QString actor = textOf(objectOf(event, u"actor"), u"user_id");
    const bool isOwn = actor == textOf(request.member->me, u"id");
    const auto time = [](const QString& text) { return QDateTime::fromString(text, Qt::ISODate); };
    const QDateTime at = time(textOf(event, u"occurred_at"));
    return textOf(event, u"company_id") == request.member->companyId && (isOwn || asked(u"scope"_s) == "company"_L1)
        && (asked(u"module"_s).isEmpty() || asked(u"module"_s) == textOf(event, u"module"))
        && (asked(u"actor_user_id"_s).isEmpty() || asked(u"actor_user_id"_s) == actor)
        && (asked(u"date_from"_s).isEmpty() || at >= time(asked(u"date_from"_s)))
        && (asked(u"date_to"_s).isEmpty() || at < time(asked(u"date_to"_s)));
}

DemoReply page(const DemoActivity& activity, const DemoRequest& request)
{
    const int first = request.query.queryItemValue(u"cursor"_s).toInt();
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    int index = 0;
    QJsonArray items;
    for (const QJsonObject& event : activity.events)
        if (passes(event, request) && index++ >= first && items.size() <= limit)
            items.append(event);
    QJsonValue next;
    if (items.size() > limit) {
        items.removeLast();
        next = QString::number(first + limit);
    }
    return {.json = QJsonObject{{u"items"_s, items}, {u"next_cursor"_s, next}}};
}

} // namespace

void noteAccess(DemoService& service, const DemoMember& actor, const QString& companyId, const QString& action,
    const QString& summary)
{
    auto& activity = service.data<DemoActivity>();
    fill(activity, service);
    activity.events.prepend({{u"id"_s, newDemoId()}, {u"company_id"_s, companyId}, {u"module"_s, u"access"_s},
        {u"action"_s, action}, {u"summary"_s, summary},
        {u"occurred_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODate)}, {u"actor"_s, actorOf(actor.me)}});
}

void addActivityOperations(DemoService& service)
{
    auto& activity = service.data<DemoActivity>();
    service.on("GET", u"/api/activity/events"_s, [&activity, &service](const DemoRequest& request) {
        fill(activity, service);
        return page(activity, request);
    });
}
