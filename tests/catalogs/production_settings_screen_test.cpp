/*
 * Tests the settings dialog of one profile system as a member reaches it, from the list page, and
 * finally the colors it uses. The fixture opens the dialog, waits until it has loaded, and then
 * starts counting: changes holds the page's catalogChanged signals and the service logs requests
 * from zero. Most of the tests turn on what closing does, since a cancelled edit must leave the
 * list alone while a save, or a write that may have gone through, must bring it up to date.
 */
#include "catalogs/production/production_profiles_page.h"
#include "catalogs/settings_dialog/profile_production_colors.h"
#include "demo/catalogs/catalogs.h"
#include "price_lists/price_list_panel.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/system_dialogs.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QTemporaryDir>

namespace production_settings_screen_test {

using namespace Qt::StringLiterals;

namespace {

// A section's key is appended to this prefix to get the name of its menu button, as in
// "profile-production-section-frames".
const QString section = u"profile-production-section-"_s;
const QString length = u"profile-stock-length-field"_s;
const QString save = u"profile-production-save"_s;

} // namespace

// The list of systems with the settings of one of them open.
class ProductionSettingsScreen : public testing::Test {
protected:
    ProductionSettingsScreen()
    {
        // Set before the first wait, so that the page's request for the list can still meet it.
        // The brand has blanks around it, yet the dialog's title must read "Профиль 70 мм".
        service.answer("GET", systems, 200,
            QJsonArray{QJsonObject{{u"profile_system_id"_s, u"system-70"_s},
                {u"profile_system"_s, QJsonObject{{u"brand"_s, u" Профиль "_s}, {u"series"_s, u"70 мм"_s}}}}});
        click(window, u"Настроить для производства"_s);
        EXPECT_TRUE(shows(window, length));
        // Saving is enabled once the settings are loaded; typing earlier would race with the load.
        EXPECT_TRUE(waitFor([&] { return findShown(window, save)->isEnabled(); }));
        QObject::connect(page, &ProductionProfilesPage::catalogChanged, page, [this] { ++changes; });
        // Drops the requests that opening made, so that reloads() starts at 0 in every test.
        service.forgetRequests();
    }
    qsizetype reloads() const { return service.requests("GET", systems).size(); }

    // These initializers run from top to bottom: the member needs the service, the page needs the
    // member and the window needs the page. The constructor's body comes after all of them.
    const QString systems = u"/api/productions/%1/profile-systems"_s.arg(demoMainProduction);
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    ProductionProfilesPage* page = new ProductionProfilesPage(member);
    TestWindow window{page, {1280, 1600}};
    int changes = 0;
};

TEST_F(ProductionSettingsScreen, aSaveBringsTheListUpToDate)
{
    EXPECT_TRUE(findShown(window, u"Ввод Профиль 70 мм в работу"_s));
    type(window, length, u"6000"_s);
    click(window, save);
    ASSERT_TRUE(hides(window, length));
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    // One read belongs to the save, which checks what is stored, and one to the page, which
    // refreshes its list afterwards.
    EXPECT_EQ(reloads(), 2); // the save looks there as well
}

TEST_F(ProductionSettingsScreen, whatWasTypedIsNotLostByAccident)
{
    type(window, length, u"6000"_s);
    // Escape can be hit by mistake, so it asks first. The cancel button below closes at once, and
    // as nothing was written the list is not read again.
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    click(window, u"Отмена"_s); // a decision
    ASSERT_TRUE(hides(window, length));
    EXPECT_EQ(reloads(), 0);
}

TEST_F(ProductionSettingsScreen, aFaultIsShownWhereItCanBeMended)
{
    // 700 is below the shortest length allowed. The test then leaves the section, so the refused
    // save has to come back to the field.
    type(window, length, u"700"_s);
    click(window, section + u"frames"_s);
    ASSERT_TRUE(hides(window, length));
    click(window, save);
    ASSERT_TRUE(shows(window, length));
    ASSERT_TRUE(shows(window, u"Длина хлыста слишком маленькая."_s));
    // No click comes before this key, so it lands in the field only if the save put the focus
    // there. 700 becomes 7000, which is accepted.
    typeKeys(window, u"0"_s); // the field has the focus
    click(window, save);
    EXPECT_TRUE(hides(window, length));
}

TEST_F(ProductionSettingsScreen, aSaveThatBrokeOffMayHaveChangedTheList)
{
    // After a 503 the client cannot know whether the write was stored. Even a cancelled dialog
    // must then report a change.
    service.answer("PUT", systems + u"/system-70"_s, 503, QJsonObject{{u"detail"_s, u"Позже"_s}});
    type(window, length, u"7000"_s);
    click(window, save);
    ASSERT_TRUE(shows(window, u"Позже"_s));
    click(window, u"Закрыть"_s); // the cross
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    click(window, u"Отмена"_s);
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
}

TEST_F(ProductionSettingsScreen, aPriceListUnderWayKeepsItOpen)
{
    click(window, section + u"supplier-price"_s);
    auto* prices = window.findChild<PriceListPanel*>();
    ASSERT_TRUE(prices);
    // The signal is sent by hand, with no real upload behind it. It locks the cancel button and
    // the other sections but leaves the panel itself usable.
    emit prices->busyChanged(true);
    ASSERT_TRUE(waitFor([&] { return !findShown(window, u"Отмена"_s)->isEnabled(); }));
    EXPECT_FALSE(findShown(window, section + u"general"_s)->isEnabled());
    EXPECT_TRUE(prices->isEnabled());
    // Has no effect while the panel is busy: the dialog must still be there for the signals that
    // follow.
    press(window, Qt::Key_Escape);
    emit prices->changed();
    emit prices->busyChanged(false);
    ASSERT_TRUE(waitFor([&] { return findShown(window, save)->isEnabled(); }));
    EXPECT_EQ(service.requests("GET", systems + u"/system-70/elements"_s).size(), 1); // some are switched off now
    // Nothing was typed, so Escape closes without asking, and the page still hears of the change
    // that the price list made.
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
}

TEST_F(ProductionSettingsScreen, aSaveTellsThatItLeavesAPriceListUnconfirmed)
{
    const QTemporaryDir folder;
    QFile file(folder.filePath(u"Прайс.csv"_s));
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("Артикул;Цена\nF-70;310\n"));
    // Closing writes the buffered text out before the dialog reads the file.
    file.close();
    click(window, section + u"supplier-price"_s);
    click(window, u"Прикрепить прайс"_s);
    answerFileDialog(file.fileName());
    ASSERT_TRUE(shows(window, u"Прайс загружен и ожидает проверки"_s));
    click(window, save);
    ASSERT_TRUE(shows(window, u"Прайс не подтверждён"_s));
    click(window, u"Вернуться"_s);
    EXPECT_TRUE(findShown(window, u"Проверить прайс"_s));
}

TEST_F(ProductionSettingsScreen, aSaveTakesTheOfficeDoorsWithIt)
{
    // Clicked through the object itself, because a click at its position needs the button to be in
    // view.
    window.findChild<QAbstractButton*>(section + u"office-doors"_s)->click(); // far down in the menu
    const QString isEnabled = u"aluminum-threshold-enabled-system-70"_s;
    ASSERT_TRUE(shows(window, isEnabled));
    click(window, isEnabled);
    ASSERT_TRUE(shows(window, u"Изменения не сохранены"_s));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    const QString doors = systems + u"/system-70/aluminum-threshold-settings"_s;
    // The doors are written before the profile's overrides, so this refusal stops the save early
    // and the overrides get no request.
    service.answer("PUT", doors, 409, QJsonObject{{u"detail"_s, u"Порог занят"_s}});
    click(window, save);
    ASSERT_TRUE(shows(window, u"Порог занят"_s));
    EXPECT_TRUE(service.requests("PUT", u"/api/settings/profile-overrides/system-70"_s).isEmpty());
    click(window, u"save-aluminum-threshold-system-70"_s); // the doors' own button; the other one waits for it
    click(window, save);
    EXPECT_TRUE(hides(window, save));
    // One request was refused and one came from the doors' own button. The last save finds the
    // doors stored and sends no third.
    EXPECT_EQ(service.requests("PUT", doors).size(), 2);
}

TEST(ProfileProductionColors, tellSurfacesAndTextsApart)
{
    // Page and surface are both white here, and both texts black, so the scheme has to make the
    // differences itself. The app's own themes keep their outline.
    UiColors plain{.page = Qt::white, .surface = Qt::white, .text = Qt::black, .secondaryText = Qt::black};
    plain.main = Qt::blue;
    const UiColors colors = profileProductionColorScheme(plain);
    EXPECT_EQ(colors.page, mixed(Qt::white, Qt::blue, 0.06));
    EXPECT_EQ(colors.secondaryText, mixed(Qt::white, Qt::black, 0.68));
    EXPECT_EQ(colors.outline, mixed(Qt::white, Qt::black, 0.18));
    for (const AppTheme& theme : appThemes())
        EXPECT_EQ(profileProductionColorScheme(theme.colors).outline, theme.colors.outline);
}

} // namespace production_settings_screen_test
