#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

DemoReply addExternalInstaller(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject installer = request.json();
    if (trimmedTextOf(installer, u"display_name").isEmpty())
        return DemoReply::failure(422, u"Укажите имя или название бригады"_s);
    installer.insert(
        "id"_L1, u"f5000000-0000-0000-0000-%1"_s.arg(all.externalInstallers.size() + 1, 12, 10, QChar(u'0')));
    installer.insert("company_id"_L1, request.member->companyId);
    all.externalInstallers.append(installer);
    return {.status = 201, .json = installer};
}

DemoReply changeExternalInstaller(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject* installer = withId(all.externalInstallers, request.id());
    if (!installer || textOf(*installer, u"company_id") != request.member->companyId)
        return DemoReply::failure(404, u"Монтажник не найден"_s);
    applyChanges(*installer, request.json());
    return {.json = *installer};
}

} // namespace

void addExternalInstallerWrites(DemoService& service)
{
    onInstallations(service, "POST", u"/external-installers"_s, InstallationRight::changeSettings,
        [&service](
            const DemoRequest& request) { return addExternalInstaller(service.data<DemoInstallations>(), request); });
    onInstallations(service, "PATCH", u"/external-installers/:id"_s, InstallationRight::changeSettings,
        [&service](const DemoRequest& request) {
            return changeExternalInstaller(service.data<DemoInstallations>(), request);
        });
}
