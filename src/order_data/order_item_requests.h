#pragma once

#include "api/api_client.h"

// What the server can do with the positions of an order. Writes carry a revision as in order_requests.h.

Task<QJsonObject> fetchOrderItemRecord(ApiClient& api, QString orderId, QString itemId);
Task<QJsonObject> fetchAssemblyGroupRecord(ApiClient& api, QString orderId, QString groupId);

Task<QJsonObject> updateOrderItem(
    ApiClient& api, QString orderId, QString itemId, QJsonObject changes, std::optional<int> revision);
// Nothing, or blanks, removes the comment.
Task<QJsonObject> putItemComment(
    ApiClient& api, QString orderId, QString itemId, QString comment, std::optional<int> revision);
Task<QJsonObject> postItemDuplicate(ApiClient& api, QString orderId, QString itemId, std::optional<int> revision);
Task<> deleteItemRequest(ApiClient& api, QString orderId, QString itemId, std::optional<int> revision);
Task<> deleteAssemblyGroupRequest(ApiClient& api, QString orderId, QString groupId, std::optional<int> revision);

struct PositionNumberChoice {
    int number = 1;
    QString label; // empty: none

    bool operator==(const PositionNumberChoice&) const = default;
};
// `confirmsAfterOffer`: the member knows that the numbers will differ from an offer that is already issued.
Task<QJsonObject> patchItemPosition(ApiClient& api, QString orderId, QString itemId, PositionNumberChoice choice,
    bool confirmsAfterOffer, std::optional<int> revision);
Task<QJsonObject> postItemsRenumber(
    ApiClient& api, QString orderId, bool confirmsAfterOffer, std::optional<int> revision);

Task<QJsonObject> fetchAdditionalMaterialsSummary(ApiClient& api, QString orderId, QString itemId);
