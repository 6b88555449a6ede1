#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

#include <gtest/gtest.h>
#include <QSignalSpy>
#include <QTest>

namespace button_test {

using namespace Qt::StringLiterals;

TEST(Button, whileBusyItTakesNoPressesButKeepsTheFocus)
{
    Button button({.text = u"Сохранить"_s, .busyText = u"Сохранение..."_s});
    QSignalSpy presses(&button, &Button::clicked);
    const QSize size = button.sizeHint();
    button.show();
    button.setFocus();
    button.setBusy(true);
    QTest::mouseClick(&button, Qt::LeftButton);
    QTest::keyClick(&button, Qt::Key_Return);
    QTest::keyClick(&button, Qt::Key_Space);
    EXPECT_EQ(presses.count(), 0);
    ASSERT_TRUE(QTest::qWaitFor([&] { return button.text() == u"Сохранение..."; }));
    EXPECT_EQ(button.sizeHint(), size); // nothing moves beside it

    button.setBusy(false);
    EXPECT_EQ(button.text(), u"Сохранить"_s);
    EXPECT_TRUE(button.hasFocus());
    QTest::keyClick(&button, Qt::Key_Return);
    EXPECT_EQ(presses.count(), 1);
}

TEST(Card, controlsInsideKeepTheirClicksEvenWhenDisabled)
{
    Card card({.isClickable = true});
    auto* column = columnIn(&card);
    auto* button = new Button({.text = u"Удалить"_s});
    auto* field = new TextField({.label = u"Цена"_s});
    column->addWidget(button);
    column->addWidget(field);
    QSignalSpy presses(&card, &Card::clicked);
    card.resize(300, 200);
    card.show();

    for (QWidget* inside : {static_cast<QWidget*>(button), static_cast<QWidget*>(field)})
        for (const bool isEnabled : {true, false}) {
            inside->setEnabled(isEnabled);
            QTest::mouseClick(card.windowHandle(), Qt::LeftButton, {}, inside->geometry().center());
        }
    EXPECT_EQ(presses.count(), 0);
    QTest::mouseClick(card.windowHandle(), Qt::LeftButton, {}, QPoint(2, 100));
    EXPECT_EQ(presses.count(), 1);
}

} // namespace button_test
