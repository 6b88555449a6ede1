/*
 * Drives the glazing bar catalogue screen against a demo server held in the test itself, and
 * checks both what the user sees and what was sent or stored. A window test waits for a known bar
 * to appear, prepares how coming requests are answered, acts through captions or widget names,
 * then compares the screen with the server's data. A prepared answer is used up by a matching
 * request, so it has to be set just before the step it is meant for. The form tests at the end
 * need no window.
 */
#include "catalogs/glazing_bars/glazing_bar_catalog_screen.h"
#include "catalogs/glazing_bars/glazing_bar_form.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

static const QString barsPath = u"/api/decorative-bars"_s;

// The members build on each other: the page services take the demo service, and the screen takes
// the page services. C++ destroys members in reverse order of declaration, so this order keeps the
// service alive for as long as the screen exists.
class GlazingBarCatalog : public testing::Test {
protected:
    // Fills in the form but leaves saving to the caller, so a test can still change a field or cut
    // a connection first. The article is typed with spaces around it and the width with a decimal
    // comma; makesANewBar expects them to be sent as G-30 and the number 30.5.
    void typeNewBar()
    {
        click(window, u"Добавить шпрос"_s);
        type(window, u"Артикул"_s, u" G-30 "_s);
        type(window, u"Наименование"_s, u"Шпрос 30 мм"_s);
        type(window, u"Цвет"_s, u"Белый"_s);
        type(window, u"Ширина, мм"_s, u"30,5"_s);
    }
    // Counts in the server's own data, so a duplicate is found whatever the list on screen shows.
    qsizetype barsOnServer() { return service.data<DemoCatalogs>().glazingBars.size(); }

    DemoService service;
    PageServices member{service};
    TestWindow window{new GlazingBarCatalogScreen(member)};
};

TEST_F(GlazingBarCatalog, makesANewBar)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    typeNewBar();
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"G-30 · Шпрос 30 мм"_s));
    const QJsonObject sent = service.requests("POST", barsPath).constLast().json();
    // The kind, the 50 and 100 mm distances and the active flag were not typed, so they come from
    // the presets of a new form. Comparing whole objects also catches a key that is missing or
    // extra, and the unset cavity limits must be explicit nulls.
    const QJsonObject expected{{u"production_id"_s, demoMainProduction}, {u"kind"_s, u"overlay"_s},
        {u"article"_s, u"G-30"_s}, {u"name"_s, u"Шпрос 30 мм"_s}, {u"color"_s, u"Белый"_s}, {u"width_mm"_s, 30.5},
        {u"min_edge_axis_mm"_s, 50}, {u"min_axis_spacing_mm"_s, 100}, {u"min_cavity_width_mm"_s, QJsonValue()},
        {u"max_cavity_width_mm"_s, QJsonValue()}, {u"is_active"_s, true}};
    EXPECT_EQ(sent, expected);
}

TEST_F(GlazingBarCatalog, theFieldThatWasForgottenIsMarked)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    typeNewBar();
    // A lone space counts as empty. Typing a value has to clear the mark by itself, without
    // another save.
    type(window, u"Цвет"_s, u" "_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Заполните поле"_s));
    type(window, u"Цвет"_s, u"Белый"_s);
    EXPECT_TRUE(hides(window, u"Заполните поле"_s));
    type(window, u"Ширина, мм"_s, u"0"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"Укажите число больше 0"_s));
}

TEST_F(GlazingBarCatalog, aRefusedBarStaysTyped)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    // This answer serves one request. The second save gets the demo server's normal handling and
    // succeeds with nothing typed again, which proves that the refusal left the fields alone.
    service.answer("POST", barsPath, 422, QJsonObject{{u"detail"_s, u"Такой артикул уже есть"_s}});
    typeNewBar();
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить шпрос: Такой артикул уже есть"_s));
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"G-30 · Шпрос 30 мм"_s));
}

TEST_F(GlazingBarCatalog, aLostAnswerMakesNoSecondBar)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    const qsizetype before = barsOnServer();
    // The server carries out a broken-off request and only its answer is lost, so the bar exists
    // after the first save although the screen reports no connection. The second save must find
    // that bar instead of making another.
    service.breakOff("POST", barsPath);
    typeNewBar();
    service.breakOff("GET", barsPath); // nor can the client look
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить шпрос: нет соединения с сервером"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Новый шпрос"_s));
    EXPECT_TRUE(shows(window, u"G-30 · Шпрос 30 мм"_s));
    EXPECT_EQ(barsOnServer(), before + 1);
}

TEST_F(GlazingBarCatalog, twoLostAnswersMakeNoSecondBarEither)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    const qsizetype before = barsOnServer();
    // The demo server numbers a new bar by the count: with three bars present, the next is bar-4.
    // The path is needed beforehand to cut the PUT to it.
    const QString made = barsPath + u"/bar-%1"_s.arg(before + 1);
    service.breakOff("POST", barsPath);
    typeNewBar();
    service.breakOff("GET", barsPath);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить шпрос: нет соединения с сервером"_s));
    type(window, u"Наименование"_s, u"Шпрос узкий"_s);
    service.breakOff("PUT", made); // the bar now carries another name than it was made with
    click(window, u"Сохранить"_s);
    // The retry has to be a PUT to the bar already made, not a second POST. The wait also needs
    // the button enabled again, because a click on a disabled one does nothing.
    ASSERT_TRUE(waitFor(
        [&] { return service.requests("PUT", made).size() == 1 && findShown(window, u"Сохранить"_s)->isEnabled(); }));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Новый шпрос"_s));
    EXPECT_TRUE(shows(window, u"G-30 · Шпрос узкий"_s));
    EXPECT_EQ(barsOnServer(), before + 1);
}

TEST_F(GlazingBarCatalog, escapeAsksBeforeASwitchGetsLost)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    click(window, u"G-18 · Шпрос 18 мм"_s);
    click(window, u"Активен"_s);
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
}

TEST_F(GlazingBarCatalog, theStarChoosesAndClearsTheDefault)
{
    ASSERT_TRUE(shows(window, u"decorative-bar-default-bar-2"_s));
    EXPECT_FALSE(findShown(window, u"decorative-bar-default-bar-3"_s)->isEnabled()); // inactive
    EXPECT_TRUE(shows(window, u"Выключен"_s));
    click(window, u"decorative-bar-default-bar-2"_s);
    ASSERT_TRUE(shows(window, u"Шпрос выбран по умолчанию"_s));
    click(window, u"decorative-bar-default-bar-2"_s);
    EXPECT_TRUE(shows(window, u"Выбор шпроса по умолчанию снят"_s));
}

TEST_F(GlazingBarCatalog, theDefaultStandsOutInEveryTheme)
{
    ASSERT_TRUE(shows(window, u"decorative-bar-default-bar-1"_s));
    QWidget* star = findShown(window, u"decorative-bar-default-bar-1"_s);
    // The star is painted anew after each switch and its centre compared with the main colour of
    // the theme then in force, so a star that keeps an earlier theme's colour fails.
    for (int theme = 0; theme < appThemes().size(); ++theme) {
        window.theme.selectTheme(theme);
        EXPECT_EQ(star->grab().toImage().pixelColor(star->rect().center()), colorsOf(star).main) << theme;
    }
}

TEST_F(GlazingBarCatalog, showsWhatTheServerDidWithoutAnAnswer)
{
    ASSERT_TRUE(shows(window, u"decorative-bar-default-bar-2"_s));
    // Only the answer to the PUT is lost and GET still works, so the client can look up what
    // became of its change and report success instead of an error.
    service.breakOff("PUT", barsPath + u"/bar-2"_s);
    click(window, u"decorative-bar-default-bar-2"_s);
    ASSERT_TRUE(shows(window, u"Шпрос выбран по умолчанию"_s));

    service.breakOff("PUT", barsPath + u"/bar-1"_s);
    click(window, u"G-18 · Шпрос 18 мм"_s);
    type(window, u"Наименование"_s, u"Шпрос узкий"_s);
    click(window, u"Сохранить"_s);
    EXPECT_TRUE(shows(window, u"G-18 · Шпрос узкий"_s));
    EXPECT_TRUE(hides(window, u"Наименование"_s));
}

TEST_F(GlazingBarCatalog, aColleaguesChangeIsNotWrittenOverUnseen)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    click(window, u"G-18 · Шпрос 18 мм"_s);
    type(window, u"Наименование"_s, u"Мой"_s);
    // Refers straight into the server's list: writing through it plays the colleague's save, and
    // later reads see what the PUTs stored. No bar may be added or removed meanwhile, or the
    // reference could dangle.
    QJsonObject& bar = *withId(service.data<DemoCatalogs>().glazingBars, u"bar-1"_s);
    bar.insert("name"_L1, u"Чужой"_s);
    bar.insert("color"_L1, u"Дуб"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"в другом окне или другим сотрудником уже сохранено другое: Наименование: Чужой"_s));
    EXPECT_EQ(textOf(bar, u"name"), u"Чужой"_s);
    service.breakOff("PUT", barsPath + u"/bar-1"_s);
    // The order matters: the first GET is held and released at once, so it passes, and the next
    // one is cut. The save can compare with the server, but its PUT loses the answer and the look
    // afterwards fails too.
    service.hold("GET", barsPath)->letGo();
    service.breakOff("GET", barsPath); // nor can the client look
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"нет соединения с сервером"_s));
    type(window, u"Наименование"_s, u"Мой новый"_s); // what he has sent himself is no colleague's
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, u"Артикул"_s));
    EXPECT_EQ(textOf(bar, u"name"), u"Мой новый"_s);
    EXPECT_EQ(textOf(bar, u"color"), u"Дуб"_s); // he had not touched it
}

TEST_F(GlazingBarCatalog, whatIsNoListIsNoEmptyCatalog)
{
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    // Status 200 alone does not make a load good: an object in place of the array must show an
    // error, not a catalogue without bars.
    service.answer("GET", barsPath, 200, QJsonObject{{u"status"_s, u"maintenance"_s}});
    click(window, u"Обновить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось загрузить шпросы"_s));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
}

TEST(GlazingBarCatalogScreen, withoutAProductionNothingCanBeAdded)
{
    DemoService service;
    // Has to be set before the window is built, which is why this test does without the fixture.
    service.answer("GET", u"/api/productions/"_s, 200, QJsonArray());
    PageServices member(service);
    TestWindow window(new GlazingBarCatalogScreen(member));
    ASSERT_TRUE(shows(window, u"Нет активного производства"_s));
    const auto picture = [&] { return findShown(window, u"Добавить шпрос"_s)->grab().toImage(); };
    EXPECT_FALSE(findShown(window, u"Добавить шпрос"_s)->isEnabled());
    const QImage dead = picture();
    click(window, u"Повторить"_s);
    ASSERT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    EXPECT_NE(picture(), dead); // and it looked so
}

TEST(GlazingBarCatalogScreen, showsTheMainProductionWhicheverComesFirst)
{
    DemoService service;
    // The door production is put first, so a screen that simply took the first entry would ask for
    // the wrong bars.
    service.answer("GET", u"/api/productions/"_s, 200,
        QJsonArray{QJsonObject{{u"id"_s, demoDoorProduction}, {u"code"_s, u"doors"_s}},
            QJsonObject{{u"id"_s, demoMainProduction}, {u"code"_s, u"main"_s}}});
    PageServices member(service);
    const TestWindow window(new GlazingBarCatalogScreen(member));
    EXPECT_TRUE(shows(window, u"G-18 · Шпрос 18 мм"_s));
    EXPECT_EQ(
        service.requests("GET", barsPath).constLast().query.queryItemValue(u"production_id"_s), demoMainProduction);
}

TEST(GlazingBarForm, leavesOutWhatABarLacks)
{
    EXPECT_TRUE(glazingBarDetails({{u"width_mm"_s, 18}}).startsWith(u"Межстекольный · 18 мм\n"_s));
}

TEST(GlazingBarForm, showsLengthsAsPeopleWriteThem)
{
    // Lengths may be decimal strings or numbers. Trailing zeros go and the point becomes a comma:
    // 18.50 reads 18,5 and 50.00 reads 50.
    const QJsonObject bar{
        {u"width_mm"_s, u"18.50"_s}, {u"min_edge_axis_mm"_s, u"50.00"_s}, {u"min_axis_spacing_mm"_s, 100}};
    EXPECT_EQ(glazingBarDetails(bar), u"Межстекольный · 18,5 мм\nОтступ от края 50 мм · шаг 100 мм"_s);
    EXPECT_EQ(GlazingBarForm::of(bar).edgeToAxis, u"50"_s);
}

TEST(GlazingBarForm, tellsWhatIsWrong)
{
    const GlazingBarForm good{.article = u"1"_s, .name = u"2"_s, .color = u"3"_s, .kind = u"between_glass"_s};
    // Changes one field of a copy, so each check has a single fault. Fields not named in the good
    // form keep their presets, which is why it has no problem although it sets no width or cavity.
    const auto with = [&good](QString GlazingBarForm::*field, const QString& text) {
        GlazingBarForm form = good;
        form.*field = text;
        return form.problem();
    };
    const QString sizes = u"Заполните обязательные размеры корректными значениями."_s;
    const QString cavity = u"Укажите корректный диапазон камеры стеклопакета."_s;
    EXPECT_EQ(good.problem(), QString());
    // The distance to the edge may be 0, the width may not. A lower cavity limit of 24 passes and
    // 25 fails against the preset upper limit, and for this kind an empty upper limit is an error
    // as well.
    EXPECT_EQ(with(&GlazingBarForm::edgeToAxis, u"0"_s), QString());
    EXPECT_EQ(with(&GlazingBarForm::cavityFrom, u"24,0"_s), QString());
    EXPECT_EQ(with(&GlazingBarForm::width, u"0"_s), sizes);
    EXPECT_EQ(with(&GlazingBarForm::axisSpacing, {}), sizes);
    EXPECT_EQ(with(&GlazingBarForm::color, u"  "_s), sizes);
    EXPECT_EQ(with(&GlazingBarForm::cavityFrom, u"25"_s), cavity);
    EXPECT_EQ(with(&GlazingBarForm::cavityTo, {}), cavity);
}
