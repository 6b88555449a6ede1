#include "pricing/order_pricing_dialog.h"

#include "demo/orders/orders.h"
#include "pricing/pricing_terms_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace order_pricing_dialog_test {

using namespace Qt::StringLiterals;

namespace {

class OrderPricingDialogTest : public testing::Test {
protected:
    void SetUp() override { open(); }
    void open()
    {
        auto* dialog = new OrderPricingDialog(api, orderId);
        answer = dialog->answer();
        showDialog(screen, dialog);
        ASSERT_TRUE(shows(window, u"Итого"_s));
    }
    QJsonObject savedTerms() { return objectOf(finished(fetchPricingTerms(colleague, orderId)), u"pricing_terms"); }
    void colleagueSaves(const PricingChanges& changes)
    {
        finished(putPricingTerms(
            colleague, orderId, pricingTermsRequestBody(withChanges(savedTerms(), changes)), std::nullopt));
    }
    void chooseTax(const QString& label)
    {
        click(window, u"Настроить НДС"_s);
        click(window, label);
        click(window, u"Применить"_s);
    }
    int writes() const { return int(service.requests("PUT", path).size()); }

    DemoService service;
    SignedInClient api{service}, colleague{service, u"owner@rivton.test"_s};
    QString orderId = sampleOrderId(SampleOrder::expiredOffer); // with "НДС 20%"
    QString path = u"/api/orders/"_s + orderId + u"/pricing-terms"_s;
    QWidget& screen = *new QWidget;
    TestWindow window{&screen};
    QFuture<std::optional<QJsonObject>> answer;
};

} // namespace

TEST_F(OrderPricingDialogTest, savesWhatWasChangedAndNothingElse)
{
    const QJsonObject before = savedTerms();
    type(window, u"Фиктивная скидка"_s, u"95"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Фиктивная скидка не может быть больше 90%."_s));
    EXPECT_EQ(writes(), 0);
    click(window, u"pricing-stock-bars-checkbox"_s);
    type(window, u"Фиктивная скидка"_s, u"12,5"_s);
    EXPECT_TRUE(hides(window, u"Фиктивная скидка не может быть больше 90%."_s));
    EXPECT_TRUE(shows(window, u"Скидка в КП"_s));
    press(window, Qt::Key_Return);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(objectOf(*answer.result(), u"preview"), objectOf(finished(fetchPricingTerms(api, orderId)), u"preview"));
    const QJsonObject after = savedTerms();
    EXPECT_EQ(offerDiscountOf(after), 12.5);
    EXPECT_TRUE(isWholeBarPricing(after));
    for (const QLatin1StringView key : {"tax_terms"_L1, "default_markup_percent"_L1, "category_rules"_L1})
        EXPECT_EQ(after.value(key), before.value(key)) << key.data();
}

TEST_F(OrderPricingDialogTest, theTaxIsChosenInADialogOfItsOwn)
{
    click(window, u"Настроить НДС"_s);
    click(window, u"НДС 22%"_s);
    click(window, u"Отмена"_s);
    EXPECT_TRUE(hides(window, u"Настройка НДС"_s));
    EXPECT_TRUE(shows(window, u"НДС 20%"_s));
    chooseTax(u"НДС 22%"_s);
    EXPECT_TRUE(shows(window, u"НДС 22%"_s));
    chooseTax(u"НДС 20%"_s); // which nobody else can have any more
    EXPECT_TRUE(shows(window, u"НДС 20%"_s));
    press(window, Qt::Key_Escape); // there is nothing to ask about
    EXPECT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_FALSE(answer.result());
}

TEST_F(OrderPricingDialogTest, aColleaguesTermsSlideInUnderTheMembersOwn)
{
    colleagueSaves({.taxMode = u"usn_vat_5"_s, .offerDiscount = 7, .wholeBars = true});
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Заказ уже изменён другим сотрудником"_s));
    EXPECT_TRUE(shows(window, u"УСН + НДС 5%"_s));
    EXPECT_TRUE(shows(window, u"Фиктивная скидка: 7%, у вас 10%"_s)); // his, which the next save replaces
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(taxModeOf(savedTerms()).code, u"usn_vat_5"_s);
    EXPECT_TRUE(isWholeBarPricing(savedTerms()));
    EXPECT_EQ(offerDiscountOf(savedTerms()), 10);
}

TEST_F(OrderPricingDialogTest, whatOnlyTheColleagueChangedIsNotAskedAbout)
{
    click(window, u"pricing-stock-bars-checkbox"_s);
    click(window, u"pricing-stock-bars-checkbox"_s); // changed back: his holds
    colleagueSaves({.taxMode = u"usn_vat_5"_s, .wholeBars = true});
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(taxModeOf(savedTerms()).code, u"usn_vat_5"_s);
    EXPECT_TRUE(isWholeBarPricing(savedTerms()));
    EXPECT_EQ(offerDiscountOf(savedTerms()), 10);
}

// Then his own are saved nowhere yet, however long the server takes to tell the other ones.
TEST_F(OrderPricingDialogTest, whoLeavesAfterAColleagueWasFasterIsAsked)
{
    colleagueSaves({.offerDiscount = 7});
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    auto* dialog = window.findChild<Dialog*>();
    dialog->patience = std::chrono::milliseconds(50);
    const auto latest = service.hold("GET", path);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return latest->hasArrived() && dialog->mayClose(); }));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
}

// A refusal, an answer that is lost, and one that is lost together with the look for it: one save, and it counts.
TEST_F(OrderPricingDialogTest, noAnswerIsNoFailure)
{
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    service.answer("PUT", path, DemoReply::failure(422, u"Нет прайс-листа"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Нет прайс-листа"_s));

    service.breakOff("PUT", path);
    service.answer("GET", path, 503, {});
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Не удалось сохранить условия: нет соединения с сервером"_s));
    EXPECT_EQ(offerDiscountOf(savedTerms()), 10);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_FALSE(answer.result()->isEmpty());
    EXPECT_EQ(writes(), 2);

    open();
    type(window, u"Фиктивная скидка"_s, u"20"_s);
    service.breakOff("PUT", path);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(offerDiscountOf(savedTerms()), 20);
}

// The server was still at work when it was asked what became of the save.
TEST_F(OrderPricingDialogTest, aSaveThatArrivesLateIsNoColleaguesAndCanBeTakenBack)
{
    const struct {
        double next;
        bool hasColleagueSaved = false; // something else, on top of it
    } cases[] = {{7}, {0}, {7, true}, {0, true}};
    for (const auto& [next, hasColleagueSaved] : cases) {
        type(window, u"Фиктивная скидка"_s, u"10"_s);
        service.answer("PUT", path, 504, {});
        click(window, u"Сохранить"_s);
        ASSERT_TRUE(shows(window, u"Не удалось сохранить условия"_s));
        colleagueSaves({.offerDiscount = 10}); // as the late one does
        if (hasColleagueSaved)
            colleagueSaves({.wholeBars = true});
        click(window, u"pricing-stock-bars-checkbox"_s);
        click(window, u"pricing-stock-bars-checkbox"_s); // only tried: his holds
        type(window, u"Фиктивная скидка"_s, QString::number(next));
        click(window, u"Сохранить"_s);
        ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
        EXPECT_EQ(offerDiscountOf(savedTerms()), next);
        EXPECT_EQ(isWholeBarPricing(savedTerms()), hasColleagueSaved);
        colleagueSaves({.offerDiscount = 0, .wholeBars = false});
        open();
    }
}

TEST_F(OrderPricingDialogTest, whoLeavesWhileItIsUnknownGetsTheOrderReadAgain)
{
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    service.breakOff("PUT", path);
    service.answer("GET", path, 503, {});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить условия: нет соединения с сервером"_s));
    click(window, u"Закрыть"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(answer.result(), std::optional(QJsonObject()));
}

TEST(OrderPricingDialog, aFailedLoadCanBeRepeated)
{
    DemoService service;
    SignedInClient api(service);
    const QString orderId = sampleOrderId(SampleOrder::empty);
    service.answer(
        "GET", u"/api/orders/"_s + orderId + u"/pricing-terms"_s, 200, QJsonObject{{u"pricing_terms"_s, u"strange"_s}});
    auto* screen = new QWidget;
    TestWindow window(screen);
    showDialog(*screen, new OrderPricingDialog(api, orderId));
    ASSERT_TRUE(shows(window, u"Не удалось загрузить условия заказа"_s));
    EXPECT_FALSE(findShown(window, u"Сохранить"_s)->isEnabled());
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"Итого"_s));
}

} // namespace order_pricing_dialog_test
