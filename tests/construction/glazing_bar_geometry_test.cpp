#include "construction/geometry/glazing_bar_geometry.h"

#include "construction/geometry/contour.h"
#include "construction/geometry/glazing_bars.h"

#include "construction_samples.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace glazing_bar_geometry_test {

using namespace Qt::StringLiterals;

namespace {

// One sash; its glass lies at 107..893 both ways.
const PaneLayout& oneSash()
{
    static const Construction construction = windowOf(pane(u"P"_s, OpeningType::turnTilt));
    static const PaneLayout layout = layoutPanes(construction, frameGeometry(construction, {}));
    return layout;
}

QJsonObject axis(const QString& orientation, const QJsonValue& offset, const QString& edge = {})
{
    return {{u"orientation"_s, orientation}, {u"offsetMm"_s, offset}, {u"referenceEdge"_s, edge}};
}

QJsonObject bounds(double x, double y, double width, double height)
{
    return {{u"xMm"_s, x}, {u"yMm"_s, y}, {u"widthMm"_s, width}, {u"heightMm"_s, height}};
}

QJsonObject bars(const QString& key, QJsonObject pane, const QJsonArray& axes = {})
{
    pane["axes"_L1] = axes;
    return {{u"panes"_s, QJsonObject{{key, pane}}}};
}

const QJsonObject glassSize{{u"widthMm"_s, 786}, {u"heightMm"_s, u"786,0"_s}};

} // namespace

TEST(GlazingBarGeometry, axesAreMeasuredInThePanesMillimetres)
{
    const auto segments = decorativeBarAxes(
        bars(u"section:P"_s, glassSize,
            {axis(u"vertical"_s, 393), axis(u"vertical"_s, u"много"_s), axis(u"horizontal"_s, 200),
                axis(u"diagonal"_s, 5), axis(u"vertical"_s, u"435,5"_s), axis(u"horizontal"_s, 200, u"top"_s)}),
        oneSash());
    ASSERT_EQ(segments.size(), 4);
    EXPECT_EQ(segments[0].start, QPointF(500, 107));
    EXPECT_EQ(segments[0].end, QPointF(500, 893));
    EXPECT_EQ(segments[1].start, QPointF(107, 693));
    EXPECT_EQ(segments[2].start.x(), 107 + 435.5);
    EXPECT_EQ(segments[2].index, 1); // what is no bar takes no number
    EXPECT_EQ(segments[3].start.y(), 307);
    EXPECT_EQ(segments[3].index, 1);
    EXPECT_EQ(segments[3].clip, QRectF(107, 107, 786, 786));
}

TEST(GlazingBarGeometry, storedBoundsPlaceTheAxesAndTheGlassCutsThem)
{
    const QJsonObject unit{{u"widthMm"_s, 870}, {u"heightMm"_s, 870}, {u"frameBoundsMm"_s, bounds(65, 65, 870, 870)}};
    const auto segments = decorativeBarAxes(bars(u"section:path:1"_s, unit, {axis(u"vertical"_s, 435)}), oneSash());
    ASSERT_EQ(segments.size(), 1);
    EXPECT_EQ(segments[0].start, QPointF(500, 107));
}

TEST(GlazingBarGeometry, aPaneNeedsAnAreaOrStoredBounds)
{
    const QJsonObject stored{{u"frameBoundsMm"_s, bounds(10, 20, 30, 40)}};
    const QJsonObject storedByOlderClients{{u"frame_bounds_mm"_s,
        QJsonObject{{u"x_mm"_s, u"10"_s}, {u"y_mm"_s, 20}, {u"width_mm"_s, 30}, {u"height_mm"_s, 40}}}};
    const QJsonObject empty{{u"frameBoundsMm"_s, bounds(10, 20, 0, 40)}};
    for (const QJsonObject& pane : {stored, storedByOlderClients})
        EXPECT_EQ(decorativeBarRects(bars(u"section:gone"_s, pane), oneSash()).value(u"section:gone"_s).rect,
            QRectF(10, 20, 30, 40));
    EXPECT_TRUE(decorativeBarRects(bars(u"section:gone"_s, empty), oneSash()).isEmpty());
    EXPECT_EQ(decorativeBarRects(bars(u"section:P"_s, empty), oneSash()).value(u"section:P"_s).frameBounds,
        QRectF(107, 107, 786, 786));
}

TEST(GlazingBarGeometry, anArchStandsUprightInItsTarget)
{
    const Construction arch{.width = 1200,
        .height = 1500,
        .outerShape = {.kind = OuterShapeKind::arch, .arch = {{u"riseRatio"_s, 0.25}}},
        .decorativeBars = bars(u"section:P"_s, glassSize, {}),
        .rootSection = pane(u"P"_s, OpeningType::fixed)};
    const QList<GlazingBarPane> panes = glazingBarPanes({.construction = arch, .cornerMm = {300, 100}}, 1700);
    ASSERT_EQ(panes.size(), 1);
    const MmBox light = panes[0].light;
    const QRectF outline = boundsOf(panes[0].outline);
    EXPECT_NEAR(outline.left(), light.left, 0.01);
    EXPECT_NEAR(outline.top(), light.bottom, 0.01);
    EXPECT_NEAR(outline.bottom(), light.top, 0.01);
    Construction barred = arch;
    barred.decorativeBars = bars(u"section:P"_s, glassSize, {axis(u"vertical"_s, 100)});
    const auto segments = decorativeBarAxes(barred.decorativeBars, layoutPanes(barred));
    ASSERT_EQ(segments.size(), 1);
    EXPECT_TRUE(segments[0].contour) << "the bar ends at the arch";
    const auto isLowCorner = [&](QPointF point) { return std::abs(point.y() - light.bottom) < 0.01; };
    EXPECT_EQ(std::ranges::count_if(panes[0].outline, isLowCorner), 2);
}

TEST(GlazingBarGeometry, malformedPanesGiveNoBars)
{
    const QJsonArray axes{axis(u"vertical"_s, 10), 5, QJsonValue::Null};
    for (const QJsonValue& width :
        {QJsonValue(QJsonValue::Undefined), QJsonValue(0), QJsonValue(-5), QJsonValue(1e-320)})
        EXPECT_TRUE(
            decorativeBarAxes(bars(u"section:P"_s, {{u"widthMm"_s, width}, {u"heightMm"_s, 786}}, axes), oneSash())
                .isEmpty());
    for (const QJsonValue& panes : {QJsonValue(QJsonArray{glassSize}), QJsonValue(u"panes"_s), QJsonValue()})
        EXPECT_TRUE(decorativeBarAxes({{u"panes"_s, panes}}, oneSash()).isEmpty());
    for (const auto& [size, count] : {std::pair(glassSize, 1), {QJsonObject{{u"widthMm"_s, u"wide"_s}}, 0}}) {
        const Construction window{
            .decorativeBars = bars(u"section:P"_s, size, axes), .rootSection = pane(u"P"_s, OpeningType::turnTilt)};
        EXPECT_EQ(glazingBarPanes({.construction = window}, 1400).size(), count) << "nothing can be measured there";
    }
    EXPECT_TRUE(decorativeBarAxes({}, oneSash()).isEmpty());
}

} // namespace glazing_bar_geometry_test
