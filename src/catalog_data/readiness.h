#pragma once

#include "api/api_client.h"

// Whether the catalogs of the company's production are set up for work. The server judges that, the client shows it.

struct ReadinessIssue {
    QString message; // never blank in the lists below

    bool operator==(const ReadinessIssue&) const = default;
};

struct ProductionCatalogReadiness {
    bool isReady = false;
    bool isComplete = false; // somebody has said that the setup is finished
    bool canComplete = false; // the member may say so now
    int enabledProfileSystemCount = 0;
    int enabledWindowHardwareSystemCount = 0;
    QList<ReadinessIssue> issues; // what is in the way
    QList<ReadinessIssue> warnings;

    bool operator==(const ProductionCatalogReadiness&) const = default;
};

ProductionCatalogReadiness parseCatalogReadiness(const QJsonObject& answer);

Task<ProductionCatalogReadiness> fetchCatalogReadiness(ApiClient& api);
Task<ProductionCatalogReadiness> completeProductionCatalogSetupRequest(ApiClient& api);
