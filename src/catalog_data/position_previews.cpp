#include "catalog_data/position_previews.h"

using namespace Qt::StringLiterals;

namespace {

Task<QJsonObject> postPreview(ApiClient& api, QString path, QJsonObject payload, QUrlQuery query, const QObject* asker)
{
    const ApiReply reply = co_await api.send({.method = "POST",
        .path = path,
        .query = query,
        .headers = api.sessionHeaders(),
        .body = encodeJson(payload),
        .timeout = previewPatience,
        .storesNothing = true,
        .isRepeatable = true,
        .asker = asker});
    api.checkApiResponse(reply);
    co_return responseObject(reply);
}

QUrlQuery queryFor(const QString& productionId)
{
    return productionId.isEmpty() ? QUrlQuery() : QUrlQuery{{u"production_id"_s, productionId}};
}

} // namespace

Task<QJsonObject> postHardwarePreview(ApiClient& api, QJsonObject payload, QString productionId, const QObject* asker)
{
    return postPreview(api, u"/api/constructor/hardware-preview"_s, payload, queryFor(productionId), asker);
}

Task<QJsonObject> postOpeningApplicability(
    ApiClient& api, QJsonObject payload, QString productionId, const QObject* asker)
{
    return postPreview(api, u"/api/constructor/opening-applicability"_s, payload, queryFor(productionId), asker);
}

Task<QJsonObject> postPositionStatusPreview(ApiClient& api, QString orderId, QJsonObject payload, const QObject* asker)
{
    return postPreview(
        api, u"/api/orders/%1/items/preview-position-status"_s.arg(encodeUriComponent(orderId)), payload, {}, asker);
}
