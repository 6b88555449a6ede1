#include "construction/geometry/glazing_bar_measurement.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace glazing_bar_measurement_test {

using namespace Qt::StringLiterals;

namespace {

QJsonValue read(const QByteArray& text)
{
    return decodeJson(text);
}

const QByteArray stored = R"({"version": 1, "id": "m", "orientation": "vertical", "pinned": true,
    "first_anchor": {"kind": "outer_frame_edge", "item_id": "i", "edge": "top"},
    "second_anchor": {"kind": "decorative_bar_axis", "item_id": "i", "pane_key": "section:a",
        "axis_id": "horizontal:top:350.00", "axis_orientation": "horizontal", "axis_reference_edge": "top",
        "axis_ordinal": 0, "expected_axis_offset_mm": 350, "edge": "axis", "fraction": 0.5},
    "dimension_line_offset_mm": 55.5, "edit_scope": "single_pane"})";

} // namespace

TEST(GlazingBarMeasurement, isWrittenAsItWasRead)
{
    EXPECT_EQ(GlazingBarMeasurement::fromJson(read(stored)).toJson(), read(stored).toObject());
}

TEST(GlazingBarMeasurement, understandsOlderWords)
{
    const auto measurement = GlazingBarMeasurement::fromJson(read(R"({"id": " m ", "orientation": "horizontal",
        "startAnchor": {"kind": "frame_corner", "itemId": "i", "edge": "topLeft"},
        "endAnchor": {"kind": "green_guide"}, "isPinned": true, "lineOffsetMm": "12.5", "editScope": "onePane"})"));
    EXPECT_EQ(measurement.id, u"m"_s);
    EXPECT_EQ(measurement.firstAnchor.edge, SprossMeasurementAnchorEdge::topLeft);
    EXPECT_EQ(measurement.secondAnchor.kind, SprossMeasurementAnchorKind::bottomAlignmentGuide);
    EXPECT_TRUE(measurement.pinned);
    EXPECT_EQ(measurement.dimensionLineOffsetMm, 12.5);
    EXPECT_EQ(measurement.editScope, SprossMeasurementEditScope::singlePane);
}

TEST(GlazingBarMeasurement, refusesAnchorsThatNameNoPlace)
{
    for (const char* broken : {
             "5",
             R"({"kind": "somewhere"})",
             R"({"kind": "outer_frame_edge", "edge": "top"})",
             R"({"kind": "outer_frame_edge", "item_id": "i", "edge": "top_left"})",
             R"({"kind": "outer_frame_corner", "item_id": "i", "edge": "left"})",
             R"({"kind": "pane_edge", "item_id": "i", "edge": "left"})",
             R"({"kind": "decorative_bar_axis", "item_id": "i", "pane_key": "p"})",
             R"({"kind": "decorative_bar_axis", "item_id": "i", "pane_key": "p", "axis_id": "a", "axis_ordinal": 1})",
             R"({"kind": "decorative_bar_axis", "item_id": "i", "pane_key": "p", "axis_id": "a", "edge": "left"})",
             R"({"kind": "top_alignment_guide", "pane_key": "p"})",
             R"({"kind": "top_alignment_guide", "fraction": 1.5})",
         })
        EXPECT_THROW(GlazingBarMeasurementAnchor::fromJson(read(broken)), FormatError) << broken;
}

TEST(GlazingBarMeasurement, oneDamagedDimensionDoesNotHideTheOthers)
{
    const auto list = parseMeasurementList(read("[7, {}, " + stored + "]"));
    ASSERT_EQ(list.size(), 1);
    EXPECT_EQ(pinnedMeasurementsToJson(list).size(), 1);
    EXPECT_TRUE(parseMeasurementList(read("{}")).isEmpty());
}

} // namespace glazing_bar_measurement_test
