#pragma once

#include "api/page_load.h"
#include "api/session_controller.h"
#include "catalog_data/production_switch.h"

// The window hardware of the master catalog, with what the company's current production does with each system.
class WindowHardwareCatalogState : public PageState {
    Q_OBJECT

public:
    WindowHardwareCatalogState(ApiClient& api, const SessionController& session, QObject* parent = nullptr)
        : PageState(parent), api_(api), session_(session)
    {
    }

    const QList<QJsonObject>& entries() const { return entries_; } // without a production none is switched on
    bool hasProduction() const { return !productionId_.isEmpty(); }
    bool maySwitch() const; // systems on and off, for the production
    bool isBusy(const QString& id) const { return busyIds_.contains(id); }

    Task<> loadWindowHardwareCatalog();
    Task<> setHardwareSystemEnabled(QString id, bool isEnabled);
    Task<> setHardwareSystemDefault(QString id, bool isDefault); // of one that is switched on
    Task<> setHardwareSystemDefaultMicrovent(QString id, bool isOn); // of the default one

signals:
    void told(const QString& message, bool isError);

private:
    struct Change {
        ProductionSwitch wanted;
        QString done, failed; // what is told
    };

    Task<> read() override { return loadWindowHardwareCatalog(); }
    Task<QString> findProduction();
    Task<> changeEntry(QString id, Change change);
    Task<> write(QString id, ProductionSwitch wanted);

    ApiClient& api_;
    const SessionController& session_;
    QList<QJsonObject> entries_;
    QString productionId_;
    BusyIds busyIds_;
};
