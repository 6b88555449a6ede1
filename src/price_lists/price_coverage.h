#pragma once

#include "api/api_client.h"

#include <chrono>

// How far the purchase prices of a production cover one of its catalogs, as the server counts it: "total", "priced",
// "missing", and the items with their prices. What came through the cache of this computer has a member
// "_desktop_cache" that tells how far it can be trusted.
using PriceCoverageMap = QJsonObject;

enum class CoverageCacheState {
    fresh, // just sent
    validated, // stored, and the server says that it still holds
    checking, // stored; the server has not answered yet
    offline // stored; the server could not be asked
};
std::optional<CoverageCacheState> cacheStateOf(const PriceCoverageMap& coverage); // nothing: it passed no cache

struct CoverageRead {
    PriceCoverageMap map;
    // What the server says about a map that is "checking", as soon as it does.
    std::optional<Task<PriceCoverageMap>> confirmation = {};
};

Task<PriceCoverageMap> confirmedCoverage(CoverageRead read); // waits for the server however long it takes

// A stored coverage is there after this time at the latest, whatever the server does. Prices are encrypted on disk.
inline std::chrono::milliseconds longestCoverageCheck{750};

Task<CoverageRead> fetchProfilePriceCoverage(ApiClient& api, QString productionId, QString profileSystemId);
Task<CoverageRead> fetchGlassPriceCoverage(ApiClient& api, QString productionId);
Task<CoverageRead> fetchHardwarePriceCoverage(ApiClient& api, QString productionId, QString hardwareSystemId);
Task<CoverageRead> fetchInstallationMaterialCoverage(ApiClient& api, QString productionId);

// Nothing may be changed by a member who sees prices of which the server has not said that they still hold.
bool isCoverageUnconfirmed(const PriceCoverageMap& coverage);
QString unconfirmedCoverageText(const PriceCoverageMap& coverage); // from when it is, and what has to wait
