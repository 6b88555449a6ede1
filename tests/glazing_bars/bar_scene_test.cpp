/*
 * Checks how glazing bars stored per pane are placed in the whole target and written back. A scene
 * is built from JSON, turned into a first document and from there into a result, whose offsets are
 * compared with values worked out by hand. Heights count upwards from the bottom of the target,
 * while the bounds of a glass count from its top.
 */
#include "glazing_bars/bar_scene.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace bar_scene_test {

using namespace Qt::StringLiterals;

namespace {

// A module at 1000, 0 of a target 1500 high, whose glass lies at 62, 62 and measures 600 x 1300.
BarScene scene(const char* axes)
{
    // The glass therefore spans 1062 to 1662 across and, counted from the bottom, 138 to 1438 in
    // height. Numbers given as text and both spellings of the keys have to be read.
    GlazingBarEditorModule module{.itemId = u"7"_s, .cornerMm = {1000, 0}, .sizeMm = {700, 1500}};
    module.construction.decorativeBars = decodeJson(QByteArray(R"({"panes": {"section:A": {"widthMm": "600",
        "heightMm": 1300, "note": 1, "frameBoundsMm": {"x_mm": 62, "y_mm": 62, "width_mm": 600, "height_mm": 1300},
        "axes": )")
        + axes + "}}}")
                                             .toObject();
    return barSceneOf(u"Позиция 7"_s, {module}, {}, BarEdge::top);
}

} // namespace

TEST(BarScene, ABarKeepsItsEdgeAndGetsItsPlaceInTheWhole)
{
    const BarScene target = scene(R"([{"orientation": "vertical", "offsetMm": 300},
        {"orientation": "horizontal", "offset_mm": "400", "referenceEdge": "bottom"},
        {"orientation": "horizontal", "offsetMm": 400}])");
    const BarDocument first = firstBarDocument(target, {}, false);
    const GlazingBarEditorResult result = editorResultOf(target, first, first);
    // The horizontal bars come first although the vertical one was given first. 138 + 400 is 538,
    // 1438 - 400 is 1038 and 1062 + 300 is 1362.
    const QList<GlazingBarAxisRecord> axes = result.axes.value({u"7"_s, u"section:A"_s});
    ASSERT_EQ(axes.size(), 3);
    EXPECT_EQ(axes[0].constructionOffsetMm, 538); // 400 above the bottom of its glass
    EXPECT_EQ(axes[1].constructionOffsetMm, 1038); // 400 below the top: the usual edge
    EXPECT_EQ(axes[2].constructionOffsetMm, 1362);
    EXPECT_EQ(axes[2].lengthMm, 1300);
    // The same document is passed as the first and as the current one, so nothing has changed.
    EXPECT_FALSE(result.axesChanged);
}

TEST(BarScene, OffsetsGoThereAndBack)
{
    const GlazingBarPane pane = scene("[]").panes.first();
    const std::tuple<SplitDirection, BarEdge, double> cases[] = {{SplitDirection::vertical, BarEdge::left, 1362},
        {SplitDirection::horizontal, BarEdge::bottom, 438}, {SplitDirection::horizontal, BarEdge::top, 1138}};
    for (const auto& [orientation, edge, place] : cases) {
        EXPECT_EQ(paneToConstructionOffset(pane, orientation, edge, 300), place);
        EXPECT_EQ(constructionToPaneOffset(pane, orientation, edge, place), 300);
    }
}

TEST(BarScene, WritingBarsLeavesTheRestOfALayoutAlone)
{
    const BarScene target = scene(R"([{"orientation": "vertical", "offsetMm": 300}])");
    const QJsonObject before = target.modules.first().construction.decorativeBars;
    const QJsonObject after = withBarAxes(before, u"7"_s, firstBarDocument(target, {}, false).axes, 18);
    const QJsonObject pane = objectOf(objectOf(after, u"panes"), u"section:A");
    // A key that the bars do not use has to survive the writing.
    EXPECT_EQ(pane.value("note"_L1), 1);
    EXPECT_EQ(listOf(pane, u"axes").size(), 1);
    EXPECT_EQ(pane["axes"_L1][0]["offsetMm"_L1], 300);
    EXPECT_EQ(objectOf(after, u"variant").value("widthMm"_L1), 18);
}

} // namespace bar_scene_test
