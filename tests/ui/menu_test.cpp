/*
 * Opens menus with the mouse and the keyboard and checks what they answer. MenuPage awaits a menu
 * under its button and stores the answer, and the first test runs it through a table of ways to
 * choose or to cancel. The second test uses offerMenu(), which hands the choice to a callback
 * instead.
 */
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/menu.h"

#include <QPushButton>
#include <QVBoxLayout>

#include <gtest/gtest.h>

namespace menu_test {

using namespace Qt::StringLiterals;

enum class Action { open, copy, remove };

struct MenuPage : QWidget {
    QPushButton* button = new QPushButton(u"Меню"_s, this);
    std::optional<Action> chosen;
    // Tells a cancelled menu from one that is still open, since chosen is empty in both cases.
    int answers = 0;

    MenuPage()
    {
        connect(button, &QPushButton::clicked, this, [this] { ask(); });
    }

    // Runs up to the co_await when the button is clicked and goes on once the menu has closed. The
    // heading and the divider carry an empty action, as they cannot be chosen.
    Task<> ask()
    {
        chosen = co_await showMenuUnder<Action>(*this, *button,
            {{{}, PopupRow::heading(u"Заказ"_s)}, {Action::open, {.text = u"Открыть"_s}},
                {Action::copy, {.text = u"Создать копию"_s, .isEnabled = false}}, {{}, PopupRow::divider()},
                {Action::remove, {.text = u"Удалить"_s, .key = u"order-delete"_s, .isDestructive = true}}});
        ++answers;
    }
};

TEST(Menu, answersWhatWasChosenByMouseOrKeyboard)
{
    struct Case {
        std::function<void(const QWidget&)> choose;
        std::optional<Action> answer;
    };
    // A menu opened by mouse has no current entry, so Down goes to the first one and Up to the
    // last. An entry is found by its text, by its key, or by typing how it begins.
    const Case cases[] = {
        {[](const QWidget& window) { click(window, u"Удалить"_s); }, Action::remove},
        {[](const QWidget& window) { click(window, u"order-delete"_s); }, Action::remove},
        {[](const QWidget& window) { press(window, Qt::Key_Escape); }, std::nullopt},
        {[](const QWidget& window) { press(window, Qt::Key_Down), press(window, Qt::Key_Return); }, Action::open},
        {[](const QWidget& window) { press(window, Qt::Key_Up), press(window, Qt::Key_Space); }, Action::remove},
        {[](const QWidget& window) {
             press(window, Qt::Key_Down), press(window, Qt::Key_Down), press(window, Qt::Key_Return);
         },
            Action::remove}, // past the entry that is disabled
        {[](const QWidget& window) { typeKeys(window, u"уд\n"_s); }, Action::remove},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        auto* page = new MenuPage;
        const TestWindow window(page);
        // The button has the focus before the menu opens, so the last check can tell that closing
        // gives it back.
        page->button->setFocus();
        click(window, u"Меню"_s);
        ASSERT_TRUE(shows(window, u"Открыть"_s));
        one.choose(window);
        // The coroutine goes on later than the key or click, so chosen may be read only after the
        // count has risen.
        ASSERT_TRUE(waitFor([page] { return page->answers == 1; }));
        EXPECT_EQ(page->chosen, one.answer);
        EXPECT_TRUE(hides(window, u"Открыть"_s));
        EXPECT_TRUE(page->button->hasFocus());
    }
}

TEST(Menu, whoOpensItByKeyboardStandsOnItsFirstEntry)
{
    auto* page = new QWidget;
    auto* button = new MenuButton;
    (new QVBoxLayout(page))->addWidget(button);
    // Declared before the window, because the callback writes to it by reference and must not
    // outlive it.
    std::optional<Action> chosen;
    const QList<MenuEntry<Action>> entries{
        {Action::open, {.text = u"Открыть"_s}}, {Action::copy, {.text = u"Копия"_s}}};
    offerMenu<Action>(
        *page, nullptr, button, [=] { return entries; }, [&](Action action) { chosen = action; });
    const TestWindow window(page);
    press(window, Qt::Key_Tab);
    ASSERT_TRUE(button->hasFocus());
    press(window, Qt::Key_Space);
    ASSERT_TRUE(shows(window, u"Копия"_s));
    // No arrow key comes first: Return alone must choose the first entry.
    press(window, Qt::Key_Return);
    EXPECT_TRUE(waitFor([&] { return chosen == Action::open; }));
}

} // namespace menu_test
