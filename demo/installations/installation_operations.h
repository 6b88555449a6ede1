#pragma once

#include "demo/installations/installations.h"

// The pieces that the installations of the demo service are put together from.

enum class InstallationRight {
    read, // all of the company; installers see their own ones only
    manage,
    changeSettings, // who installs, and when the company works
    changeMaterials,
};
bool isGranted(const DemoMember& member, InstallationRight right);
void onInstallations(DemoService& service, const QByteArray& method, const QString& path, InstallationRight right,
    DemoService::Operation operation);

DemoInstallation* installationFor(DemoService& service, const DemoRequest& request); // that the member may see

// Puts together what the list and the card show. Made for one request: it knows the orders by their ids.
class InstallationAnswers {
public:
    explicit InstallationAnswers(DemoService& service);
    DemoOrder* orderOf(const DemoInstallation& installation) const; // not opened
    QJsonObject summaryOf(const DemoInstallation& installation) const;
    QJsonObject recordOf(const DemoInstallation& installation) const; // everything, with the products of the order

private:
    DemoService& service_;
    QHash<QString, DemoOrder*> orders_;
};
QJsonObject withoutMoney(QJsonObject installation); // installers see no prices

// Other installations of the same installer at the same time.
QList<const DemoInstallation*> conflictsOf(
    const DemoInstallations& all, const DemoSchedule& schedule, const QString& ownId);

QList<DemoInstaller> installersOf(DemoService& service, const QString& companyId); // who can be chosen
QJsonObject planningOf(const DemoInstallations& all, const QString& companyId);

QList<QJsonObject> sampleExternalInstallers();
void openSample(DemoInstallation& installation);

// Refuses a write by the member's rights and by the order's revision that it names. `work` changes the installation and
// notes an event, or answers a refusal and leaves it alone. The whole record goes back, with the order's new revision.
void onInstallationWrite(DemoService& service, const QByteArray& method, const QString& path,
    std::function<std::optional<DemoReply>(const DemoRequest&, DemoInstallation&)> work);
void note(
    DemoInstallation& installation, const DemoRequest& request, const QString& event, const QJsonObject& payload = {});

void addInstallationReading(DemoService& service);
void addInstallationWriting(DemoService& service);
void addInstallerOperations(DemoService& service);
void addExternalInstallerWrites(DemoService& service);
void addInstallationPlanning(DemoService& service);
void addInstallationWorks(DemoService& service);
void addInstallationWorkWrites(DemoService& service);
void addInstallationMaterialCatalog(DemoService& service);
void addInstallationEstimate(DemoService& service);
void addInstallationSteps(DemoService& service);
void addAssignmentDocument(DemoService& service);
