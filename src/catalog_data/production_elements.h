#pragma once

#include "api/api_client.h"

// What one production does with the elements of a profile system, with the links between them, and with the strike
// plates that go with it. Writes merge: what they leave out stays.

Task<QList<QJsonObject>> fetchProductionProfileElements(ApiClient& api, QString productionId, QString profileSystemId);
Task<QList<QJsonObject>> fetchProductionElementLinks(ApiClient& api, QString productionId, QString elementId);
Task<QJsonObject> putProductionProfileElement(
    ApiClient& api, QString productionId, QString elementId, QJsonObject changes);
Task<QJsonObject> putProductionProfileElementLink(
    ApiClient& api, QString productionId, QString linkId, QJsonObject changes);

Task<QJsonObject> fetchProfileStrikePlates(ApiClient& api, QString productionId, QString profileSystemId);
Task<QJsonObject> putProfileStrikePlates( // {hardware_system_id, setting_key, choice_code}
    ApiClient& api, QString productionId, QString profileSystemId, QJsonArray selections);
