#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "core/state.h"

// The profile systems that the company's current production works with.
class ProductionProfilesState : public State {
    Q_OBJECT

public:
    explicit ProductionProfilesState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const QString& productionId() const { return productionId_; } // empty: the company has none
    const QList<QJsonObject>& entries() const { return entries_; }
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return load_.error(); }

    Task<> loadProductionProfiles();
    Task<> readAgain() // its page came into sight again
    {
        load_.keepContent();
        return loadProductionProfiles();
    }

private:
    ApiClient& api_;
    QString productionId_;
    QList<QJsonObject> entries_;
    PageLoad load_;
};
