#include "demo/installations/installation_lines.h"
#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Made once for all services of the program: tests start hundreds of them.
const QList<DemoInstallation>& samplePlan()
{
    static const QList<DemoInstallation> plan = plannedInstallations(QDate::currentDate());
    return plan;
}

bool hasGivenRight(const DemoMember& member, const QString& right)
{
    return listOf(member.me, u"company_capabilities").contains(right);
}

QDateTime momentOf(QDate day, const QString& time, const QString& fallback)
{
    const QString given = time.isEmpty() ? fallback : time;
    const int minutes = given.left(2).toInt() * 60 + given.mid(3, 2).toInt(); // 24:00 is the end of the day
    return QDateTime(day, {}, Qt::UTC).addSecs(minutes * 60); // hours without a time zone: none is left out
}

} // namespace

QString sampleInstallationId(SampleInstallation installation)
{
    return std::ranges::find(samplePlan(), std::optional(installation), &DemoInstallation::sample)->id;
}

bool DemoSchedule::overlaps(const DemoSchedule& other) const
{
    const auto begin = [](const DemoSchedule& one) { return momentOf(one.startDate, one.startTime, u"00:00"_s); };
    const auto end = [](const DemoSchedule& one) {
        return momentOf(one.endDate.isValid() ? one.endDate : one.startDate, one.endTime, u"24:00"_s);
    };
    return startDate.isValid() && other.startDate.isValid() && begin(*this) < end(other) && begin(other) < end(*this);
}

DemoInstallations::DemoInstallations()
    : installations(samplePlan()), externalInstallers(sampleExternalInstallers()), works(sampleWorks())
{
}

DemoInstallation* DemoInstallations::find(const QString& id)
{
    const auto found = std::ranges::find(installations, id, &DemoInstallation::id);
    if (found == installations.end())
        return nullptr;
    if (!std::exchange(found->isOpened, true))
        openSample(*found);
    return &*found;
}

const DemoInstallation* DemoInstallations::ofOrder(const QString& orderId) const
{
    const auto found = std::find_if(installations.crbegin(), installations.crend(),
        [&](const DemoInstallation& one) { return one.orderId == orderId; });
    return found == installations.crend() ? nullptr : &*found;
}

QList<const DemoInstallation*> conflictsOf(
    const DemoInstallations& all, const DemoSchedule& schedule, const QString& ownId)
{
    QList<const DemoInstallation*> conflicts;
    if (!schedule.installer.id.isEmpty())
        for (const DemoInstallation& other : all.installations)
            if (other.isActive() && other.id != ownId && other.schedule.installer == schedule.installer
                && other.schedule.overlaps(schedule))
                conflicts.append(&other);
    return conflicts;
}

bool isGranted(const DemoMember& member, InstallationRight right)
{
    const bool mayManage = hasGivenRight(member, u"installations.manage"_s);
    if (textOf(member.me, u"session_kind") == "platform_support"_L1)
        return mayManage || (right == InstallationRight::read && hasGivenRight(member, u"installations.read"_s));
    const QString role = textOf(member.membership, u"role");
    const bool isAtTheTop = role == "company_owner"_L1 || role == "senior_manager"_L1;
    switch (right) {
    case InstallationRight::read:
    case InstallationRight::manage:
        return isAtTheTop || role == "manager"_L1 || role == "production_head"_L1;
    case InstallationRight::changeSettings:
        return isAtTheTop;
    case InstallationRight::changeMaterials:
        return isAtTheTop || role == "production_head"_L1;
    }
    return false;
}

void onInstallations(DemoService& service, const QByteArray& method, const QString& path, InstallationRight right,
    DemoService::Operation operation)
{
    service.on(method, u"/api/installations"_s + path,
        [right, operation = std::move(operation)](const DemoRequest& request) -> DemoReply {
            return isGranted(*request.member, right)
                ? operation(request)
                : DemoReply::failure(403, u"Недостаточно прав для работы с монтажами"_s);
        });
}

void addInstallationOperations(DemoService& service)
{
    addInstallerOperations(service); // first: their names stand where others have the id of an installation
    addExternalInstallerWrites(service);
    addInstallationPlanning(service);
    addInstallationWorks(service);
    addInstallationWorkWrites(service);
    addInstallationMaterialCatalog(service);
    addInstallationReading(service);
    addInstallationEstimate(service);
    addInstallationSteps(service);
    addAssignmentDocument(service);
    addInstallationWriting(service);
}
