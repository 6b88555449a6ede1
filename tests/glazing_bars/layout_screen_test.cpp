#include "glazing_bars/screen/layout_screen.h"

#include "core/json.h"
#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"
#include "glazing_bars/sketch/sketch_card.h"
#include "order_data/order_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace layout_screen_test {

using namespace Qt::StringLiterals;

// The sample façade: 13 targets of 15 positions, two of them with stored bars.
class LayoutScreenTest : public testing::Test {
protected:
    void open(bool hasBars = true)
    {
        const QJsonObject order = finished(fetchOrderFull(api, orderId));
        const QUrlQuery query{{u"production_id"_s, textOf(order, u"production_id")}};
        const QList<QJsonObject> bars =
            hasBars ? objectsOf(finished(api.getList(u"/api/decorative-bars"_s, query))) : QList<QJsonObject>();
        for (const QJsonObject& item : objectsOf(listOf(order, u"items")))
            keys << u"spross-position-"_s + textOf(item, u"id");
        answer = showGlazingBarLayout(*page, api, window.preferences.settings, u"7"_s, order, bars);
    }
    void refine(const QString& key)
    {
        click(window, key);
        press(window, Qt::Key_Down); // the first pane
        press(window, Qt::Key_Return);
        click(window, u"Добавить вертикальный шпрос"_s);
        click(window, u"Сохранить правку"_s);
        ASSERT_TRUE(hides(window, u"Сохранить правку"_s));
    }
    void tick(const QString& key)
    {
        findShown(window, key)->setFocus();
        press(window, Qt::Key_Space);
    }

    const QString orderId = sampleOrderId(SampleOrder::glazingBars);
    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page, {1440, 900}};
    QStringList keys;
    std::optional<Task<bool>> answer;
};

TEST_F(LayoutScreenTest, aTemplateIsLaidOverAllTickedWindows)
{
    open();
    ASSERT_TRUE(shows(window, u"Отмечено: 13"_s));
    ASSERT_TRUE(shows(window, u"Применить: 13 констр. · 15 поз."_s));
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    click(window, u"spross-choose-template"_s);
    click(window, u"spross-template-option-cross"_s);
    click(window, u"spross-template-picker-confirm"_s);
    ASSERT_TRUE(shows(window, u"Крест"_s));
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    press(window, Qt::Key_Escape); // nothing is refined by hand
    EXPECT_FALSE(finished(*answer));
}

TEST_F(LayoutScreenTest, whyAWindowGetsNoBarsHidesNothingOfIt)
{
    window.resize(1280, 720);
    open();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    auto* card = qobject_cast<SketchCard*>(findShown(window, keys[11])); // the smallest
    ASSERT_TRUE(card && card->accessibleDescription().contains(u"Стеклопакет слишком мал"_s));
    const QRect drawing = card->findPart(u"spross-position-drawing-"_s + card->targetKey()).place;
    ASSERT_FALSE(drawing.isEmpty());
    for (const QWidget* over : card->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        EXPECT_FALSE(over->isVisible() && over->geometry().intersects(drawing)) << over->metaObject()->className();
}

TEST_F(LayoutScreenTest, beforeATemplateTakesBarsAwayThatWereMovedByHandItAsks)
{
    open();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    refine(keys[4]);
    const auto chooseCross = [&] {
        click(window, u"spross-choose-template"_s);
        click(window, u"spross-template-option-cross"_s);
        click(window, u"spross-template-picker-confirm"_s);
    };
    chooseCross();
    ASSERT_TRUE(shows(window, u"Сбросить ручные правки?"_s));
    press(window, Qt::Key_Return); // a hasty one
    ASSERT_TRUE(hides(window, u"Вернуться"_s));
    EXPECT_FALSE(findShown(window, u"Крест"_s));
    chooseCross();
    click(window, u"Применить шаблон"_s);
    EXPECT_TRUE(shows(window, u"Крест"_s));
}

TEST_F(LayoutScreenTest, theCrossAsksBeforeBarsAreLostThatWereMovedByHand)
{
    open();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    refine(keys[4]);
    click(window, u"spross-workspace-close"_s);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    EXPECT_TRUE(findShown(window, u"spross-workspace-close"_s));
}

TEST_F(LayoutScreenTest, whatStandsInTheWayOfApplyingIsNamed)
{
    QJsonObject& item = service.data<DemoOrders>().find(orderId)->items.first();
    QJsonObject configuration = objectOf(item, u"configuration"), layout = objectOf(configuration, u"decorativeBars");
    layout.insert("variant"_L1, QJsonObject{{u"id"_s, u"bar-1"_s}}); // all that an old layout tells of its bar
    configuration.insert("decorativeBars"_L1, layout);
    item.insert("configuration"_L1, configuration);
    open();
    EXPECT_TRUE(shows(window,
        u"Снимите с выбора неизменённые сохранённые позиции либо явно измените их раскладку: Позиция\u00a01, Позиция\u00a02"_s));
    EXPECT_FALSE(findShown(window, u"Шпрос в справочнике с тех пор изменён"_s));
    for (const int stored : {0, 1})
        tick(keys[stored]);
    EXPECT_TRUE(hides(window, u"spross-apply-obstacle"_s));
}

TEST_F(LayoutScreenTest, aBarThatWasCorrectedInTheCatalogIsChosenAgainForTheWindowsThatHaveTheFormerOne)
{
    DemoOrder& order = *service.data<DemoOrders>().find(orderId);
    order.items = {order.items.first()};
    order.groups.clear();
    const auto stored = [&] { return objectOf(objectOf(order.items.first(), u"configuration"), u"decorativeBars"); };
    const QJsonObject places = objectOf(stored(), u"panes");
    service.data<DemoCatalogs>().glazingBars[0].insert("width_mm"_L1, 20);
    open();
    ASSERT_TRUE(shows(window, u"в заказе остался прежний: G-18 · 18 мм · Белый"_s));
    click(window, u"spross-bar-selector"_s);
    press(window, Qt::Key_Return); // the one that it shows
    const QString apply = u"Применить к 1"_s;
    ASSERT_TRUE(waitFor([&] { return findShown(window, apply) && findShown(window, apply)->isEnabled(); }));
    click(window, apply);
    click(window, u"Да, заменить профиль"_s);
    EXPECT_TRUE(finished(*answer));
    EXPECT_EQ(objectOf(stored(), u"variant").value("widthMm"_L1), 20);
    EXPECT_EQ(objectOf(stored(), u"panes"), places);
}

TEST_F(LayoutScreenTest, leavingALongWriteAsksBeforeBarsAreLostThatItDoesNotCarry)
{
    open();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    refine(keys[4]);
    for (const int other : {0, 1, 4})
        tick(keys[other]);
    const QString apply = u"Применить: 10 констр. · 12 поз."_s;
    ASSERT_TRUE(waitFor([&] { return findShown(window, apply) && findShown(window, apply)->isEnabled(); }));
    auto* screen = window.findChild<GlazingBarLayoutScreen*>();
    screen->patience = std::chrono::milliseconds(50);
    const auto write = service.hold("PUT", orderPath(orderId, u"/decorative-bars/layouts"_s));
    click(window, apply);
    ASSERT_TRUE(shows(window, u"Выбранный вариант: "_s));
    EXPECT_FALSE(findShown(window, u"с ручной правкой"_s)); // the edited one waits
    click(window, u"Да, применить"_s);
    ASSERT_TRUE(waitFor([&] { return write->hasArrived() && screen->mayClose(); }));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    write->letGo();
    click(window, u"Вернуться"_s);
    EXPECT_TRUE(shows(window, u"Раскладка применена. Отметьте следующую позицию с правкой, чтобы применить её."_s));
}

TEST_F(LayoutScreenTest, aWindowHangsFromTheYellowLineOrAtATypedDistance)
{
    open();
    ASSERT_TRUE(shows(window, keys[3]));
    click(window, keys[3], Qt::RightButton);
    click(window, u"Совместить верх с жёлтой линией"_s);
    const QString id = keys[3].mid(QStringView(u"spross-position-").size());
    ASSERT_TRUE(hides(window, u"spross-guide-top-dimension-"_s + id));
    click(window, u"spross-guide-bottom-dimension-"_s + id);
    type(window, u"spross-guide-gap-input"_s, u"9999"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Введите расстояние от 0 до 350 мм."_s));
    click(window, u"spross-guide-bottom-dimension-"_s + id);
    type(window, u"spross-guide-gap-input"_s, u"150"_s);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"spross-guide-top-dimension-"_s + id));
    EXPECT_TRUE(hides(window, u"Введите расстояние от 0 до 350 мм."_s));
}

TEST_F(LayoutScreenTest, anEditorThatWaitsForAnAnswerComesOverNothingElse)
{
    const auto preview = service.hold("POST", orderPath(orderId, u"/decorative-bars/preview"_s));
    open();
    click(window, keys[3]);
    click(window, u"spross-choose-template"_s);
    ASSERT_TRUE(shows(window, u"spross-template-picker-confirm"_s));
    preview->letGo();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    click(window, u"spross-template-picker-close"_s);
    ASSERT_TRUE(hides(window, u"spross-template-picker-close"_s));
    EXPECT_FALSE(findShown(window, u"Сохранить правку"_s));
    click(window, keys[3]);
    EXPECT_TRUE(shows(window, u"Сохранить правку"_s));
}

TEST_F(LayoutScreenTest, byKeyboardASpaceTicksAndArrowsLeadFromCardToCard)
{
    open();
    ASSERT_TRUE(shows(window, u"Отмечено: 13"_s));
    findShown(window, keys[3])->setFocus();
    press(window, Qt::Key_Space);
    ASSERT_TRUE(shows(window, u"Отмечено: 12"_s));
    press(window, Qt::Key_Right);
    press(window, Qt::Key_Space);
    ASSERT_TRUE(shows(window, u"Отмечено: 11"_s));
    EXPECT_EQ(window.focusWidget()->objectName(), keys[4]);
    press(window, Qt::Key_Tab); // to the distance beside the window
    ASSERT_TRUE(window.focusWidget()->objectName().startsWith(u"spross-guide-top-dimension-"_s));
    press(window, Qt::Key_Right);
    EXPECT_EQ(window.focusWidget()->objectName(), keys[5]);
}

TEST_F(LayoutScreenTest, aWindowThatIsPressedDuringTheCheckOpensAfterIt)
{
    const auto check = service.hold("POST", orderPath(orderId, u"/decorative-bars/preview"_s));
    open();
    ASSERT_TRUE(waitFor([&] { return check->hasArrived(); }));
    click(window, u"Позиция 5"_s);
    EXPECT_FALSE(findShown(window, u"Сохранить правку"_s));
    check->letGo();
    EXPECT_TRUE(shows(window, u"Настройка шпросов · Позиция 5"_s));
}

TEST_F(LayoutScreenTest, anotherKindOfBarIsForNewLayoutsOnly)
{
    open();
    ASSERT_TRUE(shows(window, u"Получат шпросы: 24 · без шпросов: 7"_s));
    const QString refusal =
        u"Часть выбранных позиций уже имеет сохранённую раскладку, а часть — новый черновик. Оставьте отмеченными "
        "позиции одного типа либо сначала выберите для всех единый шаблон."_s;
    click(window, u"spross-bar-selector"_s);
    press(window, Qt::Key_Return); // the one that it shows
    EXPECT_FALSE(findShown(window, refusal));
    click(window, u"Накладной"_s);
    ASSERT_TRUE(shows(window, refusal));
    EXPECT_TRUE(shows(window, u"G-18 · 18 мм · Белый"_s));
    click(window, u"spross-choose-template"_s);
    click(window, u"spross-template-option-cross"_s);
    click(window, u"spross-template-picker-confirm"_s);
    ASSERT_TRUE(shows(window, u"Крест"_s));
    click(window, u"Накладной"_s);
    EXPECT_TRUE(shows(window, u"N-26 · 26 мм"_s));
    EXPECT_TRUE(shows(window, u"Цвет: по отделке профиля каждой позиции, отдельно снаружи и изнутри."_s));
}

TEST_F(LayoutScreenTest, withoutBarsTheControlsSayWhy)
{
    open(false);
    ASSERT_TRUE(shows(window, u"В справочнике нет активных шпросов."_s));
    EXPECT_EQ(service.requests("POST", orderPath(orderId, u"/decorative-bars/preview"_s)).size(), 0);
}

} // namespace layout_screen_test
