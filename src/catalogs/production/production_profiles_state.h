#pragma once

#include "api/api_client.h"
#include "api/page_load.h"

// The profile systems that the company's current production works with.
class ProductionProfilesState : public PageState {
    Q_OBJECT

public:
    explicit ProductionProfilesState(ApiClient& api, QObject* parent = nullptr) : PageState(parent), api_(api) { }

    const QString& productionId() const { return productionId_; } // empty: the company has none
    const QList<QJsonObject>& entries() const { return entries_; }

    Task<> loadProductionProfiles();

private:
    Task<> read() override { return loadProductionProfiles(); }

    ApiClient& api_;
    QString productionId_;
    QList<QJsonObject> entries_;
};
