#include "order_data/statics_settings.h"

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

Task<QJsonObject> saveOrderStaticsSettings(
    ApiClient& api, QString orderId, QJsonObject settings, std::optional<int> revision)
{
    std::exception_ptr failure;
    try {
        co_return co_await putOrderStaticsSettings(api, orderId, settings, revision);
    } catch (const std::exception& refusal) {
        if (!mayHaveArrived(refusal))
            throw;
        failure = std::current_exception();
    }
    try {
        const QJsonObject stored = co_await fetchStaticsSettings(api, orderId);
        if (holdsWhatWasSent(stored, settings)) {
            co_await lookForLostWrite(api, orderId, revision, [](const QJsonObject&) { return true; });
            co_return stored;
        }
    } catch (const std::exception&) {
        // The first failure says more.
    }
    std::rethrow_exception(failure);
}
