/*
 * Reads the default production first and then its enabled profile systems. Both are gathered in
 * locals and reach the members only if load_.end() accepts the load and no error came up, so a
 * failed reload leaves the last list in place.
 */
#include "catalogs/production/production_profiles_state.h"

#include "api/api_reply.h"
#include "catalog_data/productions.h"
#include "catalog_data/profile_systems.h"

using namespace Qt::StringLiterals;

Task<> ProductionProfilesState::loadProductionProfiles()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString production, error;
    QList<QJsonObject> entries;
    try {
        production = pickDefaultProductionId(co_await fetchActiveProductions(api_));
        // No production is a regular result, stored as an empty id with an empty list.
        if (!production.isEmpty())
            entries = co_await fetchProductionProfileSystems(api_, production, {.isEnabledOnly = true});
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить профильные системы"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        productionId_ = production;
        entries_ = entries;
    }
    touch();
}
