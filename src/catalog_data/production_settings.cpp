#include "catalog_data/production_settings.h"

#include "api/whole_lists.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"

using namespace Qt::StringLiterals;

static const QString settingsPath = u"/api/settings/production"_s;

static QString overridesPath(const QString& systemId)
{
    return u"/api/settings/profile-overrides/"_s + encodeUriComponent(systemId);
}

// A header holds no Cyrillic letters: they come as the escapes of a JSON text.
static QString warningOf(const ApiReply& reply)
{
    const QByteArray header = reply.header("x-orvanta-warning").trimmed();
    try {
        return decodeJson('"' + QByteArray(header).replace('"', "\\\"") + '"').toString();
    } catch (const FormatError&) {
        return QString::fromUtf8(header);
    }
}

Task<QJsonObject> fetchProductionSettings(ApiClient& api)
{
    return api.get(settingsPath);
}

Task<QString> putProductionSettingUpdates(ApiClient& api, QJsonArray updates)
{
    const ApiReply reply = co_await api.send({.method = "PUT",
        .path = settingsPath,
        .headers = api.sessionHeaders(),
        .body = encodeJson(QJsonObject{{u"updates"_s, updates}})});
    api.checkApiResponse(reply);
    co_return warningOf(reply);
}

// All of them or none: a save writes them back, and a default must not take the place of one that could not be read.
Task<QJsonArray> fetchProfileOverrides(ApiClient& api, QString systemId)
{
    co_return listToJson(co_await getWholeList(api, overridesPath(systemId)));
}

Task<> putProfileSettingOverrides(ApiClient& api, QString systemId, QJsonArray rows)
{
    co_await writeToCatalog(api, api.put(overridesPath(systemId), rows), &invalidateProfileCatalogCache);
}
