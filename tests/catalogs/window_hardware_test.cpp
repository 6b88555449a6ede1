/*
 * Drives the hardware catalog screen and the production card through their visible buttons and
 * texts, with a demo service standing behind them. A test first prepares the service with stored
 * data, canned answers, held replies or broken connections, then opens the page, because the page
 * starts loading once it is built. Clicks are followed by a wait for a text or a button state, and
 * only then are the recorded requests or the service's data compared. Both fixtures build their
 * paths and button keys from the same helpers, so a system id is all that a test has to name.
 */
#include "catalog_data/constructor_requests.h"
#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/production_catalog_section_card.h"
#include "catalogs/hardware/window_hardware_catalog_screen.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

#include <QAbstractButton>

namespace window_hardware_test {

using namespace Qt::StringLiterals;

namespace {

const QString maco = u"hardware-maco-multi-matic-v1"_s;
const QString winkhaus = u"hardware-winkhaus-activpilot-concept-v1"_s;

QString entriesPath()
{
    return u"/api/productions/%1/hardware-systems"_s.arg(demoMainProduction);
}

QString switchOf(const QString& systemId)
{
    return u"hardware-production-switch-"_s + systemId;
}

QString defaultOf(const QString& systemId)
{
    return u"hardware-system-default-"_s + systemId;
}

struct Opened {
    explicit Opened(DemoService& service, const QString& email = u"owner@rivton.test"_s)
        : member(service, email), window(new WindowHardwareCatalogScreen(member))
    {
    }
    // Looks the button up again on each poll, so no pointer is kept while the page redraws. A
    // missing or disabled button counts as not there yet, so after a true result it can be clicked
    // at once.
    bool becomes(const QString& key, bool isOn)
    {
        return waitFor([&] {
            const auto* button = qobject_cast<QAbstractButton*>(findShown(window, key));
            return button && button->isEnabled() && button->isChecked() == isOn;
        });
    }

    // Declared before the window because the screen is constructed from it. Destruction runs the
    // other way round, so the window goes while the services still exist.
    PageServices member;
    TestWindow window;
};

class WindowHardwareCatalog : public testing::Test {
protected:
    // Needs at least one PUT for this system on record, since constLast() must not be called on an
    // empty list. Callers therefore wait for the result text first.
    QJsonObject lastWrite(const QString& systemId)
    {
        return service.requests("PUT", entriesPath() + u'/' + systemId).constLast().json();
    }

    DemoService service;
};

} // namespace

TEST_F(WindowHardwareCatalog, aSystemSwitchedOffVanishesFromTheConstructor)
{
    // Stored before the page opens, so the note is part of the list that the page loads and can be
    // expected in its write.
    service.data<DemoCatalogs>().hardwareSystems[1].insert("notes"_L1, u"Склад 2"_s);
    Opened page(service);
    // Loads the constructor's catalogs anew on each call, so it tells what the service would offer
    // now and not what the page believes.
    const auto isOffered = [&] {
        const auto catalogs = finished(loadConstructorCatalogs(page.member.api, demoMainProduction, true));
        return !hardwareEntryWithId(catalogs.hardwareSystems, maco).isEmpty();
    };
    ASSERT_TRUE(page.becomes(switchOf(maco), true));
    EXPECT_TRUE(isOffered());
    click(page.window, switchOf(maco));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура выключена"_s));
    // The whole body is compared: the note has to travel with the switch, and is_default must be
    // absent although this system was the default one.
    EXPECT_EQ(lastWrite(maco), (QJsonObject{{u"is_enabled"_s, false}, {u"notes"_s, u"Склад 2"_s}}));
    EXPECT_FALSE(isOffered());
    EXPECT_FALSE(findShown(page.window, defaultOf(maco))->isEnabled());
    click(page.window, switchOf(maco));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура включена"_s));
    EXPECT_TRUE(isOffered());
}

TEST_F(WindowHardwareCatalog, aNewDefaultReplacesTheOldOneAndTakesMicroventilation)
{
    Opened page(service);
    const QString accado = u"hardware-accado-v1"_s, microvent = u"hardware-system-default-microvent-"_s;
    ASSERT_TRUE(page.becomes(defaultOf(maco), true));
    click(page.window, defaultOf(accado));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура выбрана по умолчанию"_s));
    EXPECT_TRUE(page.becomes(defaultOf(accado), true));
    EXPECT_TRUE(page.becomes(defaultOf(maco), false));
    // The microventilation button exists only beside the current default, so it has to leave the
    // old system before it is clicked on the new one.
    EXPECT_FALSE(findShown(page.window, microvent + maco));
    click(page.window, microvent + accado);
    ASSERT_TRUE(shows(page.window, u"Микропроветривание включено по умолчанию"_s));
    EXPECT_EQ(lastWrite(accado),
        (QJsonObject{{u"is_enabled"_s, true}, {u"is_default"_s, true}, {u"default_microvent"_s, true},
            {u"notes"_s, QJsonValue()}}));
    // A click on the system that is already the default takes the choice away instead of repeating
    // it.
    click(page.window, defaultOf(accado));
    EXPECT_TRUE(shows(page.window, u"Выбор оконной фурнитуры по умолчанию снят"_s));
}

// The page keeps the list it loaded while other writes go straight to the service, as a
// colleague's would. Each click must then work from the current entry and not from the one on
// screen.
TEST_F(WindowHardwareCatalog, anOldListUndoesNoColleaguesChoice)
{
    const QString accado = u"hardware-accado-v1"_s, microvent = u"hardware-system-default-microvent-"_s + maco;
    Opened page(service);
    ASSERT_TRUE(page.becomes(microvent, true));
    finished(putProductionHardwareSystem(page.member.api, demoMainProduction, accado,
        {{u"is_enabled"_s, true}, {u"is_default"_s, true}, {u"notes"_s, u"С марта"_s}}));
    // Drops the colleague's PUT from the record. Otherwise the check below for no PUT at all could
    // not hold.
    service.forgetRequests();
    click(page.window, microvent);
    ASSERT_TRUE(shows(page.window,
        u"Не удалось изменить микропроветривание по умолчанию: в другом окне или другим сотрудником выбор по "
        "умолчанию уже изменён"_s));
    EXPECT_TRUE(page.becomes(defaultOf(accado), true));
    // The refusal comes before any write: the page finds the default changed, shows the new one
    // and sends nothing.
    EXPECT_TRUE(service.requests("PUT").isEmpty());

    // Changes the note once more behind the page's back. The switch must send "С мая"; sending "С
    // марта" would undo this write.
    finished(putProductionHardwareSystem(
        page.member.api, demoMainProduction, accado, {{u"is_enabled"_s, true}, {u"notes"_s, u"С мая"_s}}));
    click(page.window, switchOf(accado));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура выключена"_s));
    EXPECT_EQ(lastWrite(accado), (QJsonObject{{u"is_enabled"_s, false}, {u"notes"_s, u"С мая"_s}}));
}

TEST_F(WindowHardwareCatalog, aSwitchShowsWhatTheServerDid)
{
    Opened page(service);
    const QString path = entriesPath() + u'/' + maco;
    ASSERT_TRUE(page.becomes(switchOf(maco), true));
    // A refusal with a detail text is shown in the server's own words, and the switch stays on.
    service.answer("PUT", path, 409, QJsonObject{{u"detail"_s, u"Есть заказы в работе"_s}});
    click(page.window, switchOf(maco));
    ASSERT_TRUE(shows(page.window, u"Есть заказы в работе"_s));
    EXPECT_TRUE(page.becomes(switchOf(maco), true));

    // Here the reply to the PUT is lost. The page is still expected to report the system as
    // switched off, so a broken connection must not be taken for a refusal.
    service.breakOff("PUT", path);
    click(page.window, switchOf(maco));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура выключена"_s));
    EXPECT_TRUE(page.becomes(switchOf(maco), false));

    // An error without a detail gets the general text with the status code, and the switch keeps
    // the state reached in the step before, which is off.
    service.answer("PUT", path, 502, QJsonObject());
    click(page.window, switchOf(maco));
    ASSERT_TRUE(shows(page.window, u"Не удалось изменить доступность для производства: ошибка сервера (502)"_s));
    EXPECT_TRUE(page.becomes(switchOf(maco), false));
}

TEST_F(WindowHardwareCatalog, whoMayNotChangeReadsOnly)
{
    Opened manager(service, u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(manager.window, switchOf(maco)));
    EXPECT_FALSE(findShown(manager.window, switchOf(maco))->isEnabled());
    EXPECT_FALSE(findShown(manager.window, defaultOf(maco))->isEnabled());

    // Forgets what the manager's page asked for, so that the last check concerns the developer's
    // page alone.
    service.forgetRequests();
    Opened developer(service, u"catalog@rivton.test"_s); // of the master catalog, without a company
    ASSERT_TRUE(shows(
        developer.window, u"Нет активного производства. Справочник виден, но включение в производство недоступно."_s));
    EXPECT_FALSE(findShown(developer.window, switchOf(maco))->isEnabled());
    EXPECT_TRUE(service.requests("GET", u"/api/productions/"_s).isEmpty());
}

TEST_F(WindowHardwareCatalog, aFailedLoadCanBeRepeated)
{
    // Status 200 with an object where a list belongs has to count as a failed load. Taken as an
    // empty list, it would claim that no systems exist.
    service.answer("GET", entriesPath(), 200, QJsonObject{{u"status"_s, u"maintenance"_s}});
    Opened page(service);
    ASSERT_TRUE(shows(page.window, u"Не удалось загрузить оконную фурнитуру"_s));
    // An empty list is a valid answer and leads to a text of its own, different from the failure
    // above.
    service.answer("GET", entriesPath(), 200, QJsonArray());
    click(page.window, u"Повторить"_s);
    EXPECT_TRUE(shows(page.window, u"Оконные фурнитурные системы не заведены"_s));
}

TEST_F(WindowHardwareCatalog, aNewCompanyHasNothingInService)
{
    Opened page(service, u"start@rivton.test"_s);
    ASSERT_TRUE(page.becomes(switchOf(maco), false));
    EXPECT_EQ(finished(fetchConstructorProfileSystems(page.member.api, {})).size(), 0);
    click(page.window, switchOf(winkhaus));
    ASSERT_TRUE(shows(page.window, u"Оконная фурнитура включена"_s));
    // Reads the main production's entries directly from the service's data: switching the system
    // on for the new company must leave them as they were.
    const QList<QJsonObject> others = hardwareOf(service.data<DemoCatalogs>(), demoMainProduction);
    EXPECT_FALSE(isTrue(hardwareEntryWithId(others, winkhaus), u"is_enabled"));
}

namespace {

class ProductionHardwareCard : public testing::Test {
protected:
    QString statusPath(const QString& systemId) { return entriesPath() + u'/' + systemId + u"/onboarding"_s; }
    void answerStatus(const QString& systemId, const QString& status)
    {
        service.answer("GET", statusPath(systemId), 200, QJsonObject{{u"status"_s, status}});
    }
    // Called by each test and not by a SetUp(), so that answers can be prepared before the card
    // sends its first requests.
    void open()
    {
        card = new ProductionCatalogSectionCard(member, {.title = u"Фурнитура окон"_s});
        window.emplace(card);
    }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    ProductionCatalogSectionCard* card = nullptr;
    // Empty until open() has run, so it must not be dereferenced earlier. As the last member it is
    // destroyed first, before the services that the card uses.
    std::optional<TestWindow> window;
};

} // namespace

TEST_F(ProductionHardwareCard, theListWaitsForNoStatus)
{
    answerStatus(u"hardware-accado-v1"_s, u"configured_for_production"_s);
    answerStatus(u"hardware-roto-nx-pvc-v1"_s, u"source_gap"_s);
    service.answer("GET", statusPath(u"hardware-futuruss-v1"_s), 500, QJsonObject());
    // This status stays unanswered until letGo(). The checks in between prove that names and the
    // other statuses appear without it.
    const auto held = service.hold("GET", statusPath(maco));
    open();
    ASSERT_TRUE(shows(*window, u"MACO MULTI-MATIC"_s));
    EXPECT_TRUE(shows(*window, u"Готова к производству"_s));
    // A status code that has no text of its own is shown as it came, so a new one from the server
    // stays visible.
    EXPECT_TRUE(shows(*window, u"source_gap"_s));
    EXPECT_TRUE(shows(*window, u"Не удалось проверить"_s));
    EXPECT_FALSE(findShown(*window, u"Готова для preview"_s)) << "nobody knows yet";
    EXPECT_FALSE(findShown(*window, u"Winkhaus activPilot"_s)) << "it is not in use";
    held->letGo();
}

TEST_F(ProductionHardwareCard, followsTheCatalogWheneverItIsShown)
{
    open();
    ASSERT_TRUE(shows(*window, u"MACO MULTI-MATIC"_s));
    // The entries change while the card is hidden, and show() alone has to bring the new list;
    // nothing else tells the card to reload.
    card->hide();
    const auto enable = [this](const QString& id, bool isOn) {
        finished(putProductionHardwareSystem(
            member.api, demoMainProduction, id, {{u"is_enabled"_s, isOn}, {u"notes"_s, QJsonValue()}}));
    };
    enable(maco, false);
    enable(u"hardware-stvor-basis-v1"_s, true);
    card->show();
    ASSERT_TRUE(shows(*window, u"Створ Базис"_s));
    EXPECT_FALSE(findShown(*window, u"MACO MULTI-MATIC"_s));
    EXPECT_TRUE(findShown(*window, u"Для этой системы дополнительные настройки пока не подключены."_s));
}

TEST_F(ProductionHardwareCard, aSystemTakenIntoServiceShowsItsNewStatus)
{
    open();
    int changes = 0;
    // Counts the signal over the whole run. One save must announce one change, however many
    // requests the dialog needed.
    QObject::connect(card, &ProductionCatalogSectionCard::catalogChanged, card, [&changes] { ++changes; });
    ASSERT_TRUE(shows(*window, u"Нужна настройка"_s));
    click(*window, u"Настроить для производства"_s); // ACCADO is the first
    ASSERT_TRUE(shows(*window, u"4. Отделка"_s));
    click(*window, u"4. Отделка"_s);
    click(*window, u"Сохранить ACCADO"_s);
    ASSERT_TRUE(shows(*window, u"Готова к производству"_s));
    EXPECT_EQ(changes, 1);
}

TEST_F(ProductionHardwareCard, tellsWhyItIsEmpty)
{
    service.answer("GET", entriesPath(), 500, QJsonObject());
    open();
    ASSERT_TRUE(shows(*window, u"Не удалось загрузить фурнитуру производства: ошибка сервера (500)"_s));
    service.answer("GET", entriesPath(), 200, QJsonArray());
    click(*window, u"Повторить"_s);
    ASSERT_TRUE(shows(*window, u"Нет включённых оконных систем фурнитуры"_s));
    service.answer("GET", u"/api/productions/"_s, 200, QJsonArray());
    // No retry button is pressed here: hiding and showing makes the card load again, and this time
    // it finds no productions.
    card->hide();
    card->show();
    EXPECT_TRUE(shows(*window, u"Нет активных производств"_s));
}

TEST(HardwareEntry, isReadWhateverIsMissing)
{
    // The id is a number and the brand has spaces around it. They are expected back as the text
    // "7" and the trimmed "ACCADO".
    const QJsonObject accado{{u"id"_s, 7}, {u"brand"_s, u" ACCADO "_s}, {u"system_code"_s, u"accado-v1"_s}};
    const QJsonObject entry{{u"hardware_system"_s, accado}, {u"is_enabled"_s, true}};
    EXPECT_EQ(hardwareSystemIdOfEntry(entry), u"7"_s);
    EXPECT_EQ(hardwareEntryTitle(accado), u"ACCADO"_s);
    EXPECT_EQ(hardwareEntryTitle({}), u"Фурнитурная система"_s);
    EXPECT_TRUE(isPreviewableHardwareSystem(entry));
    // The helper wants an entry, which holds the system under hardware_system. The bare system
    // object has no such key and is turned down.
    EXPECT_FALSE(isPreviewableHardwareSystem(accado)) << "no entry";
    EXPECT_EQ(previewStatusOfHardwareEntry(entry), u"configured_for_preview"_s);
    // Only a real boolean switches an entry on; the text "true" reads as not enabled.
    EXPECT_EQ(previewStatusOfHardwareEntry({{u"is_enabled"_s, u"true"_s}}), u"not_enabled"_s);
}

} // namespace window_hardware_test
