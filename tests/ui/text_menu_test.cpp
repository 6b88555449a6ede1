#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QClipboard>
#include <QContextMenuEvent>
#include <QLabel>
#include <QLineEdit>
#include <QScrollBar>
#include <QTimer>

namespace text_menu_test {

using namespace Qt::StringLiterals;

// By the right click, in Russian, with the marked words still marked.
TEST(TextMenu, everyTextHasOurMenu)
{
    auto* page = new QWidget;
    auto* column = columnIn(page, 16, {16, 16, 16, 16});
    auto* name = new TextField({.label = u"Имя"_s});
    auto* note = new TextField({.label = u"Примечание"_s, .leastLines = 2, .mostLines = 4});
    auto* phone = new QLabel(u"+7 900 000-00-00"_s);
    phone->setTextInteractionFlags(Qt::TextSelectableByMouse);
    for (QWidget* text : {static_cast<QWidget*>(name), static_cast<QWidget*>(note), static_cast<QWidget*>(phone)})
        column->addWidget(text);
    column->addStretch(1);
    const TestWindow window(page);
    const auto menuOn = [&](const QWidget* text) {
        clickAt(window, text->mapTo(&window, QPoint(20, text->height() / 2)), Qt::RightButton);
    };

    name->setText(u"Анна Северная"_s);
    auto* line = name->findChild<QLineEdit*>();
    line->setFocus();
    line->setSelection(0, 5);
    menuOn(line);
    ASSERT_TRUE(shows(window, u"Вырезать"_s));
    EXPECT_EQ(line->selectedText(), u"Анна "_s);
    click(window, u"Вырезать"_s);
    ASSERT_TRUE(waitFor([&] { return name->text() == u"Северная"_s; }));

    note->editor()->setFocus();
    menuOn(note->editor());
    click(window, u"Вставить"_s);
    ASSERT_TRUE(waitFor([&] { return note->text() == u"Анна "_s; }));

    menuOn(phone);
    click(window, u"Выделить всё"_s);
    ASSERT_TRUE(waitFor([&] { return phone->hasSelectedText(); }));
    menuOn(phone);
    click(window, u"Копировать"_s);
    EXPECT_TRUE(waitFor([&] { return QGuiApplication::clipboard()->text() == phone->text(); }));
}

// Qt's own one is in English and waits in an event loop of its own.
TEST(TextMenu, aScrollBarHasNone)
{
    auto* bar = new QScrollBar;
    const TestWindow window(bar);
    bool hasMenu = false;
    QTimer::singleShot(200, &window, [&] {
        if (QWidget* menu = QApplication::activePopupWidget())
            hasMenu = menu->close();
    });
    QContextMenuEvent event(QContextMenuEvent::Mouse, {5, 50}, bar->mapToGlobal(QPoint(5, 50)));
    QCoreApplication::sendEvent(bar, &event);
    EXPECT_FALSE(hasMenu);
}

} // namespace text_menu_test
