#pragma once

#include "api/api_client.h"
#include "core/state.h"

// The profile systems that the company's current production works with.
class ProductionProfilesState : public State {
    Q_OBJECT

public:
    explicit ProductionProfilesState(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    const QString& productionId() const { return productionId_; } // empty: the company has none
    const QList<QJsonObject>& entries() const { return entries_; }
    bool isLoading() const { return isLoading_; }
    const QString& errorText() const { return errorText_; }

    Task<> loadProductionProfiles();

private:
    ApiClient& api_;
    QString productionId_, errorText_;
    QList<QJsonObject> entries_;
    bool isLoading_ = true;
    int loadGeneration_ = 0;
};
