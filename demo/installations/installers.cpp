#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// Who installs: members of the company, and people from outside whom it keeps on a list.

namespace {

QJsonObject external(int number, const QString& name, const QString& phone, const QString& organization,
    const QString& notes = {}, bool isActive = true)
{
    return {{u"id"_s, u"f5000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'))}, {u"company_id"_s, demoCompany},
        {u"display_name"_s, name}, {u"phone"_s, textOrNull(phone)}, {u"organization"_s, textOrNull(organization)},
        {u"notes"_s, textOrNull(notes)}, {u"is_active"_s, isActive}};
}

DemoReply listInstallers(DemoService& service, const DemoRequest& request)
{
    QJsonArray items;
    for (const DemoInstaller& one : installersOf(service, request.member->companyId))
        items.append(QJsonObject{{u"kind"_s, one.kind}, {u"id"_s, one.id}, {u"full_name"_s, one.name},
            {u"phone"_s, textOrNull(one.phone)}, {u"organization"_s, textOrNull(one.organization)},
            {u"is_active"_s, true}, {u"has_system_access"_s, one.kind == "member"_L1}});
    return {.json = QJsonObject{{u"items"_s, items}}};
}

DemoReply listExternalInstallers(const DemoInstallations& all, const DemoRequest& request)
{
    const bool hasInactive = request.query.queryItemValue(u"include_inactive"_s) == "true"_L1;
    QJsonArray items;
    for (const QJsonObject& one : all.externalInstallers)
        if (textOf(one, u"company_id") == request.member->companyId && (hasInactive || isTrue(one, u"is_active")))
            items.append(one);
    return {.json = QJsonObject{{u"items"_s, items}}};
}

} // namespace

QList<QJsonObject> sampleExternalInstallers()
{
    return {external(1, u"Валерий Носов"_s, u"+7 927 204-18-33"_s, {}, u"Берёт только частные дома"_s),
        external(2, u"Ильдар Хасанов"_s, u"+7 917 155-70-02"_s, u"ИП Хасанов"_s),
        external(
            3, u"Бригада «Высота»"_s, {}, u"ООО «Высота-Сервис»"_s, u"Промышленные альпинисты, договор до декабря"_s),
        external(4, u"Глеб Черных"_s, u"+7 902 371-45-90"_s, {}, u"Уехал"_s, false)};
}

QList<DemoInstaller> installersOf(DemoService& service, const QString& companyId)
{
    QList<DemoInstaller> installers;
    for (const DemoMember* member : service.data<DemoPeople>().ofCompany(companyId))
        if (textOf(member->membership, u"role") == "installer"_L1
            && textOf(member->membership, u"status") == "active"_L1)
            installers.append({u"member"_s, textOf(member->me, u"id"), textOf(member->me, u"full_name"),
                textOf(member->membership, u"phone")});
    for (const QJsonObject& one : std::as_const(service.data<DemoInstallations>().externalInstallers))
        if (textOf(one, u"company_id") == companyId && isTrue(one, u"is_active"))
            installers.append({u"external"_s, textOf(one, u"id"), textOf(one, u"display_name"), textOf(one, u"phone"),
                textOf(one, u"organization")});
    return installers;
}

void addInstallerOperations(DemoService& service)
{
    onInstallations(service, "GET", u"/assignees"_s, InstallationRight::read,
        [&service](const DemoRequest& request) { return listInstallers(service, request); });
    onInstallations(
        service, "GET", u"/external-installers"_s, InstallationRight::read, [&service](const DemoRequest& request) {
            return listExternalInstallers(service.data<DemoInstallations>(), request);
        });
}
