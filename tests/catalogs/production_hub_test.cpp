/*
 * Drives the production settings hub in a test window against a demo server, then feeds the
 * readiness parser raw JSON. A test scripts the answers it needs, calls open(), and from there
 * clicks by caption or object name and waits for texts to come or go. An answer has to be set
 * before the request that should meet it, so the first load is scripted ahead of open() and later
 * reads after it. Navigation is recorded and not carried out, so the hub gets its next location
 * from the test.
 */
#include "api/access_rules.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/production/production_settings_hub.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace production_hub_test {

using namespace Qt::StringLiterals;

static const QString readinessPath = u"/api/company/production-catalog-readiness"_s;
static const QString setupCard = u"production-catalog-onboarding"_s;
static const QString finishButton = u"complete-production-catalog-setup-button"_s;

// The server's verdict on a company whose setup is not finished yet.
static QJsonObject verdict(const QJsonArray& issues)
{
    // An empty list makes the company both ready and able to complete; one issue turns both off.
    // The count of 2 stays the same whatever the issues are, and is_complete is left out, so a
    // test about a finished setup has to add it.
    return {{u"is_ready"_s, issues.isEmpty()}, {u"can_complete"_s, issues.isEmpty()}, {u"enabled_profile_systems"_s, 2},
        {u"issues"_s, issues}};
}

class ProductionHub : public testing::Test {
protected:
    // Builds the member first because the hub keeps working with it. Call it once the server's
    // first answers are scripted.
    void open(const QString& email, const QString& location = u"/production/profiles"_s)
    {
        member.emplace(service, email);
        hub = new ProductionSettingsHub(*member, location);
        window.emplace(hub);
    }

    // The order of these members matters: they are destroyed from the bottom up, so the window
    // goes before the member, and the member before the service it talks to.
    DemoService service;
    std::optional<PageServices> member;
    std::optional<TestWindow> window;
    ProductionSettingsHub* hub = nullptr;
};

TEST_F(ProductionHub, leadsANewCompanyToWhatIsMissing)
{
    // This account's company has no system enabled yet, so the card lists what is missing and the
    // finish button is shown but disabled.
    open(u"start@rivton.test"_s);
    ASSERT_TRUE(shows(*window, u"Включите хотя бы одну профильную систему."_s));
    EXPECT_FALSE(findShown(*window, finishButton)->isEnabled());
    click(*window, u"Открыть каталог фурнитуры"_s);
    EXPECT_EQ(member->navigation.visited, QStringList{u"/catalog/hardware"_s});
}

TEST_F(ProductionHub, finishesTheSetupOnceSystemsAreChosen)
{
    open(u"start@rivton.test"_s);
    ASSERT_TRUE(shows(*window, u"Нет профильных систем"_s));
    hub->hide(); // the member goes to the catalogs
    // One body serves both puts below. Setup needs a profile system and a hardware system; with
    // one of them missing the button would stay disabled.
    const QJsonObject on{{u"is_enabled"_s, true}, {u"notes"_s, QJsonValue()}};
    finished(putProductionProfileSystem(member->api, demoNewProduction, u"system-70"_s, on));
    finished(member->api.put(u"/api/productions/%1/hardware-systems/hardware-accado-v1"_s.arg(demoNewProduction), on));
    // The two puts went past the page, so the hub learns of them by reading again when it is
    // shown.
    hub->show();
    ASSERT_TRUE(shows(*window, u"Включено систем: 1"_s));
    EXPECT_TRUE(shows(*window, u"Профиль 70 мм"_s));
    click(*window, finishButton);
    ASSERT_TRUE(shows(*window, u"Каталоги производства настроены"_s));
    EXPECT_TRUE(hides(*window, setupCard));
    EXPECT_TRUE(isProductionCatalogReady(member->session.state().company->company)); // he may start elsewhere now
}

TEST_F(ProductionHub, aRefusalShowsWhatIsInTheWayNow)
{
    // Opens the page with a clean verdict although the demo company has nothing enabled. The
    // button is therefore enabled, and the refusal comes from the server when it is clicked.
    service.answer("GET", readinessPath, 200, verdict({}));
    open(u"start@rivton.test"_s);
    click(*window, finishButton); // somebody has switched the systems off meanwhile
    ASSERT_TRUE(shows(*window, u"Включите хотя бы одну систему оконной фурнитуры."_s));
    EXPECT_FALSE(findShown(*window, finishButton)->isEnabled());
}

TEST_F(ProductionHub, aSetupWhoseAnswerGotLostIsFinished)
{
    service.answer("GET", readinessPath, 200, verdict({}));
    open(u"start@rivton.test"_s);
    QJsonObject finished = verdict({});
    finished.insert("is_complete"_L1, true);
    // The client gets no answer to the completing request. It can tell that the setup went through
    // only from the next readiness answer, which says is_complete.
    service.breakOff("POST", readinessPath + u"/complete"_s);
    // Set after open(), or the first load would take it and there would be no button left to
    // click.
    service.answer("GET", readinessPath, 200, finished);
    service.answer("GET", u"/api/company"_s, 200, QJsonArray()); // cannot be read: no failure of the setup
    click(*window, finishButton);
    ASSERT_TRUE(shows(*window, u"Каталоги производства настроены"_s));
    EXPECT_TRUE(hides(*window, setupCard));
}

TEST_F(ProductionHub, aFailedCheckCanBeRepeated)
{
    service.answer("GET", readinessPath, 503, QJsonObject{{u"detail"_s, u"Идёт обслуживание"_s}});
    open(u"production@rivton.test"_s);
    ASSERT_TRUE(shows(*window, u"Идёт обслуживание"_s));
    // The retry gets a readable answer with one issue, so the error gives way to the list.
    service.answer("GET", readinessPath, 200, verdict({u"Нет цен"_s}));
    click(*window, u"Повторить"_s);
    ASSERT_TRUE(shows(*window, u"Нет цен"_s));
    EXPECT_TRUE(shows(*window, u"Завершить настройку может руководитель компании."_s));
    // For this member the button is missing altogether, not just disabled, and a sentence says who
    // may finish.
    EXPECT_FALSE(findShown(*window, finishButton));

    service.answer("GET", readinessPath, 503, QJsonObject{{u"detail"_s, u"Снова обслуживание"_s}});
    click(*window, u"Проверить готовность"_s);
    ASSERT_TRUE(shows(*window, u"Снова обслуживание"_s));
    EXPECT_TRUE(findShown(*window, u"Нет цен"_s)); // what was known stays
}

TEST_F(ProductionHub, oneLocationIsOneSection)
{
    open(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(*window, u"Профиль 70 мм"_s));
    EXPECT_TRUE(hides(*window, setupCard)); // there is nothing left to do
    // The button's name ends in the location it leads to. The click asks for that location, and
    // the section changes when locationChanged() brings it back.
    click(*window, u"production-section-/production"_s);
    EXPECT_EQ(member->navigation.visited, QStringList{u"/production"_s});
    hub->locationChanged(u"/production"_s, {});
    EXPECT_TRUE(shows(*window, u"Настройки стеклопакетов появятся здесь позже."_s));
    EXPECT_TRUE(hides(*window, u"Профиль 70 мм"_s));
}

TEST_F(ProductionHub, profilesThatDoNotComeSayWhy)
{
    const QString path = u"/api/productions/%1/profile-systems"_s.arg(demoMainProduction);
    service.answer("GET", path, 500, QJsonObject{{u"detail"_s, u"База недоступна"_s}});
    open(u"owner@rivton.test"_s);
    ASSERT_TRUE(shows(*window, u"Не удалось загрузить профили"_s));
    EXPECT_TRUE(findShown(*window, u"База недоступна"_s));
    // An empty list is a good answer: the page shows its empty state and no error.
    service.answer("GET", path, 200, QJsonArray());
    click(*window, u"Повторить"_s);
    EXPECT_TRUE(shows(*window, u"Нет профильных систем"_s));
}

TEST(ProductionHubWithoutAProduction, asksForNoSystems)
{
    DemoService service;
    // With no production in the list there is none whose systems could be shown, so the page names
    // that as the reason.
    service.answer("GET", u"/api/productions/"_s, 200, QJsonArray());
    PageServices member(service, u"owner@rivton.test"_s);
    TestWindow window(new ProductionSettingsHub(member, u"/production/profiles"_s));
    EXPECT_TRUE(shows(window, u"Нет активных производств"_s));
}

TEST(CatalogReadiness, isReadLeniently)
{
    const auto read = [](const char* json) { return parseCatalogReadiness(decodeJson(json).toObject()); };
    // A true is_complete counts even beside a false is_completed, while the text "true" is not
    // taken for a boolean.
    EXPECT_TRUE(read(R"({"is_complete": true, "is_completed": false})").isComplete);
    EXPECT_FALSE(read(R"({"is_completed": "true"})").isComplete);
    // The nested counts are a fallback for a missing field. Beside a nested 3, the text "2" gives
    // 2, and the unreadable "x" gives 0 and not 3.
    EXPECT_EQ(read(R"({"counts": {"profile_systems": 3}})").enabledProfileSystemCount, 3);
    EXPECT_EQ(
        read(R"({"counts": {"profile_systems": 3}, "enabled_profile_systems": "2"})").enabledProfileSystemCount, 2);
    EXPECT_EQ(read(R"({"counts": {"profile_systems": 3}, "enabled_profile_systems": "x"})").enabledProfileSystemCount,
        0); // there, but not readable
    EXPECT_EQ(read(R"({"enabled_hardware_systems": 1, "counts": {"window_hardware_systems": 4}})")
                  .enabledWindowHardwareSystemCount,
        1);
    const QList<ReadinessIssue> one{{u"Нет цен"_s}};
    EXPECT_EQ(read(R"({"blockers": ["Нет цен"]})").issues, one);
    // An issues list that is present wins even when empty, so the blockers are not consulted.
    EXPECT_TRUE(read(R"({"issues": [], "blockers": ["Нет цен"]})").issues.isEmpty());
    // Null, empty and blank entries are dropped; otherwise a company would be held up by an issue
    // without words.
    EXPECT_TRUE(read(R"({"issues": [null, "", {"message": " "}], "warnings": "Нет цен"})").issues.isEmpty());
    // A null message falls back to the code, so the warning still has a text.
    EXPECT_EQ(read(R"({"warnings": [{"message": null, "code": "Нет цен"}]})").warnings, one);
}

} // namespace production_hub_test
