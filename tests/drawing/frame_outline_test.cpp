#include "drawing/frame/frame_outline.h"

#include <gtest/gtest.h>

#include <cmath>

namespace frame_outline_test {

using namespace Qt::StringLiterals;

namespace {

struct Outlined {
    Outlined(double width, double height, const OuterShape& shape, const NonstandardProductionRules& rules = {})
    {
        Construction construction;
        construction.width = width;
        construction.height = height;
        construction.outerShape = shape;
        frame = frameGeometry(construction, {});
        outline = buildFrameOutline(construction, frame, rules);
    }

    FrameGeometry frame;
    FrameOutline outline;
};

OuterShape trapezoid(double left, double right)
{
    return {.kind = OuterShapeKind::trapezoid, .trapezoid = {{u"leftHeightMm"_s, left}, {u"rightHeightMm"_s, right}}};
}

OuterShape exactArch(const QString& subtype)
{
    return {.schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = {{u"subtype"_s, subtype}, {u"riseMm"_s, 200}}};
}

double distanceToLine(QPointF point, QPointF from, QPointF to)
{
    const QPointF way = to - from;
    const QPointF there = point - from;
    return std::abs(way.x() * there.y() - way.y() * there.x()) / std::hypot(way.x(), way.y());
}

} // namespace

TEST(FrameOutline, aSlantedFrameIsEquallyWideAllAround)
{
    const Outlined slanted(1000, 1400, trapezoid(1400, 900));
    ASSERT_EQ(slanted.outline.opening.size(), 4);
    EXPECT_EQ(slanted.outline.joints.size(), 4);
    for (const QPointF corner : slanted.outline.opening)
        EXPECT_NEAR(
            std::min(distanceToLine(corner, {0, 0}, {1000, 500}), distanceToLine(corner, {0, 1400}, {1000, 1400})), 65,
            1e-6);
}

TEST(FrameOutline, theSidesOfATrapezoidStayWithinTheFrame)
{
    const QRectF tall = Outlined(1000, 1400, trapezoid(5000, 1)).outline.outer.boundingRect();
    EXPECT_EQ(tall, QRectF(0, 0, 1000, 1400));
    EXPECT_TRUE(Outlined(1000, 1400, trapezoid(5000, 1)).outline.outer.contains(QPointF(999, 1340)));
}

TEST(FrameOutline, archesAreRound)
{
    const Outlined legs(1000, 1800, exactArch(u"semicircular_with_legs"_s));
    for (const QPointF point : legs.outline.opening)
        if (point.y() < 500)
            EXPECT_NEAR(std::hypot(point.x() - 500, point.y() - 500), 435, 0.2);
    EXPECT_EQ(legs.outline.joints.size(), 4); // both bottom corners, and where the arch stands on its legs
    EXPECT_EQ(Outlined(1000, 1800, exactArch(u"semicircular_with_legs"_s),
                  {.archFabricationMode = NonstandardArchFabricationMode::continuousWithLegs})
                  .outline.joints.size(),
        2);

    // A rise of 200 over a width of 1000: a circle of radius 725.
    for (const QPointF point : Outlined(1000, 700, exactArch(u"circular_segment"_s)).outline.opening)
        if (point.y() < 300)
            EXPECT_NEAR(std::hypot(point.x() - 500, point.y() - 725), 660, 0.2);
}

TEST(FrameOutline, everyShapeIsAsLargeAsItsDimensionsSay)
{
    for (const OuterShape& shape : {OuterShape{}, OuterShape{.kind = OuterShapeKind::arch}, trapezoid(700, 300),
             OuterShape{.kind = OuterShapeKind::triangle}, OuterShape{.kind = OuterShapeKind::circle},
             exactArch(u"semicircular_with_legs"_s), exactArch(u"circular_segment"_s), exactArch(u"unknown"_s)}) {
        const QRectF bounds = Outlined(700, 700, shape).outline.outer.boundingRect();
        EXPECT_NEAR(bounds.width(), 700, 0.01);
        EXPECT_NEAR(bounds.height(), 700, 0.01);
    }
}

TEST(FrameOutline, dimensionsStartAtItsTop)
{
    const QRectF outer(0, 0, 1000, 1000);
    EXPECT_EQ(dimensionAnchors({.kind = OuterShapeKind::arch}, outer).top, QPointF(500, 0));
    EXPECT_EQ(dimensionAnchors({.kind = OuterShapeKind::triangle, .triangle = {{u"apexXRatio"_s, 0.3}}}, outer).top,
        QPointF(300, 0));
    EXPECT_EQ(dimensionAnchors({.kind = OuterShapeKind::circle}, outer).bottom, QPointF(500, 1000));
}

} // namespace frame_outline_test
