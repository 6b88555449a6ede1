/*
 * Checks what floats above a page: drop-down lists, hints, menus and dialogs. The first tests
 * compute places from plain numbers. The others put a page into a TestWindow, send it events and
 * look for texts or for the object name of the hint box. ListPage serves the tests in which a
 * list, a row menu and a dialog meet. The delay of HoverHint is shared by all hints, so a test
 * that shortens it puts it back.
 */
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/questions.h"
#include "ui/fields/text_field.h"
#include "ui/navigation.h"
#include "ui/overlays/hint.h"
#include "ui/overlays/popup_list.h"

#include <QHelpEvent>
#include <QStackedWidget>
#include <QTest>

#include <gtest/gtest.h>

namespace popup_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

TEST(Popup, aDropDownOpensWhereThereIsRoom)
{
    struct Case {
        int fieldTop, wanted, top, height; // in a window 600 high, the field is 48 high
    };
    // The list keeps 4 from the field: 100 + 48 + 4 = 152 below it, 452 - 4 - 280 = 168 above it.
    // Where it stays below without fitting, it is cut at the edge of the window: from 434 there
    // are 600 - 434 = 166 left.
    for (const auto& [fieldTop, wanted, top, height] :
        {Case{100, 132, 152, 132}, {100, 280, 152, 280}, {452, 280, 168, 280}, // 100 below it, 452 above
            {382, 280, 434, 166}, // 170 below it are enough
            {500, 44, 552, 44}, {552, 132, 416, 132}}) {
        const DropDownPlace place = dropDownPlace(fieldTop, 48, wanted, 600);
        EXPECT_EQ(place.top, top) << fieldTop;
        EXPECT_EQ(place.height, height) << fieldTop;
    }
}

TEST(Popup, theHintOfARowStandsBesideItsContent)
{
    struct Case {
        QPoint row;
        int anchorWidth, left, top, width;
    };
    // The hint starts 8 to the right of the anchor: 100 + 200 + 8 = 308. It keeps 12 from the
    // edges of the window, so from 708 it narrows to 1000 - 12 - 708 = 280. From 908 too little
    // would be left, so it keeps its 320 and moves back to 668, and a top of -5 becomes 12.
    for (const auto& [row, anchorWidth, left, top, width] :
        {Case{{100, 50}, 200, 308, 50, 320}, {{500, 50}, 200, 708, 50, 280}, {{700, -5}, 200, 668, 12, 320}}) {
        const HoverHintPlace place = hoverHintPlace(row, anchorWidth, {1000, 600});
        EXPECT_EQ(place.left, left);
        EXPECT_EQ(place.top, top);
        EXPECT_EQ(place.width, width);
    }
}

TEST(Popup, aHintAlsoShowsOnADisabledControlAndIsPlainText)
{
    auto* page = new QWidget;
    auto* control = new QWidget(page);
    control->setGeometry(100, 100, 40, 40);
    control->setEnabled(false);
    setHint(control, u"<b>Нет прав</b>"_s);
    const TestWindow window(page);
    const QPoint at(120, 120);
    // The event carries the same point twice, in the control's own coordinates and in those of the
    // screen.
    QHelpEvent rests(QEvent::ToolTip, control->mapFromGlobal(window.mapToGlobal(at)), window.mapToGlobal(at));
    QApplication::sendEvent(control, &rests);
    const QWidget* hint = window.findChild<QWidget*>(u"hint-box"_s);
    ASSERT_TRUE(hint);
    // The tags are still there as characters, so they were not taken for markup.
    EXPECT_EQ(hint->accessibleName(), u"<b>Нет прав</b>"_s);
    QEvent leaves(QEvent::Leave);
    QApplication::sendEvent(control, &leaves);
    // findChild() also finds hidden widgets, so hiding the box would not be enough here.
    EXPECT_TRUE(waitFor([&] { return !window.findChild<QWidget*>(u"hint-box"_s); }));
}

TEST(Popup, theHintOfAFieldDoesNotStayWhileSomebodyTypes)
{
    auto* field = new TextField;
    setHint(field, u"Гостиная"_s);
    const TestWindow window(field);
    // Shown by a direct call, so neither a pointer nor a delay plays a part.
    showHint(field, field->rect(), hintOf(field));
    ASSERT_TRUE(window.findChild<QWidget*>(u"hint-box"_s));
    // The keys go to the inner editor, which is where somebody types, while the hint belongs to
    // the field around it.
    QTest::keyClicks(field->editor(), u"2"_s);
    EXPECT_TRUE(waitFor([&] { return !window.findChild<QWidget*>(u"hint-box"_s); }));
}

TEST(Popup, anExplanationComesOnlyAfterThePointerHasRested)
{
    // The delay is static, so the old value is kept and put back at the end for the tests that
    // follow.
    const auto before = std::exchange(HoverHint::delay, 60ms);
    auto* page = new QWidget;
    auto* row = new QWidget(page);
    row->setGeometry(100, 100, 300, 28);
    new HoverHint(row, u"Ручка с замком"_s, 200);
    const TestWindow window(page);
    // Moves sent to the window handle take the way of real ones, so Qt itself works out which
    // widget is entered and left.
    QWindow* handle = window.windowHandle();
    const QPoint inRow(170, 115), besideIt(170, 400); // no other test leaves the pointer there
    // The pointer only crosses the row. The wait of 100 ms is longer than the delay of 60 ms, so a
    // timer that went on after the pointer had left would show up.
    for (const QPoint place : {besideIt, inRow, besideIt})
        QTest::mouseMove(handle, place);
    QTest::qWait(100);
    EXPECT_FALSE(findShown(window, u"Ручка с замком"_s));
    QTest::mouseMove(handle, inRow);
    EXPECT_TRUE(shows(window, u"Ручка с замком"_s));
    QTest::mouseMove(handle, besideIt);
    // Nothing is waited for here: the explanation has to go at once when the pointer leaves.
    EXPECT_FALSE(findShown(window, u"Ручка с замком"_s));
    HoverHint::delay = before;
}

// A page opens under the pointer that has pressed something else.
TEST(Popup, noExplanationComesBeforeThePointerMoves)
{
    const auto before = std::exchange(HoverHint::delay, 30ms);
    auto* page = new QWidget;
    auto* row = new QWidget(page);
    row->setGeometry(100, 100, 300, 28);
    new HoverHint(row, u"Ручка с замком"_s, 200);
    const TestWindow window(page);
    // The row is hidden while the cursor is put in its place and then appears under it, as on a
    // page that has just opened.
    row->hide();
    const QPoint rests = row->mapToGlobal(QPoint(50, 10));
    QCursor::setPos(rests);
    row->show();
    // It reports the very place where the cursor already stands, so to the row this is no
    // movement, and 80 ms of waiting must bring nothing although the delay is 30 ms.
    QEnterEvent enters({50, 10}, {50, 10}, rests);
    QApplication::sendEvent(row, &enters);
    QTest::qWait(80);
    EXPECT_FALSE(findShown(window, u"Ручка с замком"_s));
    // One pixel to the right is enough to count as a movement.
    QHoverEvent moves(QEvent::HoverMove, {51, 10}, rests + QPointF(1, 0), {50, 10});
    QApplication::sendEvent(row, &moves);
    EXPECT_TRUE(shows(window, u"Ручка с замком"_s));
    HoverHint::delay = before;
}

// A page with a list that can be opened at its top and a row further down that has a menu of its
// own. The two do not overlap, so a click on the row is a click outside the list.
struct ListPage : Page {
    // The outer optional tells whether the list has answered at all, the inner one whether
    // something was chosen.
    std::optional<std::optional<int>> answer;
    QWidget* row = new QWidget(this);
    QString chosen;
    ListPage()
    {
        row->setGeometry(0, 300, 600, 60);
        offerMenu<QString>(
            *this, row, nullptr,
            [] {
                return QList<MenuEntry<QString>>{{u"open"_s, {.text = u"Открыть"_s}}};
            },
            [this](QString value) { chosen = value; });
    }
    Task<> open()
    {
        answer = co_await chooseFromList(
            *this, {{.text = u"Один"_s}, {.text = u"Два"_s}}, {.popup = {.at = {50, 50, 200, 40}}});
    }
};

TEST(Popup, closesOnAClickOutsideOnScrollingAndUnderADialog)
{
    // Each way is run against a page of its own with the list open, and none of them chooses
    // anything.
    const std::function<void(ListPage&, const QWidget&)> ways[] = {
        [](ListPage&, const QWidget& window) {
            clickAt(window, {900, 600});
        },
        [](ListPage& page, const QWidget&) { confirmDialog(page, {.title = u"Точно?"_s}); },
        [](ListPage& page, const QWidget&) { page.hide(); },
        [](ListPage&, const QWidget& window) {
            QWindow* handle = window.windowHandle();
            const QPointF at(900, 600);
            QWheelEvent turn(
                at, handle->mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
            QApplication::sendEvent(handle, &turn);
        },
    };
    for (const auto& close : ways) {
        SCOPED_TRACE(&close - ways);
        auto* page = new ListPage;
        const TestWindow window(page);
        page->open();
        ASSERT_TRUE(shows(window, u"Два"_s));
        close(*page, window);
        ASSERT_TRUE(waitFor([page] { return page->answer.has_value(); }));
        // The list has answered, but with nothing.
        EXPECT_FALSE(*page->answer);
    }
}

TEST(Popup, aRightClickOnARowOpensItsMenu)
{
    auto* page = new ListPage;
    const TestWindow window(page);
    // The row reaches from 300 to 360, so this point lies on it.
    clickAt(window, {200, 320}, Qt::RightButton);
    click(window, u"Открыть"_s);
    EXPECT_TRUE(waitFor([page] { return page->chosen == u"open"_s; }));
}

// Some systems ask for a menu when the button goes down, others when it comes up.
TEST(Popup, aRightClickBesideAListOpensTheMenuThatLiesThere)
{
    // The list must give way to the menu of the row below, whichever half of the click brings the
    // request for the menu.
    for (const bool isOnRelease : {false, true}) {
        auto* page = new ListPage;
        const TestWindow window(page);
        page->open();
        ASSERT_TRUE(shows(window, u"Два"_s));
        const QPointF at(200, 320);
        if (isOnRelease) {
            // With the list open this is whatever lies on top at that point, and it gets both
            // halves of the click.
            QWidget* layer = window.childAt(at.toPoint());
            for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
                QMouseEvent half(type, at, window.mapToGlobal(at), Qt::RightButton, Qt::RightButton, {});
                QApplication::sendEvent(layer, &half);
            }
            ASSERT_TRUE(layer->isVisible()) << "else nobody is asked";
            QContextMenuEvent asks(QContextMenuEvent::Mouse, at.toPoint(), window.mapToGlobal(at.toPoint()));
            QApplication::sendEvent(layer, &asks);
        } else {
            clickAt(window, at.toPoint(), Qt::RightButton);
        }
        EXPECT_TRUE(shows(window, u"Открыть"_s));
        EXPECT_TRUE(hides(window, u"Два"_s));
    }
}

TEST(Popup, aCoveredPageTakesItsDialogAlongAndBringsItBack)
{
    auto* pages = new QStackedWidget;
    auto* page = new ListPage;
    pages->addWidget(page);
    pages->addWidget(new ListPage);
    const TestWindow window(pages);
    confirmDialog(*page, {.title = u"Удалить заказ?"_s});
    pages->setCurrentIndex(1);
    EXPECT_TRUE(hides(window, u"Удалить заказ?"_s));
    // While the other page is in front, no layer may be left that would take its keys or clicks.
    EXPECT_FALSE(window.topLayer());
    pages->setCurrentIndex(0);
    EXPECT_TRUE(shows(window, u"Удалить заказ?"_s));
    // The dialog that came back still listens to the keyboard.
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(hides(window, u"Удалить заказ?"_s));
}

} // namespace popup_test
