#include "order_data/position_save_requests.h"

#include "api/whole_lists.h"
#include "core/pause.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

namespace {

QString groupsPath(const QString& orderId, const QString& rest)
{
    return orderPath(orderId, u"/assembly-groups/"_s + rest);
}

// Only for requests that change nothing: the first one may have reached the server.
Task<QJsonObject> retryOnceOnTransportError(ApiClient& api, QString path, QJsonObject body)
{
    try {
        co_return co_await api.post(path, body);
    } catch (const ConnectionError&) {
    }
    co_await pause(std::chrono::milliseconds(300));
    co_return co_await api.post(path, body);
}

} // namespace

Task<QJsonObject> postItem(ApiClient& api, QString orderId, QJsonObject item, std::optional<int> revision)
{
    return api.write("POST", orderPath(orderId, u"/items/"_s), {orderId, revision}, item);
}

Task<QJsonObject> previewAssemblyGroup(ApiClient& api, QString orderId, QJsonObject group)
{
    const QJsonObject preview = co_await retryOnceOnTransportError(api, groupsPath(orderId, u"preview"_s), group);
    co_return api.revisions().apply(orderId, preview);
}

Task<QJsonObject> postAssemblyGroup(ApiClient& api, QString orderId, QJsonObject group, std::optional<int> revision)
{
    return api.write("POST", groupsPath(orderId, {}), {orderId, revision}, group);
}

Task<QJsonObject> putAssemblyGroup(
    ApiClient& api, QString orderId, QString groupId, QJsonObject group, std::optional<int> revision)
{
    return api.write("PUT", groupsPath(orderId, encodeUriComponent(groupId)), {orderId, revision}, group);
}

Task<QJsonObject> dissolveAssemblyGroup(ApiClient& api, QString orderId, QString groupId, QJsonObject item,
    int keepModuleIndex, std::optional<int> revision)
{
    return api.write("POST", groupsPath(orderId, encodeUriComponent(groupId) + u"/dissolve"_s), {orderId, revision},
        QJsonObject{{u"keep_module_index"_s, keepModuleIndex}, {u"item"_s, item}});
}

Task<QList<QJsonObject>> fetchConnectorOptions(ApiClient& api, QString orderId, ConnectorWish wish)
{
    return getWholeList(api, groupsPath(orderId, u"connector-options"_s),
        {{u"profile_system_id"_s, wish.profileSystemId}, {u"side"_s, wish.side}, {u"finish_mode"_s, wish.finishMode}});
}
