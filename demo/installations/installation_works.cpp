#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The company's price list of works.

namespace {

DemoReply listWorks(const DemoInstallations& all, const DemoRequest& request)
{
    const bool hasInactive = request.query.queryItemValue(u"include_inactive"_s) == "true"_L1;
    QJsonArray items;
    for (const QJsonObject& one : all.works)
        if (textOf(one, u"company_id") == request.member->companyId && (hasInactive || isTrue(one, u"is_active")))
            items.append(one);
    return {.json = QJsonObject{{u"items"_s, items}}};
}

} // namespace

void addInstallationWorks(DemoService& service)
{
    onInstallations(service, "GET", u"/catalog-items"_s, InstallationRight::read,
        [&service](const DemoRequest& request) { return listWorks(service.data<DemoInstallations>(), request); });
}
