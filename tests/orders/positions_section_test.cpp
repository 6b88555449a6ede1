#include "orders/page/order_detail_page.h"

#include "demo/orders/orders.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QApplication>

namespace positions_section_test {

using namespace Qt::StringLiterals;

namespace {

// The page of one order of the demo service, as its manager sees it.
struct OpenOrder {
    explicit OpenOrder(SampleOrder sample, const QString& email = u"manager@rivton.test"_s)
        : id(sampleOrderId(sample)), order(*service.data<DemoOrders>().find(id)), member(service, email),
          window(new OrderDetailPage(member, id), {1600, 900})
    {
        EXPECT_TRUE(shows(window, u"Кол-во"_s));
    }
    void chooseAction(const QString& action) // of the first position
    {
        click(window, u"Действия позиции"_s);
        click(window, action);
    }
    QString path(const QString& rest) const { return u"/api/orders/"_s + id + rest; }
    QString itemPath(int place, const QString& rest = {}) const
    {
        return path(u"/items/"_s + textOf(order.items[place], u"id") + rest);
    }

    DemoService service;
    QString id;
    DemoOrder& order; // as the server has it
    PageServices member;
    TestWindow window;
};

QJsonObject bodyOf(const DemoService& service, const QByteArray& method, const QString& path)
{
    const QList<DemoRequest> requests = service.requests(method, path);
    return requests.isEmpty() ? QJsonObject() : requests.last().json();
}

// Notes which rows are painted.
class PaintedRows : public QObject {
public:
    PaintedRows() { qApp->installEventFilter(this); }
    QSet<QObject*> rows;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::Paint && watched->inherits("PositionTableRow"))
            rows.insert(watched);
        return false;
    }
};

} // namespace

TEST(PositionsSection, aClickOnTheQuantityShowsAtOnceAndIsWritten)
{
    OpenOrder open(SampleOrder::changedSinceOffer);
    const int before = integerOf(open.order.items.first(), u"quantity");
    click(open.window, u"Увеличить количество"_s);
    EXPECT_TRUE(findShown(open.window, u"%1 шт"_s.arg(before + 1)));
    const PaintedRows painted;
    click(open.window, u"Увеличить количество"_s);
    EXPECT_TRUE(findShown(open.window, u"%1 шт"_s.arg(before + 2)));
    EXPECT_EQ(painted.rows.size(), 1); // not the whole page
    EXPECT_TRUE(waitFor([&] { return integerOf(open.order.items.first(), u"quantity") == before + 2; }));
}

TEST(PositionsSection, aPositionIsDuplicatedAndDeleted)
{
    OpenOrder open(SampleOrder::missingPrices);
    const qsizetype count = open.order.items.size();
    open.chooseAction(u"Дублировать позицию"_s);
    EXPECT_TRUE(shows(open.window, u"Позиция продублирована"_s));
    EXPECT_TRUE(shows(open.window, u"Открыть позицию %1"_s.arg(count + 1)));

    open.chooseAction(u"Удалить"_s);
    EXPECT_TRUE(shows(open.window, u"Удалить позицию?"_s));
    click(open.window, u"Отмена"_s);
    open.chooseAction(u"Удалить"_s);
    click(open.window, u"Удалить"_s);
    EXPECT_TRUE(shows(open.window, u"Позиция удалена"_s));
    EXPECT_EQ(open.order.items.size(), count);
}

TEST(PositionsSection, aDuplicateThatTheServerLacksIsNotToldAsDone)
{
    OpenOrder open(SampleOrder::missingPrices);
    open.service.answer("POST", open.itemPath(0, u"/duplicate"_s), 502, {});
    open.chooseAction(u"Дублировать позицию"_s);
    EXPECT_TRUE(shows(open.window, u"Ошибка"_s));
    EXPECT_FALSE(findShown(open.window, u"Позиция продублирована"_s));
}

TEST(PositionsSection, whatTheEditorAddedIsBroughtIntoSight)
{
    OpenOrder open(SampleOrder::hundredPositions);
    click(open.window, u"Добавить позицию"_s);
    ASSERT_TRUE(waitFor([&] { return open.member.navigation.pushed != nullptr; }));
    const QJsonObject added = finished(
        postItemDuplicate(open.member.api, open.id, textOf(open.order.items.first(), u"id"), open.order.revision));
    open.member.navigation.pushed->give(PositionEditorResult{readRevision(added), textOf(added, u"id")});
    EXPECT_TRUE(shows(open.window, u"AI проверка"_s)); // below the last position
}

TEST(PositionsSection, aCommentIsWrittenAndRemoved)
{
    OpenOrder open(SampleOrder::missingPrices);
    open.chooseAction(u"Добавить комментарий"_s);
    type(open.window, u"Комментарий"_s, u" Без отлива "_s);
    click(open.window, u"Сохранить"_s);
    EXPECT_TRUE(shows(open.window, u"Комментарий позиции сохранён"_s));
    EXPECT_TRUE(shows(open.window, u"Без отлива"_s));

    open.chooseAction(u"Добавить комментарий"_s);
    type(open.window, u"Комментарий"_s, u"  "_s);
    click(open.window, u"Сохранить"_s);
    EXPECT_TRUE(shows(open.window, u"Комментарий позиции удалён"_s));
    EXPECT_TRUE(bodyOf(open.service, "PUT", open.itemPath(0)).value("notes"_L1).isNull());
}

// Both were at the same position. Nobody's text goes before the other one was seen.
TEST(PositionsSection, aColleaguesTextIsInSightBeforeItIsReplaced)
{
    const struct {
        QString action;
        QString field;
        QString typed;
        QString colleagues; // as it shows
        std::function<Task<QJsonObject>(ApiClient&, QString orderId, QString itemId, std::optional<int>)> write;
        QString key;
    } cases[] = {
        {u"Добавить комментарий"_s, u"Комментарий"_s, u"Без отлива"_s, u"Ручка белая"_s,
            [](ApiClient& api, QString order, QString item, std::optional<int> revision) {
                return putItemComment(api, order, item, u"Ручка белая"_s, revision);
            },
            u"notes"_s},
        {u"Изменить № / метку"_s, u"Метка"_s, u"Холл"_s, u"8 · Кухня"_s,
            [](ApiClient& api, QString order, QString item, std::optional<int> revision) {
                return patchItemPosition(api, order, item, {8, u"Кухня"_s}, false, revision);
            },
            u"position_label"_s},
    };
    for (const auto& [action, field, typed, colleagues, write, key] : cases) {
        OpenOrder open(SampleOrder::missingPrices);
        const QString item = textOf(open.order.items[0], u"id");
        open.chooseAction(action);
        type(open.window, field, typed);
        PageServices colleague(open.service, u"owner@rivton.test"_s);
        const auto revision = readRevision(finished(fetchOrder(colleague.api, open.id)));
        finished(write(colleague.api, open.id, item, revision));

        click(open.window, u"Сохранить"_s);
        click(open.window, u"Загрузить заново"_s);
        ASSERT_TRUE(shows(open.window, u"colleagues-text"_s));
        EXPECT_TRUE(shows(open.window, colleagues));
        EXPECT_TRUE(shows(open.window, typed));
        EXPECT_NE(textOf(open.order.items[0], key), typed);
        click(open.window, u"Сохранить"_s);
        EXPECT_TRUE(waitFor([&] { return textOf(open.order.items[0], key) == typed; }));
        EXPECT_TRUE(hides(open.window, u"colleagues-text"_s));
    }
}

TEST(PositionsSection, aNumberIsCheckedWhileItIsTyped)
{
    OpenOrder open(SampleOrder::missingPrices);
    open.chooseAction(u"Изменить № / метку"_s);
    type(open.window, u"Метка"_s, QString(65, u'я'));
    EXPECT_TRUE(shows(open.window, u"Не больше 64 символов"_s));
    type(open.window, u"Метка"_s, u"Холл"_s);
    type(open.window, u"Номер"_s, u"0"_s);
    EXPECT_FALSE(findShown(open.window, u"Сохранить"_s)->isEnabled());
    type(open.window, u"Номер"_s, {});
    EXPECT_TRUE(shows(open.window, u"Будет показано: —"_s));
    type(open.window, u"Номер"_s, u"7"_s);
    EXPECT_TRUE(shows(open.window, u"Будет показано: 7 · Холл"_s));
    click(open.window, u"Сохранить"_s);
    EXPECT_TRUE(shows(open.window, u"Номер позиции обновлён"_s));
    const QJsonObject sent{
        {u"position_number"_s, 7}, {u"position_label"_s, u"Холл"_s}, {u"confirm_after_offer"_s, false}};
    EXPECT_EQ(bodyOf(open.service, "PATCH", open.itemPath(0, u"/position"_s)), sent);
}

TEST(PositionsSection, renumberingAfterAnOfferIsAskedFirst)
{
    OpenOrder open(SampleOrder::badNumbering);
    click(open.window, u"Перенумеровать"_s);
    EXPECT_TRUE(shows(open.window, u"Перенумеровать после КП?"_s));
    click(open.window, u"Отмена"_s);
    EXPECT_TRUE(open.service.requests("POST").size() == 1); // the sign-in

    click(open.window, u"Перенумеровать"_s);
    click(open.window, u"Перенумеровать"_s);
    EXPECT_TRUE(shows(open.window, u"Позиции перенумерованы"_s));
    EXPECT_TRUE(hides(open.window, u"Есть пропуски или повторяющиеся номера позиций"_s));
}

TEST(PositionsSection, aModuleOpensInItsAssembledPosition)
{
    OpenOrder open(SampleOrder::assemblies);
    click(open.window, u"Развернуть"_s);
    click(open.window, u"Модуль 1"_s);
    EXPECT_TRUE(waitFor([&] { return open.member.navigation.location().endsWith(u"?module=1"_s); }));
}

// One of its windows is larger than the offered one, and its price is still that of the offer.
TEST(PositionsSection, anAssembledPositionSaysThatItsPriceIsOutdated)
{
    DemoService service;
    const QString id = sampleOrderId(SampleOrder::assemblies);
    DemoOrder& order = *service.data<DemoOrders>().find(id);
    DemoOffer offer{.id = u"offer"_s, .version = 3, .issuedAt = order.createdAt};
    for (const QJsonObject& item : std::as_const(order.items))
        offer.lines.insert(textOf(item, u"id"), item);
    const QJsonObject module = listOf(order.groups.first(), u"modules").first().toObject();
    offer.lines[textOf(module, u"order_item_id")].insert("width_mm"_L1, 400);
    order.offers.append(offer);

    PageServices member(service, u"manager@rivton.test"_s);
    TestWindow window(new OrderDetailPage(member, id), {1600, 900});
    EXPECT_TRUE(shows(window, u"цена по КП v3"_s));
    click(window, u"Рассчитать"_s);
    EXPECT_TRUE(hides(window, u"цена по КП v3"_s));
}

TEST(PositionsSection, anAssembledPositionOpensFoldsAndGoesAsAWhole)
{
    OpenOrder open(SampleOrder::assemblies);
    const qsizetype groups = open.order.groups.size();
    const qsizetype modules = listOf(open.order.groups.first(), u"modules").size();
    click(open.window, u"Развернуть"_s);
    EXPECT_TRUE(shows(open.window, u"Модуль 1"_s));
    click(open.window, u"Свернуть"_s);
    EXPECT_TRUE(hides(open.window, u"Модуль 1"_s));

    const auto remove = [&] {
        click(open.window, u"Сборная"_s, Qt::RightButton);
        click(open.window, u"Удалить сборную позицию"_s);
    };
    const QString path = open.path(u"/assembly-groups/"_s + textOf(open.order.groups.first(), u"id"));
    open.service.answer("DELETE", path, DemoReply::failure(422, u"Сервер против"_s));
    remove();
    click(open.window, u"Удалить всё"_s);
    EXPECT_TRUE(shows(open.window, u"Ошибка: Сервер против"_s));
    remove();
    EXPECT_TRUE(shows(open.window, u"%1 изделия и"_s.arg(modules)));
    click(open.window, u"Удалить всё"_s);
    EXPECT_TRUE(shows(open.window, u"Сборная позиция и все её изделия удалены"_s));
    EXPECT_EQ(open.order.groups.size(), groups - 1);
}

TEST(PositionsSection, additionalMaterialsLeadToTheEditor)
{
    OpenOrder open(SampleOrder::missingPrices);
    open.service.answer(
        "GET", open.itemPath(0, u"/additional-materials-summary"_s), DemoReply::failure(503, u"Занят"_s));
    open.chooseAction(u"Дополнительные материалы"_s);
    EXPECT_TRUE(shows(open.window, u"Занят"_s));
    click(open.window, u"Повторить"_s);
    click(open.window, u"Подоконники"_s);
    EXPECT_TRUE(shows(open.window, u"Подоконник 300 мм"_s));
    click(open.window, u"Откосы"_s);
    EXPECT_TRUE(shows(open.window, u"Раздел ещё не подключён"_s));
    click(open.window, u"Расширительные профили"_s);
    click(open.window, u"Изменить в конструкторе"_s);
    ASSERT_TRUE(waitFor([&] { return !open.member.navigation.visited.isEmpty(); }));
    EXPECT_TRUE(open.member.navigation.location().contains(textOf(open.order.items.first(), u"id")));
}

TEST(PositionsSection, whoMayNotEditOnlyLooks)
{
    OpenOrder open(SampleOrder::ofColleague);
    EXPECT_FALSE(findShown(open.window, u"Действия позиции"_s));
    EXPECT_FALSE(findShown(open.window, u"Увеличить количество"_s)->isEnabled());
    EXPECT_FALSE(findShown(open.window, u"Добавить позицию"_s)->isEnabled());
}

// Each write that the server refuses leaves everything as it was and says why.
TEST(PositionsSection, aRefusedWriteIsTold)
{
    OpenOrder open(SampleOrder::badNumbering);
    const auto isTold = [&](const QByteArray& method, const QString& path, const std::function<void()>& act) {
        const QString reason = u"Сервер против: "_s + QString::fromLatin1(method) + path.right(8);
        open.service.answer(method, path, DemoReply::failure(422, reason));
        act();
        return shows(open.window, u"Ошибка: "_s + reason);
    };
    EXPECT_TRUE(
        isTold("POST", open.itemPath(0, u"/duplicate"_s), [&] { open.chooseAction(u"Дублировать позицию"_s); }));
    EXPECT_TRUE(isTold("DELETE", open.itemPath(0), [&] {
        open.chooseAction(u"Удалить"_s);
        click(open.window, u"Удалить"_s);
    }));
    EXPECT_TRUE(isTold("PATCH", open.itemPath(0, u"/position"_s), [&] {
        open.chooseAction(u"Изменить № / метку"_s);
        click(open.window, u"Сохранить"_s);
        click(open.window, u"Изменить"_s);
    }));
    click(open.window, u"Отмена"_s);
    EXPECT_TRUE(isTold("PUT", open.itemPath(0), [&] {
        open.chooseAction(u"Добавить комментарий"_s);
        type(open.window, u"Комментарий"_s, u"Долгий текст"_s);
        click(open.window, u"Сохранить"_s);
    }));
    EXPECT_TRUE(shows(open.window, u"Долгий текст"_s)); // nothing typed is lost
    click(open.window, u"Отмена"_s);
    EXPECT_TRUE(isTold("POST", open.path(u"/items/renumber"_s), [&] {
        click(open.window, u"Перенумеровать"_s);
        click(open.window, u"Перенумеровать"_s);
    }));
    EXPECT_EQ(open.order.items.size(), 5);
}

} // namespace positions_section_test
