#include "core/text.h"
#include "demo/installations/installations.h"
#include "installations/settings/work_fields.h"
#include "installations/settings/works_price_list_dialog.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/dialogs/toast.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace works_price_list_test {

const QString worksPath = u"/api/installations/catalog-items"_s;
const QString removal = u"Демонтаж старого окна"_s, removalId = u"installation-work-1"_s;

class WorksPriceList : public testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(shows(window, removal)); }
    void typeNewWork()
    {
        click(window, u"Позиция"_s);
        type(window, u"Наименование"_s, u" Замер "_s);
        type(window, u"Цена клиенту"_s, u"1500,50"_s);
    }
    bool hasChangedSomething() // as its opener is told
    {
        dismissNotices(window); // Escape would close a failure first
        press(window, Qt::Key_Escape);
        return finished(answer);
    }
    QList<QJsonObject>& onServer() { return service.data<DemoInstallations>().works; }

    DemoService service;
    PageServices member{service};
    QWidget* page = new QWidget;
    TestWindow window{page};
    Task<bool> answer = showWorksPriceList(*page, member.api);
};

TEST_F(WorksPriceList, aRefusedWorkStaysTypedUntilItIsSaved)
{
    typeNewWork();
    service.answer("POST", worksPath, 422, QJsonObject{{u"detail"_s, u"Такая работа уже есть"_s}});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить позицию: Такая работа уже есть"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Новая позиция"_s));
    ASSERT_TRUE(shows(window, formatMoney(1500.5, 0, 2)));
    const QJsonObject expected{{u"item_type"_s, u"work"_s}, {u"name"_s, u"Замер"_s}, {u"description"_s, QJsonValue()},
        {u"unit"_s, u"шт."_s}, {u"default_sale_price"_s, 1500.5}, {u"default_cost_price"_s, 0},
        {u"suggestion_rule"_s, u"manual"_s}, {u"coefficient"_s, 1}, {u"waste_percent"_s, 0},
        {u"rounding_step"_s, QJsonValue()}, {u"sort_order"_s, 0}, {u"is_active"_s, true}};
    EXPECT_EQ(service.requests("POST", worksPath).constLast().json(), expected);
    EXPECT_TRUE(hasChangedSomething());
}

TEST_F(WorksPriceList, aLostAnswerMakesNoSecondWork)
{
    const qsizetype before = onServer().size();
    typeNewWork();
    service.breakOff("POST", worksPath);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Новая позиция"_s));
    EXPECT_TRUE(shows(window, u"Замер"_s));
    EXPECT_EQ(onServer().size(), before + 1);
}

TEST_F(WorksPriceList, whatTheFormDoesNotShowComesBackAsItWas)
{
    QJsonObject& work = *withId(onServer(), removalId);
    work.insert("suggestion_rule"_L1, u"per_order"_s);
    work.insert("coefficient"_L1, 2.5);
    work.insert("waste_percent"_L1, 7);
    work.insert("rounding_step"_L1, 0.5);
    click(window, removal);
    type(window, u"Описание"_s, u"С вывозом"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Позиция справочника"_s));
    const QJsonObject sent = service.requests("PATCH", worksPath + u'/' + removalId).constLast().json();
    for (const auto& [key, value] : std::initializer_list<std::pair<QString, QJsonValue>>{
             {u"suggestion_rule"_s, u"per_order"_s}, {u"coefficient"_s, 2.5}, {u"waste_percent"_s, 7},
             {u"rounding_step"_s, 0.5}, {u"description"_s, u"С вывозом"_s}})
        EXPECT_EQ(sent[key], value) << qPrintable(key);
}

TEST_F(WorksPriceList, disabledWorksShowOnRequestOnly)
{
    const QString disable = u"installation-work-disable-"_s + removalId;
    service.answer("DELETE", worksPath + u'/' + removalId, 403, QJsonObject{{u"detail"_s, u"Нет прав"_s}});
    click(window, disable);
    click(window, u"Отключить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось отключить позицию: Нет прав"_s));
    ASSERT_TRUE(waitFor([&] { return findShown(window, disable)->isEnabled(); }));
    service.breakOff("DELETE", worksPath + u'/' + removalId); // only the answer gets lost
    click(window, disable);
    click(window, u"Отключить"_s);
    ASSERT_TRUE(hides(window, removal));
    click(window, u"Неактивные"_s);
    ASSERT_TRUE(shows(window, removal));
    EXPECT_TRUE(shows(window, u"Выключена"_s));
    EXPECT_FALSE(findShown(window, disable));
    EXPECT_TRUE(hasChangedSomething());
}

TEST_F(WorksPriceList, whoOnlyLooksChangesNothing)
{
    service.answer("GET", worksPath, 500, QJsonObject{{u"detail"_s, u"Сбой сервера"_s}});
    click(window, u"Обновить"_s);
    ASSERT_TRUE(shows(window, u"Сбой сервера"_s));
    EXPECT_TRUE(findShown(window, removal)); // what was there stays
    EXPECT_FALSE(hasChangedSomething());
}

TEST(WorkFields, onlyAnEntryWithoutAPriceMayStayWithout)
{
    const WorkFields fields = WorkFields::of({.defaultSalePrice = 1234.5});
    EXPECT_EQ(fields.salePrice, u"1234.5"_s);
    EXPECT_EQ(fields.costPrice, QString());
    const QString problem = u"Укажите число от нуля"_s;
    EXPECT_EQ(problemOfPrice({}, fields.costPrice), QString());
    EXPECT_EQ(problemOfPrice({}, fields.salePrice), problem);
    EXPECT_EQ(problemOfPrice(u"-1"_s, fields.salePrice), problem);
    EXPECT_EQ(problemOfPrice(u"0"_s, fields.salePrice), QString());
    EXPECT_EQ(problemOfOrder({}), u"Укажите целое число от нуля"_s);
}

} // namespace works_price_list_test
