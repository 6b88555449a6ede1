#pragma once

#include "api/session_controller.h"
#include "core/busy.h"
#include "core/newest_load.h"
#include "core/state.h"

#include <functional>

// The master catalog of profile systems, with what the company's current production does with each.
class ProfileSystemsState : public State {
    Q_OBJECT

public:
    ProfileSystemsState(ApiClient& api, const SessionController& session, QObject* parent = nullptr)
        : State(parent), api_(api), session_(session)
    {
    }

    const QList<QJsonObject>& systems() const { return systems_; }
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    bool hasProduction() const { return !productionId_.isEmpty(); }
    QJsonObject systemWithId(const QString& id) const; // empty: it is not listed
    QJsonObject selectedProfileSystemEntry() const { return systemWithId(selectedId_); }
    bool isBusy(const QString& id) const { return busyIds_.contains(id); }
    bool maySwitch(const QJsonObject& system) const; // on and off, for the production

    void selectProfileSystem(const QString& id);
    Task<> loadProductionProfileSystems();
    Task<> setProductionProfileSystemEnabled(QString id, bool isEnabled);
    Task<> setProductionProfileSystemDefault(QString id, bool isDefault);

    // How a form brings a system to the server; an empty id means a new one, which is made once, however many presses
    // that takes. Answers the system as the server has it, and throws what the server refuses.
    using Save = std::function<Task<QJsonObject>(QJsonObject record)>;
    Save savingOf(const QString& id);

signals:
    void told(const QString& message, bool isError);

private:
    Task<QList<QJsonObject>> fetchProductions();
    Task<QJsonObject> listedAfter(Task<QJsonObject> write);
    Task<std::optional<QJsonObject>> writtenEntry(QString id, QJsonObject changes, QString failureOfConnection);
    QJsonObject withNotes(const QString& id, QJsonObject changes) const;
    [[nodiscard]] BusyGuard busyWith(const QString& id);

    ApiClient& api_;
    const SessionController& session_;
    QList<QJsonObject> systems_;
    QString productionId_, selectedId_;
    NewestLoad load_;
    BusyIds busyIds_;
};
