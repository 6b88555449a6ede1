#include "specification/statics/statics_settings_dialog.h"

#include "demo/orders/orders.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "specification/statics/statics_card.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace statics_settings_dialog_test {

using namespace Qt::StringLiterals;

class StaticsSettings : public testing::Test {
protected:
    void SetUp() override { finished(fetchOrderFull(api, orderId)); } // as the page did
    void open(const QJsonObject& settings)
    {
        answer = openStaticsSettingsDialog(*page, api, orderId, settings, u"г. Тверь, ул. Новая, 1"_s);
    }
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString path = u"/api/orders/%1/statics-settings"_s.arg(orderId);
    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page};
    QFuture<std::optional<QJsonObject>> answer;
};

TEST_F(StaticsSettings, areSavedWithTheOrdersRevision)
{
    open(finished(fetchStaticsSettings(api, orderId)));
    type(window, u"statics-installation-height"_s, u"0"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Укажите число больше нуля."_s));
    EXPECT_TRUE(service.requests("PUT", path).isEmpty());

    type(window, u"statics-installation-height"_s, u"12,5"_s);
    service.breakOff("PUT", path); // the answer is lost, the settings are not
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    ASSERT_TRUE(answer.result());
    EXPECT_EQ(answer.result()->value("installation_height_m"_L1), 12.5);
}

TEST_F(StaticsSettings, keepWhatAColleagueHasSetMeanwhile)
{
    const auto saveAsColleague = [this](const QString& key, const QJsonValue& value) {
        SignedInClient colleague(service, u"owner@rivton.test"_s);
        const QJsonObject order = finished(fetchOrder(colleague, orderId));
        QJsonObject settings = initStaticsSettingsForm(finished(fetchStaticsSettings(colleague, orderId))).body();
        settings.insert(key, value);
        finished(putOrderStaticsSettings(colleague, orderId, settings, readRevision(order)));
    };
    open(finished(fetchStaticsSettings(api, orderId)));
    saveAsColleague(u"terrain_category"_s, u"C"_s);
    type(window, u"statics-installation-height"_s, u"12,5"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(textOf(*answer.result(), u"terrain_category"), u"C"_s);
    EXPECT_EQ(answer.result()->value("installation_height_m"_L1), 12.5);

    open(*answer.result());
    saveAsColleague(u"installation_height_m"_s, 40);
    type(window, u"statics-installation-height"_s, u"15"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Высота установки окна, м: 40, у вас 15\nЧтобы оставить своё, сохраните ещё раз."_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(answer.result()->value("installation_height_m"_L1), 15);
}

TEST_F(StaticsSettings, stayOpenWhenTheyAreRefused)
{
    open(finished(fetchStaticsSettings(api, orderId)));
    const struct {
        int status;
        QJsonObject answer;
        QString told;
    } cases[] = {
        {409, {{u"detail"_s, QJsonObject{{u"code"_s, u"order_revision_conflict"_s}}}},
            u"Заказ только что изменён другим сотрудником. Сохраните ещё раз."_s},
        {422, {{u"detail"_s, u"Нет данных"_s}}, u"Не удалось сохранить настройки статики. Ошибка 422: Нет данных"_s},
        {409, {}, u"Не удалось сохранить настройки статики: ошибка сервера (409)"_s},
    };
    for (const auto& one : cases) {
        service.answer("PUT", path, one.status, one.answer);
        click(window, u"Сохранить"_s);
        EXPECT_TRUE(shows(window, one.told));
    }
    click(window, u"Отмена"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_FALSE(answer.result());
}

TEST_F(StaticsSettings, needAPlaceUnlessTheyAreOff)
{
    open({{u"enabled"_s, true}, {u"installation_height_m"_s, 3}, {u"terrain_category"_s, u"B"_s}});
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Нужно уточнить местоположение или выбрать ветровой район вручную."_s));
    click(window, u"Выбрать район вручную"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Выберите ветровой район."_s));
    EXPECT_TRUE(service.requests("PUT", path).isEmpty());
    click(window, u"Включить статику для заказа"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    ASSERT_TRUE(answer.result());
    EXPECT_FALSE(answer.result()->value("enabled"_L1).toBool());
}

TEST(StaticsCard, showsItsDetails)
{
    auto* card = new StaticsCardView;
    TestWindow window(card);
    EXPECT_TRUE(hides(window, u"Подробнее"_s));
    EXPECT_TRUE(hides(window, u"statics-settings-button"_s));
    card->show({.analysis = {{u"status"_s, u"advisory_pass"_s}, {u"message"_s, u"Предварительно проходит"_s},
                    {u"members"_s, QJsonArray{1, QJsonObject{{u"span_mm"_s, 1400}}}}},
        .hasSettingsButton = true});
    click(window, u"Подробнее"_s);
    EXPECT_TRUE(shows(window, u"Профильный элемент"_s));
    EXPECT_TRUE(shows(window, u"1400 мм"_s));
}

TEST(StaticsCard, aResultSaysThatItIsAdviceInALowWindowToo)
{
    auto* card = new StaticsCardView;
    TestWindow window(card);
    card->setLow(true);
    EXPECT_TRUE(hides(window, u"statics-required-disclaimer"_s));
    card->show({.analysis = {{u"status"_s, u"advisory_pass"_s}}});
    EXPECT_TRUE(shows(window, u"statics-required-disclaimer"_s));
}

} // namespace statics_settings_dialog_test
