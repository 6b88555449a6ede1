#include "glazing_bars/editor/bar_editor_state.h"

#include <gtest/gtest.h>

namespace bar_edits_test {

using namespace Qt::StringLiterals;

namespace {

const PaneRef low{u"1"_s, u"low"_s}, high{u"1"_s, u"high"_s};

GlazingBarPane pane(const PaneRef& ref, double left, double bottom, double width, double height)
{
    const MmBox box{left, bottom, left + width, bottom + height};
    return {ref, {width, height}, box, {box.left + 20, box.bottom + 20, box.right - 20, box.top - 20}};
}

// A transom above a wider pane; one upright line goes through both.
struct Window {
    Window()
    {
        scene.bar.widthMm = 8;
        scene.panes = {pane(low, 100, 0, 1000, 1000), pane(high, 100, 1000, 600, 500)};
        scene.sizeMm = {1200, 1500};
        document = addBarAt(scene, document, low, SplitDirection::vertical, 400, Scope::wholeLinkedLine).document;
        document.individualEditRequired = false;
    }
    QString bar(const PaneRef& ref, int index = 0) const { return document.axes.value(ref)[index].id; }
    QList<double> offsets(const BarDocument& one, const PaneRef& ref) const
    {
        QList<double> found;
        for (const GlazingBarAxisRecord& axis : one.axes.value(ref))
            found << axis.offsetMm;
        return found;
    }

    BarScene scene;
    BarDocument document;
};

GlazingBarMeasurement dimensionOn(const Window& window, const PaneRef& ref)
{
    GlazingBarMeasurement measurement{.id = u"m"_s, .pinned = true};
    measurement.firstAnchor = {.kind = SprossMeasurementAnchorKind::decorativeBarAxis,
        .itemId = ref.itemId,
        .paneKey = ref.paneKey,
        .axisId = axisValueKey(window.document.axes.value(ref).first())};
    return measurement;
}

using Places = QList<double>;

} // namespace

TEST(BarEdits, ALineMovesAsAWholeOrNotAtAll)
{
    const Window window;
    const auto move = [&](double to, Scope scope) {
        return moveBarAxis(window.scene, window.document, window.bar(low), to, scope);
    };
    const BarEdit moved = move(600, Scope::wholeLinkedLine);
    EXPECT_EQ(window.offsets(moved.document, high), Places{500});
    EXPECT_FALSE(moved.document.individualEditRequired);

    const BarEdit refused = move(900, Scope::wholeLinkedLine); // past the transom
    EXPECT_EQ(refused.document, window.document);
    EXPECT_TRUE(refused.refusal.startsWith(u"Новая общая линия нарушает границы"_s));
    const BarEdit single = move(900, Scope::singlePane);
    EXPECT_EQ(window.offsets(single.document, low), Places{800});
    EXPECT_EQ(window.offsets(single.document, high), Places{300});
    EXPECT_TRUE(single.document.individualEditRequired);
}

TEST(BarEdits, LimitsHoldToTheMillimetre)
{
    const Window window;
    const auto isRefused = [&](double to) {
        return !moveBarAxis(window.scene, window.document, window.bar(low), to, Scope::singlePane).refusal.isEmpty();
    };
    EXPECT_FALSE(isRefused(100 + 25)); // 20 of the glass are hidden, half a bar, 1 to spare
    EXPECT_TRUE(isRefused(100 + 24.99));
    EXPECT_EQ(placementLimitsText(window.scene.bar),
        u"Допустимые отступы: до края — не менее 5 мм, между осями — не менее 9 мм."_s);
}

TEST(BarEdits, NothingIsLaidCloserThanTheBarAllows)
{
    Window window;
    window.scene.bar.minAxisSpacingMm = 100;
    const auto add = [&](double place) {
        return addBarAt(window.scene, window.document, low, SplitDirection::vertical, place, Scope::singlePane);
    };
    EXPECT_TRUE(add(483).refusal.startsWith(u"В этой точке нельзя добавить шпрос."_s)); // one stands at 400
    EXPECT_EQ(window.offsets(add(500).document, low), (Places{300, 400}));

    // The line moves to 600 in both panes, where the upper one has a bar of its own.
    window.document =
        addBarAt(window.scene, window.document, high, SplitDirection::vertical, 560, Scope::singlePane).document;
    const BarEdit equal =
        equalizeCells(window.scene, window.document, low, SplitDirection::vertical, Scope::wholeLinkedLine);
    EXPECT_TRUE(equal.refusal.startsWith(u"Одна из равных линий"_s));
    EXPECT_EQ(equal.document, window.document);
}

TEST(BarEdits, DimensionsStayOnTheirBars)
{
    Window window;
    window.document.measurements = {dimensionOn(window, high)};
    const BarDocument moved =
        moveBarAxis(window.scene, window.document, window.bar(low), 600, Scope::wholeLinkedLine).document;
    EXPECT_EQ(moved.measurements.first().firstAnchor.axisId, u"vertical:left:500.00"_s);
    EXPECT_EQ(moved.measurements.first().firstAnchor.expectedAxisOffsetMm, 500);
    EXPECT_TRUE(deleteBar(window.scene, window.document, window.bar(low), Scope::wholeLinkedLine)
                    .document.measurements.isEmpty());
    EXPECT_EQ(
        deleteBar(window.scene, window.document, window.bar(low), Scope::singlePane).document.measurements.size(), 1);
}

TEST(BarEdits, CellsBecomeEqualBetweenWhatIsSeen)
{
    EXPECT_EQ(equalCellOffsets(2, 20, 1000), (Places{330, 670}));
    EXPECT_EQ(equalCellOffsets(3, 8, 1000), (Places{248, 500, 752}));
    EXPECT_TRUE(equalCellOffsets(1, 10, 5).isEmpty());
    const Window window;
    const auto equalize = [&](const PaneRef& ref, Scope scope) {
        return equalizeCells(window.scene, window.document, ref, SplitDirection::vertical, scope);
    };
    EXPECT_EQ(window.offsets(equalize(low, Scope::wholeLinkedLine).document, high), Places{500});
    EXPECT_EQ(window.offsets(equalize(high, Scope::singlePane).document, low), Places{300});
    EXPECT_EQ(equalizeCells(window.scene, window.document, low, SplitDirection::horizontal, Scope::singlePane).refusal,
        u"Сначала добавьте хотя бы один шпрос."_s);
}

TEST(BarEdits, APaneTakesTheHeightsOfAnother)
{
    Window window;
    window.scene.panes << pane({u"2"_s, u"beside"_s}, 1200, 0, 500, 900);
    const PaneRef beside{u"2"_s, u"beside"_s};
    for (const double height : {300.0, 600.0})
        window.document =
            addBarAt(window.scene, window.document, low, SplitDirection::horizontal, height, Scope::singlePane)
                .document;
    const BarDocument aligned = alignPaneHorizontals(window.scene, window.document, beside, low).document;
    EXPECT_EQ(window.offsets(aligned, beside), (Places{300, 600}));
    EXPECT_EQ(alignPaneHorizontals(window.scene, aligned, beside, low).document, aligned);
    EXPECT_FALSE(alignPaneHorizontals(window.scene, window.document, high, low).refusal.isEmpty());
}

TEST(BarEdits, ADimensionGoesWithItsBarAlsoWhenTheServerHasCorrectedThat)
{
    Window window;
    window.document =
        addBarAt(window.scene, window.document, low, SplitDirection::vertical, 900, Scope::singlePane).document;
    GlazingBarMeasurement dimension = dimensionOn(window, low);
    dimension.firstAnchor.axisOrientation = u"vertical"_s;
    dimension.firstAnchor.axisReferenceEdge = u"left"_s;
    dimension.firstAnchor.axisOrdinal = 0;
    dimension.firstAnchor.expectedAxisOffsetMm = 300;
    window.document.measurements = {dimension};
    window.document.axes[low].first().offsetMm = 300.01;
    const auto remove = [&](int index) {
        return deleteBar(window.scene, window.document, window.bar(low, index), Scope::singlePane).document;
    };
    EXPECT_TRUE(remove(0).measurements.isEmpty()); // else it would measure the other bar
    EXPECT_EQ(remove(1).measurements.size(), 1);
}

TEST(BarEdits, ADimensionGoesToTheNearestOfTheNewLines)
{
    Window window;
    const PaneRef beside{u"1"_s, u"side"_s};
    window.scene.panes << pane(beside, 1100, 0, 600, 1000);
    const auto add = [&](const PaneRef& ref, double place) {
        window.document =
            addBarAt(window.scene, window.document, ref, SplitDirection::horizontal, place, Scope::singlePane).document;
        window.document.axes[ref].last().constructionOffsetMm.reset(); // as bars are that were stored pane by pane
    };
    for (const double place : {490.0, 800.0})
        add(low, place);
    for (const double place : {500.0, 200.0, 780.0})
        add(beside, place);
    window.document.measurements = {dimensionOn(window, beside)};
    const BarDocument aligned = alignPaneHorizontals(window.scene, window.document, beside, low).document;
    EXPECT_EQ(aligned.measurements.value(0).firstAnchor.axisId, u"horizontal:bottom:490.00"_s);
}

TEST(BarEdits, ALineIsOneLineAlsoWhereAWindowIsDividedByThree)
{
    BarScene scene;
    scene.bar.widthMm = 8;
    const double third = 1400 / 3.0;
    const PaneRef transom{u"1"_s, u"transom"_s}, middle{u"1"_s, u"middle"_s};
    scene.panes = {pane(transom, 0, 1000, 1400, 400), pane(middle, third, 0, third, 1000)};
    scene.sizeMm = {1400, 1400};
    const BarDocument added =
        addBarAt(scene, {}, transom, SplitDirection::vertical, 700, Scope::wholeLinkedLine).document;
    const QString bar = added.axes.value(middle).value(0).id;
    const BarDocument moved = moveBarAxis(scene, added, bar, 750, Scope::wholeLinkedLine).document;
    EXPECT_EQ(moved.axes.value(transom).value(0).offsetMm, 750);
    EXPECT_EQ(moved.axes.value(middle).value(0).offsetMm, 283.33);
}

TEST(PositionEditorState, UndoIsOneStepOfWhatWasDone)
{
    const Window window;
    GlazingBarPositionEditorState state(window.scene, window.document);
    const auto moveTo = [&](double place) {
        return [&, place](const BarDocument& document) {
            return moveBarAxis(window.scene, document, window.bar(low), place, Scope::wholeLinkedLine);
        };
    };
    EXPECT_FALSE(state.applyUndoableEdit(u"сдвиг"_s, moveTo(5000)));
    EXPECT_FALSE(state.canUndo());
    state.applyUndoableEdit(u"сдвиг"_s, moveTo(400)); // stands there
    EXPECT_FALSE(state.canUndo());
    for (const double place : {410.0, 420.0, 430.0})
        state.editFurther(u"перетаскивание"_s, moveTo(place));
    state.endStep();
    EXPECT_TRUE(state.isGlazingBarEditorDirty());
    state.undoGlazingBarEdit();
    EXPECT_EQ(state.document(), window.document);
    EXPECT_FALSE(state.canUndo() || state.isGlazingBarEditorDirty());
    state.redoGlazingBarEdit();
    EXPECT_EQ(window.offsets(state.document(), low), Places{330});
    EXPECT_EQ(state.undoLabel(), u"перетаскивание"_s);
}

} // namespace bar_edits_test
