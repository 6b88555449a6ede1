#include "catalog_data/constructor_requests.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/profile_system_entry.h"
#include "catalogs/profiles/profile_system_fields.h"
#include "catalogs/profiles/profile_systems_page.h"
#include "catalogs/profiles/profile_systems_state.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QTest>

namespace profile_systems_page_test {

using namespace Qt::StringLiterals;

namespace {

const QString systemsPath = u"/api/profile-systems/"_s;
const QString switch72 = u"profile-system-production-switch-system-72"_s;
const QString default72 = u"profile-system-default-system-72"_s;

QString entryPath(const QString& systemId)
{
    return u"/api/productions/%1/profile-systems/%2"_s.arg(demoMainProduction, systemId);
}

// The technologist looks after the production and the master catalog.
struct Opened {
    explicit Opened(DemoService& service, const QString& email = u"technologist@rivton.test"_s)
        : member(service, email), window(new ProfileSystemsPage(member))
    {
    }
    bool isReady() // the rows have come and have found their places
    {
        QPoint before;
        return waitFor([&] {
            const QWidget* shown = findShown(window, switch72);
            const QPoint now = shown ? shown->mapTo(&window, QPoint()) : QPoint();
            return std::exchange(before, now) == now && shown;
        });
    }
    bool isOn(const QString& key)
    {
        return waitFor([&] {
            const auto* button = qobject_cast<QAbstractButton*>(findShown(window, key));
            return button && button->isChecked();
        });
    }
    void typeNewSystem()
    {
        click(window, u"Новая система"_s);
        type(window, u"Бренд"_s, u" Волга "_s);
        type(window, u"Серия"_s, u"71"_s);
        type(window, u"Толщина уплотнения для ответок, мм"_s, u"4,5"_s);
    }

    PageServices member;
    TestWindow window;
};

class ProfileSystemsPageTest : public testing::Test {
protected:
    bool isOfferedInConstructor(Opened& opened, const QString& id)
    {
        for (const QJsonObject& system :
            finished(fetchConstructorProfileSystems(opened.member.api, demoMainProduction)))
            if (textOf(system, u"id") == id)
                return true;
        return false;
    }

    DemoService service;
};

} // namespace

TEST_F(ProfileSystemsPageTest, aSystemSwitchedOffVanishesFromTheConstructor)
{
    Opened page(service, u"owner@rivton.test"_s);
    ASSERT_TRUE(page.isReady());
    EXPECT_TRUE(page.isOn(switch72));
    EXPECT_TRUE(isOfferedInConstructor(page, u"system-72"_s));
    click(page.window, switch72);
    ASSERT_TRUE(shows(page.window, u"Профильная система выключена"_s));
    const QJsonObject expected{{u"is_enabled"_s, false}, {u"notes"_s, u"Хлысты 6500 мм"_s}};
    EXPECT_EQ(service.requests("PUT", entryPath(u"system-72"_s)).constLast().json(), expected);
    EXPECT_FALSE(isOfferedInConstructor(page, u"system-72"_s));
    EXPECT_FALSE(findShown(page.window, default72)->isEnabled());
    click(page.window, switch72);
    ASSERT_TRUE(shows(page.window, u"Профильная система включена"_s));
    EXPECT_TRUE(isOfferedInConstructor(page, u"system-72"_s));
}

TEST_F(ProfileSystemsPageTest, aRefusedSwitchStaysAsItWas)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    service.answer("PUT", entryPath(u"system-72"_s), 409, QJsonObject{{u"detail"_s, u"Система занята"_s}});
    click(page.window, switch72);
    ASSERT_TRUE(shows(page.window, u"Система занята"_s));
    EXPECT_TRUE(page.isOn(switch72));
    click(page.window, switch72);
    EXPECT_TRUE(shows(page.window, u"Профильная система выключена"_s));
}

TEST_F(ProfileSystemsPageTest, aPageOpenedAgainWaitsForTheChangeThatIsStillBeingSaved)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    const auto held = service.hold("PUT", entryPath(u"system-72"_s));
    click(page.window, switch72);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    service.forgetRequests();
    TestWindow again(new ProfileSystemsPage(page.member));
    QTest::qWait(50);
    EXPECT_TRUE(service.requests("GET", systemsPath).isEmpty());
    held->letGo();
    ASSERT_TRUE(shows(again, switch72));
    EXPECT_FALSE(qobject_cast<QAbstractButton*>(findShown(again, switch72))->isChecked());
}

TEST_F(ProfileSystemsPageTest, aServerThatListsNoDoorsShowsTheWindows)
{
    const QJsonObject entry{{u"profile_system_id"_s, u"system-72"_s}, {u"is_enabled"_s, true}};
    service.on("GET", u"/api/productions/:id/profile-systems"_s, [&](const DemoRequest& request) {
        return request.query.queryItemValue(u"system_type"_s) == "door"_L1
            ? DemoReply::failure(422, u"Неизвестный тип"_s)
            : DemoReply{.json = QJsonArray{entry}};
    });
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    EXPECT_TRUE(page.isOn(switch72));
}

TEST_F(ProfileSystemsPageTest, aSwitchWhoseAnswerGotLostShowsWhatTheServerDid)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    service.breakOff("PUT", entryPath(u"system-72"_s));
    click(page.window, default72);
    ASSERT_TRUE(shows(page.window, u"Профильная система выбрана по умолчанию"_s));
    EXPECT_TRUE(page.isOn(default72));
    service.breakOff("PUT", entryPath(u"system-72"_s));
    click(page.window, switch72);
    ASSERT_TRUE(shows(page.window, u"Профильная система выключена"_s));
    EXPECT_TRUE(
        waitFor([&] { return !qobject_cast<QAbstractButton*>(findShown(page.window, switch72))->isChecked(); }));
    service.answer("PUT", entryPath(u"system-72"_s), 502, QJsonObject());
    click(page.window, switch72);
    EXPECT_TRUE(
        shows(page.window, u"Не удалось включить профильную систему: ошибка сервера (502)"_s)); // it was not done
}

// Each looks into the list. One look outdates the other, whose answer may come first all the same.
TEST_F(ProfileSystemsPageTest, twoSwitchesWhoseAnswersGotLostTogetherAreBothDone)
{
    PageServices member(service, u"technologist@rivton.test"_s);
    ProfileSystemsState state(member.api, member.session);
    finished(state.loadProductionProfileSystems());
    QStringList told;
    QObject::connect(&state, &ProfileSystemsState::told, [&told](const QString& message) { told << message; });
    const auto newest = service.hold("GET", systemsPath), outdated = service.hold("GET", systemsPath);
    for (const QString& id : {u"system-70"_s, u"system-72"_s}) {
        service.breakOff("PUT", entryPath(id));
        state.setProductionProfileSystemEnabled(id, false);
    }
    ASSERT_TRUE(waitFor([&] { return newest->hasArrived() && outdated->hasArrived(); }));
    outdated->letGo();
    QTest::qWait(50);
    newest->letGo();
    ASSERT_TRUE(waitFor([&] { return told.size() == 2; }));
    EXPECT_EQ(told, QStringList(2, u"Профильная система выключена"_s));
}

TEST_F(ProfileSystemsPageTest, aNewDefaultReplacesTheOldOne)
{
    Opened page(service);
    const QString default70 = u"profile-system-default-system-70"_s;
    ASSERT_TRUE(page.isReady());
    EXPECT_TRUE(page.isOn(default70));
    click(page.window, default72);
    ASSERT_TRUE(shows(page.window, u"Профильная система выбрана по умолчанию"_s));
    EXPECT_TRUE(page.isOn(default72));
    EXPECT_FALSE(qobject_cast<QAbstractButton*>(findShown(page.window, default70))->isChecked());
    EXPECT_FALSE(findShown(page.window, u"profile-system-default-system-75"_s)) << "a door system has none";
}

TEST_F(ProfileSystemsPageTest, whoMayNotChangeReadsOnly)
{
    Opened manager(service, u"manager@rivton.test"_s);
    ASSERT_TRUE(manager.isOn(switch72));
    EXPECT_FALSE(findShown(manager.window, switch72)->isEnabled());
    EXPECT_FALSE(findShown(manager.window, u"Новая система"_s));
    EXPECT_FALSE(findShown(manager.window, u"Редактировать систему"_s));

    service.forgetRequests();
    Opened developer(service, u"catalog@rivton.test"_s); // of the master catalog, without a company
    ASSERT_TRUE(shows(
        developer.window, u"Нет активного производства. Справочник виден, но включение в производство недоступно."_s));
    EXPECT_TRUE(findShown(developer.window, u"Новая система"_s));
    EXPECT_TRUE(service.requests("GET", u"/api/productions/"_s).isEmpty());
}

TEST_F(ProfileSystemsPageTest, makesANewSystemAndOpensItsProfiles)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    service.answer("POST", systemsPath, 422, QJsonObject{{u"detail"_s, u"Такая система уже есть"_s}});
    page.typeNewSystem();
    click(page.window, u"Создать и открыть"_s);
    ASSERT_TRUE(shows(page.window, u"Такая система уже есть"_s));
    click(page.window, u"Создать и открыть"_s); // with all that was typed
    ASSERT_TRUE(waitFor([&] { return page.member.navigation.pushedPage != nullptr; }));
    page.member.navigation.pushedPage->show();
    EXPECT_TRUE(shows(*page.member.navigation.pushedPage, u"Волга 71"_s));
    EXPECT_TRUE(shows(page.window, u"Волга"_s));
    const QJsonObject expected{{u"brand"_s, u"Волга"_s}, {u"series"_s, u"71"_s}, {u"system_type"_s, u"window"_s},
        {u"hardware_groove_axis_mm"_s, QJsonValue()}, {u"profile_strike_seal_thickness_mm"_s, 4.5},
        {u"is_active"_s, true}};
    EXPECT_EQ(service.requests("POST", systemsPath).constLast().json(), expected);
}

TEST_F(ProfileSystemsPageTest, aLostAnswerMakesNoSecondSystem)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    const qsizetype before = service.data<DemoCatalogs>().profileSystems.size();
    page.typeNewSystem();
    service.breakOff("POST", systemsPath);
    service.answer("GET", systemsPath, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}}); // nor can the client look
    click(page.window, u"Создать"_s);
    ASSERT_TRUE(shows(page.window, u"нет соединения с сервером"_s));
    click(page.window, u"Создать"_s);
    ASSERT_TRUE(hides(page.window, u"Новая профильная система"_s));
    EXPECT_TRUE(shows(page.window, u"Волга"_s));
    EXPECT_EQ(service.data<DemoCatalogs>().profileSystems.size(), before + 1);
}

TEST_F(ProfileSystemsPageTest, aColleaguesChangeOfAnotherFieldStays)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    click(page.window, u"Дверная 75"_s);
    ASSERT_TRUE(waitFor([&] { return findShown(page.window, u"Редактировать"_s)->isEnabled(); }));
    click(page.window, u"Редактировать"_s);
    type(page.window, u"Серия"_s, u"Дверная 76"_s);
    QJsonObject& system = *withId(service.data<DemoCatalogs>().profileSystems, u"system-75"_s);
    system.insert("profile_strike_seal_thickness_mm"_L1, 7.5);
    click(page.window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return textOf(system, u"series") == u"Дверная 76"_s; }));
    EXPECT_EQ(system["profile_strike_seal_thickness_mm"_L1], 7.5);
}

TEST_F(ProfileSystemsPageTest, anOldListSwitchesNoSystemOnAgain)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    finished(putProductionProfileSystem(
        page.member.api, demoMainProduction, u"system-72"_s, {{u"is_enabled"_s, false}, {u"notes"_s, QJsonValue()}}));
    click(page.window, default72);
    ASSERT_TRUE(shows(page.window,
        u"Не удалось изменить выбор по умолчанию: система уже выключена в другом окне или другим сотрудником"_s));
    EXPECT_FALSE(findShown(page.window, default72)->isEnabled());
}

TEST_F(ProfileSystemsPageTest, aFailedLoadCanBeRepeated)
{
    service.answer("GET", systemsPath, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    Opened page(service);
    ASSERT_TRUE(shows(page.window, u"Сервер занят"_s));
    click(page.window, u"Повторить"_s);
    EXPECT_TRUE(page.isOn(switch72));
}

TEST_F(ProfileSystemsPageTest, aClickChoosesADoubleClickOpens)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    EXPECT_FALSE(findShown(page.window, u"Редактировать"_s)->isEnabled());
    click(page.window, u"Дверная 75"_s);
    ASSERT_TRUE(waitFor([&] { return findShown(page.window, u"Редактировать"_s)->isEnabled(); }));
    EXPECT_FALSE(page.member.navigation.pushedPage);
    const QWidget* series = findShown(page.window, u"Дверная 75"_s);
    const QPoint place = series->mapTo(&page.window, series->rect().center());
    QTest::mouseDClick(page.window.windowHandle(), Qt::LeftButton, Qt::NoModifier, place);
    EXPECT_TRUE(page.member.navigation.pushedPage);
}

TEST_F(ProfileSystemsPageTest, aNarrowPageShowsCards)
{
    Opened page(service);
    ASSERT_TRUE(page.isReady());
    EXPECT_FALSE(findShown(page.window, u"Дверь"_s));
    page.window.resize(700, 800);
    ASSERT_TRUE(shows(page.window, u"Дверь"_s));
    ASSERT_TRUE(page.isReady());
    click(page.window, switch72);
    EXPECT_TRUE(shows(page.window, u"Профильная система выключена"_s));
}

TEST(ProfileSystemFields, leaveAloneWhatTheFormCannotShow)
{
    const QJsonObject stored{{u"id"_s, u"1"_s}, {u"brand"_s, u"Б"_s}, {u"series"_s, u"С"_s}, {u"notes"_s, u"Старое"_s},
        {u"hardware_groove_axis_mm"_s, 10}, {u"profile_strike_seal_thickness_mm"_s, u"4,0"_s}};
    ProfileSystemFields fields = ProfileSystemFields::of(stored);
    EXPECT_EQ(fields.grooveAxis, QString());
    EXPECT_EQ(fields.record(stored)[u"hardware_groove_axis_mm"], 10);
    EXPECT_EQ(fields.record(stored)[u"profile_strike_seal_thickness_mm"], 4);
    fields.grooveAxis = u"13"_s;
    fields.notes = u"  "_s;
    EXPECT_EQ(fields.record(stored)[u"hardware_groove_axis_mm"], 13);
    EXPECT_TRUE(fields.record(stored)[u"notes"].isNull()) << "emptied";
    EXPECT_FALSE(ProfileSystemFields().record({}).contains(u"notes"));
}

TEST(ProfileSystemFields, tellWhatIsWrong)
{
    const QString range = u"Допустимо от 0 до 20 мм"_s, number = u"Введите число"_s;
    const std::pair<QString, QString> cases[]{{u" "_s, {}}, {u"4,5"_s, {}}, {u"20"_s, {}}, {u"0"_s, range},
        {u"-1"_s, range}, {u"20.1"_s, range}, {u"-"_s, number}};
    for (const auto& [typed, problem] : cases)
        EXPECT_EQ(sealThicknessProblem(typed), problem) << qPrintable(typed);
    EXPECT_EQ(missingTextProblem(u"  "_s), u"Обязательное поле"_s);
}

TEST(ProfileSystemEntry, hasItsLabels)
{
    const struct {
        QJsonValue seal, axis;
        QString sealLabel, axisLabel;
    } cases[]{{4, 9, u"Уплотнение 4 мм"_s, u"Паз 9 мм"_s}, {u"4,0"_s, u"13"_s, u"Уплотнение 4 мм"_s, u"Паз 13 мм"_s},
        {4.25, 10, u"Уплотнение 4,25 мм"_s, {}}, {0, u"9.0"_s, {}, {}}, {u"-"_s, u""_s, {}, {}}, {-1, {}, {}, {}}};
    for (const auto& one : cases) {
        const QJsonObject system{
            {u"profile_strike_seal_thickness_mm"_s, one.seal}, {u"hardwareGrooveAxisMm"_s, one.axis}};
        EXPECT_EQ(sealThicknessLabel(system), one.sealLabel);
        EXPECT_EQ(grooveAxisLabel(system), one.axisLabel);
    }
}

TEST(ProfileSystemEntry, findsItsSystemAndItsPlace)
{
    const auto system = [](const QString& id, const QString& brand, const QString& series, bool isActive = true) {
        return QJsonObject{{u"id"_s, id}, {u"brand"_s, brand}, {u"series"_s, series}, {u"is_active"_s, isActive}};
    };
    const QList<QJsonObject> systems = withProductionEntries(
        {system(u"1"_s, u"А"_s, u"1"_s, false), system(u"2"_s, u"VEKA"_s, u"b"_s), system(u"3"_s, u"veka"_s, u"A"_s)},
        {{{u"profile_system"_s, QJsonObject{{u"id"_s, u"3"_s}}}, {u"is_enabled"_s, true}}, {{u"is_enabled"_s, true}}});
    QStringList order;
    for (const QJsonObject& one : systems)
        order << textOf(one, u"id") + (isEnabledInProduction(one) ? u"+"_s : QString());
    EXPECT_EQ(order, QStringList({u"3+"_s, u"2"_s, u"1"_s}));
}

} // namespace profile_systems_page_test
