#include "tests/support/heard_texts.h"
#include "tests/support/test_window.h"

#include <QAccessible>

namespace announce_test {

using namespace Qt::StringLiterals;

TEST(Announce, saysTogetherWhatComesAtOnceAndOfOneThingTheNewest)
{
    HeardTexts heard;
    const QObject row;
    announce(u"Позиция сохранена"_s);
    for (int quantity = 2; quantity < 5; ++quantity)
        announce(u"%1 шт."_s.arg(quantity), &row);
    for (int i = 0; i < 2; ++i)
        announce(u"Заказ ФП-14204"_s);
    EXPECT_TRUE(heard.hears(u"Позиция сохранена. 4 шт. Заказ ФП-14204"_s));
}

#ifndef Q_OS_WIN
// Readers speak this role alone, and only when it appears.
TEST(Announce, theSystemGetsANotification)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    sayAloud(u"3 шт."_s);
    QList<QWidget*> said = window.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly);
    said.removeOne(page);
    ASSERT_EQ(said.size(), 1);
    const QAccessibleInterface* spoken = QAccessible::queryAccessibleInterface(said.first());
    EXPECT_EQ(spoken->role(), QAccessible::Notification);
    EXPECT_EQ(spoken->text(QAccessible::Name), u"3 шт."_s);
    EXPECT_TRUE(said.first()->isVisible());
}
#endif

} // namespace announce_test
