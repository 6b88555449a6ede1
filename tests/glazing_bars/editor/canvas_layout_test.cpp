#include "glazing_bars/editor/canvas_layout.h"

#include "glazing_bars/editor/bar_edits.h"

#include <gtest/gtest.h>

#include <QPolygonF>
#include <QtMath>

namespace canvas_layout_test {

using namespace Qt::StringLiterals;

namespace {

const PaneRef pane{u"1"_s, u"p"_s};

// One pane of 1000 × 1500 in a target of the same size; 20 mm of its edges are hidden.
BarScene scene()
{
    BarScene scene{.panes = {{pane, {1000, 1500}, {0, 0, 1000, 1500}, {20, 20, 980, 1480}}}, .sizeMm = {1000, 1500}};
    scene.bar.widthMm = 8;
    scene.guideHeightMm = 1500;
    return scene;
}

BarDocument withBars(const BarScene& scene, SplitDirection orientation, const QList<double>& places)
{
    BarDocument document;
    for (const double place : places)
        document = addBarAt(scene, document, pane, orientation, place, Scope::singlePane).document;
    return document;
}

} // namespace

TEST(CanvasLayout, DimensionsStandOutsideOfExtenders)
{
    BarScene extended = scene();
    extended.coveredMm = {-100, -60, 1100, 1600}; // 100 at the left, 60 at the top, 40 below
    const BarDocument bars = withBars(extended, SplitDirection::vertical, {500});
    const GlazingBarCanvasLayout layout = layoutGlazingBarCanvas(extended, bars, {}, nullptr, {1000, 700});
    EXPECT_NEAR(layout.origin.x() - layout.covered.left(), 100 * layout.scale, 1e-6);
    EXPECT_TRUE(QRectF(0, 0, 1000, 700).contains(layout.covered));
    for (const GlazingBarChainSegment& segment : layout.chainSegments)
        EXPECT_LT(segment.lines.firstExtension.y1(), layout.covered.top());
}

TEST(CanvasLayout, TheSizesOfCellsStandOnRoundGlass)
{
    BarScene round = scene();
    for (int degrees = 0; degrees < 360; degrees += 5) // an ellipse that fills the visible glass
        round.panes[0].outline.append(
            {500 + 480 * std::cos(qDegreesToRadians(degrees)), 750 + 730 * std::sin(qDegreesToRadians(degrees))});
    for (const SplitDirection way : {SplitDirection::horizontal, SplitDirection::vertical}) {
        const bool isUpright = way == SplitDirection::vertical;
        const BarDocument bars = withBars(round, way, isUpright ? QList{350.0, 650.0} : QList{400.0, 1100.0});
        const GlazingBarCanvasLayout layout = layoutGlazingBarCanvas(round, bars, {}, nullptr, {1000, 700});
        QPolygonF glass;
        for (const QPointF& point : std::as_const(round.panes[0].outline))
            glass.append(layout.mmToCanvas(point));
        ASSERT_EQ(layout.cellDimensions.size(), 3);
        for (const GlazingBarCellDimension& cell : layout.cellDimensions) {
            EXPECT_TRUE(QPolygonF(cell.chipRect).subtracted(glass).isEmpty()) << cell.sizeMm;
            EXPECT_TRUE(glass.containsPoint(cell.line.center(), Qt::OddEvenFill)) << cell.sizeMm;
        }
    }
}

TEST(CanvasLayout, TheTargetStandsInTheMiddleOfTheRoomThatItsDimensionsLeave)
{
    BarScene guided = scene();
    guided.guideOffsetMm = 50;
    const GlazingBarGuideFrame reference{
        .attachment = SprossReferenceGuideAttachment::custom, .barHeightsMm = {49.9, 50, 1550, 1550.1}};
    const BarView bare{.showDimensionChains = false};
    const struct {
        QSizeF box;
        BarView view;
        const GlazingBarGuideFrame* reference;
        double scale;
        QPointF origin;
    } cases[] = {
        {{1000, 700}, {}, nullptr, 0.382667, {360.667, 92}},
        {{1000, 700}, {}, &reference, 0.370323, {392.839, 92}},
        {{1000, 700}, bare, nullptr, 0.425333, {287.333, 28}},
        {{90, 60}, {}, nullptr, 0.01, {138, 92}},
    };
    for (const auto& [box, view, beside, scale, origin] : cases) {
        const GlazingBarCanvasLayout layout = layoutGlazingBarCanvas(guided, {}, view, beside, box);
        EXPECT_NEAR(layout.scale, scale, 1e-6);
        EXPECT_NEAR(layout.origin.x(), origin.x(), 0.001);
        EXPECT_NEAR(layout.origin.y(), origin.y(), 0.001);
        EXPECT_EQ(layout.guideMarkers.size(), beside ? 2 : 0);
        EXPECT_EQ(layout.referenceMarks.size(), beside ? 2 : 0); // what lies inside of this target
    }
}

TEST(CanvasLayout, ATypedSizeMovesTheBarOnItsOwnSide)
{
    for (const BarEdge edge : {BarEdge::bottom, BarEdge::top}) {
        BarScene two = scene();
        two.usualEdge = edge;
        const BarDocument document = withBars(two, SplitDirection::horizontal, {500, 1000});
        const auto cells = layoutGlazingBarCanvas(two, document, {}, nullptr, {1000, 700}).cellDimensions;
        ASSERT_EQ(cells.size(), 3);
        EXPECT_DOUBLE_EQ(cells[0].sizeMm, 476);
        EXPECT_DOUBLE_EQ(cells[1].sizeMm, 492);
        const bool isUp = edge == BarEdge::bottom;
        EXPECT_DOUBLE_EQ(cellSizeToAxisOffset(cells[0], 300), isUp ? 324 : 1176); // from the edge of the glass
        EXPECT_DOUBLE_EQ(cellSizeToAxisOffset(cells[1], 300), isUp ? 808 : 692); // from the bar before
        EXPECT_DOUBLE_EQ(cellSizeToAxisOffset(cells[2], 300), isUp ? 1176 : 324); // the far edge stays
        EXPECT_DOUBLE_EQ(cells[0].minOffsetMm, isUp ? 25 : 509); // half a bar and 1 mm of glass; a bar and 1 mm
        EXPECT_DOUBLE_EQ(cells[0].maxOffsetMm, isUp ? 991 : 1475);
    }
}

TEST(CanvasLayout, ChainsCountFromTheEdgesOfTheTarget)
{
    const BarScene one = scene();
    const BarDocument document = withBars(one, SplitDirection::vertical, {300, 600, 620});
    const auto chain = layoutGlazingBarCanvas(one, document, {}, nullptr, {1000, 700}).chainSegments;
    ASSERT_EQ(chain.size(), 4);
    EXPECT_DOUBLE_EQ(chain[2].lengthMm, 20);
    EXPECT_DOUBLE_EQ(chainSegmentAxisOffset(chain[1], 250), 550);
    EXPECT_DOUBLE_EQ(chainSegmentAxisOffset(chain[3], 250), 750); // the target's edge stays
    const BarDocument crowded = withBars(one, SplitDirection::vertical, {240, 430, 465, 835, 880});
    const auto small = layoutGlazingBarCanvas(one, crowded, {}, nullptr, {815, 405}).chainSegments;
    for (const auto& sizes : {chain, small})
        for (const GlazingBarChainSegment& segment : sizes)
            for (const GlazingBarChainSegment& other : sizes)
                EXPECT_TRUE(segment.key == other.key || !segment.chipRect.intersects(other.chipRect));
}

} // namespace canvas_layout_test
