#include "demo/orders/orders.h"
#include "tests/app/test_client.h"
#include "ui/pressable.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QTest>

// The client by keyboard and mouse, as people use it all day.
namespace steering_test {

using namespace Qt::StringLiterals;

static QString focusName()
{
    const QWidget* focus = QApplication::focusWidget();
    return focus ? focus->objectName() : QString();
}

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
    QTest::mouseDClick(client.window().windowHandle(), Qt::LeftButton, {},
        card->mapTo(&client.window(), QPoint(card->width() / 3, card->height() / 2)));
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    press(client.window(), Qt::Key_Space); // nothing has been chosen there yet
    EXPECT_FALSE(waitFor([&] { return client.location() != u"/orders/"_s + id; }, std::chrono::milliseconds(100)));

    press(client.window(), Qt::Key_Left, Qt::AltModifier);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
    EXPECT_EQ(focusName(), u"orders-desktop-card-"_s + id);
    EXPECT_FALSE(showsRing());
    press(client.window(), Qt::Key_Return);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders/"_s + id; }));
    clickAt(client.window(), client.window().rect().center(), Qt::BackButton);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}

TEST(Steering, tabGoesOnAfterPagingAndSearching)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"1 / 3"_s));
    findShown(client.window(), u"orders-pagination-previous"_s)->setFocus();
    findShown(client.window(), u"orders-pagination-next"_s)->setFocus();
    for (const QString& page : {u"2 / 3"_s, u"3 / 3"_s}) {
        press(client.window(), Qt::Key_Return);
        ASSERT_TRUE(shows(client.window(), page));
        const bool isLast = page == u"3 / 3";
        EXPECT_TRUE(waitFor([&] {
            return focusName() == (isLast ? u"orders-pagination-previous"_s : u"orders-pagination-next"_s);
        }));
        EXPECT_TRUE(showsRing());
    }
    press(client.window(), Qt::Key_F, Qt::ControlModifier);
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
    do {
        way << focusName();
        press(client.window(), Qt::Key_Tab);
    } while (focusName() != u"shell-member-menu" && way.size() < 12);
    EXPECT_GT(way.size(), 2);
    EXPECT_EQ(way.takeLast(), u"desktop-activity-button");
    for (const QString& section : way)
        EXPECT_TRUE(section.startsWith(u"rail-"_s)) << qPrintable(section);
}

} // namespace steering_test
