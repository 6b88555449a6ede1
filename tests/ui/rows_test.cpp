/*
 * Checks lists that keep or build their rows by key. KeyedRows must reuse the widget of an id when
 * it is shown again, LazyRows must build only the rows near the view and not let it jump when
 * their real heights become known. Both get a RowSource, made by rowsOf() from the ids, a key, a
 * builder and an updater. The last tests cover copying from item views and a row that scrolls
 * sideways.
 */
#include "tests/support/test_window.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/lazy_rows.h"
#include "ui/lists/list_row.h"
#include "ui/lists/pick_list.h"
#include "ui/pages/scroll_page.h"
#include "ui/sideways_row.h"

#include <gtest/gtest.h>
#include <QClipboard>
#include <QGuiApplication>
#include <QLineEdit>
#include <QScrollBar>
#include <QTest>
#include <QVBoxLayout>

#include <numeric>

namespace rows_test {

using namespace Qt::StringLiterals;

// The id is the text of a new edit, but a refresh sets only the placeholder. So text that was
// typed in is lost only if the widget itself is replaced.
static RowSource editsOf(const QStringList& ids)
{
    return rowsOf(
        ids, [](const QString& id) { return id; }, [](const QString& id) { return new QLineEdit(id); },
        [](QLineEdit* edit, const QString& id) { edit->setPlaceholderText(id); });
}

TEST(KeyedRows, aRefreshKeepsTheRowsWithTheirFocusTextAndScrollPlace)
{
    auto* page = new ScrollPage;
    auto* rows = new KeyedRows;
    page->content()->addWidget(rows);
    QStringList ids;
    for (int i = 0; i < 60; ++i)
        ids << QString::number(i);
    const TestWindow window(page, {400, 300});
    rows->show(editsOf(ids));
    // Lets the layout settle, as otherwise there would be no scroll range yet for the value set
    // below.
    QCoreApplication::processEvents();

    auto* edit = static_cast<QLineEdit*>(rows->row(u"30"_s));
    edit->setFocus();
    edit->setText(u"half typed"_s);
    page->verticalScrollBar()->setValue(700);
    // A row goes, one moves up and one is added. Two of these changes lie above row 30, so it
    // keeps its widget although its index changes.
    ids.removeAt(59);
    ids.move(40, 5);
    ids.insert(10, u"new"_s);
    rows->show(editsOf(ids));
    QCoreApplication::processEvents();

    EXPECT_EQ(rows->row(u"30"_s), edit);
    EXPECT_TRUE(edit->hasFocus());
    EXPECT_EQ(edit->text(), u"half typed"_s);
    EXPECT_EQ(page->verticalScrollBar()->value(), 700);
    EXPECT_EQ(rows->row(u"59"_s), nullptr);

    // The order is now 4, 40, 5, 6, 7, 8, new, 9, with ids[4] in front, so the seven steps pass
    // both the moved row and the added one.
    rows->row(ids[4])->setFocus();
    for (int i = 5; i < 12; ++i) { // the Tab key follows the new order
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(QApplication::focusWidget(), rows->row(ids[i])) << i;
    }
}

// Two equal ids and two empty ones: a row that took the id alone as its key would swallow two of
// the four.
TEST(KeyedRows, missingAndRepeatedIdsStillGetRowsOfTheirOwn)
{
    KeyedRows rows;
    rows.show(editsOf({u"a"_s, {}, {}, u"a"_s}));
    EXPECT_EQ(rows.findChildren<QLineEdit*>().size(), 4);
}

TEST(LazyRows, buildsOnlyWhatIsSeenAndKeepsItsPlaceWhenRowsAboveTurnOutHigher)
{
    QStringList ids;
    for (int i = 0; i < 5000; ++i)
        ids << QString::number(i);
    const auto source = rowsOf(
        ids, [](const QString& id) { return id; },
        [](const QString& id) {
            auto* row = new ListRow;
            // Every third row is 180 high and the others 60, while 100 is assumed for rows that
            // are not built yet, so the guess is wrong for each single row.
            row->setMinimumHeight(id.toInt() % 3 ? 60 : 180);
            return row;
        },
        [](ListRow* row, const QString& id) { row->set({.title = id}); });
    LazyRows rows({.usualHeight = 100});
    rows.resize(500, 600);
    rows.show();
    rows.show(source);
    const auto built = [&] { return rows.findChildren<ListRow*>().size(); };
    // The view is 600 high, so a handful of the 5000 rows is enough to fill it.
    EXPECT_LT(built(), 20);

    rows.scrollTo(u"2500"_s);
    const auto topOf = [&](const QString& id) { return rows.row(id)->mapTo(&rows, QPoint()).y(); };
    ASSERT_TRUE(rows.row(u"2500"_s));
    EXPECT_EQ(topOf(u"2500"_s), 16);
    for (int i = 0; i < 40; ++i) { // upwards over rows that nobody has measured yet
        const QString seen = QString::number(2500 - i);
        // Rows above the view need not be built yet, and only a row that exists can be followed.
        if (!rows.row(seen))
            continue;
        // The row in view must move by just the 30 that were scrolled, even if a row built above
        // it turns out higher or lower than assumed.
        const int before = topOf(seen);
        rows.verticalScrollBar()->setValue(rows.verticalScrollBar()->value() - 30);
        ASSERT_EQ(topOf(seen), before + 30) << i;
    }
    // After all this scrolling, rows that went out of view must not have piled up.
    EXPECT_LT(built(), 60);
}

TEST(LazyRows, aConversationStandsAtItsEndUntilThePersonReadsBack)
{
    QStringList said;
    // The rows will be 60 high, three times the usual height given here, so the end has to be
    // found again once they are measured.
    LazyRows rows({.padding = {}, .gap = 0, .usualHeight = 20, .standsAtEnd = true});
    rows.resize(300, 400);
    rows.show();
    // Goes on counting where the last call ended and shows the whole conversation again, so after
    // 2, 40 and 1 messages the last id is 42.
    const auto say = [&](int messages) {
        for (int i = 0; i < messages; ++i)
            said << QString::number(said.size());
        rows.show(rowsOf(
            said, [](const QString& id) { return id; },
            [](const QString&) {
                auto* row = new QWidget;
                columnIn(row)->addSpacing(60);
                return row;
            },
            [](QWidget*, const QString&) {}));
        QCoreApplication::processEvents();
    };
    // Gives the lower edge of a row in the coordinates of the view, or -1 if the row is not built.
    const auto bottomOf = [&](int message) {
        const QWidget* row = rows.row(QString::number(message));
        return row ? row->mapTo(&rows, QPoint(0, row->height())).y() : -1;
    };
    say(2);
    EXPECT_EQ(bottomOf(1), 400); // few of them stand at the bottom
    say(40);
    EXPECT_EQ(bottomOf(41), 400);
    rows.resize(300, 350); // the field for the next message grows
    QCoreApplication::processEvents();
    EXPECT_EQ(bottomOf(41), 350);

    // Moves away from the end, as somebody does who reads back. From now on a new message must not
    // move what is in view.
    rows.verticalScrollBar()->setValue(600);
    const int before = bottomOf(12);
    say(1);
    EXPECT_EQ(bottomOf(12), before);
    // Going back to the end on purpose also brings the message that came in meanwhile.
    rows.scrollToEnd();
    EXPECT_EQ(bottomOf(42), 350);
}

TEST(ItemLists, copyTheCurrentRowAndNothingWithoutOne)
{
    auto* list = new PickList;
    list->show({{.key = u"a"_s, .text = u"Белый"_s}});
    auto* table = new DataTable({.columns = {{.title = u"Цвет"_s}}, .rowHeight = 50});
    table->show(tableRowsOf(
        QStringList{u"Белый"_s}, [](const QString& id) { return id; },
        [](const QString& id) { return TableRow{.cells = {{.text = id}}}; }));
    // Both lists are item views, so one and the same check serves them.
    for (QAbstractItemView* view : QList<QAbstractItemView*>{list, table}) {
        const TestWindow window(view, {400, 300});
        // A known text in the clipboard shows whether the key has copied nothing or something
        // empty.
        QGuiApplication::clipboard()->setText(u"до"_s);
        view->setCurrentIndex({});
        QTest::keyClick(view, Qt::Key_C, Qt::ControlModifier);
        EXPECT_EQ(QGuiApplication::clipboard()->text(), u"до"_s);
        view->setCurrentIndex(view->model()->index(0, 0));
        QTest::keyClick(view, Qt::Key_C, Qt::ControlModifier);
        EXPECT_EQ(QGuiApplication::clipboard()->text(), u"Белый"_s);
    }
}

TEST(SidewaysRow, aNewChildAtItsEndIsBroughtIntoView)
{
    SidewaysRow row;
    row.resize(250, 40);
    row.show();
    // The view is 250 wide and a child 100, so from the third child on it has to scroll.
    for (int i = 0; i < 5; ++i) {
        auto* child = new QWidget;
        child->setFixedSize(100, 30);
        row.row()->addWidget(child);
        // Called before the layout has given the child its place, so the row must cope with a
        // child whose position is not final. The events processed next let the layout run.
        row.bringIntoView(child);
        QCoreApplication::processEvents();
        const QRect place(child->mapTo(row.viewport(), QPoint()), child->size());
        EXPECT_TRUE(row.viewport()->rect().contains(place)) << i;
    }
}

} // namespace rows_test
