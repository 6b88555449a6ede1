#include "installations/settings/installers_panel.h"

#include "demo/installations/installations.h"
#include "installations/settings/installation_settings_menu.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace installers_panel_test {

using namespace Qt::StringLiterals;

static const QString listPath = u"/api/installations/external-installers"_s;

class InstallersPanelTest : public testing::Test {
protected:
    void open(InstallersPanelRights rights = {.canManageTeam = true, .canEditExternal = true})
    {
        const QList<InstallationAssignee> assignees{{.id = u"1"_s, .name = u"Рустам Галиев"_s},
            {.id = u"2"_s, .name = u"Бывший внешний"_s, .kind = u"external"_s}};
        auto* panel = new InstallersPanel(api, assignees, rights);
        answer = openDialog(page, panel);
    }
    void typeNewInstaller()
    {
        click(page, u"Добавить внешнего монтажника"_s);
        EXPECT_FALSE(findShown(page, u"Сохранить"_s)->isEnabled());
        type(page, u"Имя или бригада"_s, u" Бригада Ом "_s);
        type(page, u"Организация"_s, u"  "_s);
    }
    qsizetype installersOnServer() { return service.data<DemoInstallations>().externalInstallers.size(); }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    QWidget& page = *new QWidget;
    TestWindow window{&page};
    QFuture<std::optional<bool>> answer;
};

TEST_F(InstallersPanelTest, addsAndChangesInstallersOutsideTheSystem)
{
    open();
    ASSERT_TRUE(shows(page, u"Рустам Галиев"_s));
    EXPECT_TRUE(shows(page, u"Выключен"_s)); // one who is switched off stays in sight
    EXPECT_FALSE(findShown(page, u"Бывший внешний"_s)); // outsiders come from their own list
    typeNewInstaller();
    click(page, u"Сохранить"_s);
    ASSERT_TRUE(shows(page, u"Внешний монтажник добавлен"_s));
    EXPECT_EQ(QJsonValue(service.requests("POST", listPath).last().json()),
        decodeJson(R"({"display_name":"Бригада Ом","phone":null,"organization":null,"notes":null,"is_active":true})"));

    click(page, u"Бригада Ом"_s);
    type(page, u"Телефон"_s, u"555-01-02"_s);
    click(page, u"Сохранить"_s);
    ASSERT_TRUE(shows(page, u"Внешний монтажник обновлён"_s));
    EXPECT_TRUE(shows(page, u"555-01-02 · внешний"_s));
}

TEST_F(InstallersPanelTest, keepsWhatTheServerRefusedAndMakesNobodyTwice)
{
    open();
    ASSERT_TRUE(shows(page, u"Выключен"_s));
    const qsizetype before = installersOnServer();
    typeNewInstaller();
    service.answer("POST", listPath, 422, QJsonObject{{u"detail"_s, u"Такая бригада уже есть"_s}});
    click(page, u"Сохранить"_s);
    ASSERT_TRUE(shows(page, u"Такая бригада уже есть"_s));
    const QJsonArray faults{
        QJsonObject{{u"loc"_s, QJsonArray{u"body"_s, u"phone"_s}}, {u"msg"_s, u"String should match pattern"_s}}};
    service.answer("POST", listPath, 422, QJsonObject{{u"detail"_s, faults}});
    click(page, u"Сохранить"_s);
    ASSERT_TRUE(shows(page, u"сервер не принял данные, проверьте: «Телефон»"_s));
    EXPECT_TRUE(shows(page, u"Сервер не принял это значение"_s)) << "at the field";
    type(page, u"Телефон"_s, u"555"_s);
    EXPECT_TRUE(hides(page, u"Сервер не принял это значение"_s));
    service.breakOff("POST", listPath);
    click(page, u"Сохранить"_s);
    EXPECT_TRUE(shows(page, u"Внешний монтажник добавлен"_s));
    EXPECT_EQ(installersOnServer(), before + 1);
}

TEST_F(InstallersPanelTest, saysWhenTheListIsNotWhole)
{
    service.answer("GET", listPath, 500, {});
    open({});
    ASSERT_TRUE(shows(page, u"Повторить"_s));
    EXPECT_TRUE(shows(page, u"Рустам Галиев"_s));
    EXPECT_FALSE(findShown(page, u"Команда"_s));
    click(page, u"Повторить"_s);
    EXPECT_TRUE(shows(page, u"Выключен"_s));
    EXPECT_TRUE(hides(page, u"Повторить"_s));
}

TEST_F(InstallersPanelTest, leadsToTheTeam)
{
    open();
    click(page, u"Команда"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(answer.result(), true);
}

TEST(InstallerInitials, areTheFirstLettersOfTwoWords)
{
    const std::pair<QString, QString> cases[] = {{u" Иван  петров Сидоров"_s, u"ИП"_s}, {u"Бригада"_s, u"Б"_s},
        {u"Бригада «Высота»"_s, u"БВ"_s}, {u" "_s, u"М"_s}};
    for (const auto& [name, initials] : cases)
        EXPECT_EQ(installerInitials(name), initials);
}

TEST(InstallationSettings, answerTheChosenSection)
{
    auto* page = new QWidget;
    TestWindow window(page);
    const auto answer = openDialog(*page, new InstallationSettingsMenu(3, QDate(2026, 12, 15)));
    EXPECT_TRUE(shows(*page, u"3"_s));
    EXPECT_TRUE(shows(*page, u"Декабрь"_s));
    click(*page, u"Планирование"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(answer.result(), InstallationSettingsSection::planning);
}

} // namespace installers_panel_test
