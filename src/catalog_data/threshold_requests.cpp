/*
 * Reads the aluminium thresholds of a production as one whole list and writes them back one
 * profile system at a time.
 */
#include "catalog_data/threshold_requests.h"

#include "api/whole_lists.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"

using namespace Qt::StringLiterals;

Task<QList<QJsonObject>> fetchAluminumThresholdSettings(ApiClient& api, QString productionId)
{
    return getWholeList(
        api, u"/api/productions/%1/aluminum-threshold-settings"_s.arg(encodeUriComponent(productionId)));
}

Task<QJsonObject> putAluminumThresholdSettings(
    ApiClient& api, QString productionId, QString profileSystemId, QJsonObject settings)
{
    const QString path = u"/api/productions/%1/profile-systems/%2/aluminum-threshold-settings"_s.arg(
        encodeUriComponent(productionId), encodeUriComponent(profileSystemId));
    // The cached profile systems carry these rules too, so the write names that cache for
    // invalidation.
    const QJsonObject answer = co_await writeToCatalog(api, api.put(path, settings), &invalidateProfileCatalogCache);
    // Anything else would empty the form, and its next save the server's rules.
    const bool isRecord = textOf(answer, u"profile_system_id") == profileSystemId;
    // An answer for another profile system is swapped for an empty object, so `requiredAnswer`
    // gets nothing that could pass for the record.
    co_return requiredAnswer(isRecord ? answer : QJsonObject());
}
