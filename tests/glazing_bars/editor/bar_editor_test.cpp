/*
 * Drives the editor for glazing bars as a user would, with pointer, menus, typed sizes and keys,
 * on a drawing of two windows. The fixture opens the editor and keeps its pending result, which
 * ends when a test saves or cancels. Positions are given in millimetres of the whole drawing and
 * turned into places in the window. What the editor did is mostly read from the sizes of the
 * dimension chains, which cover the full 1600 or 1400 mm. The last test reads view settings from
 * JSON without an editor.
 */
#include "glazing_bars/editor/bar_editor.h"

#include "glazing_bars/editor/editor_canvas.h"
#include "tests/support/finished.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

#include <QTest>

namespace position_editor_test {

using namespace Qt::StringLiterals;

namespace {

// Two windows beside each other, each with one pane that has no bars yet.
BarScene twoWindows()
{
    // The windows take up 0 to 800 and 800 to 1600 mm across. Their panes lie 60 mm inside, at 60
    // to 740 and 860 to 1540, and are 60 to 1340 in height.
    QList<GlazingBarEditorModule> modules;
    for (const int number : {0, 1}) {
        const QJsonObject bounds{{u"xMm"_s, 60}, {u"yMm"_s, 60}, {u"widthMm"_s, 680}, {u"heightMm"_s, 1280}};
        const QJsonObject pane{{u"widthMm"_s, 680}, {u"heightMm"_s, 1280}, {u"frameBoundsMm"_s, bounds}};
        GlazingBarEditorModule module{.itemId = QString::number(number),
            .construction = {.width = 800, .height = 1400},
            .cornerMm = {number * 800.0, 0},
            .sizeMm = {800, 1400}};
        module.construction.decorativeBars = {{u"panes"_s, QJsonObject{{u"p"_s, pane}}}};
        modules << module;
    }
    return barSceneOf(u"Позиция 3"_s, modules, {.widthMm = 18}, BarEdge::bottom);
}

} // namespace

// Opens the editor anew for each test. The window is declared before the result because the editor
// is started inside it, and the constructor then waits until the editor is shown. It uses EXPECT
// because the ASSERT macros of gtest cannot be used in a constructor.
class PositionEditorTest : public testing::Test {
protected:
    PositionEditorTest() { EXPECT_TRUE(shows(window, u"Изменений пока нет."_s)); }
    GlazingBarEditorCanvas& canvas() { return *window.findChild<GlazingBarEditorCanvas*>(); }
    // Asks for the layout at each call, so the place is right after the drawing was resized or
    // changed.
    QPoint placeOf(QPointF mm)
    {
        return canvas().mapTo(canvas().window(), canvas().canvasLayout().mmToCanvas(mm).toPoint());
    }
    // Opens the menu at a place and picks an entry; tests also use it to delete or line up a bar.
    // It waits until the entry is gone, because the next click could otherwise land on the menu
    // instead of the drawing.
    void addBar(QPointF mm, const QString& entry)
    {
        clickAt(window, placeOf(mm), Qt::RightButton);
        click(window, entry);
        ASSERT_TRUE(waitFor([&] { return !findShown(window, entry); }));
    }
    QStringList shownSizes() // of the chains
    {
        QStringList sizes;
        for (const GlazingBarChainSegment& segment : canvas().canvasLayout().chainSegments)
            sizes << formatWholeMm(segment.lengthMm);
        return sizes;
    }
    // Waits, since the chains may follow an input only after some events were handled.
    bool showsSizes(const QStringList& sizes)
    {
        return waitFor([&] { return shownSizes() == sizes; });
    }

    TestWindow window{new QWidget};
    Task<std::optional<GlazingBarEditorResult>> result = showGlazingBarPositionEditor(*window.findChild<QWidget*>(),
        twoWindows(), firstBarDocument(twoWindows(), {}, false), u"7"_s, window.preferences.settings);
};

TEST_F(PositionEditorTest, barsAreAddedMovedByTypedSizesUndoneAndSaved)
{
    addBar({400, 700}, u"Добавить горизонтальный шпрос"_s);
    EXPECT_TRUE(showsSizes({u"700"_s, u"700"_s}));
    click(window, u"spross-position-axis-dimension-0-p-horizontal-0-0-construction-left-1"_s);
    type(window, u"spross-position-editor-dimension-input"_s, u"500"_s);
    click(window, u"Изменить"_s);
    EXPECT_TRUE(showsSizes({u"900"_s, u"500"_s})); // in both windows

    // The pane is 1280 mm high, so 1279 would leave 1 mm, less than the 18 mm bar. The size is
    // refused and the chain stays as it was.
    click(window, u"spross-position-cell-dimension-1-p-horizontal-0"_s);
    type(window, u"spross-position-editor-cell-dimension-input"_s, u"1279"_s);
    press(window, Qt::Key_Return);
    EXPECT_TRUE(shows(window, u"Такой размер пересекает соседний шпрос"_s));
    EXPECT_TRUE(showsSizes({u"900"_s, u"500"_s}));

    // The button still names the earlier change, so the refused size has left no step behind.
    // Undoing goes back one step at a time: first the size, then the bar itself.
    click(window, u"Отменить: изменение размера шпроса"_s);
    EXPECT_TRUE(showsSizes({u"700"_s, u"700"_s}));
    press(window, Qt::Key_Z, Qt::ControlModifier);
    EXPECT_TRUE(shows(window, u"Изменений пока нет."_s));
    press(window, Qt::Key_Y, Qt::ControlModifier);
    EXPECT_TRUE(showsSizes({u"700"_s, u"700"_s}));
    click(window, u"Сохранить правку"_s);
    const auto saved = finished(result);
    ASSERT_TRUE(saved);
    EXPECT_TRUE(saved->axesChanged);
    // The bar was added in the first window, yet the second one has it as well. The redo brought
    // back only the adding, hence 700 and not a place from the typed size.
    EXPECT_EQ(saved->axes.value({u"1"_s, u"p"_s}).first().constructionOffsetMm, 700);
}

TEST_F(PositionEditorTest, aDimensionIsMeasuredPinnedAndGivenBack)
{
    addBar({300, 700}, u"Добавить вертикальный шпрос"_s);
    click(window, u"Измерить"_s);
    ASSERT_TRUE(shows(window, u"Измерить: выберите первую точку привязки. Esc — отмена."_s));
    // Both clicks miss by 2 mm and have to catch the nearest line: the bar at 300 here, the outer
    // edge at 1600 below.
    clickAt(window, placeOf({302, 500}));
    ASSERT_TRUE(shows(window, u"Первая точка подсвечена"_s));
    clickAt(window, placeOf({1598, 500}));
    ASSERT_TRUE(waitFor([&] { return canvas().findPart(u"spross-user-measurement-measurement-0"_s).surface; }));
    EXPECT_TRUE(window.findChild<GlazingBarPositionEditor*>()->hasUnsavedWork()); // who closes the window is asked
    press(window, Qt::Key_Escape); // ends the tool, not the editor
    ASSERT_TRUE(hides(window, u"spross-editor-selection-hint"_s));

    click(window, u"spross-user-measurement-measurement-0"_s, Qt::RightButton);
    click(window, u"Закрепить размер"_s);
    EXPECT_TRUE(shows(window, u"Отменить: размер закреплён"_s));
    click(window, u"spross-user-measurement-measurement-0"_s);
    // The measured distance is 1300. Typing 1200 keeps the outer edge in place and moves the bar
    // from 300 to 400.
    type(window, u"spross-user-measurement-input"_s, u"1200"_s);
    press(window, Qt::Key_Return);
    EXPECT_TRUE(showsSizes({u"400"_s, u"1200"_s}));
    click(window, u"Сохранить правку"_s);
    const auto saved = finished(result);
    ASSERT_TRUE(saved);
    ASSERT_EQ(saved->measurements.size(), 1);
    // The anchor has followed the bar: 400 less the 60 mm at which the pane begins is 340.
    EXPECT_EQ(saved->measurements.first().firstAnchor.axisId, u"vertical:left:340.00"_s);
}

TEST_F(PositionEditorTest, inANarrowWindowTheDrawingStaysWhereItIsWhenAToolBegins)
{
    window.resize(900, 700);
    ASSERT_TRUE(waitFor([&] { return canvas().window()->width() == 900; }));
    QTest::qWait(50); // the layout follows
    const QRect place = canvas().geometry();
    click(window, u"Измерить"_s);
    ASSERT_TRUE(shows(window, u"spross-editor-selection-hint"_s));
    // Gives the layout time to move. Without this wait the comparison could pass before the hint
    // had any effect.
    QTest::qWait(50);
    EXPECT_EQ(canvas().geometry(), place);
}

TEST_F(PositionEditorTest, aLowWindowLeavesTheDrawingMostOfItsHeight)
{
    window.resize(911, 441);
    EXPECT_TRUE(waitFor([&] { return canvas().height() > window.height() / 2; }));
}

TEST_F(PositionEditorTest, aBarIsLinedUpWithAnotherOne)
{
    // This entry leads on to a second menu, where the bar is added to one pane instead of the
    // whole line.
    addBar({300, 700}, u"Только этот стеклопакет…"_s);
    click(window, u"Добавить горизонтальный только здесь"_s);
    ASSERT_TRUE(waitFor([&] { return shownSizes().size() == 2; }));
    addBar({1200, 400}, u"Только этот стеклопакет…"_s);
    click(window, u"Добавить горизонтальный только здесь"_s);
    // The bars lie at different heights in different windows, so the chain is cut twice and has
    // three sizes. Lined up, they share one cut and leave two.
    ASSERT_TRUE(waitFor([&] { return shownSizes().size() == 3; }));
    addBar({1100, 400}, u"Выровнять по другому шпросу"_s);
    ASSERT_TRUE(shows(window, u"Выберите шпрос, по которому нужно выровнять подсвеченную линию."_s));
    // Points at the bar that is to be moved, which cannot be its own target. The tool goes on and
    // waits for another one.
    clickAt(window, placeOf({1100, 400}));
    EXPECT_TRUE(shows(window, u"Выберите другой шпрос."_s));
    clickAt(window, placeOf({300, 700}));
    EXPECT_TRUE(waitFor([&] { return shownSizes().size() == 2; }));
    press(window, Qt::Key_Escape); // the tool ended with the line: this leaves the editor
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Вернуться"_s);
    EXPECT_EQ(shownSizes().size(), 2);
    click(window, u"spross-position-editor-cancel"_s); // a decision: nothing asks
    // Cancelling ends the editor with an empty result, although there were unsaved bars.
    EXPECT_FALSE(finished(result));
}

TEST_F(PositionEditorTest, theKeyboardReachesEverything)
{
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Return); // the menu of a pane
    click(window, u"Добавить вертикальный шпрос"_s);
    ASSERT_TRUE(showsSizes({u"400"_s, u"1200"_s})); // in the middle
    // Going up from the pane reaches the chain above the drawing, whose size Return opens for
    // typing. Escape then closes only that input.
    press(window, Qt::Key_Up);
    press(window, Qt::Key_Up);
    press(window, Qt::Key_Return);
    ASSERT_TRUE(shows(window, u"Размер верхней цепочки"_s));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(hides(window, u"Размер верхней цепочки"_s));

    click(window, u"Измерить"_s);
    ASSERT_TRUE(shows(window, u"spross-editor-selection-hint"_s));
    // Each pair of keys picks one anchor, as the two clicks of the pointer do in the test above.
    for (const Qt::Key side : {Qt::Key_Left, Qt::Key_Right}) {
        press(window, side);
        press(window, Qt::Key_Return);
    }
    EXPECT_TRUE(waitFor([&] { return canvas().findPart(u"spross-user-measurement-measurement-0"_s).surface; }));
}

TEST_F(PositionEditorTest, theKeyboardGoesOnFromThePointerAlsoWhereABarWasDeleted)
{
    addBar({1000, 700}, u"Добавить вертикальный шпрос"_s);
    ASSERT_TRUE(waitFor([&] { return shownSizes().size() == 2; }));
    addBar({1000, 700}, u"Удалить всю связанную линию"_s);
    ASSERT_TRUE(showsSizes({}));
    // Nothing is left under the last click, so the keyboard has to fall back on the pane around
    // it. Its middle is 860 + 340 = 1200; the place of the click would give 1000 and 600.
    press(window, Qt::Key_Return);
    click(window, u"Добавить вертикальный шпрос"_s);
    EXPECT_TRUE(showsSizes({u"1200"_s, u"400"_s})); // in the middle of the same pane
}

TEST_F(PositionEditorTest, theViewIsKeptByUser)
{
    click(window, u"Настройка вида"_s);
    click(window, u"Края светового проёма / стеклопакета"_s);
    click(window, u"Выносные размеры шпросов"_s);
    click(window, u"Применить"_s);
    const BarView usual;
    // Looks until the settings are stored. The spaces around the user's id must not matter: the
    // same settings are read below without them.
    ASSERT_TRUE(
        waitFor([&] { return loadMeasurementSettings(window.preferences.settings, u" 7 "_s) != usual.measuring; }));
    const GlazingBarSnapSettings snap = loadMeasurementSettings(window.preferences.settings, u"7"_s).snap;
    EXPECT_FALSE(snap.snapLightOpeningEdges);
    EXPECT_FALSE(snap.snapPaneEdges);
    EXPECT_EQ(loadMeasurementSettings(window.preferences.settings, {}), usual.measuring);
}

TEST(BarViewSettings, WhatCannotBeReadIsAsUsual)
{
    const auto read = [](const QJsonObject& view, const QJsonObject& snap) {
        return GlazingBarMeasurementSettings::fromJson(QJsonObject{{u"view"_s, view}, {u"snap"_s, snap}});
    };
    EXPECT_TRUE(read({}, {{u"snapDecorativeBarEdges"_s, true}}).snap.snapDecorativeBarEdges);
    // A null under the first spelling does not count, so the second one is read. In the next check
    // the text "false" is no boolean and the usual value stays.
    EXPECT_FALSE(read({{u"show_pinned_measurements"_s, {}}, {u"showPinnedMeasurements"_s, false}}, {})
                     .view.showPinnedMeasurements);
    EXPECT_TRUE(read({{u"show_pinned_measurements"_s, u"false"_s}}, {}).view.showPinnedMeasurements);
    const GlazingBarMeasurementSettings own{{false, true}, {.snapOuterFrame = false}};
    EXPECT_EQ(GlazingBarMeasurementSettings::fromJson(own.toJson()), own);
}

} // namespace position_editor_test
