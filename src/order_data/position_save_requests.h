#pragma once

#include "api/api_client.h"

// How the constructor saves positions and assembled positions. Writes carry a revision as in order_requests.h.

Task<QJsonObject> postItem(ApiClient& api, QString orderId, QJsonObject item, std::optional<int> revision);

// An assembled position: `group` holds its modules and connections.
Task<QJsonObject> previewAssemblyGroup(ApiClient& api, QString orderId, QJsonObject group); // its "blockers"
Task<QJsonObject> postAssemblyGroup(ApiClient& api, QString orderId, QJsonObject group, std::optional<int> revision);
Task<QJsonObject> putAssemblyGroup(
    ApiClient& api, QString orderId, QString groupId, QJsonObject group, std::optional<int> revision);
// Leaves the one module that the member kept, as an ordinary position.
Task<QJsonObject> dissolveAssemblyGroup(ApiClient& api, QString orderId, QString groupId, QJsonObject item,
    int keepModuleIndex, std::optional<int> revision);

struct ConnectorWish {
    QString profileSystemId;
    QString side; // "left", "right", "top"
    QString finishMode; // "white", "matching_frame"
};
Task<QList<QJsonObject>> fetchConnectorOptions(ApiClient& api, QString orderId, ConnectorWish wish);
