/*
 * Checks the geometry of two layouts that place widgets of known sizes: one breaks lines by width,
 * the other shares the width among columns. Widths are chosen at the edge where the arrangement
 * changes, and hidden widgets must give up their place and their gap.
 */
#include "ui/even_columns.h"
#include "ui/flow_layout.h"
#include "ui/pages/scroll_page.h"

#include <gtest/gtest.h>
#include <QCoreApplication>
#include <QVBoxLayout>

namespace flow_layout_test {

static QWidget* box(QWidget* parent, int width, int height)
{
    auto* widget = new QWidget(parent);
    widget->setFixedSize(width, height);
    return widget;
}

TEST(FlowLayout, goesOnInTheNextLineAndPushesDownWhatFollows)
{
    ScrollPage page({.padding = {}, .gap = 0});
    auto* flow = new QWidget;
    auto* layout = new FlowLayout(flow, {.gap = 10, .lineGap = 5});
    // The fourth box is 40 high and so sets the height of whichever line it falls into.
    for (int i = 0; i < 5; ++i)
        layout->addWidget(box(flow, 100, i == 3 ? 40 : 20));
    QWidget* after = box(nullptr, 50, 20);
    page.content()->addWidget(flow);
    page.content()->addWidget(after);
    page.show();

    struct Case {
        int width, expectedHeight;
    };
    // Three boxes need 3 * 100 + 2 * 10 = 320. One pixel less leaves two in a line, so the lines
    // are 20, 40 and 20 high with two gaps of 5: 90 in all. At 105 each box has its own line.
    for (const auto& [width, expectedHeight] :
        {Case{600, 40}, Case{320, 20 + 5 + 40}, Case{319, 20 + 5 + 40 + 5 + 20}, Case{105, 4 * 20 + 40 + 4 * 5}}) {
        page.resize(width, 400);
        QCoreApplication::processEvents();
        EXPECT_EQ(flow->height(), expectedHeight) << width;
        EXPECT_EQ(after->y(), expectedHeight) << width;
    }

    page.resize(320, 400);
    // Width 320 holds three boxes in the first line. Without the second, the third starts at 100 +
    // 10.
    flow->findChildren<QWidget*>().at(1)->hide();
    QCoreApplication::processEvents();
    EXPECT_EQ(flow->findChildren<QWidget*>().at(2)->x(), 110); // no gap is left for what is hidden
}

TEST(EvenColumns, closeUpWhenACellIsHidden)
{
    QWidget cells;
    auto* layout = new EvenColumns(&cells, {.columns = [](int) { return 2; }, .gap = 10});
    for (int i = 0; i < 3; ++i)
        layout->addWidget(box(&cells, 100, 20));
    cells.resize(210, 50);
    cells.show();
    // Three cells in two columns make two rows, 20 + 10 + 20. With one hidden a single row is
    // left, and the last cell moves to the second column at (210 - 10) / 2 + 10 = 110.
    EXPECT_EQ(layout->heightForWidth(210), 50);
    cells.findChildren<QWidget*>().at(0)->hide();
    QCoreApplication::processEvents();
    EXPECT_EQ(layout->heightForWidth(210), 20);
    EXPECT_EQ(cells.findChildren<QWidget*>().at(2)->pos(), QPoint(110, 0));
}

TEST(EvenColumns, endWhereAFieldOfTheWholeWidthEnds)
{
    QWidget cells;
    auto* layout = new EvenColumns(&cells, {.columns = [](int) { return 3; }, .gap = 10});
    for (int i = 0; i < 3; ++i)
        layout->addWidget(new QWidget(&cells));
    // The two gaps leave 80, 81 and 82 pixels for three columns, which covers every remainder of a
    // division by three. The spare pixels must be given out, or the last column would end too
    // early.
    for (const int width : {100, 101, 102}) {
        layout->setGeometry({0, 0, width, 20});
        EXPECT_EQ(cells.findChildren<QWidget*>().at(2)->geometry().right(), width - 1);
    }
}

} // namespace flow_layout_test
