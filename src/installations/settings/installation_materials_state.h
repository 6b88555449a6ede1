#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/busy.h"
#include "ui/dialogs/notices.h"

// The installation materials of one production of the company at a time.
class InstallationMaterialsState : public PageState {
    Q_OBJECT

public:
    InstallationMaterialsState(ApiClient& api, Notices& notices, Dialogs& dialogs)
        : api_(api), notices_(notices), dialogs_(dialogs)
    {
    }

    const std::optional<QList<QJsonObject>>& productions() const { return productions_; } // nothing: not known yet
    const QString& productionId() const { return productionId_; } // empty: none is active
    const QList<QJsonObject>& materials() const { return materials_; } // those that are switched off as well
    QJsonObject materialWithId(const QString& id) const; // empty: it has gone
    bool isBusy(const QString& materialId) const { return busyIds_.contains(materialId); }
    bool isWriting() const { return !busyIds_.isEmpty(); }

    Task<> loadInstallationMaterialsCatalog();
    Task<> refreshInstallationMaterials();
    void switchMaterialsProduction(const QString& productionId);

    // How the form of the material with this id or, when it is empty, of a new one reaches the server. It throws what
    // the server refuses, and makes one material, also when an answer is lost.
    using Save = std::function<Task<>(QJsonObject record)>;
    Save savingOf(const QString& materialId);
    Task<> setInstallationMaterialActive(QString id, bool isActive);
    Task<> disableInstallationMaterial(QString id); // asks first

private:
    Task<> read() override;
    Task<> readMaterials(QString whatFailed);
    void keep(const QJsonObject& stored);
    Task<> listedAfter(QString productionId, Task<QJsonObject> write, QString whatIsDone);
    Task<> keepAfter(Task<QJsonObject> write);
    Task<> bringTo(QString id, bool isActive, Task<QJsonObject> write, QString whatIsDone, QString whatFailed);

    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    std::optional<QList<QJsonObject>> productions_;
    QString productionId_;
    QList<QJsonObject> materials_;
    BusyIds busyIds_;
};
