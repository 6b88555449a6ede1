#pragma once

#include "api/page_load.h"
#include "api/session_controller.h"
#include "catalog_data/production_switch.h"
#include "catalog_data/saving_record.h"

// The master catalog of profile systems, with what the company's current production does with each.
class ProfileSystemsState : public PageState {
    Q_OBJECT

public:
    ProfileSystemsState(ApiClient& api, const SessionController& session, QObject* parent = nullptr)
        : PageState(parent), api_(api), session_(session)
    {
    }

    const QList<QJsonObject>& systems() const { return systems_; }
    bool hasProduction() const { return !productionId_.isEmpty(); }
    QJsonObject systemWithId(const QString& id) const; // empty: it is not listed
    QJsonObject selectedProfileSystemEntry() const { return systemWithId(selectedId_); }
    bool isBusy(const QString& id) const { return busyIds_.contains(id); }
    bool maySwitch(const QJsonObject& system) const; // on and off, for the production

    void selectProfileSystem(const QString& id);
    Task<> loadProductionProfileSystems();
    Task<> setProductionProfileSystemEnabled(QString id, bool isEnabled);
    Task<> setProductionProfileSystemDefault(QString id, bool isDefault);

    SaveRecord savingOf(const QString& id); // for a form; an empty id means a new system

signals:
    void told(const QString& message, bool isError);

private:
    Task<> read() override { return loadProductionProfileSystems(); }
    Task<QList<QJsonObject>> fetchProductions();
    Task<QJsonObject> listedAfter(Task<QJsonObject> write);
    Task<> write(QString id, ProductionSwitch wanted);
    Task<> switchSystem(QString id, ProductionSwitch wanted, QString whatIsDone, QString whatFailed);

    ApiClient& api_;
    const SessionController& session_;
    QList<QJsonObject> systems_;
    QString productionId_, selectedId_;
    BusyIds busyIds_;
};
