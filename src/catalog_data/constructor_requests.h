#pragma once

#include "api/api_client.h"
#include "construction/constructor_catalogs.h"

// What a production offers in the constructor. Without a production the server answers for the company.

Task<QList<QJsonObject>> fetchConstructorProfileSystems(
    ApiClient& api, QString productionId, bool networkFirst = false); // of windows; known ones at once
Task<QList<QJsonObject>> fetchConstructorGlassTypes(ApiClient& api, QString productionId); // always from the server

// All of them together, fresh from the server; one that fails fails the whole.
Task<ConstructorCatalogs> loadConstructorCatalogs(
    ApiClient& api, QString productionId, bool includeHardwareSystems = false);

// After a write: the next reads go to the server, and what is under way is kept nowhere.
Task<> invalidateProfileCatalogCache(ApiClient& api);
