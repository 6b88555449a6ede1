#pragma once

#include "api/api_client.h"

// The profile systems of the master catalog, and what a production does with them. Each write also ends what this
// computer remembers of the profile catalogs, so that the constructor offers what is there now.

struct ProductionSystemsFilter {
    QString systemType = QStringLiteral("window"); // or "door"
    bool isEnabledOnly = false;
};

Task<QList<QJsonObject>> fetchProfileSystemCatalog(ApiClient& api); // inactive ones as well
Task<QList<QJsonObject>> fetchProductionProfileSystems(
    ApiClient& api, QString productionId, ProductionSystemsFilter filter = {}); // of active systems

// Answers the production's entry. What is left out of the changes stays.
Task<QJsonObject> putProductionProfileSystem(
    ApiClient& api, QString productionId, QString systemId, QJsonObject changes);
Task<QJsonObject> createMasterProfileSystem(ApiClient& api, QJsonObject system);
Task<QJsonObject> updateMasterProfileSystem(ApiClient& api, QString systemId, QJsonObject changes);

QString profileSystemIdOf(const QJsonObject& productionEntry);
QString profileSystemDisplayName(const QJsonObject& system); // "VEKA Softline 74"
