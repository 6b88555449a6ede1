/*
 * Reads and writes the onboarding state of one hardware system in one production, both on the same
 * address.
 */
#include "catalogs/commissioning/hardware_onboarding.h"

using namespace Qt::StringLiterals;

static QString onboardingPath(const QString& productionId, const QString& hardwareSystemId)
{
    // Both ids are filled in by one arg call: chained calls would take the %2 of an encoded "%2F"
    // for a placeholder.
    return u"/api/productions/%1/hardware-systems/%2/onboarding"_s.arg(
        encodeUriComponent(productionId), encodeUriComponent(hardwareSystemId));
}

Task<QJsonObject> getHardwareOnboarding(ApiClient& api, QString productionId, QString hardwareSystemId)
{
    return api.get(onboardingPath(productionId, hardwareSystemId));
}

Task<QJsonObject> putHardwareOnboarding(
    ApiClient& api, QString productionId, QString hardwareSystemId, QJsonObject body)
{
    return api.put(onboardingPath(productionId, hardwareSystemId), body);
}
