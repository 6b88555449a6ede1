/*
 * Checks where the keyboard focus goes when the user moves it, and when the widget that has it is
 * disabled, hidden, deleted or covered by a dialog. Small pages are put into a test window, which
 * gets the keys and clicks; the result is read from the application's focus widget and from
 * whether that widget shows its focus. Handing the focus on can take time, so many checks wait for
 * a state instead of reading it at once. Some tests change application-wide values, such as the
 * double-click interval, and must put them back for the tests that follow.
 */
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/controls/radio_row.h"
#include "ui/dialogs/questions.h"
#include "ui/fields/dropdown_picker.h"
#include "ui/fields/search_field.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/lazy_rows.h"
#include "ui/navigation.h"
#include "ui/pages/back_button.h"

#include <gtest/gtest.h>
#include <QLineEdit>
#include <QScopeGuard>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>

namespace focus_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// "Поиск", then two columns: "1".."3" in the first, "4" and "5" in the second, then "Дальше".
struct ButtonsPage : Page {
    // The buttons are made in the order "Дальше", 4, 5, 1, 2, 3, which is not the order of
    // reading. A Tab order that followed their making would therefore fail. 4 and 5 stand in an
    // area of their own, so a test can hide both together.
    ButtonsPage()
    {
        auto* column = columnIn(this);
        auto* places = new QWidget;
        auto* row = rowIn(places);
        auto* left = addColumn(row, 8, 1);
        column->addWidget(places);
        column->addWidget(add(u"Дальше"_s)); // made before those that stand above it
        area = new QWidget;
        auto* right = columnIn(area);
        row->addWidget(area, 1);
        for (const QString& name : {u"4"_s, u"5"_s})
            right->addWidget(add(name));
        for (const QString& name : {u"1"_s, u"2"_s, u"3"_s})
            left->addWidget(add(name));
    }
    // The hash keeps plain pointers and owns nothing; the layouts give the buttons their parent.
    // An entry must not be used after its button has been deleted.
    Button* add(const QString& name) { return buttons[name] = new Button({.text = name}); }

    QHash<QString, Button*> buttons;
    QWidget* area;
};

// Empty when nothing has the focus, but also when something other than a button has it.
static QString focused()
{
    const auto* button = qobject_cast<QAbstractButton*>(QApplication::focusWidget());
    return button ? button->text() : QString();
}

// Also false when nothing has the focus, so a false result alone does not tell where the focus is.
static bool showsRing()
{
    const auto* pressable = qobject_cast<Pressable*>(QApplication::focusWidget());
    return pressable && pressable->showsFocus();
}

TEST(Focus, tabGoesAsThePageIsRead)
{
    auto* page = new ButtonsPage;
    const TestWindow window(page);
    // Starting from the page itself makes the first Tab arrive at the first button.
    page->setFocus();
    QStringList way;
    for (int i = 0; i < 6; ++i) {
        press(window, Qt::Key_Tab);
        way << focused();
    }
    EXPECT_EQ(way, (QStringList{u"1"_s, u"2"_s, u"3"_s, u"4"_s, u"5"_s, u"Дальше"_s}));
    press(window, Qt::Key_Backtab);
    EXPECT_EQ(focused(), u"5");
}

TEST(Focus, tabEntersAChoiceWhereItStands)
{
    auto* page = new Page;
    auto* column = columnIn(page);
    auto* before = new Button({.text = u"Перед выбором"_s});
    column->addWidget(before);
    QList<RadioRow*> rows;
    for (const QString& name : {u"Первый"_s, u"Второй"_s, u"Третий"_s})
        column->addWidget(rows.emplaceBack(new RadioRow({.text = name})));
    // The second row is checked, so Tab has to pass over the first one. The Down key moves the
    // check along with the focus, and coming back from outside must then lead to the third row.
    rows[1]->setChecked(true);
    const TestWindow window(page);
    before->setFocus();
    press(window, Qt::Key_Tab);
    EXPECT_EQ(QApplication::focusWidget(), rows[1]);
    press(window, Qt::Key_Down);
    EXPECT_TRUE(rows[2]->isChecked());
    press(window, Qt::Key_Backtab);
    press(window, Qt::Key_Tab);
    EXPECT_EQ(QApplication::focusWidget(), rows[2]);
}

TEST(Focus, whatGoesHandsItToItsNeighbour)
{
    using Button = QWidget;
    // Inside this test Button stands for a plain QWidget, as the ways need nothing more. Each way
    // runs once with the focus brought by Tab and once by a click, on a fresh page, because the
    // button is gone afterwards.
    const struct {
        const char* name;
        std::function<void(Button*)> go;
    } ways[] = {{"disabled", [](Button* button) { button->setEnabled(false); }},
        {"hidden", [](Button* button) { button->hide(); }}, {"deleted", [](Button* button) { delete button; }}};
    for (const auto& [name, go] : ways)
        for (const bool isFromKeyboard : {true, false}) {
            SCOPED_TRACE(std::string(name) + (isFromKeyboard ? " by keyboard" : " by mouse"));
            auto* page = new ButtonsPage;
            const TestWindow window(page);
            click(window, u"4"_s);
            EXPECT_FALSE(showsRing());
            // Both ways put the focus on 5; they differ in what follows. After a Tab the focus
            // moves to 4 by itself. After a click it stays nowhere until the next Tab, which then
            // goes to 4.
            if (isFromKeyboard)
                press(window, Qt::Key_Tab);
            else
                click(window, u"5"_s);
            ASSERT_EQ(focused(), u"5");
            go(page->buttons[u"5"_s]);
            EXPECT_FALSE(showsRing()); // and nothing jumps before it is known what comes
            if (!isFromKeyboard) {
                // Nothing having the focus is true at once, so time must pass here to catch a
                // focus that moves on late.
                QTest::qWait(20);
                EXPECT_EQ(focused(), QString()); // the space bar would press what nobody sees chosen
                press(window, Qt::Key_Tab);
            }
            EXPECT_TRUE(waitFor([] { return focused() == u"4"; }));
            EXPECT_TRUE(showsRing());
        }
}

TEST(Focus, comesBackFromADialogOfTheSystemThatDisabledWhatHadIt)
{
    auto* page = new ButtonsPage;
    TestWindow window(page);
    page->buttons[u"5"_s]->setFocus();
    // A window without a parent takes the activation away as a system dialog does. The button is
    // thus disabled while its own window is inactive.
    QWidget files(nullptr, Qt::Dialog);
    files.show();
    files.activateWindow();
    ASSERT_TRUE(waitFor([&] { return !window.isActiveWindow(); }));
    // Disabling the direct children disables all that is inside them. No button can take the focus
    // then, so it must fall to the page.
    for (QWidget* part : page->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        part->setEnabled(false); // as a form does while it sends the file
    files.hide();
    window.activateWindow();
    EXPECT_TRUE(waitFor([&] { return QApplication::focusWidget() == page; })); // where Escape is heard
}

TEST(Focus, aPageThatIsDeletedTakesItNotAlong)
{
    auto* page = new ButtonsPage;
    const TestWindow window(page);
    page->buttons[u"5"_s]->setFocus();
    // The focus widget dies with its page, and no neighbour is left in it. The window has to take
    // the focus, or keys would reach nobody.
    delete page;
    EXPECT_EQ(QApplication::focusWidget(), &window);
}

TEST(Focus, anAreaThatIsOnlyBusyGetsItBack)
{
    const auto before = FocusKeeper::patience;
    for (const bool isShort : {true, false}) {
        // The same absence is short against an hour and long against a millisecond. In the first
        // case the focus waits nowhere; in the second it goes to 3, as 4 is hidden together with
        // 5. Both times it must return to 5 when the area is shown again.
        FocusKeeper::patience = isShort ? 1h : 1ms;
        auto* page = new ButtonsPage;
        const TestWindow window(page);
        page->buttons[u"4"_s]->setFocus();
        press(window, Qt::Key_Tab);
        page->area->hide();
        // An empty focus is there from the start, so without this wait the check below would pass
        // before the focus had a chance to move.
        if (isShort)
            QTest::qWait(10);
        EXPECT_TRUE(waitFor([&] { return focused() == (isShort ? QString() : u"3"_s); }));
        page->area->show();
        EXPECT_TRUE(waitFor([] { return focused() == u"5"; }));
        EXPECT_TRUE(showsRing());
    }
    // Put back by hand: the checks in the loop are EXPECTs, which go on after a failure. An ASSERT
    // there would leave the test early and skip this line.
    FocusKeeper::patience = before;
}

TEST(Focus, aQuickSecondEnterPressesNoNeighbour)
{
    auto* page = new ButtonsPage;
    const TestWindow window(page);
    // Pressing 5 hides it, so the focus moves to 4 while the user's finger may still be on Enter.
    QObject::connect(page->buttons[u"5"_s], &Button::clicked, page, [page] { page->buttons[u"5"_s]->hide(); });
    QSignalSpy presses(page->buttons[u"4"_s], &Button::clicked);
    // A guard and not a last line, because the ASSERT below can leave the test early.
    const auto restore =
        qScopeGuard([before = QApplication::doubleClickInterval()] { QApplication::setDoubleClickInterval(before); });
    // Within a minute the second Enter surely counts as quick and must not press 4. With the
    // interval at 0 the next one is no longer quick and counts.
    QApplication::setDoubleClickInterval(60'000);
    page->buttons[u"4"_s]->setFocus();
    press(window, Qt::Key_Tab);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(waitFor([] { return focused() == u"4"; }));
    press(window, Qt::Key_Return);
    EXPECT_EQ(presses.count(), 0);
    QApplication::setDoubleClickInterval(0);
    press(window, Qt::Key_Return);
    EXPECT_EQ(presses.count(), 1);
}

TEST(Focus, aDialogWhoseOpenerHasGoneGivesItToTheNeighbour)
{
    auto* page = new ButtonsPage;
    const TestWindow window(page);
    page->buttons[u"4"_s]->setFocus();
    press(window, Qt::Key_Tab);
    confirmDialog(*page, {.title = u"Удалить?"_s});
    ASSERT_TRUE(shows(window, u"Удалить?"_s));
    // The button that had the focus when the dialog opened vanishes behind it. On closing, the
    // focus cannot go back to 5 and has to go to 4.
    page->buttons[u"5"_s]->hide();
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([] { return focused() == u"4"; }));
}

TEST(Focus, theSecondClickOfADoubleClickMeetsNothingElse)
{
    auto* page = new ButtonsPage;
    const TestWindow window(page);
    auto* above = new Button({.text = u"Открыть"_s}, page);
    // The button covers the whole page and hides at its first click, so the second half of a
    // double click at this place would fall on 4 below it.
    above->setGeometry(page->rect());
    above->show();
    QObject::connect(above, &Button::clicked, above, &QWidget::hide);
    QSignalSpy opened(above, &Button::clicked), under(page->buttons[u"4"_s], &Button::clicked);
    const QPoint place = page->buttons[u"4"_s]->mapTo(&window, QPoint(10, 10));
    // Sent to the window and not to a widget, so that the receiver is found anew for each event,
    // as with a real mouse.
    QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, place);
    EXPECT_EQ(opened.count(), 1);
    EXPECT_EQ(under.count(), 0);
    clickAt(window, place);
    EXPECT_EQ(under.count(), 1);
    // When both clicks meet the same button, neither may be swallowed: 1 + 2 = 3.
    QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, place); // "+" counts twice
    EXPECT_EQ(under.count(), 3);
}

// A page with either 5 or 300 rows. Both kinds of list get the same source, so the same walk with
// the keys can be checked on each.
struct ListPage : Page {
    explicit ListPage(bool isLong)
    {
        auto* column = columnIn(this);
        column->addWidget(back);
        column->addWidget(search);
        QStringList names;
        for (int i = 1; i <= (isLong ? 300 : 5); ++i)
            names << QString::number(i);
        // A row is a button itself and has another one inside it, so the keys have two columns to
        // move in.
        const auto make = [](const QString& name) {
            auto* card = new Card({.isClickable = true});
            card->setText(name);
            card->setFixedHeight(60);
            rowIn(card)->addWidget(new Button({.text = u"Удалить "_s + name}));
            return card;
        };
        const auto source = rowsOf(
            names, [](const QString& name) { return name; }, make, [](Card*, const QString&) {});
        if (isLong) {
            lazy = new LazyRows;
            column->addWidget(lazy, 1);
            lazy->show(source);
        } else {
            auto* rows = new KeyedRows;
            column->addWidget(rows);
            rows->show(source);
        }
    }
    // These are made before the constructor's body runs, which puts them into the column. The
    // pointer to the lazy list stays null on a short page.
    BackButton* back = new BackButton;
    SearchField* search = new SearchField(u"Поиск"_s);
    LazyRows* lazy = nullptr;
};

TEST(Focus, arrowsGoFromTheSearchThroughTheRows)
{
    for (const bool isLong : {false, true}) {
        SCOPED_TRACE(isLong);
        const TestWindow window(new ListPage(isLong));
        press(window, Qt::Key_F, Qt::ControlModifier);
        ASSERT_TRUE(qobject_cast<QLineEdit*>(QApplication::focusWidget()));
        const QString last = isLong ? u"300"_s : u"5"_s;
        // Down on the last row stays there. Tab goes into the row to its own button, and from then
        // on the arrows and End keep to these buttons: from "Удалить 1" to "Удалить 2" and not
        // back to row 2.
        const std::pair<int, QString> way[] = {{Qt::Key_Down, u"1"_s}, {Qt::Key_Down, u"2"_s}, {Qt::Key_End, last},
            {Qt::Key_Down, last}, {Qt::Key_Home, u"1"_s}, {Qt::Key_Down, u"2"_s}, {Qt::Key_Up, u"1"_s},
            {Qt::Key_Tab, u"Удалить 1"_s}, {Qt::Key_Down, u"Удалить 2"_s}, {Qt::Key_End, u"Удалить "_s + last}};
        for (const auto& [key, row] : way) {
            press(window, key);
            EXPECT_EQ(focused(), row);
            EXPECT_TRUE(showsRing());
            // Having the focus is not enough: 300 rows of 60 pixels are 18000 high, so the list
            // must also scroll until the whole widget lies in the window.
            const QWidget* focus = QApplication::focusWidget();
            EXPECT_TRUE(window.rect().contains(QRect(focus->mapTo(&window, QPoint()), focus->size())));
        }
    }
}

TEST(Focus, everyWayBackPressesThePagesOwnArrow)
{
    auto* page = new ListPage(false);
    const TestWindow window(page);
    // Counting the clicks of the page's arrow shows that the key and the mouse button both go
    // through it, each once.
    QSignalSpy backs(page->back, &BackButton::clicked);
    press(window, Qt::Key_Left, Qt::AltModifier);
    clickAt(window, window.rect().center(), Qt::BackButton);
    EXPECT_EQ(backs.count(), 2);
    confirmDialog(*page, {.title = u"Удалить?"_s});
    ASSERT_TRUE(shows(window, u"Удалить?"_s));
    press(window, Qt::Key_Left, Qt::AltModifier); // a step back closes the dialog only
    EXPECT_TRUE(hides(window, u"Удалить?"_s));
    EXPECT_EQ(backs.count(), 2);
}

TEST(Focus, shiftTurnsTheWheelSideways)
{
    auto* area = new QScrollArea;
    auto* wide = new QWidget;
    // Larger than the view both ways, so the vertical bar could move too and its 0 means
    // something.
    wide->setFixedSize(4000, 4000);
    area->setWidget(wide);
    const TestWindow window(area);
    QWindow* handle = window.windowHandle();
    const QPointF at(200, 200);
    // One notch of an ordinary vertical wheel; only the Shift key makes it sideways.
    QWheelEvent turn(
        at, handle->mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::ShiftModifier, Qt::NoScrollPhase, false);
    QApplication::sendEvent(handle, &turn);
    EXPECT_GT(area->horizontalScrollBar()->value(), 0);
    EXPECT_EQ(area->verticalScrollBar()->value(), 0);
}

TEST(Focus, theFirstArrowInAnOpenDropDownMoves)
{
    auto* page = new Page;
    auto* picker = new DropdownPicker;
    picker->setChoices(
        {{.key = u"1"_s, .text = u"Один"_s}, {.key = u"2"_s, .text = u"Два"_s}, {.key = u"3"_s, .text = u"Три"_s}});
    picker->setCurrent(u"2"_s);
    columnIn(page)->addWidget(picker);
    const TestWindow window(page);
    // Each round starts from the choice of the one before: from 2 down to 3, from 3 up to 2, and
    // with no arrow at all 2 stays.
    const std::pair<int, QString> ways[] = {{Qt::Key_Down, u"3"_s}, {Qt::Key_Up, u"2"_s}, {0, u"2"_s}};
    for (const auto& [key, chosen] : ways) {
        picker->setFocus();
        // This Down only opens the list; the arrow after it must already move by one from the
        // current choice.
        press(window, Qt::Key_Down);
        ASSERT_TRUE(shows(window, u"Один"_s));
        if (key)
            press(window, key);
        press(window, Qt::Key_Return);
        // The list must be gone as well, or the next round would send its keys to a list still
        // closing.
        EXPECT_TRUE(waitFor([&] { return picker->current() == chosen && !window.topLayer(); }));
    }
}

} // namespace focus_test
