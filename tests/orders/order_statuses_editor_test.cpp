#include "orders/statuses/order_statuses_editor.h"

#include "demo/demo_service.h"
#include "order_data/order_status_requests.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace order_statuses_editor_test {

using namespace Qt::StringLiterals;

class OrderStatusesEditorTest : public testing::Test {
protected:
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new QWidget};
    OrderStatusCatalog catalog = finished(fetchOrderStatusCatalog(member.api));
};

TEST_F(OrderStatusesEditorTest, savesTheNewOrderOfStagesAndANewSubstatus)
{
    const QString first = catalog.systemStatuses[0].statusCode, second = catalog.systemStatuses[1].statusCode;
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, u"Ниже"_s); // of the first stage
    click(window, u"Добавить подстатус"_s); // of what stands first now
    click(window, u"Готово"_s);
    ASSERT_TRUE(shows(window, u"Введите название подстатуса"_s));
    type(window, u"status-look-name"_s, u" Ждём оплату "_s);
    click(window, u"Готово"_s);
    ASSERT_TRUE(shows(window, u"Ждём оплату"_s));
    click(window, u"Сохранить"_s);

    EXPECT_TRUE(finished(saved));
    const OrderStatusCatalog after = finished(fetchOrderStatusCatalog(member.api));
    EXPECT_EQ(after.systemStatuses[0].statusCode, second);
    EXPECT_EQ(after.systemStatuses[1].statusCode, first);
    EXPECT_EQ(after.substatuses.size(), catalog.substatuses.size() + 1);
}

TEST_F(OrderStatusesEditorTest, whatWasNotSavedCanBeSavedAgainAndNothingTwice)
{
    const QString path = u"/api/order-statuses/substatuses"_s;
    service.breakOff("POST", path); // created, but nobody hears of it
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, u"Добавить подстатус"_s);
    type(window, u"status-look-name"_s, u"Ждём оплату"_s);
    click(window, u"Готово"_s);
    ASSERT_TRUE(shows(window, u"Ждём оплату"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить оформление статусов"_s));
    ASSERT_TRUE(shows(window, u"Ждём оплату"_s));

    click(window, u"Сохранить"_s);
    EXPECT_TRUE(finished(saved));
    EXPECT_EQ(service.requests("POST", path).size(), 1);
    EXPECT_EQ(finished(fetchOrderStatusCatalog(member.api)).substatuses.size(), catalog.substatuses.size() + 1);
}

TEST_F(OrderStatusesEditorTest, aFailedSaveIsTold)
{
    service.answer("PUT", u"/api/order-statuses/system"_s, 503, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Сервер занят"_s));
    click(window, u"Закрыть"_s);
    EXPECT_FALSE(finished(saved));
}

TEST_F(OrderStatusesEditorTest, aStageThatIsOnlyRenamedKeepsItsColour)
{
    constexpr Argb halfOpaque = 0x80123456; // the palette has no such colour
    catalog.systemStatuses[0].color = halfOpaque;
    finished(putSystemOrderStatuses(member.api, catalog.systemStatuses));
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, catalog.systemStatuses[0].label);
    type(window, u"status-look-name"_s, u"Выезд на замер"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Выезд на замер"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(finished(saved));
    const QJsonValue stage = service.requests("PUT").last().json().value("statuses"_L1)[0];
    EXPECT_EQ(stage["label"_L1], u"Выезд на замер"_s);
    EXPECT_EQ(stage["color_value"_L1].toInteger(), halfOpaque);
}

// The company's eight names go out in one write.
TEST_F(OrderStatusesEditorTest, whatAColleagueHasNamedMeanwhileStays)
{
    finished(createOrderSubstatus(
        member.api, {.systemStatus = catalog.systemStatuses[0].statusCode, .label = u"Ждём оплату"_s}));
    catalog = finished(fetchOrderStatusCatalog(member.api));
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, catalog.systemStatuses[0].label);
    type(window, u"status-look-name"_s, u"Выезд на замер"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Выезд на замер"_s));

    OrderStatusCatalog theirs = catalog;
    theirs.systemStatuses[1].label = u"Предложение"_s;
    theirs.systemStatuses.swapItemsAt(2, 3);
    theirs.substatuses.last().label = u"Ждём аванс"_s;
    finished(putSystemOrderStatuses(member.api, theirs.systemStatuses));
    finished(patchOrderSubstatus(member.api, theirs.substatuses.last()));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(finished(saved));
    theirs.systemStatuses[0].label = u"Выезд на замер"_s;
    const OrderStatusCatalog now = finished(fetchOrderStatusCatalog(member.api));
    EXPECT_EQ(now.systemStatuses, theirs.systemStatuses);
    EXPECT_EQ(now.substatuses, theirs.substatuses);
}

TEST_F(OrderStatusesEditorTest, aNameThatBothChangedIsInSightBeforeItIsReplaced)
{
    const auto saved = editOrderStatuses(window, member.api, catalog);
    click(window, catalog.systemStatuses[0].label);
    type(window, u"status-look-name"_s, u"Выезд на замер"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Выезд на замер"_s));
    OrderStatusCatalog theirs = catalog;
    theirs.systemStatuses[0].label = u"Обмер"_s;
    finished(putSystemOrderStatuses(member.api, theirs.systemStatuses));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"«Замер», название: Обмер, у вас Выезд на замер"_s));
    EXPECT_TRUE(findShown(window, u"Выезд на замер"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(finished(saved));
    EXPECT_EQ(finished(fetchOrderStatusCatalog(member.api)).systemStatuses[0].label, u"Выезд на замер"_s);
}

TEST(OrderStatusDesign, everyColourThatCanBeChosenHasAName)
{
    OrderStatusDesign opened{.stages = {{u"ready"_s, u"Готовность"_s, 0xff26a69a}}}, mine = opened, theirs = opened;
    mine.stages[0].color = 0xff43a047;
    for (const QString& color : statusColorPalette) {
        theirs.stages[0].color = QColor(color).rgba();
        if (theirs == opened || theirs == mine)
            continue;
        const auto merged = mergedChanges({.opened = opened.looks(), .mine = mine.looks(), .now = theirs.looks()});
        const QString text = replacedLooksText(merged.replaced, opened);
        EXPECT_TRUE(text.startsWith(u"«Готовность», цвет: "_s) && text.endsWith(u", у вас зелёный"_s))
            << qPrintable(text);
        EXPECT_FALSE(text.contains(u"новый"_s)) << qPrintable(color);
    }
}

TEST(OrderStatusDesign, theSameNameInOtherLettersIsRefusedWithinAStage)
{
    const OrderStatusDesign design{.substatuses = {{.id = u"1"_s, .systemStatus = u"ready"_s, .label = u"Оплачён"_s}}};
    EXPECT_TRUE(design.hasSubstatus(u"ready"_s, u" оплачен"_s, {}));
    EXPECT_FALSE(design.hasSubstatus(u"production"_s, u"Оплачён"_s, {}));
    EXPECT_FALSE(design.hasSubstatus(u"ready"_s, u"Оплачён"_s, u"1"_s));
}

} // namespace order_statuses_editor_test
