#pragma once

#include "api/page_load.h"
#include "api/session_controller.h"
#include "catalog_data/door_components.h"
#include "ui/dialogs/notices.h"

// The parts of doors in the master catalog, from which all productions take theirs. Few may change it.
class DoorHardwareCatalogState : public PageState {
    Q_OBJECT

public:
    DoorHardwareCatalogState(ApiClient& api, const SessionController& session, Notices& notices, Dialogs& dialogs)
        : api_(api), session_(session), notices_(notices), dialogs_(dialogs)
    {
    }

    const QList<QJsonObject>& systems() const { return systems_; }
    QJsonObject componentWithId(const QString& id) const; // empty: it has gone
    bool hasLoaded() const { return hasLoaded_; } // once at least: before that nobody knows the system of a new part
    bool isBusy(const QString& id) const { return busyIds_.contains(id); }
    bool sessionMayManageMasterCatalog() const;

    const QString& group() const { return group_; } // "handle", "lock", "hinge", "closer", "other"
    void chooseGroup(const QString& group);
    QList<SupplierFilterOption> suppliers() const { return doorSupplierFilterOptions(components_); }
    QString supplier() const; // the key of the one in force; empty: all
    void chooseSupplier(const QString& key);
    QList<QJsonObject> visibleDoorCatalogComponents() const;

    Task<> loadDoorHardwareCatalog();

    // How the editor of the part with this id or, when it is empty, of a new one reaches the server. It throws what the
    // server refuses, and makes one part, also when an answer is lost.
    using Save = std::function<Task<>(QJsonObject record)>;
    Save savingOf(const QString& id);
    Task<> setDoorComponentActive(QString id, bool isActive);
    Task<> deleteDoorComponent(QString id); // asks first

private:
    Task<> read() override { return loadDoorHardwareCatalog(); }
    void keep(const QString& id, const QJsonObject& stored);
    Task<> listedAfter(QString id, Task<QJsonObject> write, QString whatIsDone);
    Task<> change(QString id, QJsonObject changes);
    Task<bool> finish(Task<> write, QString whatIsDone, QString whatFailed, std::function<bool()> isSeen);

    ApiClient& api_;
    const SessionController& session_;
    Notices& notices_;
    Dialogs& dialogs_;
    QList<QJsonObject> systems_, components_; // in the server's order
    QString group_ = QStringLiteral("handle");
    QString supplier_; // as chosen; kept while the catalog has none of its parts
    bool hasLoaded_ = false;
    BusyIds busyIds_;
};
