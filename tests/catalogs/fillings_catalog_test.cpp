/*
 * Tests the catalog of fillings from the screen down to the requests, with a demo service as the
 * server. The fixture cuts the demo's catalog to three known fillings before a screen exists; open
 * then shows them, and the helpers click in the painted table. Some tests use the screen's state
 * object without a window, where timing or messages are the point. Many arrange failed, late, lost
 * or partial answers and then compare what the user sees with what the server holds. Prepared
 * answers are used up one request at a time, in order, so a repeated click reaches the demo
 * itself.
 */
#include "catalog_data/constructor_requests.h"
#include "catalog_data/glass_types.h"
#include "catalogs/fillings/fillings_catalog_screen.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/system_dialogs.h"
#include "ui/lists/data_table.h"

#include <gtest/gtest.h>

namespace fillings_catalog_test {

using namespace Qt::StringLiterals;

static const QString fillingsPath = u"/api/glass-types/"_s;

// Three fillings: one that stands in sample orders, one that does not, one that is switched off.
class FillingsCatalog : public testing::Test {
protected:
    FillingsCatalog()
    {
        // The order of the new list is relied on below: index 0 is the filling used in orders, and
        // index 1 is the unused one that tests copy to make longer catalogs. The changed records
        // are copies, complete before the list is replaced.
        QList<QJsonObject>& all = service.data<DemoCatalogs>().fillings;
        QJsonObject unused = *withId(all, u"glass-unit-1"_s), inactive = *withId(all, u"glass-unit-2"_s);
        unused.insert("formula"_L1, u"5М1"_s);
        inactive.insert("formula"_L1, u"6М1"_s);
        inactive.insert("is_active"_L1, false);
        all = {*withId(all, u"glass-32"_s), unused, inactive};
    }
    // Replaces any earlier window. Seeing 5М1 means that the rows have arrived, so a test can go
    // on to click them.
    void open()
    {
        window.emplace(new FillingsCatalogScreen(member));
        ASSERT_TRUE(shows(*window, u"5М1"_s));
    }
    // A row is busy for a moment after its notice has come.
    void clickInTable(const QString& hint)
    {
        auto* table = window->findChild<DataTable*>();
        // The buttons are painted parts of the table and not widgets, so their state has to be
        // asked of the table. A part without a surface isn't painted at present.
        ASSERT_TRUE(waitFor([&] { return table->findPart(hint).surface && table->findPart(hint).isEnabled; }));
        click(*window, hint);
    }
    const QList<QJsonObject>& onServer() { return service.data<DemoCatalogs>().fillings; }
    void copyUnused()
    {
        click(*window, u"5М1"_s, Qt::RightButton);
        click(*window, u"Дублировать"_s);
    }
    void deleteUnused()
    {
        // A filling used in orders has a different hint on its button, so the first match is the
        // row of 5М1. The second click confirms.
        clickInTable(u"Удалить запись"_s);
        click(*window, u"Удалить"_s);
    }

    // The window is declared last and so is destroyed first, before the services its screen works
    // with.
    DemoService service;
    PageServices member{service};
    std::optional<TestWindow> window;
};

TEST_F(FillingsCatalog, switchesAFillingOffAndOn)
{
    open();
    clickInTable(u"Выключить заполнение"_s); // the first one, that of the samples
    ASSERT_TRUE(shows(*window, u"Заполнение выключено"_s));
    // Of three fillings one was inactive from the start and one has just been switched off, which
    // leaves one for the constructor.
    EXPECT_EQ(finished(fetchConstructorGlassTypes(member.api, demoMainProduction)).size(), 1); // offers it no more
    clickInTable(u"Включить заполнение"_s);
    ASSERT_TRUE(shows(*window, u"Заполнение включено"_s));
    EXPECT_TRUE(isTrue(onServer()[0], u"is_active"));

    // After a refusal the row must return to its former state. The next click looks for the hint
    // to switch off, which an active row alone has.
    service.answer("PUT", fillingsPath + u"glass-32"_s, 403, QJsonObject{{u"detail"_s, u"Нет доступа"_s}});
    clickInTable(u"Выключить заполнение"_s);
    ASSERT_TRUE(shows(*window, u"Нет доступа"_s));
    clickInTable(u"Выключить заполнение"_s); // it is on again
    EXPECT_TRUE(shows(*window, u"Заполнение выключено"_s));
}

TEST_F(FillingsCatalog, aRowThatNoLongerFitsTheFilterLeaves)
{
    open();
    click(*window, u"Фильтры заполнений"_s);
    click(*window, u"Выключенные"_s);
    click(*window, u"Применить"_s);
    // The summary counts shown rows against all rows. Switching on the one inactive filling leaves
    // none that fits, and the row goes without a reload by the user.
    ASSERT_TRUE(shows(*window, u"Фильтр: выключенные · 1 из 3"_s));
    clickInTable(u"Включить заполнение"_s);
    ASSERT_TRUE(shows(*window, u"Нет заполнений по фильтру"_s));
    click(*window, u"Показать все"_s);
    EXPECT_TRUE(shows(*window, u"6М1"_s));
    EXPECT_TRUE(hides(*window, u"Фильтр: выключенные"_s));
}

TEST_F(FillingsCatalog, deletesOnlyWhatNoOrderUses)
{
    open();
    // The part is looked up without clicking: it has to be painted, so that its hint can explain
    // itself, and disabled.
    const PaintedPart used = window->findChild<DataTable*>()->findPart(u"Нельзя удалить: используется в заказах"_s);
    ASSERT_TRUE(used.surface);
    EXPECT_FALSE(used.isEnabled);

    // The order came in after the list was read, so the button was still enabled and the server
    // has the last word. Its reason is shown, and the row stays for a second try.
    service.answer("DELETE", fillingsPath + u"glass-unit-1"_s, 409, QJsonObject{{u"detail"_s, u"Уже в заказе"_s}});
    deleteUnused();
    ASSERT_TRUE(shows(*window, u"Уже в заказе"_s));
    deleteUnused();
    ASSERT_TRUE(shows(*window, u"Заполнение удалено"_s));
    EXPECT_TRUE(hides(*window, u"5М1"_s));
    EXPECT_EQ(onServer().size(), 2);
}

TEST_F(FillingsCatalog, aLostAnswerMakesNoSecondCopy)
{
    open();
    // The copy is made but its answer is lost. The client has to find it on the server, report
    // success and leave four fillings, not five.
    service.breakOff("POST", fillingsPath + u"glass-unit-1/duplicate"_s);
    copyUnused();
    ASSERT_TRUE(shows(*window, u"Заполнение продублировано: 5М1 (копия)"_s));
    EXPECT_EQ(onServer().size(), 4);
    // A clear refusal is no lost answer, so it is reported as a failure. With no detail in the
    // body the general message appears.
    service.answer("POST", fillingsPath + u"glass-unit-1/duplicate"_s, 422, QJsonObject());
    copyUnused();
    EXPECT_TRUE(shows(*window, u"Не удалось продублировать заполнение"_s));
}

// The line has given up on a server that was still at work.
TEST_F(FillingsCatalog, aCopyThatIsMadeLateIsFoundAndNotMadeTwice)
{
    open();
    const QString path = fillingsPath + u"glass-unit-1/duplicate"_s;
    // This answer is given instead of the demo's, so no copy exists yet when the failure is shown.
    service.answer("POST", path, 504, {});
    copyUnused();
    ASSERT_TRUE(shows(*window, u"Не удалось продублировать заполнение"_s));
    // Sends the request past the screen, as if the server had finished its work late.
    finished(member.api.post(path));
    copyUnused();
    EXPECT_TRUE(shows(*window, u"Заполнение продублировано: 5М1 (копия)"_s));
    // The second click found the late copy and took it as its own. That settles the matter, so the
    // third click makes a new copy and the count goes to five.
    EXPECT_EQ(onServer().size(), 4);
    copyUnused(); // now he wants another one
    EXPECT_TRUE(waitFor([&] { return onServer().size() == 5; }));
}

TEST_F(FillingsCatalog, neitherAColleaguesFillingNorACopyInSightIsTheOneThatWasAskedFor)
{
    AnsweredDialogs notices;
    FillingsCatalogState state(member.api, notices);
    finished(state.loadFillingsCatalogScreen());
    QList<QJsonObject>& all = service.data<DemoCatalogs>().fillings;
    // Adds two fillings that came after the list was loaded and resemble a copy, one differing in
    // its formula and the other in its notes. Neither may be taken for the copy that was asked
    // for.
    for (const auto& [key, text] : {std::pair(u"formula"_s, u"4М1"_s), std::pair(u"notes"_s, u"Для бани"_s)}) {
        all.append(all[1]); // of the same type and thickness
        all.last().insert("id"_L1, key);
        all.last().insert(key, text);
    }
    const QString path = fillingsPath + u"glass-unit-1/duplicate"_s;
    service.answer("POST", path, 504, {});
    finished(state.duplicateFilling(u"glass-unit-1"_s));
    // value(0) gives an empty text if nothing was told, so the check fails instead of reading past
    // the end.
    EXPECT_TRUE(notices.told.value(0).startsWith(u"Не удалось продублировать заполнение"_s));
    finished(member.api.post(path)); // the server was still at work
    // Now the late copy is in the list the user sees, so asking again must mean another one.
    finished(state.reloadFillingsCatalog());
    finished(state.duplicateFilling(u"glass-unit-1"_s));
    // Three at first, two of the colleague's, one made late and one made by the last call. Six
    // would mean that the copy in sight was taken for the new one.
    EXPECT_EQ(onServer().size(), 7);
}

TEST_F(FillingsCatalog, aSlowReloadBringsNoDeletedFillingBack)
{
    AnsweredDialogs notices;
    FillingsCatalogState state(member.api, notices);
    finished(state.loadFillingsCatalogScreen());
    const auto old = service.hold("GET", fillingsPath);
    const Task<> reload = state.reloadFillingsCatalog();
    // The list must have been asked for before the deletion starts; otherwise the reload would
    // simply bring the newer list.
    ASSERT_TRUE(waitFor([&] { return old->hasArrived(); }));
    finished(state.deleteFilling(u"glass-unit-1"_s));
    old->letGo();
    finished(reload);
    // The end of the reload task isn't taken as the end of all loading, so the count waits until
    // the state is at rest.
    ASSERT_TRUE(waitFor([&] { return !state.isLoading(); }));
    EXPECT_EQ(state.fillings().size(), 2);
}

TEST_F(FillingsCatalog, aLongCatalogIsThereWholeOrSaysThatItIsNot)
{
    QList<QJsonObject>& all = service.data<DemoCatalogs>().fillings;
    // One more than the 500 of the notice below, so a single part can't hold the whole catalog.
    // The new size goes into each id, copy-4 to copy-501, which keeps the ids distinct.
    while (all.size() < 501) {
        all.append(all[1]);
        all.last().insert("id"_L1, u"copy-%1"_s.arg(all.size()));
    }
    open();
    const auto* table = window->findChild<DataTable*>();
    EXPECT_TRUE(waitFor([&] { return table->model()->rowCount() == 501; }));
    const QString isCut = u"Показаны первые заполнения: 500."_s;
    EXPECT_FALSE(findShown(*window, isCut));

    // Four parts of 100 and a last one of 101 make 501. A part shorter than asked for must
    // therefore not be taken as the end of the list.
    for (int from = 0; from < 400; from += 100) // a server that answers fewer than it was asked for
        service.answer("GET", fillingsPath, 200, listToJson(all.sliced(from, 100)));
    service.answer("GET", fillingsPath, 200, listToJson(all.sliced(400)));
    EXPECT_EQ(finished(fetchGlassTypes(member.api, demoMainProduction, true)).size(), 501);

    // Without ids nothing shows whether a part brings new records. The second, equal part must not
    // be added, which would give 200, nor may the fetch go on forever.
    QList<QJsonObject> nameless = all.first(100);
    for (QJsonObject& filling : nameless)
        filling.remove("id"_L1);
    for (int part = 0; part < 2; ++part)
        service.answer("GET", fillingsPath, 200, listToJson(nameless));
    EXPECT_EQ(finished(fetchGlassTypes(member.api, demoMainProduction, true)).size(), 100);

    // The server repeats its first part when asked for the next. After 300 the list counts as
    // whole, but after a full 500 there may be more, so the notice has to appear.
    const std::pair<int, bool> firstParts[]{{300, false}, {500, true}};
    for (const auto& [size, mayLackSome] : firstParts) {
        for (int part = 0; part < 2; ++part) // a server that knows no second one
            service.answer("GET", fillingsPath, 200, listToJson(all.first(size)));
        window.emplace(new FillingsCatalogScreen(member));
        // The button to add becomes enabled when loading is over; before that, a missing notice
        // would prove nothing.
        ASSERT_TRUE(waitFor([&] { return findShown(*window, u"Добавить"_s)->isEnabled(); }));
        EXPECT_EQ(findShown(*window, u"Показаны первые заполнения: %1."_s.arg(size)) != nullptr, mayLackSome) << size;
    }
}

// Its first part is there at once, and the next time all that was seen before.
TEST_F(FillingsCatalog, nobodyWaitsForAllOfALongCatalog)
{
    // The catalog needs more than two parts of 500, so that the first part, all the rest and the
    // remembered whole can be told apart by their row counts.
    QList<QJsonObject>& all = service.data<DemoCatalogs>().fillings;
    while (all.size() < 1100) {
        all.append(all[1]);
        all.last().insert("id"_L1, u"copy-%1"_s.arg(all.size()));
    }
    // The first screen starts with one part of 500; the second starts with the 1100 remembered
    // from the first, before its own loading has finished.
    for (const int atOnce : {500, 1100}) {
        // Lets the first request through at once. It is there so that the next hold catches the
        // second request and not the first.
        service.hold("GET", fillingsPath)->letGo();
        const auto second = service.hold("GET", fillingsPath);
        window.emplace(new FillingsCatalogScreen(member));
        ASSERT_TRUE(shows(*window, u"5М1"_s));
        const auto* table = window->findChild<DataTable*>();
        EXPECT_EQ(table->model()->rowCount(), atOnce);
        ASSERT_TRUE(waitFor([&] { return second->hasArrived(); }));
        // The rows stay in view while the rest is still on its way.
        EXPECT_TRUE(table->isVisible());
        second->letGo();
        EXPECT_TRUE(waitFor([&] { return table->model()->rowCount() == 1100; }));
        // The round ends only when loading has, so the next screen finds the whole list remembered
        // and not a part of it.
        ASSERT_TRUE(waitFor([&] { return findShown(*window, u"Добавить"_s)->isEnabled(); }));
    }
}

TEST_F(FillingsCatalog, nothingIsAddedBeforeTheTypesAreKnown)
{
    const auto types = service.hold("GET", fillingsPath + u"filling-types"_s);
    window.emplace(new FillingsCatalogScreen(member));
    // Waits for a button that doesn't depend on the types, so that the disabled one beside it is
    // known to be waiting for them and not for the page as a whole.
    ASSERT_TRUE(
        waitFor([&] { return types->hasArrived() && findShown(*window, u"Заполнить справочник"_s)->isEnabled(); }));
    EXPECT_FALSE(findShown(*window, u"Добавить"_s)->isEnabled());
    types->letGo();
    ASSERT_TRUE(shows(*window, u"5М1"_s));
    click(*window, u"Добавить"_s);
    EXPECT_TRUE(shows(*window, u"Одиночное стекло"_s));
}

// The editor of a panel isn't that of a glass unit, and it needs the colours.
TEST_F(FillingsCatalog, nothingIsChangedBeforeTheTypesAreKnown)
{
    // The first visit fills the memory from which the second screen shows its rows while the types
    // are still held back.
    open();
    const auto types = service.hold("GET", fillingsPath + u"filling-types"_s);
    window.emplace(new FillingsCatalogScreen(member));
    ASSERT_TRUE(shows(*window, u"5М1"_s)) << "from the last visit";
    auto* table = window->findChild<DataTable*>();
    // The row is there but can't be edited yet. clickInTable further down waits until the types
    // have arrived and the button is enabled.
    EXPECT_FALSE(table->findPart(u"Редактировать"_s).isEnabled);
    types->letGo();
    clickInTable(u"Редактировать"_s);
    EXPECT_TRUE(shows(*window, u"Формула"_s));
}

TEST_F(FillingsCatalog, aFailedLoadCanBeRepeated)
{
    // The productions are asked for before the fillings, so the first try fails on them and leaves
    // the second answer unused. The repeat fails on the fillings, and the third try loads.
    service.answer("GET", u"/api/productions/"_s, 500, QJsonObject{{u"detail"_s, u"Сервер занят"_s}});
    service.answer("GET", fillingsPath, 500, QJsonObject{{u"detail"_s, u"Сервер занят снова"_s}});
    window.emplace(new FillingsCatalogScreen(member));
    ASSERT_TRUE(shows(*window, u"Сервер занят"_s));
    click(*window, u"Повторить"_s);
    ASSERT_TRUE(shows(*window, u"Сервер занят снова"_s));
    click(*window, u"Повторить"_s);
    EXPECT_TRUE(shows(*window, u"5М1"_s));
}

TEST_F(FillingsCatalog, tellsWhereAFillingIsUsed)
{
    open();
    // The record lacks position, size and quantity on purpose; the dialog must put dashes or 0
    // there. The time is cut from the date, and an archive date marks the order as archived.
    const QJsonObject use{{u"order_number_display"_s, u"4711"_s}, {u"order_created_at"_s, u"2024-11-02 10:15:00"_s},
        {u"order_archived_at"_s, u"2025-01-01"_s}};
    // The server counts five uses but lists two, which brings up the line about the first 2 of 5.
    service.answer("GET", fillingsPath + u"glass-32/usage"_s, 200,
        QJsonObject{{u"usage_count"_s, 5}, {u"order_count"_s, 1}, {u"items"_s, QJsonArray{use, use}}});
    clickInTable(u"Где используется"_s);
    for (const QString& text : {u"Используется: 5 позиций в 1 заказе."_s, u"4711 · —"_s,
             u"Позиция 0\nразмер — · кол-во —"_s, u"2024-11-02"_s, u"Архив"_s, u"Показаны первые 2 из 5."_s})
        EXPECT_TRUE(shows(*window, text)) << text.toStdString();
    click(*window, u"Выключить и убрать из выбора"_s);
    ASSERT_TRUE(shows(*window, u"Заполнение выключено"_s));
    EXPECT_FALSE(isTrue(onServer()[0], u"is_active"));

    // The same row is asked again, now inactive. A failed load gives a message, and the button to
    // switch off is missing because there is nothing left to switch off.
    service.answer("GET", fillingsPath + u"glass-32/usage"_s, 500, QJsonObject());
    clickInTable(u"Где используется"_s);
    EXPECT_TRUE(shows(*window, u"Не удалось загрузить заказы с этим заполнением."_s));
    EXPECT_FALSE(findShown(*window, u"Выключить и убрать из выбора"_s)); // it is off
}

TEST_F(FillingsCatalog, takesAPriceList)
{
    open();
    // The folder is deleted with its object at the end of the test, so it has to live until the
    // import is done. The file is closed first so that its text is on disk.
    QTemporaryDir folder;
    QFile file(folder.filePath(u"прайс.csv"_s));
    // One line with formula, thickness and supplier. The thickness is taken from its own column:
    // 26, though the figures of the formula add up to 1 + 18 + 4 = 23.
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("1М1-18-4И;26;Стеклодом"));
    file.close();
    click(*window, u"Заполнить справочник"_s);
    answerFileDialog(file.fileName());
    EXPECT_TRUE(shows(*window, u"Справочник заполнен: добавлено 1, уже было 0."_s));
    EXPECT_TRUE(shows(*window, u"26 мм"_s));
}

TEST_F(FillingsCatalog, addsAFilling)
{
    open();
    click(*window, u"Добавить"_s);
    click(*window, u"Одиночное стекло"_s);
    type(*window, u"Название"_s, u"Витраж"_s);
    type(*window, u"Толщина, мм"_s, u"8"_s);
    click(*window, u"Сохранить"_s);
    ASSERT_TRUE(hides(*window, u"Новое заполнение"_s));
    // The editor is gone before the list is complete again, so the fourth row has to be waited
    // for. After that the rows must still open in the editor.
    ASSERT_TRUE(waitFor([&] { return window->findChild<DataTable*>()->model()->rowCount() == 4; }));
    clickInTable(u"Редактировать"_s);
    EXPECT_TRUE(shows(*window, u"Формула"_s));
}

TEST(NewCompany, isOfferedFillingsOfItsOwnCatalog)
{
    const DemoService service;
    PageServices member(service, u"start@rivton.test"_s);
    const QList<QJsonObject> offered = finished(fetchConstructorGlassTypes(member.api, demoNewProduction));
    // Without this check an empty list would pass, since the loop would have nothing to compare.
    EXPECT_FALSE(offered.isEmpty());
    for (const QJsonObject& filling : offered)
        EXPECT_EQ(textOf(filling, u"production_id"), demoNewProduction);
}

} // namespace fillings_catalog_test
