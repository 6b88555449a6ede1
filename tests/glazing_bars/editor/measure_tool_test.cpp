#include "glazing_bars/editor/measure_tool.h"

#include "glazing_bars/editor/dimension_edits.h"

#include <gtest/gtest.h>

namespace measure_tool_test {

using namespace Qt::StringLiterals;

namespace {

using Kind = SprossMeasurementAnchorKind;
using Edge = SprossMeasurementAnchorEdge;
const PaneRef pane{u"1"_s, u"p"_s};

// A frame of 1000 × 1500 with upright bars at 300 and 600.
struct Measured {
    Measured()
    {
        scene.modules = {{.itemId = u"1"_s, .sizeMm = {1000, 1500}}};
        scene.panes = {{pane, {900, 1400}, {50, 50, 950, 1450}, {70, 70, 930, 1430}}};
        scene.sizeMm = {1000, 1500};
        scene.bar.widthMm = 18;
        for (const double place : {300, 600})
            document = addBarAt(scene, document, pane, SplitDirection::vertical, place, Scope::singlePane).document;
    }
    QList<GlazingBarSnapCandidate> places() const { return glazingBarSnapCandidates(scene, document); }
    GlazingBarMeasurementAnchor anchor(Kind kind, Edge edge, QPointF near = {}) const
    {
        for (const GlazingBarSnapCandidate& place : places())
            if (place.anchor.kind == kind && place.anchor.edge == edge
                && (near.isNull() || QLineF(near, nearestPointOn(place.placeMm, near)).length() < 20))
                return place.anchor;
        return {};
    }
    void measure(const GlazingBarMeasurementAnchor& first, const GlazingBarMeasurementAnchor& second)
    {
        document = withNewMeasurement(document, SprossMeasurementOrientation::horizontal, first, second);
    }
    double value() const
    {
        return measurementValueMm(
            *measuredPoints(document.measurements.last(), places()), document.measurements.last().orientation);
    }

    BarScene scene;
    BarDocument document;
};

} // namespace

TEST(MeasureTool, CornersComeBeforeWhatIsNearer)
{
    const Measured measured;
    const auto places = measured.places();
    const auto hit = [&](QPointF at, const GlazingBarSnapCandidate* first = nullptr, GlazingBarSnapSettings snap = {}) {
        const auto found = bestSnapHit(first, at, 14, snap, places);
        return found ? found->candidate.label : QString();
    };
    EXPECT_EQ(hit({3, 13}), u"Нижний левый угол рамы"_s); // the left edge is 3 mm away
    EXPECT_EQ(hit({3, 16}), u"Левый край рамы"_s);
    EXPECT_EQ(hit({310, 700}), u"Ось шпроса"_s); // its face is nearer, but off
    EXPECT_EQ(hit({310, 700}, nullptr, {.snapDecorativeBarEdges = true}), u"Правый край шпроса"_s);
    EXPECT_EQ(hit({450, 700}), QString());
    const auto axis = bestSnapHit(nullptr, {300, 700}, 14, {}, places);
    EXPECT_EQ(hit({300, 700}, &axis->candidate), QString()); // never the first place again
    EXPECT_EQ(hit({300, 60}, &axis->candidate), QString()); // a level edge has no direction in common
}

TEST(MeasureTool, ADimensionFollowsItsBarAndMovesIt)
{
    Measured measured;
    const auto frame = measured.anchor(Kind::outerFrameEdge, Edge::left);
    measured.measure(measured.anchor(Kind::decorativeBarEdge, Edge::left, {291, 700}), frame);
    EXPECT_DOUBLE_EQ(measured.value(), 291);
    EXPECT_EQ(measurementGeometryControl(measured.document.measurements.last()),
        SprossMeasurementGeometryControl::moveSingleBar);
    const BarEdit moved =
        setMeasurementValue(measured.scene, measured.document, u"measurement-0"_s, MeasurementEnd::first, 100);
    EXPECT_EQ(moved.refusal, QString());
    measured.document = moved.document;
    EXPECT_DOUBLE_EQ(measured.value(), 100); // the axis stands at 109

    // A stored one remembers the former place of its bar.
    measured.document.measurements.last().firstAnchor.axisId = u"vertical:left:70.00"_s;
    measured.document.measurements.last().firstAnchor.expectedAxisOffsetMm = 70;
    EXPECT_DOUBLE_EQ(measured.value(), 100);

    measured.measure(frame, measured.anchor(Kind::outerFrameEdge, Edge::right));
    EXPECT_FALSE(canEditMeasurementValue(measured.document.measurements.last()));
    EXPECT_EQ(measured.document.measurements.last().id, u"measurement-1"_s);
}

TEST(MeasureTool, ItsLineKeepsOffWhatItMeasures)
{
    EXPECT_EQ(dimensionLineOffsetWithin(2), 4);
    EXPECT_EQ(dimensionLineOffsetWithin(0), 4);
    EXPECT_EQ(dimensionLineOffsetWithin(-1), -4);
    EXPECT_EQ(dimensionLineOffsetWithin(-1200), -1000);
}

} // namespace measure_tool_test
