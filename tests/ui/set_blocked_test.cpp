#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/set_blocked.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>
#include <QWheelEvent>

namespace set_blocked_test {

using namespace Qt::StringLiterals;

TEST(SetBlocked, theAreaTakesNeitherClicksNorKeysAndTheFocusComesBack)
{
    auto* page = new QWidget;
    auto* column = columnIn(page);
    auto* area = new QWidget;
    auto* inside = columnIn(area);
    auto* name = new TextField({.label = u"Имя"_s});
    auto* save = new Button({.text = u"Сохранить"_s});
    auto* back = new Button({.text = u"Назад"_s});
    inside->addWidget(name);
    inside->addWidget(save);
    column->addWidget(area);
    column->addWidget(back);
    TestWindow window(page);
    QSignalSpy saves(save, &Button::clicked);
    type(window, u"Имя"_s, u"Анна"_s);

    setBlocked(area, true, BlockLook::faded);
    typeKeys(window, u"xyz"_s);
    const QPoint middle = save->mapTo(&window, save->rect().center());
    QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, middle);
    for (int i = 0; i < 4; ++i) { // the keyboard goes around the area, and leaves it
        press(window, Qt::Key_Tab);
        EXPECT_FALSE(name->editor()->hasFocus() || save->hasFocus());
    }
    name->editor()->setFocus(); // by a screen that does not know of it
    typeKeys(window, u"xyz"_s);
    EXPECT_EQ(name->text(), u"Анна"_s);
    EXPECT_EQ(saves.count(), 0);

    setBlocked(area, false);
    typeKeys(window, u"!"_s);
    EXPECT_EQ(name->text(), u"Анна!"_s);
}

TEST(SetBlocked, aLongListCanBeReadToItsEnd)
{
    auto* area = new QWidget;
    auto* list = new ScrollPage;
    auto* tall = new QWidget;
    tall->setFixedHeight(5000);
    list->content()->addWidget(tall);
    columnIn(area)->addWidget(list);
    TestWindow window(area);
    ASSERT_TRUE(waitFor([list] { return list->verticalScrollBar()->maximum() > 0; }));
    setBlocked(area, true, BlockLook::faded);
    const QPoint middle = area->rect().center();
    QWheelEvent wheel(middle, area->mapToGlobal(middle), {}, {0, -240}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(area->childAt(middle), &wheel);
    EXPECT_GT(list->verticalScrollBar()->value(), 0);
}

} // namespace set_blocked_test
