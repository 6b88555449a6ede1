#pragma once

#include "api/api_client.h"

// The fillings of a production, which the server calls glass types, with their types and colours. Each write of a
// filling also ends what this computer remembers of the lists, so that the constructor offers what is there now.

// With `isFresh` it waits for the server, as a list must that is edited and written back.
Task<QList<QJsonObject>> fetchGlassTypes(ApiClient& api, QString productionId, bool isFresh = false,
    std::function<void(QList<QJsonObject>)> showFirstPart = {}); // of a long list
bool mayLackGlassTypes(ApiClient& api, const QString& productionId); // as they were read last: the server has cut them
Task<QList<QJsonObject>> fetchFillingTypes(ApiClient& api, QString productionId);
Task<QList<QJsonObject>> fetchFillingColors(ApiClient& api, QString productionId);
Task<QJsonObject> fetchGlassTypeUsage(ApiClient& api, QString fillingId);

Task<QJsonObject> createGlassType(ApiClient& api, QJsonObject filling);
Task<QJsonObject> updateGlassType(ApiClient& api, QString fillingId, QJsonObject changes); // what is left out stays
Task<> deleteGlassType(ApiClient& api, QString fillingId);
Task<QJsonObject> duplicateGlassType(ApiClient& api, QString fillingId); // the new one
Task<QJsonObject> importGlassPriceListFile(ApiClient& api, QByteArray file, QString fileName, QString productionId);
Task<QJsonObject> createFillingType(ApiClient& api, QString productionId, QString name);
Task<QJsonObject> suggestGlassFeatures(ApiClient& api, QString formula); // "feature_tags", "thickness_mm"

Task<> invalidateGlassCatalogCache(ApiClient& api); // after a write elsewhere that changes fillings
