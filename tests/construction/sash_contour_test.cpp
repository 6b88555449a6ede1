#include "construction/geometry/pane_layout.h"

#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <QLineF>

#include <cmath>
#include <numbers>

namespace sash_contour_test {

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

// The opening of a frame of 1000 x 1000 mm whose inner edge is `contour`.
SashArea sashIn(const Contour& contour, const SectionNode& root = sash(u"A"_s, turnTilt), int index = 0)
{
    Construction construction = window(1000, 1000, root);
    construction.outerShape.kind = OuterShapeKind::trapezoid;
    FrameGeometry frame = frameGeometry(construction, {});
    frame.contour = contour;
    return layoutPanes(construction, frame).leaves.first().sashes[index];
}

double distance(QPointF point, const QLineF& line)
{
    const QPointF way = line.p2() - line.p1();
    const QPointF from = point - line.p1();
    return std::abs(way.x() * from.y() - way.y() * from.x()) / line.length();
}

Contour circle(double radius, int pieces)
{
    Contour points;
    for (int i = 0; i < pieces; ++i) {
        const double angle = 2 * std::numbers::pi * i / pieces;
        points.append({500 + radius * std::cos(angle), 500 + radius * std::sin(angle)});
    }
    return points;
}

} // namespace

TEST(SashContour, bandKeepsItsWidthAlongASlantedEdge)
{
    const Contour opening{{65, 935}, {65, 300}, {935, 65}, {935, 935}};
    const SashArea area = sashIn(opening);
    ASSERT_TRUE(area.contour);
    const QLineF slanted(opening[1], opening[2]);
    int ends = 0;
    for (QPointF point : area.contour->outer)
        ends += std::abs(distance(point, slanted) - 28) < 1e-6; // it lies over the frame as on the other sides
    for (QPointF point : area.contour->glass)
        ends += std::abs(distance(point, slanted) - 42) < 1e-6;
    EXPECT_EQ(ends, 4);
    EXPECT_EQ(area.outer.left(), 37);
    EXPECT_EQ(area.glass.bottom(), 893);
    EXPECT_EQ(cornerJoints(area.contour->outer, area.contour->glass).size(), 4);
}

TEST(SashContour, followsARoundOutline)
{
    for (const int pieces : {48, 3000}) {
        const SashArea area = sashIn(circle(400, pieces));
        ASSERT_TRUE(area.contour);
        for (const auto& [contour, radius] :
            {std::pair(area.contour->outer, 428.0), std::pair(area.contour->glass, 358.0)})
            for (QPointF point : contour)
                EXPECT_NEAR(std::hypot(point.x() - 500, point.y() - 500), radius, 2);
        EXPECT_TRUE(cornerJoints(area.contour->outer, area.contour->glass).isEmpty());
    }
}

TEST(SashContour, halvesOfAShtulpLeafMeetUnderTheSlope)
{
    const Contour opening{{65, 935}, {65, 300}, {935, 65}, {935, 935}};
    const SectionNode pair = shtulpPair(u"A"_s, u"right"_s);
    const SashArea left = sashIn(opening, pair, 0);
    const SashArea right = sashIn(opening, pair, 1);
    EXPECT_NEAR(right.outer.left() - left.outer.right(), 10, 1e-6);
    EXPECT_LT(right.outer.top(), left.outer.top());
    EXPECT_EQ(left.number, u"1.1"_s);
    EXPECT_EQ(right.number, u"1.2"_s);
    EXPECT_TRUE(left.isPassive);
    EXPECT_FALSE(left.isHandleLeft);
    EXPECT_TRUE(right.isHandleLeft);
}

TEST(SashContour, isEmptyWithoutRoom)
{
    EXPECT_TRUE(sashIn(circle(40, 48)).contour->glass.isEmpty()); // the band takes everything
    EXPECT_TRUE(sashIn({{2000, 0}, {3000, 0}, {3000, 500}}).contour->outer.isEmpty()); // outside of the leaf
    EXPECT_FALSE(sashIn({{65, 935}, {65, 65}, {935, 65}, {935, 935}}).contour); // a plain rectangle
}

} // namespace sash_contour_test
