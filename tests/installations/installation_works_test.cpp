/*
 * Works the installation card as a member would, by clicks, typing and keys, and compares the
 * result with what the demo server holds or was sent. A test opens a sample installation, which
 * also sets the id that the helpers use, then changes the card and mostly saves it; the server's
 * record is compared only after the notice of saving. A second signed-in client on the same
 * service plays the colleague who writes in between. Two tests put the line list into a window of
 * its own, without a server.
 */
#include "demo/installations/installations.h"
#include "installations/card/installation_card.h"
#include "installations/card/installation_draft.h"
#include "installations/card/line_list.h"
#include "installations/records/installation_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/lists/data_table.h"

#include <gtest/gtest.h>
#include <QTest>

#include <algorithm>

namespace installation_works_test {

using namespace Qt::StringLiterals;

class CardSections : public testing::Test {
protected:
    // Sets id before anything else, because path and onServer depend on it. A failed ASSERT leaves
    // only this helper; the test itself runs on.
    void open(SampleInstallation installation)
    {
        id = sampleInstallationId(installation);
        showInstallationCard(*page, api, {.id = id}, {});
        ASSERT_TRUE(shows(window, u"Сохранено"_s));
    }
    void save()
    {
        click(window, u"Сохранить"_s);
        ASSERT_TRUE(shows(window, u"Карточка монтажа сохранена"_s));
    }
    QString path(const QString& rest) const { return u"/api/installations/"_s + id + rest; }
    // Gives the demo server's own record and no copy, so a value to compare with later has to be
    // taken out before the card is saved.
    const DemoInstallation& onServer() { return *service.data<DemoInstallations>().find(id); }
    QStringList namesOnServer()
    {
        QStringList names;
        for (const QJsonObject& line : onServer().lines)
            names << textOf(line, u"name_snapshot");
        return names;
    }

    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page, {1280, 2400}}; // everything in sight
    QString id;
};

TEST_F(CardSections, keepTheLinesInTheOrderOfTheMember)
{
    open(SampleInstallation::overlap);
    QStringList expected = namesOnServer();
    // Both clicks meet the first row: lines A, B, C become B, C and then C, B, just as expected is
    // changed below.
    click(window, u"Удалить"_s);
    click(window, u"Ниже"_s);
    expected.removeFirst();
    expected.swapItemsAt(0, 1);

    click(window, u"Строка"_s);
    type(window, u"Наименование"_s, u"Уборка"_s);
    // Without a price the editor refuses and stays open, so the name needn't be typed again. For
    // the inner cost 0 is accepted.
    click(window, u"Применить"_s);
    ASSERT_TRUE(shows(window, u"Укажите число от нуля"_s));
    type(window, u"Цена клиенту за единицу"_s, u"700"_s);
    type(window, u"Внутренняя стоимость за единицу"_s, u"0"_s);
    click(window, u"Применить"_s);
    ASSERT_TRUE(hides(window, u"Применить"_s));
    save();
    EXPECT_EQ(namesOnServer(), expected << u"Уборка"_s);
}

// Who only looks at a line has changed nothing of it; his quantity and a colleague's price don't exclude each other.
TEST_F(CardSections, changeALineBesideAColleague)
{
    open(SampleInstallation::overlap);
    click(window, u"Изменить"_s);
    // Applied without a change, the line must not make the card count as unsaved.
    click(window, u"Применить"_s);
    ASSERT_TRUE(hides(window, u"Применить"_s));
    EXPECT_TRUE(findShown(window, u"Сохранено"_s));

    SignedInClient colleague(service, u"owner@rivton.test"_s);
    // The colleague reads the record himself, so his guard is current and his write is taken,
    // while the open card knows nothing of it.
    InstallationRecord now = finished(fetchInstallation(colleague, id));
    now.lines[0].unitSalePrice = 9999;
    const Guard order{now.summary.orderId, now.summary.orderRevision};
    finished(replaceInstallationLines(colleague, id, order, now.lines));
    // The card was opened with the old price, so saving the whole line as shown would undo the
    // 9999; both changes have to survive.
    click(window, u"Изменить"_s);
    type(window, u"Количество"_s, u"7"_s);
    click(window, u"Применить"_s);
    save();
    EXPECT_EQ(numberOf(onServer().lines[0], u"quantity"), 7);
    EXPECT_EQ(numberOf(onServer().lines[0], u"unit_sale_price"), 9999);
}

// The second click comes before the row has gone.
TEST_F(CardSections, loseOneRowWhenItsBinIsPressedTwice)
{
    window.resize(700, 3200); // the lines stand in boxes, whose buttons are widgets
    open(SampleInstallation::overlap);
    const qsizetype lines = namesOnServer().size();
    const auto checks = [this] {
        return listOf(objectOf(onServer().facts, u"technical_assignment"), u"checklist").size();
    };
    const qsizetype checksBefore = checks();
    for (const QString& bin : {u"Удалить пункт"_s, u"Удалить"_s}) {
        // Found once and clicked twice, so that both clicks meet the same button; a new search
        // could find the next row's.
        QWidget* first = findShown(window, bin);
        ASSERT_TRUE(first);
        QTest::mouseClick(first, Qt::LeftButton);
        QTest::mouseClick(first, Qt::LeftButton);
    }
    save();
    EXPECT_EQ(checks(), checksBefore - 1);
    EXPECT_EQ(namesOnServer().size(), lines - 1);
}

TEST(LineList, givesUpOneOfTwoNewLinesThatSayTheSame)
{
    auto* list = new LineList;
    TestWindow narrow(list, {700, 600}); // boxes, whose buttons are widgets
    // Neither line is given more than a name, so the name can't tell which one goes; the second
    // press must not pass for one on its twin.
    list->refresh({{.name = u"Уборка"_s}, {.name = u"Уборка"_s}}, false);
    int removals = 0;
    QObject::connect(list, &LineList::removeWanted, [&removals] { ++removals; });
    ASSERT_TRUE(shows(narrow, u"Удалить"_s));
    QWidget* bin = findShown(narrow, u"Удалить"_s);
    QTest::mouseClick(bin, Qt::LeftButton);
    QTest::mouseClick(bin, Qt::LeftButton);
    EXPECT_EQ(removals, 1);
}

// A long table makes its rows anew while somebody scrolls, also the one that is about to go.
TEST(LineList, showsALineWhoseRemovalIsUnderWay)
{
    auto* list = new LineList;
    const TestWindow wide(list, {1200, 600});
    const QList<InstallationLine> lines(300, {.name = u"Уборка"_s});
    list->refresh(lines, false);
    auto* table = list->findChild<DataTable*>();
    // Sent by hand as if the bin had been pressed. No refresh follows here, so the line stays in
    // the table with its removal under way.
    emit table->buttonPressed(u"new Уборка 0"_s, u"remove"_s);
    // Asks for each row anew, from the last down to the first; the row being removed has to keep
    // its text like the others.
    for (int row = int(lines.size()) - 1; row >= 0; --row)
        EXPECT_EQ(table->row(row).cells[1].text, u"Уборка"_s);
}

TEST_F(CardSections, needAnEntryForAMaterial)
{
    open(SampleInstallation::overlap);
    click(window, u"Строка"_s);
    type(window, u"Наименование"_s, u"Пена"_s);
    click(window, u"Материал"_s);
    click(window, u"Применить"_s);
    EXPECT_TRUE(shows(window, u"Выберите материал из справочника"_s));
    EXPECT_TRUE(findShown(window, u"Новая строка"_s));
}

TEST_F(CardSections, addSuggestedMaterialsOnceAndCorrectTheirQuantity)
{
    open(SampleInstallation::overlap);
    QJsonObject foam{{u"catalog_item_id"_s, u"new-foam"_s}, {u"item_type"_s, u"material"_s},
        {u"name"_s, u"Пена зимняя"_s}, {u"quantity"_s, 2}};
    // Takes foam as it stands at the call, so the later change of its quantity reaches the next
    // suggestion.
    const auto suggest = [&] {
        service.answer(
            "POST", path(u"/material-suggestions"_s), {.json = QJsonObject{{u"suggestions"_s, QJsonArray{foam}}}});
        click(window, u"Подобрать"_s);
    };
    suggest();
    ASSERT_TRUE(shows(window, u"Расчёт неполный"_s));
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Добавлено материалов: 1"_s));
    // The next press saves what the first one added, which the demo service does not know.
    service.answer("PUT", path(u"/lines"_s),
        {.json = QJsonObject{{u"id"_s, id}, {u"order_id"_s, onServer().orderId}, {u"lines"_s, QJsonArray{foam}}}});
    suggest();
    ASSERT_TRUE(shows(window, u"Все предложенные материалы уже добавлены"_s));
    // The card has 2 of new-foam by now. A suggestion of 2 adds nothing, while 5 is offered as a
    // change from 2 to 5 instead of a second line, and waits for consent.
    foam.insert("quantity"_L1, 5);
    suggest();
    ASSERT_TRUE(shows(window, u"2 шт. → 5 шт. · Вручную"_s));
    click(window, u"Применить"_s);
    ASSERT_TRUE(shows(window, u"Изменено количество: 1"_s));
}

TEST_F(CardSections, lowerNobodysQuantityUnasked)
{
    open(SampleInstallation::overlap);
    const QList<InstallationLine> lines = finished(fetchInstallation(api, id)).lines;
    const auto present = std::ranges::find(lines, InstallationLineKind::material, &InstallationLine::kind);
    ASSERT_NE(present, lines.end());
    // Carries the catalogue id of a material already on the card, so it counts as that material,
    // with 0.2 as the lower quantity.
    const QJsonObject fewer{{u"catalog_item_id"_s, present->catalogItemId}, {u"item_type"_s, u"material"_s},
        {u"name"_s, u"Пена зимняя"_s}, {u"quantity"_s, 0.2}};
    service.answer(
        "POST", path(u"/material-suggestions"_s), {.json = QJsonObject{{u"suggestions"_s, QJsonArray{fewer}}}});
    click(window, u"Подобрать"_s);
    ASSERT_TRUE(shows(window, u"Пена зимняя"_s));
    // A smaller quantity is shown but not ticked, so there is nothing to apply until the member
    // picks the row himself.
    EXPECT_FALSE(findShown(window, u"Применить"_s)->isEnabled());
    click(window, u"Пена зимняя"_s);
    click(window, u"Применить"_s);
    ASSERT_TRUE(shows(window, u"Изменено количество: 1"_s));
    save();
    const QList<QJsonObject> sent =
        objectsOf(listOf(service.requests("PUT", path(u"/lines"_s)).last().json(), u"lines"));
    EXPECT_TRUE(std::ranges::any_of(sent, [](const QJsonObject& line) { return line["quantity"_L1] == 0.2; }));
}

// Whoever adds a line then would find nothing to choose from, and no reason.
TEST_F(CardSections, readACatalogAgainThatCouldNotBeRead)
{
    DemoReply works = DemoReply::failure(503, u"Сервер обновляется"_s);
    service.on("GET", u"/api/installations/catalog-items"_s, [&works](const DemoRequest&) { return works; });
    open(SampleInstallation::overlap);
    click(window, u"Строка"_s);
    ASSERT_TRUE(shows(window, u"Не удалось обновить справочник: Сервер обновляется"_s));
    press(window, Qt::Key_Escape); // the notice
    // The first Escape closes the notice, this one the editor; the next click on the button then
    // opens it afresh, and that reads the catalogue again.
    press(window, Qt::Key_Escape);
    works = {.json = QJsonArray{QJsonObject{{u"id"_s, u"1"_s}, {u"name"_s, u"Высотные работы"_s}}}};
    click(window, u"Строка"_s);
    click(window, u"Ручная работа"_s);
    EXPECT_TRUE(shows(window, u"Работа · Высотные работы"_s));
}

// Behind its question nobody would see what has changed.
TEST_F(CardSections, areSeenBeforeWhatHasChangedIsConfirmed)
{
    open(SampleInstallation::overlap);
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    const auto now = std::make_shared<InstallationRecord>(finished(fetchInstallation(colleague, id)));
    InstallationDraft his = InstallationDraft::of(*now);
    his.assignment.insert("work_scope"_L1, u"Только балкон"_s);
    finished(writeInstallationCard(colleague, now, his, true));

    click(window, u"Подтвердить материалы"_s);
    type(window, u"Комментарий"_s, u"Всё готово"_s);
    click(window, u"Подтвердить"_s);
    ASSERT_TRUE(shows(window, u"Монтаж изменился. Проверьте его и повторите."_s));
    // The refusal closes the question, for the new work scope has to be visible before the member
    // confirms a second time.
    EXPECT_TRUE(hides(window, u"Комментарий"_s));
    EXPECT_TRUE(shows(window, u"Только балкон"_s));
    click(window, u"Подтвердить материалы"_s);
    ASSERT_TRUE(shows(window, u"Всё готово"_s)) << "what was typed is still there";
    click(window, u"Подтвердить"_s);
    EXPECT_TRUE(shows(window, u"Материалы подтверждены"_s));
}

TEST_F(CardSections, keepTheNoteOfAnActionUntilTheServerHasTakenIt)
{
    open(SampleInstallation::overlap);
    click(window, u"Действия с монтажом"_s);
    click(window, u"Отменить монтаж"_s);
    click(window, u"installation-cancel"_s);
    ASSERT_TRUE(shows(window, u"Заполните поле"_s));
    type(window, u"Причина отмены"_s, u"Клиент уехал"_s);
    // Serves one request only. The click after the failure reaches the demo server's own handling,
    // with the reason still in its field.
    service.answer("POST", path(u"/cancel"_s), DemoReply::failure(500, u"База данных не отвечает"_s));
    click(window, u"installation-cancel"_s);
    ASSERT_TRUE(shows(window, u"База данных не отвечает"_s));
    click(window, u"installation-cancel"_s);
    ASSERT_TRUE(hides(window, u"Причина отмены"_s));
    EXPECT_EQ(onServer().status, u"cancelled");
    EXPECT_EQ(
        service.requests("POST", path(u"/cancel"_s)).last().json(), (QJsonObject{{u"reason"_s, u"Клиент уехал"_s}}));
    // The catalogue stays open to a cancelled installation, whereas materials can no longer be
    // suggested for it.
    EXPECT_TRUE(waitFor([&] { return findShown(window, u"Справочник"_s)->isEnabled(); }));
    EXPECT_FALSE(findShown(window, u"Подобрать"_s)->isEnabled());
}

TEST_F(CardSections, keepWhatElseStandsInTheChecklist)
{
    const QString own = u"Проёмы совпадают с размерами изделий"_s;
    id = sampleInstallationId(SampleInstallation::overlap);
    QJsonObject& facts = service.data<DemoInstallations>().find(id)->facts;
    // A copy of the JSON object, which is why it is put back into facts below. All this comes
    // before open, as the card reads it there.
    QJsonObject assignment = objectOf(facts, u"technical_assignment");
    assignment.insert(
        "checklist"_L1, QJsonArray{QJsonObject{{u"id"_s, u"a"_s}, {u"label"_s, own}, {u"photo"_s, u"7.jpg"_s}}, 5});
    facts.insert("technical_assignment"_L1, assignment);
    open(SampleInstallation::overlap);
    click(window, own);
    click(window, u"Изменить пункт"_s);
    type(window, u"Пункт проверки"_s, u" Проёмы "_s);
    click(window, u"Обязательный пункт"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Дополнительный"_s));
    save();
    // The item had no required flag, and one click on it gave false, so a missing flag counts as
    // required. The label lost its blanks, photo came through untouched, and the stray 5 is gone.
    const QJsonObject expected{{u"id"_s, u"a"_s}, {u"label"_s, u"Проёмы"_s}, {u"photo"_s, u"7.jpg"_s},
        {u"required"_s, false}, {u"is_done"_s, true}};
    EXPECT_EQ(listOf(objectOf(onServer().facts, u"technical_assignment"), u"checklist"), QJsonArray{expected});
}

} // namespace installation_works_test
