/*
 * Checks how a construction's tree of sections becomes rectangles for panes, sashes, glass cells
 * and mullions. Most tests build a tree with the sample helpers, get the frame from frameGeometry,
 * pass both to layoutPanes and compare edges in millimetres, with y growing downwards. A split
 * ratio divides the area its section was given, and each level hands the remaining areas to its
 * children. The later tests feed in broken numbers, mismatched counts and very large trees, which
 * must still yield a complete layout.
 */
#include "construction/geometry/pane_layout.h"

#include "construction_samples.h"

#include <gtest/gtest.h>

#include <limits>
#include <numbers>

namespace pane_layout_test {

using namespace Qt::StringLiterals;
using enum SplitDirection;

namespace {

// The empty braces select the default metrics. They put the opening of a 1000 by 1000 window at 65
// to 935, so ratios divide 870 mm; many expected numbers below rest on this.
PaneLayout layoutOf(const Construction& construction)
{
    return layoutPanes(construction, frameGeometry(construction, {}));
}

// Left, top, right and bottom, as a drawing shows them.
QString sides(const QRectF& rect)
{
    return u"%1 %2 %3 %4"_s.arg(rect.left()).arg(rect.top()).arg(rect.right()).arg(rect.bottom());
}

// Keeps the order of the leaves, so a comparison also checks that panes are listed in tree order.
QStringList leafRects(const PaneLayout& layout)
{
    QStringList rects;
    for (const LeafArea& leaf : layout.leaves)
        rects.append(leaf.node.paneId + u": "_s + sides(leaf.rect));
    return rects;
}

constexpr auto fixed = OpeningType::fixed;
constexpr auto turnTilt = OpeningType::turnTilt;

} // namespace

// A cut of 0.5 falls at 65 + 0.5 * 870 = 500. The mullion takes 22.5 on either side, so a sash
// pane ends at 477.5; a fixed one gives up 20 more for the bead and ends at 457.5. At the frame
// nothing is deducted. In the stacked cases the cut is at 65 + 0.3 * 870 = 326, which leaves the
// fixed pane on top 326 - 42.5 = 283.5.
TEST(PaneLayout, fixedGlassLosesTheBeadBesideAMullion)
{
    const auto pair = [](OpeningType left, OpeningType right) {
        return split(vertical, {0.5}, {pane(u"L"_s, left), pane(u"R"_s, right)});
    };
    const auto stacked = [](OpeningType left, OpeningType right) {
        return split(
            horizontal, {0.3}, {pane(u"T"_s), split(vertical, {0.5}, {pane(u"L"_s, left), pane(u"R"_s, right)})});
    };
    const struct {
        SectionNode root;
        QStringList rects;
    } cases[] = {
        {pane(u"P"_s, turnTilt), {u"P: 65 65 935 935"_s}},
        {pair(fixed, turnTilt), {u"L: 65 65 457.5 935"_s, u"R: 522.5 65 935 935"_s}},
        {pair(fixed, fixed), {u"L: 65 65 457.5 935"_s, u"R: 542.5 65 935 935"_s}},
        {pair(turnTilt, turnTilt), {u"L: 65 65 477.5 935"_s, u"R: 522.5 65 935 935"_s}},
        {stacked(turnTilt, turnTilt),
            {u"T: 65 65 935 283.5"_s, u"L: 65 348.5 477.5 935"_s, u"R: 522.5 348.5 935 935"_s}},
        // One fixed pane below is enough for the bead above it; the sash beside it covers the bead.
        {stacked(fixed, turnTilt), {u"T: 65 65 935 283.5"_s, u"L: 65 368.5 457.5 935"_s, u"R: 522.5 348.5 935 935"_s}},
    };
    for (const auto& [root, rects] : cases)
        EXPECT_EQ(leafRects(layoutOf(windowOf(root))), rects);
}

TEST(PaneLayout, aMullionStandsWhereItsSashesMeet)
{
    // The fixed pane on the left of the inner split does not push the mullions of that split to the right.
    const SectionNode inner = split(vertical, {0.5}, {pane(u"M"_s), pane(u"R"_s, turnTilt)}, u"inner"_s);
    // The opening runs from 65 to 1935, so the outer cut is at 1000 and the inner area starts at
    // 1022.5, before the bead of M. Half of the remaining 912.5 is 456.25, which gives 1478.75.
    // Measuring from the glass edge at 1042.5 would shift the mullion by 10.
    const PaneLayout layout = layoutOf(windowOf(split(vertical, {0.5}, {pane(u"L"_s), inner}), 2000));
    const MullionBand& mullion = layout.mullions[1];
    EXPECT_EQ(mullion.position, 1478.75);
    EXPECT_EQ(layout.leaf(u"M"_s)->rect.right(), mullion.position - 42.5);
    EXPECT_EQ(layout.leaf(u"R"_s)->rect.left(), mullion.position + 22.5);
    EXPECT_EQ(layout.leaf(u"M"_s)->rect.left(), 1042.5);
    EXPECT_EQ((mullion.position - mullion.area.left()) / mullion.area.width(), 0.5);
}

// For a shaped frame the bead is left out of rect and appears in visibleRect alone, so the two
// differ by 20 beside the mullion. Code that needs what is seen must not use rect here.
TEST(PaneLayout, shapedFramesMeasureAreasWithoutBeadsButShowThem)
{
    Construction construction = windowOf(split(vertical, {0.5}, {pane(u"L"_s), pane(u"R"_s)}));
    construction.outerShape.kind = OuterShapeKind::trapezoid;
    const PaneLayout layout = layoutOf(construction);
    EXPECT_EQ(leafRects(layout), (QStringList{u"L: 65 65 477.5 935"_s, u"R: 522.5 65 935 935"_s}));
    EXPECT_EQ(sides(layout.leaf(u"L"_s)->visibleRect), u"65 65 457.5 935"_s);
}

// The top falls by 1000 over a width of 1000, so it slopes at 45 degrees. A margin of 50 at right
// angles to it is 50 * sqrt(2) measured upright. At the unit's left edge the slope has already
// dropped 50 more, and the bottom takes another 50, hence the factor 2 + sqrt(2) and a height of
// about 1229.3.
TEST(PaneLayout, aGlassUnitReachesBehindASlantedProfileAsFarAsBehindAnUprightOne)
{
    // From the edge of the frame to the unit, at right angles: 65 - 20 + 5, in a sash 65 - 28 + 70 - 20 + 5.
    for (const auto& [type, marginMm] : {std::pair(fixed, 50.0), std::pair(turnTilt, 92.0)}) {
        Construction construction = windowOf(pane(u"P"_s, type), 1000, 1400);
        construction.outerShape = {.kind = OuterShapeKind::trapezoid,
            .trapezoid = {{u"leftHeightMm"_s, 1400}, {u"rightHeightMm"_s, 400}}}; // half a right angle
        const PaneLayout layout = layoutOf(construction);
        const LeafArea& leaf = layout.leaves.first();
        // A fixed pane carries its glass unit on the leaf itself; with a sash the unit belongs to
        // a cell of that sash.
        const QSizeF unit = type == fixed ? leaf.unitMm : leaf.sashes.first().cells.first().unitMm;
        EXPECT_NEAR(unit.width(), 1000 - 2 * marginMm, 0.1);
        EXPECT_NEAR(unit.height(), 1400 - marginMm * (2 + std::numbers::sqrt2), 0.1);
    }
}

// Less than the eye sees is a rounding. Any more would be glass and bars beyond the profile.
TEST(PaneLayout, aSlopeThatCutsAPaneSlightlyCutsIt)
{
    const QRectF pane(0, 0, 1000, 1400);
    for (const double offMm : {0.2, 1.0, 5.0, 16.0})
        for (const double alongMm : {offMm, 30.0, 500.0}) {
            // The outline is the pane with its top left corner cut off, from alongMm on the top
            // edge to offMm on the left edge.
            const Contour outline{{alongMm, 0}, {1000, 0}, {1000, 1400}, {0, 1400}, {0, offMm}};
            const auto left = cutByOutline(outline, pane);
            // This is the height of the cut-off triangle over its slope. For 0.2 by 500 it is
            // about 0.2, so the pane counts as uncut; for 1 by 1 it is about 0.71, so it is cut.
            const double lostMm = offMm * alongMm / std::hypot(offMm, alongMm); // at the corner, across the slope
            EXPECT_EQ(left.has_value(), lostMm > 0.375) << offMm << " x " << alongMm;
        }
}

// Numbers start at 1 and join the position at each level with a dot, so C, second in the second
// part, is 2.2, while indexInParent counts from 0. Looking up an id that no leaf has gives a null
// pointer. A lone root pane is numbered 1 as well.
TEST(PaneLayout, panesAreNumberedByTheirPlaceInTheTree)
{
    const Construction construction = windowOf(split(
        vertical, {0.5}, {pane(u"A"_s), split(horizontal, {0.5}, {pane(u"B"_s), pane(u"C"_s)}, u"inner split"_s)}));
    const PaneLayout layout = layoutOf(construction);
    EXPECT_EQ(layout.leaf(u"A"_s)->number, u"1"_s);
    EXPECT_EQ(layout.leaf(u"C"_s)->number, u"2.2"_s);
    EXPECT_EQ(layout.leaf(u"C"_s)->parentId, u"inner split"_s);
    EXPECT_EQ(layout.leaf(u"C"_s)->indexInParent, 1);
    EXPECT_EQ(layout.leaf(u"split"_s), nullptr);
    EXPECT_EQ(paneNumbering(construction.rootSection),
        (QHash<QString, QString>{{u"A"_s, u"1"_s}, {u"B"_s, u"2.1"_s}, {u"C"_s, u"2.2"_s}}));
    EXPECT_EQ(paneNumbering(pane(u"P"_s)).value(u"P"_s), u"1"_s);
}

// The sash reaches 28 over the frame, from 65 to 37, but just 8 over the mullion, from 522.5 to
// 514.5. Its glass starts 70 further in on all four sides.
TEST(PaneLayout, aSashOverlapsFrameAndMullionsDifferently)
{
    const PaneLayout layout = layoutOf(windowOf(split(vertical, {0.5}, {pane(u"L"_s), pane(u"R"_s, turnTilt)})));
    ASSERT_EQ(layout.leaf(u"R"_s)->sashes.size(), 1);
    const SashArea& sash = layout.leaf(u"R"_s)->sashes.first();
    EXPECT_EQ(sides(sash.outer), u"514.5 37 963 963"_s);
    EXPECT_EQ(sides(sash.glass), u"584.5 107 893 893"_s);
    EXPECT_TRUE(layout.leaf(u"L"_s)->sashes.isEmpty());
}

// The threshold moves the lower edge of the opening from 935 to 980, and the sash overlaps it by 8
// instead of the 28 used on a frame, so it ends at 988. An arch ignores the stored threshold and
// falls back to the ordinary lower frame.
TEST(PaneLayout, aDoorOnAThresholdReachesFurtherDown)
{
    SectionNode leaf = pane(u"D"_s, OpeningType::turn);
    leaf.profileUsage = SectionProfileUsage::officeDoor;
    Construction door = windowOf(leaf);
    door.doorThreshold = DoorThreshold::aluminum();
    PaneLayout layout = layoutOf(door);
    EXPECT_EQ(sides(layout.frame.opening), u"65 65 935 980"_s);
    EXPECT_EQ(layout.leaves.first().sashes.first().outer.bottom(), 988);

    door.outerShape.kind = OuterShapeKind::arch; // has no such threshold
    layout = layoutOf(door);
    EXPECT_EQ(sides(layout.frame.opening), u"65 65 935 935"_s);
    EXPECT_EQ(layout.leaves.first().sashes.first().outer.bottom(), 963);
}

// The sashes meet at 600, halfway between 65 and 1135, and each stops 5 short of that line. Each
// half has its own inner division, described by ratios together with a direction.
TEST(PaneLayout, aShtulpLeafHasTwoSashesAndNoMullion)
{
    SectionNode leaf = pane(u"S"_s, OpeningType::shtulp);
    leaf.shtulpLeftInnerRatios = {0.5};
    leaf.shtulpRightInnerRatios = {0.5};
    leaf.shtulpRightInnerDirection = u"horizontal"_s;
    const PaneLayout layout = layoutOf(windowOf(leaf, 1200, 1400));
    const QList<SashArea>& halves = layout.leaves.first().sashes;
    ASSERT_EQ(halves.size(), 2);
    EXPECT_EQ(sides(halves[0].outer), u"37 37 595 1363"_s);
    EXPECT_EQ(sides(halves[0].glass), u"107 107 525 1293"_s);
    EXPECT_EQ(sides(halves[1].glass), u"675 107 1093 1293"_s);

    ASSERT_EQ(halves[0].cells.size(), 1); // ratios without a direction do not divide
    // The path 0 stands for the whole undivided glass; the parts of a divided one count from 1.
    EXPECT_EQ(halves[0].cells.first().path, u"0"_s);
    ASSERT_EQ(halves[1].cells.size(), 2);
    EXPECT_EQ(halves[1].cells[1].path, u"2"_s);
    EXPECT_EQ(sides(halves[1].cells[1].rect), u"675 742.5 1093 1293"_s);
    EXPECT_EQ(halves[1].imposts.size(), 1);

    // The stored ratio is held between 0.1 and 0.9 of the 1070 wide opening: 65 + 107 = 172 and 65
    // + 963 = 1028.
    for (const auto& [stored, meeting] : {std::pair(0.05, 172.0), std::pair(0.97, 1028.0)}) {
        leaf.shtulpRatio = stored;
        EXPECT_DOUBLE_EQ(layoutOf(windowOf(leaf, 1200, 1400)).leaves.first().sashes[1].outer.left(), meeting + 5);
    }
}

// Inner cuts divide the sash glass from 107 to 893, so both fall at 500. Cells stop 42.5 from a
// cut, bead included, while the impost itself is 45 wide. A path joins the positions from the root
// down, and imposts are listed with the outer division before the inner one.
TEST(PaneLayout, aDividedSashHasACellForEachPaneOfGlass)
{
    SectionNode leaf = pane(u"P"_s, turnTilt);
    InnerLayoutNode lower{.paneId = u"lower"_s, .splitDirection = vertical, .splitRatios = {0.5}};
    lower.children = {InnerLayoutNode{.paneId = u"a"_s}, InnerLayoutNode{.paneId = u"b"_s}};
    leaf.innerLayout = InnerLayoutNode{.paneId = u"root"_s,
        .splitDirection = horizontal,
        .splitRatios = {0.5},
        .children = {InnerLayoutNode{.paneId = u"upper"_s}, lower}};
    const PaneLayout layout = layoutOf(windowOf(leaf));
    const SashArea& sash = layout.leaves.first().sashes.first();

    QStringList cells;
    for (const GlassCell& cell : sash.cells)
        cells.append(cell.path + u" "_s + cell.nodeId + u": "_s + sides(cell.rect));
    EXPECT_EQ(cells,
        (QStringList{
            u"1 upper: 107 107 893 457.5"_s, u"2.1 a: 107 542.5 457.5 893"_s, u"2.2 b: 542.5 542.5 893 893"_s}));

    ASSERT_EQ(sash.imposts.size(), 2);
    EXPECT_EQ(sash.imposts[1].nodeId, u"lower"_s);
    EXPECT_EQ(sash.imposts[1].position, 500);
    EXPECT_EQ(sides(sash.imposts[1].rect), u"477.5 542.5 522.5 893"_s);
}

// At the frame a mullion runs 20 beyond the visible opening, from 45 to 955, although its rect
// shows 65 to 935. Where it meets another mullion it starts at that one's face, here 500 + 22.5 =
// 522.5.
TEST(PaneLayout, aMullionEndsAtTheFrameOrAtAnotherOne)
{
    // Beside the upright mullion stand a sash on the left, and on the right two panes, one above the other.
    const PaneLayout layout = layoutOf(windowOf(split(vertical, {0.5},
        {pane(u"L"_s, turnTilt), split(horizontal, {0.5}, {pane(u"T"_s), pane(u"B"_s, turnTilt)}, u"right"_s)},
        u"root"_s)));
    ASSERT_EQ(layout.mullions.size(), 2);
    const MullionBand& upright = layout.mullions[0];
    EXPECT_EQ(upright.nodeId, u"root"_s);
    EXPECT_EQ(upright.position, 500);
    EXPECT_EQ(sides(upright.rect), u"477.5 65 522.5 935"_s);
    EXPECT_EQ(upright.start, 45);
    EXPECT_TRUE(upright.startsAtFrame && upright.endsAtFrame);

    const MullionBand& level = layout.mullions[1];
    EXPECT_EQ(level.direction, horizontal);
    EXPECT_FALSE(level.startsAtFrame);
    EXPECT_EQ(level.start, 522.5);
    EXPECT_TRUE(level.endsAtFrame);
    EXPECT_EQ(level.end, 955);
}

// The flag decides whether the bead beside the mullion is taken off the areas of fixed panes: with
// it the left one ends at 457.5, without it at 477.5. The cut stays where it is.
TEST(PaneLayout, oneLevelOfASplitCanBeAskedForAlone)
{
    const SectionNode root = split(vertical, {0.5}, {pane(u"L"_s), pane(u"R"_s, turnTilt)});
    const QRectF opening(65, 65, 870, 870);
    const SectionSplitLayout plain = layoutSectionSplit(opening, root, false, {});
    EXPECT_EQ(plain.cuts, QList<double>{500});
    EXPECT_EQ(sides(plain.children[0]), u"65 65 477.5 935"_s);
    EXPECT_EQ(sides(layoutSectionSplit(opening, root, true, {}).children[0]), u"65 65 457.5 935"_s);
}

namespace {

bool isFinite(const QRectF& rect)
{
    return std::isfinite(rect.x()) && std::isfinite(rect.y()) && std::isfinite(rect.width())
        && std::isfinite(rect.height());
}

} // namespace

TEST(PaneLayout, brokenConstructionsStayFinite)
{
    const double nan = std::numeric_limits<double>::quiet_NaN();
    const double huge = std::numeric_limits<double>::max();
    // Four ratios for three panes, unordered and partly not finite, so the cuts are as broken as
    // the sizes.
    const SectionNode panes = split(
        horizontal, {0.9, 0.1, nan, -huge}, {pane(u"A"_s), pane(u"B"_s, turnTilt), pane(u"C"_s, OpeningType::shtulp)});
    ProfileDrawingMetrics odd;
    odd.sashTotalMm = nan;
    odd.mullionHalfMm = huge;
    for (double size : {nan, 0.0, -5.0, huge, std::numeric_limits<double>::infinity()})
        for (double scale : {1.0, 0.0, nan, huge})
            for (const ProfileDrawingMetrics& metrics : {ProfileDrawingMetrics(), odd}) {
                Construction construction = windowOf(panes);
                construction.width = construction.height = size;
                const PaneLayout layout =
                    scaled(layoutPanes(construction, frameGeometry(construction, metrics)), scale);
                EXPECT_EQ(layout.leaves.size(), 3);
                // Pane A is fixed and has no sash; value(0) then returns a default area, where
                // first() would not be allowed on an empty list.
                for (const LeafArea& leaf : layout.leaves)
                    EXPECT_TRUE(isFinite(leaf.rect) && isFinite(leaf.sashes.value(0).glass));
            }
}

// The panes decide how many areas there are. Missing ratios still leave room for three, and of
// four ratios two become mullions.
TEST(PaneLayout, panesAndCutsNeedNotMatch)
{
    const auto three = [] { return std::vector{pane(u"A"_s), pane(u"B"_s), pane(u"C"_s)}; };
    EXPECT_EQ(layoutOf(windowOf(split(vertical, {}, three()))).leaves.size(), 3);
    const PaneLayout layout = layoutOf(windowOf(split(vertical, {0.2, 0.4, 0.6, 0.8}, three())));
    EXPECT_EQ(layout.mullions.size(), 2);
    EXPECT_EQ(layout.leaf(u"C"_s)->rect.right(), 935); // the last one takes the rest
}

// Covers breadth and depth apart: many siblings in one split, then one pane added beside the rest
// at each of 500 levels, which with the deepest pane makes 501.
TEST(PaneLayout, hugeAndDeepTreesAreLaidOut)
{
    std::vector<SectionNode> many;
    QList<double> ratios;
    for (int i = 0; i < 10'000; ++i) {
        many.push_back(pane(QString::number(i), i % 2 ? fixed : turnTilt));
        ratios.append((i + 1) / 10'000.0);
    }
    EXPECT_EQ(layoutOf(windowOf(split(vertical, ratios, many))).leaves.size(), 10'000);

    SectionNode deep = pane(u"deepest"_s);
    for (int level = 0; level < 500; ++level) { // JSON cannot nest deeper
        std::vector<SectionNode> parts{pane(QString::number(level))};
        // Pushed on its own because an initializer list would copy the whole subtree at each
        // level. After the move, deep is given a new value before it is read again.
        parts.push_back(std::move(deep));
        deep = split(level % 2 ? vertical : horizontal, {0.5}, std::move(parts));
    }
    EXPECT_EQ(layoutOf(windowOf(std::move(deep))).leaves.size(), 501);
}

} // namespace pane_layout_test
