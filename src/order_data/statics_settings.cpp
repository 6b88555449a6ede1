#include "order_data/statics_settings.h"

#include "api/lost_answer.h"
#include "order_data/lost_write.h"
#include "order_data/order_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchStaticsSettings(ApiClient& api, QString orderId)
{
    return api.get(orderPath(orderId, u"/statics-settings"_s));
}

Task<QJsonObject> putOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/statics-settings"_s), {orderId, revision}, settings);
}

static bool holdsWhatWasSent(const QJsonObject& stored, const QJsonObject& sent)
{
    QStringList keys{u"enabled"_s, u"wind_region_override"_s, u"installation_height_m"_s, u"terrain_category"_s};
    if (isTrue(sent, u"wind_region_override")) // else the server finds the region
        keys.append(u"wind_region"_s);
    return std::ranges::all_of(keys, [&](const QString& key) { return stored.value(key) == sent.value(key); });
}

static Task<std::optional<QJsonObject>> storedSettings(
    ApiClient& api, QString orderId, QJsonObject sent, std::optional<int> revision)
{
    const QJsonObject stored = co_await fetchStaticsSettings(api, orderId);
    if (!holdsWhatWasSent(stored, sent))
        co_return std::nullopt;
    co_await lookForLostWrite(api, orderId, revision, [](const QJsonObject&) { return true; });
    co_return stored;
}

Task<QJsonObject> saveOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision)
{
    return answerOrFound(api, putOrderStaticsSettings(api, orderId, settings, revision),
        [=, &api] { return storedSettings(api, orderId, settings, revision); });
}
