#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct Period {
    QDate from, to;
    explicit Period(const DemoRequest& request) : from(dayOf(request, u"date_from"_s)), to(dayOf(request, u"date_to"_s))
    {
    }

    static QDate dayOf(const DemoRequest& request, const QString& key)
    {
        return QDate::fromString(request.query.queryItemValue(key), Qt::ISODate);
    }
    bool has(const DemoSchedule& schedule) const
    {
        if (!from.isValid() && !to.isValid())
            return true;
        const QDate end = schedule.endDate.isValid() ? schedule.endDate : schedule.startDate;
        return schedule.startDate.isValid() && (!from.isValid() || end >= from)
            && (!to.isValid() || schedule.startDate <= to);
    }
};

bool isOwn(const DemoInstallation& installation, const DemoRequest& request)
{
    return installation.schedule.installer == DemoInstaller{u"member"_s, textOf(request.member->me, u"id"), {}};
}

// Managers who see only their own orders see only the installations of these.
bool isSeenBy(const DemoOrderReader& reader, const DemoMember& member, const DemoOrder& order)
{
    return order.companyId == member.companyId
        && (textOf(member.membership, u"role") != "manager"_L1 || reader.rightsOf(order).canRead);
}

// The latest first: what comes next stands on top.
DemoReply listInstallations(DemoService& service, const DemoRequest& request, bool isOwnOnly)
{
    const auto value = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    const Period period(request);
    const QString status = value(u"status"_s), search = isOwnOnly ? QString() : value(u"search"_s);
    const auto& clients = service.data<DemoOrders>().clients;
    const InstallationAnswers answers(service);
    const DemoOrderReader reader(service, *request.member);
    QList<const DemoInstallation*> fitting;
    for (const DemoInstallation& one : std::as_const(service.data<DemoInstallations>().installations)) {
        const DemoOrder* order = answers.orderOf(one);
        if (order && isSeenBy(reader, *request.member, *order) && period.has(one.schedule)
            && (status.isEmpty() || one.status == status) && (!isOwnOnly || isOwn(one, request))
            && fitsSearch(*order, clients.value(order->clientId), search))
            fitting.append(&one);
    }
    std::ranges::sort(fitting, std::greater(), [](const DemoInstallation* one) {
        return std::tuple(one->schedule.startDate, one->schedule.startTime, one->id);
    });
    QJsonArray items;
    for (const DemoInstallation* one : std::as_const(fitting))
        items.append(isOwnOnly ? withoutMoney(answers.summaryOf(*one)) : answers.summaryOf(*one));
    return {.json = QJsonObject{{u"items"_s, items}, {u"total"_s, items.size()}}};
}

} // namespace

DemoInstallation* installationFor(DemoService& service, const DemoRequest& request)
{
    DemoInstallation* one = service.data<DemoInstallations>().find(request.id());
    const DemoOrder* order = one ? InstallationAnswers(service).orderOf(*one) : nullptr;
    const bool isSeen = order && isSeenBy(DemoOrderReader(service, *request.member), *request.member, *order)
        && (isGranted(*request.member, InstallationRight::read) || isOwn(*one, request));
    return isSeen ? one : nullptr;
}

void addInstallationReading(DemoService& service)
{
    onInstallations(service, "GET", {}, InstallationRight::read,
        [&service](const DemoRequest& request) { return listInstallations(service, request, false); });
    service.on("GET", u"/api/installations/my"_s,
        [&service](const DemoRequest& request) { return listInstallations(service, request, true); });
    service.on("GET", u"/api/installations/my/:id"_s, [&service](const DemoRequest& request) -> DemoReply {
        const DemoInstallation* one = installationFor(service, request);
        return one ? DemoReply{.json = withoutMoney(InstallationAnswers(service).recordOf(*one))}
                   : DemoReply::failure(404, u"Монтаж не найден"_s);
    });
    onInstallations(
        service, "GET", u"/:id"_s, InstallationRight::read, [&service](const DemoRequest& request) -> DemoReply {
            const DemoInstallation* one = installationFor(service, request);
            return one ? DemoReply{.json = InstallationAnswers(service).recordOf(*one)}
                       : DemoReply::failure(404, u"Монтаж не найден"_s);
        });
}
