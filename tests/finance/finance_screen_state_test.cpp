#include "finance/finance_screen_state.h"

#include "demo/catalogs/catalogs.h"
#include "demo/catalogs/prices.h"
#include "finance/prices/profile_prices.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace finance_screen_state_test {

using namespace Qt::StringLiterals;

namespace {

class FinanceScreenStateTest : public testing::Test {
protected:
    void settle()
    {
        ASSERT_TRUE(waitFor([this] { return !state.isLoadingProductions() && !state.isLoadingCoverage(); }));
    }
    qsizetype requests(const QString& path) const { return service.requests("GET", path).size(); }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    AnsweredDialogs notices;
    FinanceScreenState state{api, notices};
};

const QString profiles = u"/api/finance/profile-price-coverage"_s;

} // namespace

TEST_F(FinanceScreenStateTest, onlyTheNewestCoverageCounts)
{
    finished(state.loadFinanceScreen());
    ASSERT_GT(state.profileSystems().size(), 1);
    const QString first = state.choice().profileSystemId, second = textOf(state.profileSystems()[1], u"id");
    const QJsonValue wanted = state.prices().coverage()["elements"_L1];
    const auto held = service.hold("GET", profiles);
    state.selectFinanceProfileSystem(second);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    state.selectFinanceProfileSystem(first);
    settle();
    held->letGo();
    const qsizetype before = requests(profiles);
    state.selectFinanceProfileSystem(first); // the chosen one
    finished(api.get(u"/auth/me"_s)); // the late answer is here by now
    EXPECT_EQ(state.prices().coverage()["elements"_L1], wanted);
    EXPECT_EQ(requests(profiles), before);
}

TEST_F(FinanceScreenStateTest, theHardwareOfDoorsHasItsOwnSystemsAndFilters)
{
    finished(state.loadFinanceScreen());
    state.selectFinancePriceTab(FinancePriceTab::hardware);
    const QString ofWindows = state.choice().hardwareSystemId;
    state.selectHardwareCoverageMode(HardwarePriceCoverageMode::missing);
    state.selectFinanceHardwareScope(FinanceHardwareScope::door);
    EXPECT_TRUE(state.prices().coverage().isEmpty());
    settle();
    EXPECT_EQ(state.choice().hardwareSystemId, u"door-hardware-office"_s);
    EXPECT_EQ(state.choice().hardwareCoverage, HardwarePriceCoverageMode::all);
    EXPECT_GT(integerOf(state.prices().coverage(), u"total"), 10);
    state.selectFinanceHardwareScope(FinanceHardwareScope::window);
    EXPECT_EQ(state.choice().hardwareSystemId, ofWindows);
}

TEST_F(FinanceScreenStateTest, anotherProductionBringsItsSystemsAndDropsTheImport)
{
    finished(state.loadFinanceScreen());
    state.priceImport().change([](PriceImportDraft& draft) { draft.uploaded = QJsonObject(); });
    const auto switching = state.selectFinanceProduction(demoDoorProduction);
    EXPECT_TRUE(state.prices().coverage().isEmpty());
    EXPECT_TRUE(state.isLoadingCoverage());
    EXPECT_FALSE(state.priceImport().draft().uploaded);
    finished(switching);
    EXPECT_EQ(state.priceImport().target().productionId, demoDoorProduction);
    EXPECT_EQ(state.priceImport().target().systemId, state.choice().profileSystemId);
    EXPECT_EQ(service.requests("GET", profiles).constLast().query.queryItemValue(u"production_id"_s),
        state.choice().profileSystemId.isEmpty() ? demoMainProduction : demoDoorProduction);
}

TEST_F(FinanceScreenStateTest, aPriceWhoseAnswerWasLostCountsAsItStandsOnTheServer)
{
    finished(state.loadFinanceScreen());
    const PriceRow row = state.prices().rows().value(0);
    const QString path = u"/api/finance/profile-prices/"_s + row.id;
    service.breakOff("PUT", path);
    EXPECT_TRUE(finished(state.prices().savePrice(row, 777)));
    settle();
    EXPECT_EQ(state.prices().rows().value(0).price, 777);
    EXPECT_EQ(state.errorOf(FinanceSource::prices), QString());
    EXPECT_EQ(notices.told.size(), 1);

    service.answer("PUT", path, DemoReply::failure(502, {})); // this one never arrived
    EXPECT_FALSE(finished(state.prices().savePrice(state.prices().rows().value(0), 888)));
    settle();
    EXPECT_EQ(state.prices().rows().value(0).price, 777);
    EXPECT_FALSE(state.errorOf(FinanceSource::prices).isEmpty());
}

// The prices are read before one is written: whoever closes the window by then has saved all the same.
TEST_F(FinanceScreenStateTest, theProgramWaitsForAPriceFromThePressOn)
{
    finished(state.loadFinanceScreen());
    const PriceRow row = state.prices().rows().value(0);
    const auto read = service.hold("GET", profiles);
    const auto saving = state.prices().savePrice(row, 777);
    ASSERT_TRUE(waitFor([&] { return read->hasArrived(); }));
    EXPECT_GT(api.writesUnderWay(), 0);
    read->letGo();
    EXPECT_TRUE(finished(saving));
}

TEST_F(FinanceScreenStateTest, anotherSystemNeverShowsThePricesOfTheLastOne)
{
    finished(state.loadFinanceScreen());
    service.answer("GET", profiles, 500, QJsonObject());
    finished(state.prices().loadPriceCoverage());
    EXPECT_FALSE(state.prices().rows().isEmpty()) << "those of the same system stay";
    service.answer("GET", profiles, 500, QJsonObject());
    state.selectFinanceProfileSystem(textOf(state.profileSystems()[1], u"id"));
    settle();
    EXPECT_TRUE(state.prices().rows().isEmpty());
    EXPECT_FALSE(state.errorText().isEmpty());
}

TEST_F(FinanceScreenStateTest, pricesAskedForWhileTheSystemsChangeAreNotThoseOfTheNewOne)
{
    finished(state.loadFinanceScreen());
    state.selectFinancePriceTab(FinancePriceTab::glass);
    settle();
    const auto hardware = service.hold("GET", u"/api/productions/%1/hardware-systems"_s.arg(demoDoorProduction));
    const auto prices = service.hold("GET", profiles);
    service.answer("GET", u"/api/constructor/profile-systems"_s, 200, QJsonArray{QJsonObject{{u"id"_s, u"new"_s}}});
    const auto switching = state.selectFinanceProduction(demoDoorProduction);
    state.selectFinancePriceTab(FinancePriceTab::profiles);
    ASSERT_TRUE(waitFor([&] { return prices->hasArrived() && state.choice().profileSystemId == u"new"_s; }));
    prices->letGo();
    finished(api.get(u"/auth/me"_s)); // the late answer is here by now
    settle(); // without the systems of hardware, which this tab does not need
    EXPECT_TRUE(state.prices().rows().isEmpty());
    EXPECT_EQ(service.requests("GET", profiles).constLast().query.queryItemValue(u"profile_system_id"_s), u"new"_s);
    hardware->letGo();
    finished(switching);
}

TEST_F(FinanceScreenStateTest, productionsThatCouldNotBeLoadedCanBeAskedForAgainFromEachSection)
{
    service.answer("GET", u"/api/productions/"_s, 500, QJsonObject());
    finished(state.loadFinanceScreen());
    state.selectFinanceSection(FinanceSection::pricingRules);
    state.selectFinanceSection(FinanceSection::purchasePrices);
    ASSERT_TRUE(state.canRetry());
    finished(state.retry());
    EXPECT_TRUE(state.errorText().isEmpty());
    EXPECT_FALSE(state.prices().rows().isEmpty());
}

TEST_F(FinanceScreenStateTest, aPriceCompletesTheOrdersThatWaitedForIt)
{
    finished(state.loadFinanceScreen());
    const QString order = sampleOrderId(SampleOrder::missingPrices), path = u"/api/orders/"_s + order;
    const auto status = [&] {
        finished(api.getRevisioned(path, order));
        finished(api.write("POST", path + u"/recalculate"_s, {order}));
        return textOf(service.data<DemoOrders>().find(order)->items.constFirst(), u"pricing_status");
    };
    EXPECT_EQ(status(), u"price_incomplete"_s);
    const QList<PriceRow> rows = state.prices().rows();
    const auto sash = std::ranges::find(rows, demoUnpricedSash, &PriceRow::id);
    ASSERT_NE(sash, rows.end());
    EXPECT_TRUE(finished(state.prices().savePrice(*sash, 335)));
    EXPECT_EQ(status(), u"price_ready"_s);
}

TEST_F(FinanceScreenStateTest, pricesThatCouldNotBeLoadedAreNotForgottenOverTheMarkups)
{
    service.answer("GET", profiles, 500, QJsonObject{{u"detail"_s, u"Идут работы"_s}});
    finished(state.loadFinanceScreen());
    state.selectFinanceSection(FinanceSection::pricingRules);
    state.selectFinanceSection(FinanceSection::purchasePrices);
    EXPECT_TRUE(state.errorText().contains(u"Идут работы"_s)) << "else the system seems to have no elements";
    finished(state.retry());
    EXPECT_TRUE(state.errorText().isEmpty());
    EXPECT_FALSE(state.prices().rows().isEmpty());
}

TEST_F(FinanceScreenStateTest, whatColleaguesChangedIsReadUnderWhatIsThere)
{
    finished(state.loadFinanceScreen());
    const FinanceChoice choice = state.choice();
    const QString row = state.prices().rows().value(0).id, systems = u"/api/constructor/profile-systems"_s;
    bool wasBlank = false;
    QObject::connect(&state, &FinanceScreenState::changed, &state, [&] {
        wasBlank |= state.isLoadingProductions() || state.isLoadingCoverage() || state.prices().rows().isEmpty();
    });
    setPurchasePrice(service.data<DemoCatalogs>(), choice.productionId, row, 777);
    QJsonArray more{QJsonObject{{u"id"_s, u"new"_s}}};
    for (const QJsonObject& system : state.profileSystems())
        more.append(system);
    service.answer("GET", systems, 200, more);
    finished(state.readAgain());
    EXPECT_EQ(state.prices().rows().value(0).price, 777);
    EXPECT_EQ(state.profileSystems().size(), more.size());
    EXPECT_EQ(state.choice().profileSystemId, choice.profileSystemId);

    for (const QString& path : {systems, profiles, u"/api/productions/%1/hardware-systems"_s.arg(choice.productionId)})
        service.answer("GET", path, 503, QJsonObject());
    finished(state.readAgain());
    EXPECT_EQ(state.profileSystems().size(), more.size());
    EXPECT_TRUE(state.errorText().isEmpty());
    EXPECT_FALSE(wasBlank);

    service.answer("GET", systems, 200, QJsonArray{QJsonObject{{u"id"_s, u"new"_s}}}); // the one in sight has gone
    finished(state.readAgain());
    EXPECT_EQ(state.choice().profileSystemId, u"new"_s);
    EXPECT_EQ(state.priceImport().target().systemId, u"new"_s);
}

TEST_F(FinanceScreenStateTest, aPriceThatIsStillOnItsWayIsInTheListOfThePageOpenedNext)
{
    api.patience.changing = std::chrono::minutes(1); // also on a busy machine
    const QString frame = u"element-F-70"_s;
    const auto held = service.hold("PUT", u"/api/finance/profile-prices/"_s + frame);
    const auto write = putProfileElementPrice(api, frame, u"meter"_s, {demoMainProduction, u"system-70"_s}, 777);
    const auto loading = state.loadFinanceScreen();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    finished(api.get(u"/auth/me"_s));
    EXPECT_EQ(requests(u"/api/productions/"_s), 0);
    held->letGo();
    finished(loading);
    const QList<PriceRow> rows = state.prices().rows();
    EXPECT_EQ(std::ranges::find(rows, frame, &PriceRow::id)->price, 777);
}

TEST(FinanceWithoutProduction, asksForNothing)
{
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    service.answer("GET", u"/api/productions/"_s, 200, QJsonArray());
    AnsweredDialogs notices;
    FinanceScreenState state(api, notices);
    finished(state.loadFinanceScreen());
    EXPECT_TRUE(service.requests("GET", profiles).isEmpty());
    EXPECT_FALSE(state.isLoadingCoverage());
    EXPECT_TRUE(state.errorText().isEmpty());
}

} // namespace finance_screen_state_test
