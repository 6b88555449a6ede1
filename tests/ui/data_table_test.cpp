#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/pages/scroll_page.h"

#include <gtest/gtest.h>
#include <QHeaderView>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>

namespace data_table_test {

using namespace Qt::StringLiterals;

struct Item {
    QString id;
    bool isBusy = false;
};

static TableSource sourceOf(const QList<Item>& items)
{
    return tableRowsOf(items, &Item::id, [](const Item& item) {
        return TableRow{.cells = {{.text = item.id, .mark = TableMark::toggle},
                            {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s},
                                 {.name = u"delete"_s, .icon = u"delete"_s, .isEnabled = item.id != u"used"}}}},
            .isBusy = item.isBusy};
    });
}

class Table : public testing::Test {
protected:
    DataTable* table = new DataTable(
        {.columns = {{.title = u"Имя"_s}, {.title = u"Действия"_s, .width = 100, .alignment = Qt::AlignRight}},
            .rowHeight = 50,
            .isClickable = true});
    TestWindow window{table, {500, 400}};
    QSignalSpy rows{table, &DataTable::rowPressed};
    QSignalSpy buttons{table, &DataTable::buttonPressed};
    QSignalSpy marks{table, &DataTable::marked};

    void clickCell(int row, int column, int fromRight = 0)
    {
        const QRect cell = table->visualRect(table->model()->index(row, column));
        const int x = fromRight ? cell.right() - fromRight : cell.left() + 20;
        QTest::mouseClick(table->viewport(), Qt::LeftButton, {}, QPoint(x, cell.center().y()));
    }
};

TEST_F(Table, tellsWhetherTheSwitchAButtonOrTheRowWasPressedAndRefusesWhatIsDisabled)
{
    table->show(sourceOf({{u"free"_s}, {u"used"_s}, {u"busy"_s, true}}));
    clickCell(0, 0);
    EXPECT_EQ(marks.takeFirst(), QVariantList({u"free"_s, 0, true}));
    clickCell(0, 1, 20);
    EXPECT_EQ(buttons.takeFirst(), QVariantList({u"free"_s, u"delete"_s}));
    EXPECT_EQ(rows.count(), 0);
    clickCell(0, 0, 20);
    EXPECT_EQ(rows.takeFirst(), QVariantList({u"free"_s}));

    clickCell(1, 1, 20); // disabled: neither the button nor the row behind it
    clickCell(2, 0);
    clickCell(2, 1, 20);
    EXPECT_EQ(rows.count() + buttons.count() + marks.count(), 0);
}

TEST_F(Table, aPersonFindsAButtonByItsHintInARowFarBelow)
{
    QList<Item> items;
    for (int i = 0; i < 40; ++i)
        items << Item{QString::number(i)};
    table->show(tableRowsOf(items, &Item::id, [](const Item& item) {
        return TableRow{.cells = {{.text = item.id},
                            {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s, .hint = u"Изменить "_s + item.id}}}}};
    }));
    click(window, u"Изменить 33"_s);
    ASSERT_EQ(buttons.count(), 1);
    EXPECT_EQ(buttons.first(), QVariantList({u"33"_s, u"edit"_s}));
}

TEST_F(Table, theKeyboardReachesEveryControlOfARow)
{
    table->show(sourceOf({{u"a"_s}, {u"b"_s}}));
    table->clearFocus();
    table->setFocus(Qt::TabFocusReason);
    for (const int key : {Qt::Key_Down, Qt::Key_Return, Qt::Key_Right, Qt::Key_Space, Qt::Key_Right, Qt::Key_Return})
        press(window, key);
    EXPECT_EQ(rows.takeFirst(), QVariantList({u"b"_s}));
    EXPECT_EQ(marks.takeFirst(), QVariantList({u"b"_s, 0, true}));
    EXPECT_EQ(buttons.takeFirst(), QVariantList({u"b"_s, u"edit"_s}));
}

TEST(DataTable, enterPressesTheOnlyButtonOfARow)
{
    auto* table = new DataTable({.columns = {{.title = u"Имя"_s}, {.title = u"Цена"_s}}, .rowHeight = 50});
    const TestWindow window(table);
    table->show(tableRowsOf(QList<Item>{{u"1"_s}}, &Item::id, [](const Item& item) {
        return TableRow{.cells = {{.text = item.id}, {.buttons = {{.name = u"edit"_s, .icon = u"edit"_s}}}}};
    }));
    QSignalSpy buttons{table, &DataTable::buttonPressed};
    table->setFocus();
    press(window, Qt::Key_Home);
    press(window, Qt::Key_Return);
    ASSERT_EQ(buttons.count(), 1);
    EXPECT_EQ(buttons.first(), QVariantList({u"1"_s, u"edit"_s}));
}

TEST(DataTable, theRowThatTheKeyboardIsAtStaysInSightOfALowerPage)
{
    auto* table = new DataTable({.columns = {{.title = u"Имя"_s}}, .rowHeight = 50, .mostRowsHeight = 600});
    auto* page = new ScrollPage;
    page->content()->addWidget(table);
    const TestWindow window(page, {500, 300});
    table->show(sourceOf(QList<Item>(40, {u"a"_s})));
    ASSERT_TRUE(waitFor([&] { return page->verticalScrollBar()->maximum() > 300; }));
    table->setFocus(Qt::TabFocusReason);
    for (const int key : {Qt::Key_End, Qt::Key_Home, Qt::Key_PageDown, Qt::Key_Up}) {
        press(window, key);
        EXPECT_TRUE(table->viewport()->visibleRegion().contains(table->visualRect(table->currentIndex()).center()))
            << key;
    }
}

// Four layouts around it hear of its height one after the other.
TEST(DataTable, noFrameShowsItBeforeItHasItsHeight)
{
    struct Frames : QObject {
        QList<int> heights;
        bool eventFilter(QObject* watched, QEvent* event) override
        {
            if (event->type() == QEvent::Paint)
                heights.append(static_cast<QWidget*>(watched)->height());
            return false;
        }
    } frames;
    auto* table = new DataTable({.columns = {{.title = u"Имя"_s}}, .rowHeight = 50, .mostRowsHeight = 600});
    auto* card = new QWidget;
    auto* list = new QWidget;
    columnIn(card)->addWidget(list);
    columnIn(list)->addWidget(table);
    auto* page = new ScrollPage;
    page->content()->addWidget(card);
    page->content()->addStretch(1);
    const TestWindow window(page, {500, 700});
    table->show(sourceOf({{u"a"_s}}));
    QTest::qWait(50);
    table->viewport()->installEventFilter(&frames);
    table->show(sourceOf(QList<Item>(8, {u"a"_s})));
    QTest::qWait(50);
    ASSERT_FALSE(frames.heights.isEmpty());
    EXPECT_EQ(QSet(frames.heights.begin(), frames.heights.end()), QSet{400});
}

TEST_F(Table, aRefreshKeepsTheScrollPlace)
{
    QList<Item> items;
    for (int i = 0; i < 500; ++i)
        items << Item{QString::number(i)};
    table->show(sourceOf(items));
    table->verticalScrollBar()->setValue(4321);
    items.removeLast();
    table->show(sourceOf(items));
    EXPECT_EQ(table->verticalScrollBar()->value(), 4321);
}

TEST(DataTable, isAsHighAsItsRowsUpToALimitAndScrollsSidewaysBelowItsLeastWidth)
{
    DataTable table({.columns = {{.title = u"Имя"_s}, {.title = u"Тип"_s, .share = 3}},
        .rowHeight = 80,
        .headerHeight = 40,
        .leastWidth = 600,
        .mostRowsHeight = 560,
        .hasFrame = false});
    table.resize(800, 700);
    table.show();
    for (const auto& [count, height] :
        std::initializer_list<std::pair<int, int>>{{0, 80}, {1, 80}, {7, 560}, {10, 560}}) {
        table.show(sourceOf(QList<Item>(count)));
        EXPECT_EQ(table.sizeHint().height(), 40 + height) << count;
    }
    EXPECT_EQ(table.columnWidth(1), 3 * table.columnWidth(0));
    table.resize(400, 700);
    EXPECT_EQ(table.horizontalHeader()->length(), 600);
}

} // namespace data_table_test
