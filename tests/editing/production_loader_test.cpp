#include "editing/production_loader.h"

#include "catalog_data/profile_elements.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace production_loader_test {

using namespace Qt::StringLiterals;

namespace {

const QString systems = u"/api/constructor/profile-systems/"_s;

class ProductionLoaderTest : public testing::Test {
protected:
    void want(const QString& systemId, bool isDoor = false)
    {
        loader.want({.productionId = demoMainProduction, .profileSystemId = systemId, .isDoor = isDoor});
    }
    bool waitForAll()
    {
        return waitFor([this] {
            const ProductionData& data = loader.data();
            return !data.elements.isLoading() && !data.finishes.isLoading() && !data.rules.isLoading()
                && !data.hardwareSystems.isLoading() && !data.doorParts.isLoading();
        });
    }
    qsizetype requests(const QString& path = {}) const { return service.requests("GET", path).size(); }

    DemoService service;
    SignedInClient api{service};
    ProductionLoader loader{api};
};

} // namespace

TEST_F(ProductionLoaderTest, asksForEachThingOnce)
{
    want(u"system-70"_s);
    EXPECT_TRUE(loader.data().elements.isLoading());
    ASSERT_TRUE(waitForAll());
    EXPECT_TRUE(loader.data().elementsOf(u"system-70"_s));
    EXPECT_TRUE(loader.data().rules.get());
    EXPECT_FALSE(loader.data().hardwareSystems.shown().isEmpty());
    EXPECT_FALSE(loader.data().doorParts.get());
    const auto asked = requests();
    want(u"system-70"_s);
    EXPECT_EQ(requests(), asked);

    want(u"system-70"_s, true);
    ASSERT_TRUE(waitForAll());
    EXPECT_FALSE(loader.data().doorParts.shown().isEmpty());
    EXPECT_EQ(requests(), asked + 1);
}

TEST_F(ProductionLoaderTest, onlyTheLastSystemCounts)
{
    const auto held = service.hold("GET", systems + u"system-60/elements"_s);
    want(u"system-60"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    want(u"system-82"_s);
    ASSERT_TRUE(waitForAll());
    held->letGo();
    finished(fetchProfileSystemElements(api, u"system-60"_s, false, demoMainProduction));
    EXPECT_TRUE(loader.data().elementsOf(u"system-82"_s));
}

TEST_F(ProductionLoaderTest, whoReturnsToASystemAtOnceGetsItsRules)
{
    want(u"system-70"_s);
    ASSERT_TRUE(waitForAll());
    for (const QString& systemId : {u"system-82"_s, u"system-70"_s})
        loader.want({.productionId = demoMainProduction, .profileSystemId = systemId, .isAllWanted = false});
    EXPECT_TRUE(loader.data().rules.isLoading());
    loader.want(
        {.productionId = demoMainProduction, .profileSystemId = u"system-70"_s, .isDoor = true, .isAllWanted = false});
    EXPECT_TRUE(loader.data().doorParts.isLoading()) << "the catalog isn't empty, it is on its way";
    want(u"system-70"_s);
    EXPECT_TRUE(waitForAll());
    EXPECT_TRUE(loader.data().rules.get());
}

TEST_F(ProductionLoaderTest, theFirstReadOfAPageIsAFreshOne)
{
    const QString elements = systems + u"system-70/elements"_s;
    finished(fetchProfileSystemElements(api, u"system-70"_s, false, demoMainProduction));
    want(u"system-70"_s);
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(requests(elements), 2);
    for (const QString& systemId : {u"system-82"_s, u"system-70"_s}) {
        want(systemId);
        ASSERT_TRUE(waitForAll());
    }
    EXPECT_TRUE(loader.data().elementsOf(u"system-70"_s));
    EXPECT_EQ(requests(elements), 2);
}

TEST_F(ProductionLoaderTest, anOrderWithoutAProductionHasTheHardwareOfTheDefaultOne)
{
    const auto production = [](const QString& id, const QString& code) {
        return QJsonObject{{u"id"_s, id}, {u"code"_s, code}};
    };
    service.answer("GET", u"/api/productions/"_s, 200,
        QJsonArray{production(demoDoorProduction, u"doors"_s), production(demoMainProduction, u"main"_s)});
    loader.want({.profileSystemId = u"system-70"_s});
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(requests(u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction)), 1);
}

TEST_F(ProductionLoaderTest, whatFailedIsSaidAndCanBeTriedAgain)
{
    const QString hardware = u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction);
    service.answer("GET", hardware, 503, QJsonObject{{u"detail"_s, u"Склад закрыт"_s}});
    service.answer("GET", systems + u"system-70/elements"_s, 503, QJsonObject{{u"detail"_s, u"Склад закрыт"_s}});
    want(u"system-70"_s);
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(loader.data().hardwareSystems.error(), u"Не удалось загрузить системы фурнитуры: Склад закрыт"_s);
    EXPECT_EQ(loader.data().elements.error(), u"Не удалось загрузить элементы профильной системы: Склад закрыт"_s);
    EXPECT_FALSE(loader.data().elementsOf(u"system-70"_s));
    const auto asked = requests();
    want(u"system-70"_s);
    EXPECT_EQ(requests(), asked);
    loader.retry();
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(requests(), asked + 2);
    EXPECT_TRUE(loader.data().elementsOf(u"system-70"_s));
    EXPECT_TRUE(loader.data().hardwareSystems.error().isEmpty());
}

TEST_F(ProductionLoaderTest, whatIsRefusedForGoodKeepsNobodyWaitingAndIsNotThatOfAnotherSystem)
{
    want(u"system-70"_s);
    ASSERT_TRUE(waitForAll());
    for (const QString& path : {systems + u"system-82/finish-options"_s, u"/api/constructor/lamination-colors"_s,
             u"/api/settings/production"_s})
        service.answer("GET", path, 403, QJsonObject());
    want(u"system-82"_s);
    ASSERT_TRUE(waitForAll());
    const ProductionData& data = loader.data();
    ASSERT_TRUE(data.finishes.getFor(productionKey(demoMainProduction, u"system-82"_s)));
    EXPECT_TRUE(data.finishes.get()->isEmpty());
    EXPECT_FALSE(data.finishes.error().isEmpty());
    EXPECT_TRUE(data.rules.get());
    EXPECT_FALSE(data.rules.error().isEmpty()) << "arches wait for them";
    loader.retry(); // the member may see them again
    ASSERT_TRUE(waitForAll());
    EXPECT_FALSE(data.finishes.get()->isEmpty());
    EXPECT_TRUE(data.rules.error().isEmpty());
}

TEST_F(ProductionLoaderTest, olderProductionsSellFilmsInThreeColours)
{
    service.answer("GET", systems + u"system-70/finish-options"_s, 404, QJsonObject());
    want(u"system-70"_s);
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(loader.data().finishes.shown().size(), 10);
    EXPECT_EQ(loader.data().finishes.shown().first(), builtInProfileFinishOption());
    service.answer("GET", systems + u"system-82/finish-options"_s, 200, QJsonArray());
    want(u"system-82"_s);
    ASSERT_TRUE(waitForAll());
    EXPECT_EQ(loader.data().finishes.shown().size(), 10) << "An empty answer leaves what there was";
}

TEST_F(ProductionLoaderTest, aFailedSectionWaitsUntilSomebodyLooks)
{
    const ProfileCatalogElement frame{.id = u"element-F-70"_s,
        .drawingRef = u"/api/constructor/section-drawings/element-F-70"_s,
        .drawingVersion = u"1"_s};
    const auto drawing = [&] { return loader.data().drawings.value(u"element-F-70|1"_s); };
    service.answer("GET", frame.drawingRef, 500, QJsonObject());
    loader.loadDrawing(frame);
    ASSERT_TRUE(waitFor([&] { return !drawing().isLoading(); }));
    EXPECT_FALSE(drawing().error().isEmpty());
    loader.loadDrawing(frame);
    EXPECT_FALSE(drawing().isLoading());
    loader.loadDrawing(frame, true);
    ASSERT_TRUE(waitFor([&] { return !drawing().isLoading(); }));
    EXPECT_TRUE(drawing().shown().startsWith("data:image/svg+xml;base64,"_L1));
}

} // namespace production_loader_test
