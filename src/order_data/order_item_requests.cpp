#include "order_data/order_item_requests.h"

#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

namespace {

QString itemPath(const QString& orderId, const QString& itemId, const QString& rest = {})
{
    return orderPath(orderId, u"/items/"_s + encodeUriComponent(itemId) + rest);
}

QString groupPath(const QString& orderId, const QString& groupId)
{
    return orderPath(orderId, u"/assembly-groups/"_s + encodeUriComponent(groupId));
}

} // namespace

Task<QJsonObject> fetchOrderItemRecord(ApiClient& api, QString orderId, QString itemId)
{
    return api.get(itemPath(orderId, itemId));
}

Task<QJsonObject> fetchAssemblyGroupRecord(ApiClient& api, QString orderId, QString groupId)
{
    return api.getRevisioned(groupPath(orderId, groupId), orderId);
}

Task<QJsonObject> updateOrderItem(
    ApiClient& api, QString orderId, QString itemId, QJsonObject changes, std::optional<int> revision)
{
    return api.write("PUT", itemPath(orderId, itemId), {orderId, revision}, changes);
}

Task<QJsonObject> putItemComment(
    ApiClient& api, QString orderId, QString itemId, QString comment, std::optional<int> revision)
{
    return updateOrderItem(api, orderId, itemId, {{u"notes"_s, textOrNull(comment.trimmed())}}, revision);
}

Task<QJsonObject> postItemDuplicate(ApiClient& api, QString orderId, QString itemId, std::optional<int> revision)
{
    return api.write("POST", itemPath(orderId, itemId, u"/duplicate"_s), {orderId, revision});
}

Task<> deleteItemRequest(ApiClient& api, QString orderId, QString itemId, std::optional<int> revision)
{
    co_await api.write("DELETE", itemPath(orderId, itemId), {orderId, revision});
}

Task<> deleteAssemblyGroupRequest(ApiClient& api, QString orderId, QString groupId, std::optional<int> revision)
{
    co_await api.write("DELETE", groupPath(orderId, groupId), {orderId, revision});
}

Task<QJsonObject> patchItemPosition(ApiClient& api, QString orderId, QString itemId, PositionNumberChoice choice,
    bool confirmsAfterOffer, std::optional<int> revision)
{
    return api.write("PATCH", itemPath(orderId, itemId, u"/position"_s), {orderId, revision},
        QJsonObject{{u"position_number"_s, choice.number}, {u"position_label"_s, textOrNull(choice.label)},
            {u"confirm_after_offer"_s, confirmsAfterOffer}});
}

Task<QJsonObject> postItemsRenumber(
    ApiClient& api, QString orderId, bool confirmsAfterOffer, std::optional<int> revision)
{
    return api.write("POST", orderPath(orderId, u"/items/renumber"_s), {orderId, revision},
        QJsonObject{{u"confirm_after_offer"_s, confirmsAfterOffer}});
}

Task<QJsonObject> fetchAdditionalMaterialsSummary(ApiClient& api, QString orderId, QString itemId)
{
    return api.get(itemPath(orderId, itemId, u"/additional-materials-summary"_s));
}
