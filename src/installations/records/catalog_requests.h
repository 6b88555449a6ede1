#pragma once

#include "api/api_client.h"
#include "installations/records/installation_catalog_item.h"

// The company's price list of works, and the installation materials of its productions.

Task<QList<QJsonObject>> fetchInstallationCatalogRecords(ApiClient& api, bool includeInactive = false);
Task<QList<InstallationCatalogItem>> fetchInstallationCatalogItems(ApiClient& api, bool includeInactive = false);
Task<InstallationCatalogItem> createInstallationCatalogItem(ApiClient& api, QJsonObject item);
Task<InstallationCatalogItem> updateInstallationCatalogItem(ApiClient& api, QString id, QJsonObject item);
Task<> deleteInstallationCatalogItem(ApiClient& api, QString id); // only switches it off

// They stay JSON objects: their form writes them back whole.
Task<QList<QJsonObject>> fetchInstallationMaterials(ApiClient& api, QString productionId, bool includeInactive = false);
Task<QJsonObject> createInstallationMaterial(ApiClient& api, QJsonObject material);
Task<QJsonObject> updateInstallationMaterial(ApiClient& api, QString id, QJsonObject material);
Task<> deleteInstallationMaterial(ApiClient& api, QString id); // only switches it off

// What the card offers for new lines.
struct CatalogChoices {
    QList<InstallationCatalogItem> items;
    QString problem; // why one of the two lists is missing; empty: they are all there
};
Task<CatalogChoices> loadInstallationCatalogChoices(ApiClient& api, QString productionId);
