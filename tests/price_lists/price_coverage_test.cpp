#include "price_lists/price_coverage.h"

#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "demo/catalogs/prices.h"
#include "price_lists/price_list_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>

namespace price_coverage_test {

using namespace Qt::StringLiterals;
using enum CoverageCacheState;

namespace {

const QString fillings = u"/api/finance/glass-price-coverage"_s;
const QString profiles = u"/api/finance/profile-price-coverage"_s;

class PriceCoverageTest : public testing::Test {
protected:
    PriceCoverageTest()
    {
        longestCoverageCheck = std::chrono::minutes(1); // however busy the machine is
        api.useDesktopCache(&cache);
        api.switchClientContext(u"windows-ltd"_s, true, u"owner"_s);
    }
    ~PriceCoverageTest() override { longestCoverageCheck = usual; }

    CoverageRead read() { return finished(fetchGlassPriceCoverage(api, demoMainProduction)); }
    CoverageRead readProfiles() { return finished(fetchProfilePriceCoverage(api, demoMainProduction, u"system-70"_s)); }
    bool asksWhetherItHolds(const QString& path)
    {
        return service.requests("GET", path).constLast().headers.contains("if-none-match");
    }

    const std::chrono::milliseconds usual = longestCoverageCheck;
    DemoService service;
    QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache{credentials, folder.path()};
    SignedInClient api{service, u"owner@rivton.test"_s};
};

} // namespace

TEST_F(PriceCoverageTest, aSlowServerConfirmsLater)
{
    EXPECT_EQ(cacheStateOf(read().map), fresh);
    EXPECT_EQ(cacheStateOf(read().map), validated);
    longestCoverageCheck = std::chrono::milliseconds(20);
    const auto held = service.hold("GET", fillings);
    const CoverageRead known = read();
    EXPECT_EQ(cacheStateOf(known.map), checking);
    EXPECT_TRUE(isCoverageUnconfirmed(known.map));
    EXPECT_GT(integerOf(known.map, u"total"), 100);
    ASSERT_TRUE(known.confirmation);
    held->letGo();
    const PriceCoverageMap confirmed = finished(*known.confirmation);
    EXPECT_EQ(cacheStateOf(confirmed), validated);
    EXPECT_EQ(confirmed["glass_types"_L1], known.map["glass_types"_L1]);
}

TEST_F(PriceCoverageTest, changedPricesOfAColleagueEndWhatIsStoredOfTheOtherTabs)
{
    const QString filling = textOf(listOf(read().map, u"glass_types")[0].toObject(), u"glass_type_id");
    readProfiles();
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, filling, 1234);
    EXPECT_EQ(cacheStateOf(read().map), fresh);
    EXPECT_EQ(cacheStateOf(read().map), validated) << "its own purge does not keep it from being stored";
    readProfiles();
    EXPECT_FALSE(asksWhetherItHolds(profiles));
}

TEST_F(PriceCoverageTest, whatWasAskedForBeforeAPriceWasWrittenIsNotKept)
{
    const auto held = service.hold("GET", fillings);
    const auto reading = fetchGlassPriceCoverage(api, demoMainProduction);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    finished(invalidateFinanceCache(api, demoMainProduction));
    held->letGo();
    finished(reading);
    read();
    EXPECT_FALSE(asksWhetherItHolds(fillings));
}

// An import may change prices of more than its own tab.
TEST_F(PriceCoverageTest, anImportEndsAllThatIsStored)
{
    const QString apply = u"/api/finance/glass-price-imports/7/apply"_s;
    const PriceListTarget target{
        .kind = PriceListKind::fillings, .productionId = demoDoorProduction, .use = ImportUse::prices};
    service.answer("POST", apply, 200, QJsonObject{{u"applied_count"_s, 2}});
    read();
    readProfiles();
    finished(writePriceImport(api, target, u"7"_s, u"apply"_s, {}));
    read();
    readProfiles();
    EXPECT_FALSE(asksWhetherItHolds(fillings));
    EXPECT_FALSE(asksWhetherItHolds(profiles));
}

TEST_F(PriceCoverageTest, onlyAServerThatDoesNotRefuseIsStoodInFor)
{
    const auto failWith = [this](int status) { service.answer("GET", fillings, status, QJsonObject()); };
    failWith(500);
    EXPECT_THROW(read(), ApiException) << "nothing is stored yet";
    read();
    failWith(500);
    const PriceCoverageMap known = read().map;
    EXPECT_EQ(cacheStateOf(known), offline);
    EXPECT_TRUE(unconfirmedCoverageText(known).startsWith(u"Нет связи — данные от "_s));
    failWith(403);
    EXPECT_THROW(read(), ApiException);
}

TEST(PriceCoverageText, tellsTheLocalTimeOrThatItIsUnknown)
{
    const auto textFor = [](const QJsonValue& cachedAt) {
        return unconfirmedCoverageText({{u"_desktop_cache"_s, QJsonObject{{u"cached_at"_s, cachedAt}}}});
    };
    EXPECT_TRUE(textFor(u"2026-03-05T09:07:00"_s).contains(u"данные от 05.03 09:07. Изменение"_s));
    EXPECT_TRUE(textFor(u"вчера"_s).contains(u"данные от последнего успешного обновления. "_s));
}

} // namespace price_coverage_test
