#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "catalog_data/constructor_requests.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/position_previews.h"
#include "catalog_data/production_settings.h"
#include "catalog_data/productions.h"
#include "catalog_data/profile_elements.h"
#include "catalog_data/profile_finishes.h"
#include "catalog_data/profile_systems.h"
#include "construction/hardware/hardware_settings.h"
#include "construction/position_record.h"
#include "construction/profiles/nonstandard_rules.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QScopeGuard>
#include <QTemporaryDir>

namespace catalog_requests_test {

using namespace Qt::StringLiterals;

namespace {

const QString orderId = sampleOrderId(SampleOrder::everyConstruction);

QJsonObject payloadOf(const Construction& construction)
{
    return positionPayloadWithConstruction({}, construction);
}

class CatalogRequestsTest : public testing::Test {
protected:
    DemoService service;
    SignedInClient api{service};
    QString production = demoMainProduction;
    QJsonObject payload = payloadOf(sampleConstruction(u"two-parts"));
};

} // namespace

TEST_F(CatalogRequestsTest, theSecondPartOfALongCatalogFollowsTheFirst)
{
    const auto parts = [](int size) {
        QJsonArray list;
        for (int i = 0; i < size; ++i)
            list.append(QJsonObject{{u"id"_s, u"%1-%2"_s.arg(size).arg(i)}, {u"system_id"_s, u"7"_s}});
        return list;
    };
    const auto skipped = [this](const QString& path) {
        return service.requests("GET", path).last().query.queryItemValue(u"skip"_s);
    };
    const QString systems = u"/api/profile-systems/"_s, elements = systems + u"7/elements"_s;
    service.answer("GET", systems, 200, parts(200));
    service.answer("GET", systems, 200, parts(1));
    EXPECT_EQ(finished(fetchProfileSystemCatalog(api)).size(), 201);
    EXPECT_EQ(skipped(systems), u"200"_s);
    service.answer("GET", elements, 200, parts(500));
    service.answer("GET", elements, 200, parts(1));
    EXPECT_EQ(finished(fetchCatalogProfileElements(api, u"7"_s, true)).size(), 501);
    EXPECT_EQ(skipped(elements), u"500"_s);
}

TEST_F(CatalogRequestsTest, whatTheSamplesAreMadeOfIsOffered)
{
    const ConstructorCatalogs catalogs = finished(loadConstructorCatalogs(api, production, true));
    EXPECT_EQ(catalogs.profileSystems.size(), 6);
    EXPECT_EQ(catalogs.glassTypes.size(), 300);
    EXPECT_EQ(catalogs.hardwareSystems.size(), 4) << "enabled ones";
    QStringList ids;
    for (const ConstructorCatalogItem& item : catalogs.profileSystems + catalogs.glassTypes)
        ids << item.id;
    for (const ProfileCatalogElement& element :
        finished(fetchProfileSystemElements(api, u"system-70"_s, true, production)))
        ids << element.id;
    EXPECT_EQ(QSet<QString>(ids.begin(), ids.end()).size(), ids.size()) << "each id once";

    const Construction door = officeDoor(900, 2100, doorLeaf(u"A"_s), true);
    const ProfileSnapshot profile = *window(900, 1400, fixedPane(u"A"_s)).profileSnapshot;
    for (const QString& id : {profile.id, profile.frameElement->id, profile.sashElement->id, profile.stulpElement->id,
             profile.mullionElement->id, profile.glazingBeadElementsByThickness.value(32).id, doubleGlazing().id,
             sandwichPanel().id, door.profileSnapshot->sashElement->id, extender({}, 0, 60).elementId})
        EXPECT_TRUE(ids.contains(id)) << qPrintable(id);
    EXPECT_FALSE(ids.contains(discontinuedGlazing().id));
}

TEST_F(CatalogRequestsTest, aRefusedReadIsToldAndCanBeRepeated)
{
    const struct {
        QByteArray method;
        QString path;
        std::function<void()> call;
    } cases[] = {
        {"GET", u"/api/constructor/profile-systems"_s, [&] { finished(loadConstructorCatalogs(api, production)); }},
        {"GET", u"/api/constructor/glass-types"_s, [&] { finished(loadConstructorCatalogs(api, production)); }},
        {"GET", u"/api/productions/"_s, [&] { finished(fetchActiveProductions(api)); }},
        {"GET", u"/api/productions/%1/hardware-systems"_s.arg(production),
            [&] { finished(fetchProductionHardwareSystems(api, production, {})); }},
        {"GET", u"/api/productions/%1/door-hardware-components"_s.arg(production),
            [&] { finished(fetchDoorHardwareComponents(api, production)); }},
        {"GET", u"/api/constructor/profile-systems/system-70/finish-options"_s,
            [&] { finished(fetchProfileFinishOptions(api, u"system-70"_s, production)); }},
        {"GET", u"/api/constructor/lamination-colors"_s, [&] { finished(fetchLaminationColors(api)); }},
        {"GET", u"/api/settings/production"_s, [&] { finished(fetchProductionSettings(api)); }},
        {"GET", u"/api/settings/profile-overrides/system-76"_s,
            [&] { finished(fetchProfileOverrides(api, u"system-76"_s)); }},
        {"POST", u"/api/constructor/hardware-preview"_s,
            [&] { finished(postHardwarePreview(api, payload, production)); }},
        {"POST", u"/api/constructor/opening-applicability"_s,
            [&] { finished(postOpeningApplicability(api, payload, production)); }},
        {"POST", u"/api/orders/%1/items/preview-position-status"_s.arg(orderId),
            [&] { finished(postPositionStatusPreview(api, orderId, payload)); }},
    };
    for (const auto& [method, path, call] : cases) {
        service.answer(method, path, 503, QJsonObject{{u"detail"_s, u"Занято"_s}});
        EXPECT_THROW(call(), ApiException) << qPrintable(path);
        EXPECT_NO_THROW(call()) << qPrintable(path);
    }
}

TEST_F(CatalogRequestsTest, aListWithSomethingElseInItIsNone)
{
    const QString path = u"/api/productions/%1/door-hardware-components"_s.arg(production);
    for (const QJsonValue& answer : {QJsonValue(QJsonArray{QJsonObject(), 5}), QJsonValue(QJsonObject())}) {
        service.answer("GET", path, 200, answer);
        EXPECT_THROW(finished(fetchDoorHardwareComponents(api, production)), FormatError);
    }
}

TEST_F(CatalogRequestsTest, whatTellsPurchasePricesCannotBeReadOnTheDisk)
{
    const QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache(credentials, folder.path());
    const auto isOnDisk = [&](const QByteArray& text) {
        for (const QFileInfo& entry : QDir(folder.path()).entryInfoList(QDir::Files)) {
            QFile file(entry.filePath());
            if (file.open(QFile::ReadOnly) && file.readAll().contains(text))
                return true;
        }
        return false;
    };
    api.useDesktopCache(&cache);
    const auto detach = qScopeGuard([this] { api.useDesktopCache(nullptr); });
    api.switchClientContext(u"company"_s, true, u"member"_s);
    finished(fetchConstructorGlassTypes(api, production));
    EXPECT_TRUE(isOnDisk("\"formula\""));
    finished(fetchConstructorProfileSystems(api, production));
    EXPECT_FALSE(isOnDisk("\"series\""));
    const QString element = finished(fetchProfileSystemElements(api, u"system-70"_s, true, production)).first().id;
    finished(fetchCatalogProfileElements(api, u"system-70"_s, true));
    finished(fetchProfileElementLinks(api, element, true));
    EXPECT_FALSE(isOnDisk("\"article\""));
}

TEST_F(CatalogRequestsTest, withoutFinishesTheOldColoursServe)
{
    const QString path = u"/api/constructor/profile-systems/system-70/finish-options"_s;
    const auto load = [&] { return finished(loadProfileFinishOptions(api, u"system-70"_s, production)); };
    EXPECT_EQ(load().size(), 35);
    service.answer("GET", path, 200, QJsonArray{QJsonObject{{u"is_active"_s, false}}});
    EXPECT_TRUE(load().isEmpty());
    service.answer("GET", path, 404, QJsonObject());
    const QList<ProfileFinishOption> old = load();
    ASSERT_EQ(old.size(), 10);
    EXPECT_EQ(old.first(), builtInProfileFinishOption());
    EXPECT_EQ(old.last().label, u"Махагон с двух сторон"_s);
    EXPECT_EQ(finished(loadProfileFinishOptions(api, {}, production)), QList{builtInProfileFinishOption()});
}

TEST_F(CatalogRequestsTest, theProductionsRulesCanBeRead)
{
    const QJsonObject settings = finished(fetchProductionSettings(api));
    const QJsonArray overrides = finished(fetchProfileOverrides(api, u"system-76"_s));
    EXPECT_EQ(parseNonstandardProductionRules(settings).sashMinAcuteAngleDeg, 25);
    EXPECT_EQ(parseNonstandardProductionRules(settings, overrides).sashMinAcuteAngleDeg, 20);
    EXPECT_EQ(hingeCoverFinishesByLamination(settings)[LaminationColor::goldenOak].size(), 2);
    const QList<QJsonObject> systems =
        finished(fetchProductionHardwareSystems(api, production, {.applicationScope = u"window"_s}));
    EXPECT_EQ(systems.size(), 6);
    EXPECT_EQ(hardwareSystemLabel(systems.value(1)), "MACO MULTI-MATIC");
    EXPECT_EQ(hardwareSystemLabel({{u"brand"_s, u" "_s}, {u"system_code"_s, u"x-1"_s}}), "x-1");
}

TEST_F(CatalogRequestsTest, aPreviewIsNotWaitedForForever)
{
    const auto restore = qScopeGuard([] { previewPatience = std::chrono::seconds(15); });
    previewPatience = std::chrono::milliseconds(50);
    const auto held = service.hold("POST", u"/api/constructor/hardware-preview"_s);
    EXPECT_THROW(finished(postHardwarePreview(api, payload, production)), ConnectionError);
}

} // namespace catalog_requests_test
