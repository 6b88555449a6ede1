/*
 * Drives the client through its window with keys, clicks and navigation, and checks where it ends
 * up, what has the focus and what is kept or told on the way. Each test signs in to a client with
 * its own demo service, so changed orders do not reach the next test. Expected changes are awaited
 * with waitFor or shows; that something does not happen is shown by a waitFor of 100 ms that has
 * to fail.
 */
#include "demo/orders/orders.h"
#include "order_data/order_record.h"
#include "tests/app/test_client.h"
#include "ui/pressable.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QPlainTextEdit>
#include <QTest>

// The client by keyboard and mouse, as people use it all day.
namespace steering_test {

using namespace Qt::StringLiterals;

// Without a focused widget the name is empty, so a comparison fails instead of the test crashing.
static QString focusName()
{
    const QWidget* focus = QApplication::focusWidget();
    return focus ? focus->objectName() : QString();
}

// Also false when nothing has the focus or when the focused widget is no Pressable, as
// qobject_cast passes null through.
static bool showsRing()
{
    const auto* control = qobject_cast<Pressable*>(QApplication::focusWidget());
    return control && control->showsFocus();
}

TEST(Steering, aDoubleClickOnAnOrderOpensTheOrderOnly)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer);
    ASSERT_TRUE(shows(client.window(), u"orders-desktop-card-"_s + id));
    const QWidget* card = findShown(client.window(), u"orders-desktop-card-"_s + id);
    // The click goes to the native window, so the point inside the card is mapped to window
    // coordinates first. No null check is needed, as the card was asserted to be shown.
    QTest::mouseDClick(client.window().windowHandle(), Qt::LeftButton, {},
        card->mapTo(&client.window(), QPoint(card->width() / 3, card->height() / 2)));
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    press(client.window(), Qt::Key_Space); // nothing has been chosen there yet
    EXPECT_FALSE(waitFor([&] { return client.location() != u"/orders/"_s + id; }, std::chrono::milliseconds(100)));

    press(client.window(), Qt::Key_Left, Qt::AltModifier);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
    // Return acts on whatever has the focus, so going back must have put it on the same card
    // again.
    EXPECT_EQ(focusName(), u"orders-desktop-card-"_s + id);
    press(client.window(), Qt::Key_Return);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders/"_s + id; }));
    clickAt(client.window(), client.window().rect().center(), Qt::BackButton);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}

// The journal leads from one order to the next.
TEST(Steering, aQuantityThatIsRefusedIsToldAlthoughAnotherOrderWasOpened)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer), before = u"/orders/"_s + id;
    const QString next = u"/orders/"_s + sampleOrderId(SampleOrder::everyConstruction);
    // Raises the quantity in the first order and heads for the next one by way of the journal,
    // without waiting for the save. The result of the PUT thus comes when the person is already
    // leaving.
    const auto count = [&] {
        client.open(before);
        click(client.window(), u"Увеличить количество"_s);
        client.services().navigation.goTo(u"/activity"_s);
        client.services().navigation.goTo(next);
    };
    const QJsonObject item = client.service.data<DemoOrders>().find(id)->items[0];
    const QString path = u"/api/orders/%1/items/%2"_s.arg(id, textOf(item, u"id"));
    // This refuses the first PUT only: the first count ends back at a message and not at `next`,
    // and the second one, which is saved, gets there.
    client.service.answer("PUT", path, 422, {});
    count();
    EXPECT_TRUE(shows(client.window(), u"Не удалось сохранить количество в заказе"_s));
    EXPECT_NE(client.location(), next);
    count();
    EXPECT_TRUE(waitFor([&] { return client.location() == next; }));

    // Whoever has gone elsewhere while it was being saved is not called away from there.
    const auto held = client.service.hold("PUT", path);
    count();
    client.services().navigation.goTo(u"/settings"_s);
    // The request must have reached the service before it is let go, or the person would not have
    // left during the save.
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    held->letGo();
    // Only when no write is left can the following 100 ms show that the finished save calls nobody
    // away from the settings.
    EXPECT_TRUE(waitFor([&] { return client.services().api.writesUnderWay() == 0; }));
    EXPECT_FALSE(waitFor([&] { return client.location() == next; }, std::chrono::milliseconds(100)));

    // From here on every such PUT is refused, and the hold on top delays the refusal until the
    // client has gone on to `next`. The message then has to send the person back to the order,
    // which is no longer on the screen.
    client.service.on(
        "PUT", u"/api/orders/:id/items/:id"_s, [](const DemoRequest&) { return DemoReply::failure(422, {}); });
    const auto late = client.service.hold("PUT", path);
    count();
    ASSERT_TRUE(waitFor([&] { return client.location() == next; })) << "the way there waits for 2 s only";
    late->letGo();
    EXPECT_TRUE(shows(client.window(), u"Откройте заказ и проверьте количество"_s));
}

TEST(Steering, theEditorThatTheJournalOpensReadsWhatWasJustCounted)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString order = sampleOrderId(SampleOrder::changedSinceOffer);
    const QJsonObject item = client.service.data<DemoOrders>().find(order)->items[0];
    const QString editor = u"/orders/%1/items/%2"_s.arg(order, textOf(item, u"id"));
    const int before = quantityOf(item).value_or(0);
    client.open(u"/orders/"_s + order);
    click(client.window(), u"Увеличить количество"_s);
    client.services().navigation.goTo(u"/activity"_s);
    client.services().navigation.goTo(editor);
    ASSERT_TRUE(waitFor([&] { return client.location() == editor; }));
    // Read without waiting on purpose: once the location is the editor, the service must already
    // have the raised quantity, or the editor would load the old one.
    EXPECT_EQ(quantityOf(client.service.data<DemoOrders>().find(order)->items[0]), before + 1);
}

TEST(Steering, whatIsTypedForTheAssistantOutlivesItsSectionAndIsAskedForAtTheEnd)
{
    TestClient client;
    client.signIn(u"owner@rivton.test"_s);
    const QString text = u"окно 1300 на 1400"_s;
    ASSERT_TRUE(shows(client.window(), u"ai-chat-welcome"_s));
    type(client.window(), u"ai-chat-input"_s, text);
    // The round ends in the assistant's section again, so that its field can be read below.
    // Changing sections must not ask about the unsent text; only closing the window does.
    for (const QString& section : {u"rail-ai"_s, u"rail-orders"_s, u"rail-ai"_s}) {
        click(client.window(), section);
        EXPECT_FALSE(findShown(client.window(), u"Закрыть без сохранения?"_s));
    }
    ASSERT_TRUE(shows(client.window(), u"ai-chat-input"_s));
    EXPECT_EQ(client.window().findChild<QPlainTextEdit*>(u"ai-chat-input"_s)->toPlainText(), text);
    client.window().close();
    EXPECT_TRUE(shows(client.window(), u"Закрыть без сохранения?"_s));
}

TEST(Steering, tabGoesOnAfterPagingAndSearching)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    click(client.window(), u"orders-scope-toggle"_s); // all orders
    ASSERT_TRUE(shows(client.window(), u"1 / 16"_s));
    const QString previous = u"orders-pagination-previous"_s, next = u"orders-pagination-next"_s;
    // `focused` is where the focus belongs after the page has changed. Going from page 2 back to
    // page 1 leaves the previous button without use, so the focus moves to the next button instead
    // of getting lost.
    const struct {
        QString pressed, page, focused;
    } steps[] = {{next, u"2 / 16"_s, next}, {previous, u"1 / 16"_s, next}}; // there is no page before the first
    for (const auto& [pressed, page, focused] : steps) {
        findShown(client.window(), pressed)->setFocus();
        press(client.window(), Qt::Key_Return);
        ASSERT_TRUE(shows(client.window(), page));
        EXPECT_TRUE(waitFor([&] { return focusName() == focused; })) << qPrintable(focusName());
        EXPECT_TRUE(showsRing());
    }
    press(client.window(), Qt::Key_F, Qt::ControlModifier);
    // These keys go to whatever has the focus, so they also prove that Ctrl+F has led to the
    // search.
    typeKeys(client.window(), u"Зайцев"_s);
    ASSERT_TRUE(shows(client.window(), u"1 / 1"_s));
    press(client.window(), Qt::Key_Down);
    EXPECT_TRUE(focusName().startsWith(u"orders-desktop-card-"_s)) << qPrintable(focusName());
}

TEST(Steering, theSectionsComeBeforeTheJournalAndTheMember)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    findShown(client.window(), u"rail-orders"_s)->setFocus();
    QStringList way;
    // Notes the name before each Tab, so the list begins with rail-orders and ends with the stop
    // before the member's menu. The limit of 12 ends the round if that menu is never reached.
    do {
        way << focusName();
        press(client.window(), Qt::Key_Tab);
    } while (focusName() != u"shell-member-menu" && way.size() < 12);
    // At least three stops: two sections and the journal. takeLast then removes the journal, so
    // that the loop below sees nothing but sections.
    EXPECT_GT(way.size(), 2);
    EXPECT_EQ(way.takeLast(), u"desktop-activity-button");
    for (const QString& section : way)
        EXPECT_TRUE(section.startsWith(u"rail-"_s)) << qPrintable(section);
}

TEST(Steering, arrowsGoFromCatalogToCatalog)
{
    TestClient client;
    client.signIn(u"technologist@rivton.test"_s);
    client.window().resize(1280, 800);
    client.open(u"/catalog/door-hardware"_s);
    // Each pair holds the catalog that Tab must reach and the location to which the left arrow
    // leads from it. The second step goes on from where the first ended: door-hardware, hardware,
    // then /catalog.
    for (const auto& [catalog, before] :
        {std::pair{u"Дверная фурнитура"_s, u"/catalog/hardware"_s}, std::pair{u"Оконная фурнитура"_s, u"/catalog"_s}}) {
        press(client.window(), Qt::Key_Tab);
        const auto* segment = qobject_cast<QAbstractButton*>(QApplication::focusWidget());
        ASSERT_TRUE(segment);
        EXPECT_EQ(segment->text(), catalog);
        press(client.window(), Qt::Key_Left);
        EXPECT_TRUE(waitFor([&] { return client.location() == before; }));
    }
}

} // namespace steering_test
