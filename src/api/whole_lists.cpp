#include "api/whole_lists.h"

#include "core/strict_json.h"

Task<QList<QJsonObject>> getWholeList(ApiClient& api, QString path, QUrlQuery query)
{
    const ApiReply reply = co_await api.send({.path = path, .query = query, .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    co_return strictObjects(strictList(co_await api.readAnswer(reply)));
}
