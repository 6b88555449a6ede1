#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/state.h"

// The window hardware that a production uses, and how far each system is ready for it.
class WindowHardwareReadinessState : public State {
    Q_OBJECT

public:
    // Without a production it is the main one of the company.
    WindowHardwareReadinessState(ApiClient& api, QString productionId, QObject* parent = nullptr)
        : State(parent), api_(api), wantedProductionId_(std::move(productionId))
    {
    }

    const QList<QJsonObject>& entries() const { return entries_; }
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }
    const QString& productionId() const { return productionId_; } // empty: there is none
    QString productionHardwareStatusOf(const QJsonObject& entry) const; // one of the server's codes

    Task<> loadProductionHardwareSettings(); // the statuses follow
    Task<> readAgain() // its page came into sight again
    {
        load_.keepContent();
        return loadProductionHardwareSettings();
    }

private:
    void loadOnboardingStatuses();
    Task<> loadOnboardingStatus(QString id);

    ApiClient& api_;
    const QString wantedProductionId_;
    QString productionId_;
    QList<QJsonObject> entries_;
    QHash<QString, QString> statuses_; // by the system's id; what is known stays until the server says otherwise
    PageLoad load_;
};
