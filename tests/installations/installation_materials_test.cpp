#include "demo/catalogs/catalogs.h"
#include "installations/settings/installation_material.h"
#include "installations/settings/installation_materials_screen.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace installation_materials_test {

const QString mainProduction = u"Основное производство · main"_s, doorProduction = u"Дверной цех · doors"_s;
const QString materialsPath = u"/api/catalog/installation-materials"_s;
const QString foam = u"installation-material-1"_s;

class InstallationMaterials : public testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(shows(window, u"10 материалов"_s)); }
    void typeNewMaterial()
    {
        click(window, u"Добавить материал"_s);
        type(window, u"Наименование *"_s, u" Подкладка "_s);
        type(window, u"Единица измерения *"_s, u"шт."_s);
        type(window, u"Коэффициент"_s, u"0,25"_s);
    }
    void choose(const QString& production, const QString& before)
    {
        click(window, before);
        click(window, production);
    }
    QList<QJsonObject>& onServer() { return service.data<DemoCatalogs>().installationMaterials; }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new InstallationMaterialsScreen(member)};
};

TEST_F(InstallationMaterials, aRefusedMaterialStaysTypedUntilItIsSaved)
{
    typeNewMaterial();
    service.answer("POST", materialsPath, 422, QJsonObject{{u"detail"_s, u"Такой материал уже есть"_s}});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Такой материал уже есть"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"11 материалов"_s));
    const QJsonObject expected{{u"production_id"_s, demoMainProduction}, {u"name"_s, u"Подкладка"_s},
        {u"description"_s, QJsonValue()}, {u"unit"_s, u"шт."_s}, {u"suggestion_rule"_s, u"manual"_s},
        {u"coefficient"_s, 0.25}, {u"waste_percent"_s, 0}, {u"rounding_step"_s, QJsonValue()}, {u"sort_order"_s, 0},
        {u"is_active"_s, true}};
    EXPECT_EQ(service.requests("POST", materialsPath).constLast().json(), expected);
}

TEST_F(InstallationMaterials, aLostAnswerMakesNoSecondMaterial)
{
    typeNewMaterial();
    service.breakOff("POST", materialsPath);
    service.breakOff("GET", materialsPath); // nor can the client look
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"нет соединения с сервером"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"11 материалов"_s));
    EXPECT_EQ(onServer().size(), 11);
}

TEST_F(InstallationMaterials, whatNobodyTouchesComesBackAsItWas)
{
    QJsonObject& material = *withId(onServer(), foam);
    material.insert("coefficient"_L1, 0.123456);
    material.insert("suggestion_rule"_L1, u"per_corner"_s); // a newer server's
    choose(doorProduction, mainProduction);
    ASSERT_TRUE(shows(window, u"Материалы не добавлены"_s));
    choose(mainProduction, doorProduction);
    ASSERT_TRUE(shows(window, u"0,1235"_s));
    click(window, u"installation-material-edit-"_s + foam);
    type(window, u"Описание"_s, u"Зимняя"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Монтажный материал обновлён"_s));
    const QJsonObject sent = service.requests("PATCH", materialsPath + u'/' + foam).constLast().json();
    EXPECT_EQ(sent["coefficient"_L1], 0.123456);
    EXPECT_EQ(sent["suggestion_rule"_L1], u"per_corner"_s);
    EXPECT_FALSE(sent.contains("production_id"_L1));
    EXPECT_TRUE(shows(window, u"Другое правило"_s));

    click(window, u"installation-material-edit-"_s + foam);
    choose(u"Вручную"_s, u"Другое правило"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(hides(window, u"Другое правило"_s));
    EXPECT_EQ(textOf(*withId(onServer(), foam), u"suggestion_rule"), u"manual"_s);
}

TEST_F(InstallationMaterials, aColleaguesRuleIsToldInTheWordsOfTheForm)
{
    click(window, u"installation-material-edit-"_s + foam);
    click(window, u"По периметру"_s);
    click(window, u"На заказ"_s);
    type(window, u"Коэффициент"_s, u"3"_s);
    QJsonObject& material = *withId(onServer(), foam);
    material.insert("suggestion_rule"_L1, u"per_area_m2"_s);
    material.insert("coefficient"_L1, 0.5);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"другое: Коэффициент: 0,5, у вас 3; Правило расчёта: По площади, у вас На заказ. "_s));
}

TEST_F(InstallationMaterials, areSwitchedOnAndOff)
{
    const QString path = materialsPath + u'/' + foam, active = u"installation-material-active-"_s + foam;
    const auto isFree = [&] { return findShown(window, u"installation-material-edit-"_s + foam)->isEnabled(); };
    service.answer("PATCH", path, 403, QJsonObject{{u"detail"_s, u"Недостаточно прав"_s}});
    click(window, active);
    ASSERT_TRUE(shows(window, u"Недостаточно прав"_s));
    ASSERT_TRUE(waitFor(isFree));
    EXPECT_TRUE(isTrue(*withId(onServer(), foam), u"is_active"));

    service.breakOff("PATCH", path); // only the answer gets lost
    click(window, active);
    ASSERT_TRUE(shows(window, u"Материал выключен"_s));
    ASSERT_TRUE(waitFor(isFree));
    EXPECT_FALSE(findShown(window, u"installation-material-disable-"_s + foam)->isEnabled());
    click(window, active);
    ASSERT_TRUE(shows(window, u"Материал включён"_s));
    ASSERT_TRUE(waitFor(isFree));

    click(window, u"installation-material-disable-"_s + foam);
    click(window, u"Отмена"_s);
    click(window, u"installation-material-disable-"_s + foam);
    click(window, u"Отключить"_s);
    ASSERT_TRUE(shows(window, u"Монтажный материал отключён"_s));
    EXPECT_EQ(service.requests("DELETE", path).size(), 1);
}

TEST_F(InstallationMaterials, areReadAgainWhenTheyComeIntoSightAgain)
{
    choose(doorProduction, mainProduction);
    ASSERT_TRUE(shows(window, u"Материалы не добавлены"_s));
    onServer().first().insert("production_id"_L1, demoDoorProduction);
    auto* page = window.findChild<InstallationMaterialsScreen*>();
    for (int glance = 0; glance < 2; ++glance) { // the second one comes before the answer
        page->hide(); // the member goes to another section
        page->show();
    }
    EXPECT_TRUE(shows(window, u"1 материал"_s)); // of the production that was chosen
}

TEST_F(InstallationMaterials, ofAnotherProductionTakeTheirPlace)
{
    service.answer("GET", materialsPath, 500, QJsonObject{{u"detail"_s, u"Сбой сервера"_s}});
    choose(doorProduction, mainProduction);
    ASSERT_TRUE(shows(window, u"Не удалось загрузить справочник"_s));
    EXPECT_FALSE(findShown(window, u"Пена монтажная профессиональная, 870 мл"_s));
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Материалы не добавлены"_s));
    typeNewMaterial();
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"1 материал"_s));
    EXPECT_EQ(textOf(onServer().constLast(), u"production_id"), demoDoorProduction);
}

TEST(InstallationMaterialsScreen, onlyShowsThemToWhoMayNotChangeThem)
{
    DemoService service;
    PageServices member(service, u"manager@rivton.test"_s);
    TestWindow window(new InstallationMaterialsScreen(member));
    ASSERT_TRUE(shows(window, u"10 материалов"_s));
    EXPECT_FALSE(findShown(window, u"Добавить материал"_s));
    EXPECT_FALSE(findShown(window, u"installation-material-edit-"_s + foam));
}

TEST(InstallationMaterialsScreen, aFailedLoadIsNoMissingProduction)
{
    DemoService service;
    service.answer("GET", u"/api/productions/"_s, 500, QJsonObject());
    PageServices member(service, u"owner@rivton.test"_s);
    TestWindow window(new InstallationMaterialsScreen(member));
    ASSERT_TRUE(shows(window, u"Не удалось загрузить справочник"_s));
    EXPECT_FALSE(findShown(window, u"Нет активного производства"_s));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"10 материалов"_s));
}

TEST(InstallationMaterial, isSortedByItsOrderThenByName)
{
    const auto material = [](const QString& name, const QJsonValue& order) {
        return QJsonObject{{u"name"_s, name}, {u"sort_order"_s, order}};
    };
    QStringList names;
    for (const QJsonObject& sorted : sortInstallationMaterials({material(u"десять"_s, 10), material(u"два"_s, u"2"_s),
             material(u"Арматура"_s, QJsonValue()), material(u"анкер"_s, u"2.5"_s)}))
        names << textOf(sorted, u"name");
    EXPECT_EQ(names.join(u' '), u"анкер Арматура два десять"_s);
}

TEST(InstallationMaterial, readsAndChecksNumbers)
{
    for (const auto& [value, text] : std::initializer_list<std::pair<QJsonValue, QString>>{
             {2.0, u"2"_s}, {0.125, u"0,125"_s}, {1.23456, u"1,2346"_s}, {u"0.50"_s, u"0,5"_s}, {u"много"_s, u"0"_s}})
        EXPECT_EQ(formatTrimmedDecimal(value), text);

    const NumberRule step{.mayBeEmpty = true, .mayBeZero = false};
    for (const QString& good : {u"0"_s, u"1,5"_s, u" 2.5 "_s})
        EXPECT_EQ(validateMaterialNumber(good), QString()) << good.toStdString();
    for (const QString& bad : {u""_s, u"-1"_s, u"1-2"_s})
        EXPECT_EQ(validateMaterialNumber(bad), u"Введите число не меньше 0"_s) << bad.toStdString();
    EXPECT_EQ(validateMaterialNumber({}, step), QString());
    EXPECT_EQ(validateMaterialNumber(u"0"_s, step), u"Введите число больше 0"_s);
    EXPECT_EQ(validateSortOrder(u"100000"_s), QString());
    for (const QString& bad : {u"100001"_s, u"-1"_s, u"1.5"_s, u""_s})
        EXPECT_EQ(validateSortOrder(bad), u"Введите целое число от 0 до 100000"_s) << bad.toStdString();
}

} // namespace installation_materials_test
