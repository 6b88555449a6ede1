#include "finance/finance_screen.h"

#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "demo/catalogs/prices.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace finance_screen_test {

using namespace Qt::StringLiterals;

namespace {

const QString profiles = u"/api/finance/profile-price-coverage"_s;
const QString frame = u"element-F-70"_s;
const QString priceOfFrame = u"/api/finance/profile-prices/"_s + frame;

class FinanceScreenTest : public testing::Test {
protected:
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
};

} // namespace

TEST_F(FinanceScreenTest, aPriceIsRefusedCorrectedAndSeenInTheCoverage)
{
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, frame, std::nullopt);
    TestWindow window(new FinanceScreen(member));
    ASSERT_TRUE(shows(window, u"price-"_s + frame));
    click(window, u"price-"_s + frame);
    for (const QString& wrong : {u"0"_s, u"-5"_s, QString()}) {
        type(window, u"Закупочная цена за метр"_s, wrong);
        click(window, u"Сохранить"_s);
        EXPECT_TRUE(shows(window, u"Введите цену больше 0"_s));
    }
    service.answer("PUT", priceOfFrame, 409, QJsonObject{{u"detail"_s, u"Цены закрыты до утра"_s}});
    type(window, u"Закупочная цена за метр"_s, u"412,5"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Цены закрыты до утра"_s));
    click(window, u"Сохранить"_s); // what was typed is still there
    ASSERT_TRUE(shows(window, u"Цена профильного элемента сохранена"_s));
    EXPECT_TRUE(shows(window, u"412.50 ₽/м"_s));
    const DemoRequest sent = service.requests("PUT", priceOfFrame).constLast();
    EXPECT_EQ(sent.json(), (QJsonObject{{u"price_per_meter"_s, 412.5}}));
    EXPECT_EQ(sent.query.queryItemValue(u"profile_system_id"_s), u"system-70"_s);
}

TEST_F(FinanceScreenTest, aPriceOnItsWayHoldsUpNoOtherAndNeverReplacesAColleaguesUnseen)
{
    TestWindow window(new FinanceScreen(member));
    ASSERT_TRUE(shows(window, u"price-"_s + frame));
    click(window, u"price-"_s + frame);
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, frame, 777);
    type(window, u"Закупочная цена за метр"_s, u"800"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Закупочная цена: 777, у вас 800"_s));
    EXPECT_TRUE(service.requests("PUT", priceOfFrame).isEmpty());
    window.findChild<Dialog*>()->patience = std::chrono::milliseconds(1);
    const auto held = service.hold("PUT", priceOfFrame);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Это занимает больше времени, чем обычно"_s));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(hides(window, u"Закупочная цена за метр"_s));
    click(window, u"Заполнение"_s);
    EXPECT_TRUE(waitFor([&] {
        const QWidget* button = findShown(window, u"Изменить"_s);
        return button && button->isEnabled();
    }));
    held->letGo();
    click(window, u"Профили"_s);
    EXPECT_TRUE(shows(window, u"800 ₽/м"_s));
}

TEST_F(FinanceScreenTest, whoLeavesAColleaguesPriceAloneIsToldNoLongerToSaveAgain)
{
    TestWindow window(new FinanceScreen(member));
    ASSERT_TRUE(shows(window, u"price-"_s + frame));
    click(window, u"price-"_s + frame);
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, frame, 777);
    type(window, u"Закупочная цена за метр"_s, u"800"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Закупочная цена: 777, у вас 800"_s));
    click(window, u"Отмена"_s);
    EXPECT_TRUE(hides(window, u"Закупочная цена: 777, у вас 800"_s));
    EXPECT_TRUE(shows(window, u"777 ₽/м"_s));
}

TEST_F(FinanceScreenTest, withoutTheServerPricesCanBeReadButNotChanged)
{
    QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache(credentials, folder.path());
    member.api.useDesktopCache(&cache);
    member.api.switchClientContext(u"windows-ltd"_s, true, u"owner"_s);
    {
        TestWindow window(new FinanceScreen(member));
        ASSERT_TRUE(shows(window, u"price-"_s + frame));
    }
    service.answer("GET", profiles, 503, QJsonObject());
    TestWindow window(new FinanceScreen(member));
    ASSERT_TRUE(shows(window, u"Изменение цен, импорт и откат недоступны до подтверждения сервером"_s));
    const QWidget* systems = findShown(window, u"profile-system-system-70"_s);
    ASSERT_TRUE(systems);
    clickAt(window, systems->mapTo(&window, systems->rect().center()));
    EXPECT_FALSE(findShown(window, u"Байкал 82"_s)) << "the list of systems opens";
    click(window, u"Повторить"_s);
    ASSERT_TRUE(hides(window, u"Изменение цен, импорт и откат недоступны до подтверждения сервером"_s));
    click(window, u"price-"_s + frame);
    EXPECT_TRUE(shows(window, u"Цена профильного элемента"_s));
}

TEST_F(FinanceScreenTest, aColleaguesPriceIsThereWhenThePageComesIntoSightAgain)
{
    auto* page = new FinanceScreen(member);
    TestWindow window(page);
    ASSERT_TRUE(shows(window, u"price-"_s + frame));
    page->hide();
    setPurchasePrice(service.data<DemoCatalogs>(), demoMainProduction, frame, 777);
    page->show();
    EXPECT_TRUE(shows(window, u"777 ₽/м"_s));
}

TEST_F(FinanceScreenTest, eachTabNamesTheProductionWhosePricesItHolds)
{
    TestWindow window(new FinanceScreen(member));
    for (const QString& tab : {u"Профили"_s, u"Заполнение"_s, u"Фурнитура"_s, u"Шпросы"_s}) {
        ASSERT_TRUE(shows(window, tab));
        click(window, tab);
        EXPECT_TRUE(shows(window, u"Производство: Основное производство"_s)) << tab.toStdString();
    }
    press(window, Qt::Key_Escape); // the prices of glazing bars are a dialog
    click(window, u"Монтажные материалы"_s); // where it is chosen
    EXPECT_TRUE(hides(window, u"Производство: Основное производство"_s));
}

TEST_F(FinanceScreenTest, whatCouldNotBeLoadedIsToldAndTriedAgain)
{
    service.answer("GET", u"/api/productions/"_s, 500, QJsonObject{{u"detail"_s, u"Идут работы"_s}});
    TestWindow window(new FinanceScreen(member));
    ASSERT_TRUE(shows(window, u"Идут работы"_s));
    service.answer("GET", u"/api/constructor/profile-systems"_s, 500, QJsonObject{{u"detail"_s, u"Нет систем"_s}});
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"Нет систем"_s));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"price-"_s + frame));
    EXPECT_TRUE(hides(window, u"Нет систем"_s));
}

} // namespace finance_screen_test
