#include "construction/section_node.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace section_node_test {

using namespace Qt::StringLiterals;

namespace {

SectionNode read(const QByteArray& text)
{
    return SectionNode::fromJson(decodeJson(text).toObject());
}

QJsonObject written(const QByteArray& text)
{
    return read(text).toJson();
}

QJsonObject nested(int levels, QLatin1StringView key)
{
    QJsonObject node;
    for (int level = 0; level < levels; ++level)
        node = {{key, QJsonArray{node}}};
    return node;
}

} // namespace

TEST(SectionNode, takesDefaultsForWhatIsAbsent)
{
    EXPECT_EQ(read(R"({"id": "old"})").paneId, u"old"_s);
    EXPECT_EQ(read(R"({"paneId": "new", "id": "old"})").paneId, u"new"_s);
    EXPECT_TRUE(read("{}").paneId.startsWith(u"section-"_s));
    EXPECT_EQ(read(R"({"paneId": "a", "openingType": null, "splitDirection": null})"), SectionNode{.paneId = u"a"_s});
}

TEST(SectionNode, keepsASashOfAKindThatIsNewToIt)
{
    for (const char* text :
        {R"({"paneId": "a", "openingType": "swing"})",
            R"({"paneId": "a", "openingType": "swing", "splitRatios": {"upper": 0.5}, "hingeSide": ["left", "top"]})"}) {
        const SectionNode leaf = read(text);
        EXPECT_EQ(leaf.openingType, OpeningType::unknown);
        EXPECT_EQ(leaf.toJson(), decodeJson(text).toObject());
    }
}

TEST(SectionNode, refusesWhatItCannotUnderstand)
{
    for (const char* broken : {
             R"({"splitDirection": "diagonal"})",
             R"({"splitDirection": 1})",
             R"({"children": [{"splitDirection": "Vertical"}]})",
             R"({"innerLayout": {"splitDirection": "up"}})",
             R"({"splitRatios": 0.5})",
             R"({"splitRatios": [0.5, "0.7"]})",
             R"({"splitRatios": [null]})",
             R"({"innerSplitRatios": {}})",
             R"({"children": {}})",
             R"({"children": [1]})",
             R"({"paneId": 5})",
             R"({"paneId": "a", "id": 5})",
             R"({"hingeSide": true})",
             R"({"hasMosquitoNet": "yes"})",
             R"({"shtulpRatio": "0.5"})",
         })
        EXPECT_THROW(read(broken), FormatError) << broken;
}

TEST(SectionNode, keepsOneCutAdjustmentPerMullion)
{
    const struct {
        const char* json;
        QList<int> adjustments;
    } cases[] = {
        {R"({"splitRatios": [0.3, 0.6], "mullionCutLengthAdjustmentsMm": [70, -80]})", {50, -50}},
        {R"({"splitRatios": [0.3, 0.6], "mullionCutLengthAdjustmentsMm": [5]})", {0, 0}},
        {R"({"splitRatios": [0.3, 0.6], "mullionCutLengthAdjustmentsMm": [12.5, "7"]})", {0, 0}},
        {R"({"splitRatios": [0.3]})", {0}},
        {R"({"mullionCutLengthAdjustmentsMm": [5]})", {}},
    };
    for (const auto& [json, adjustments] : cases)
        EXPECT_EQ(read(json).mullionCutLengthAdjustmentsMm, adjustments) << json;
    EXPECT_FALSE(written(cases[1].json).contains("mullionCutLengthAdjustmentsMm"_L1));
    EXPECT_TRUE(written(cases[0].json).contains("mullionCutLengthAdjustmentsMm"_L1));
}

TEST(SectionNode, buildsTheInnerLayoutFromTheListsOfOlderClients)
{
    const SectionNode row =
        read(R"({"openingType": "turn", "innerSplitDirection": "horizontal", "innerSplitRatios": [0.5]})");
    ASSERT_TRUE(effectiveInnerLayout(row));
    EXPECT_EQ(row.innerLayout->splitDirection, SplitDirection::horizontal);
    EXPECT_EQ(row.innerLayout->children.size(), 2u);
    EXPECT_EQ(row.innerHorizontalSplitRatios, QList<double>{0.5});
    EXPECT_FALSE(row.toJson().contains("innerHorizontalSplitRatios"_L1));

    const char* lists =
        R"("openingType": "turn", "innerHorizontalSplitRatios": [0.5], "innerVerticalSplitRatios": [0.3, 0.6])";
    for (const auto& [direction, outer, parts, cells] : {std::tuple("horizontal", SplitDirection::horizontal, 2u, 3u),
             std::tuple("vertical", SplitDirection::vertical, 3u, 2u)}) {
        const SectionNode grid = read(QByteArray("{\"innerSplitDirection\": \"") + direction + "\", " + lists + "}");
        EXPECT_EQ(grid.innerLayout->splitDirection, outer);
        ASSERT_EQ(grid.innerLayout->children.size(), parts);
        EXPECT_EQ(grid.innerLayout->children[0].children.size(), cells);
        EXPECT_EQ(grid.innerHorizontalSplitRatios, QList<double>{0.5});
        EXPECT_EQ(grid.innerVerticalSplitRatios, (QList<double>{0.3, 0.6}));
        EXPECT_EQ(SectionNode::fromJson(grid.toJson()), grid);
    }
    EXPECT_EQ(read(QByteArray("{") + lists + "}").innerSplitDirection, u"horizontal"_s);

    const SectionNode unknown = read(R"({"innerSplitDirection": "across", "innerSplitRatios": [0.5]})");
    EXPECT_FALSE(leafHasInnerDivision(unknown));
    EXPECT_TRUE(unknown.innerSplitDirection.isEmpty());
}

TEST(SectionNode, removingTheLastImpostLeavesAWholeSash)
{
    SectionNode leaf = read(R"({"innerSplitDirection": "vertical", "innerSplitRatios": [0.5]})");
    leaf.innerLayout = InnerLayoutNode{};
    normalizeInnerSplit(leaf);
    EXPECT_FALSE(leafHasInnerDivision(SectionNode::fromJson(leaf.toJson())));
}

TEST(SectionNode, storesAShtulpLeafAsTwoSashes)
{
    const SectionNode leaf{.paneId = u"P"_s,
        .openingType = OpeningType::shtulp,
        .hasMosquitoNet = true,
        .shtulpRatio = 0.45,
        .shtulpLeadingSide = u"left"_s,
        .shtulpLeftInnerRatios = {0.3},
        .shtulpLeftInnerDirection = u"horizontal"_s,
        .shtulpLeftInnerDimMode = u"sash"_s};
    const QJsonObject json = leaf.toJson();
    EXPECT_EQ(json["pairMode"_L1], "shtulp"_L1);
    EXPECT_EQ(json["splitRatios"_L1], QJsonArray{0.45});
    const QJsonValue left = json["children"_L1][0];
    const QJsonValue right = json["children"_L1][1];
    EXPECT_EQ(left["paneId"_L1], "P:shtulp-left"_L1);
    EXPECT_EQ(left["openingType"_L1], "turnTilt"_L1);
    EXPECT_EQ(left["hingeSide"_L1], "right"_L1);
    EXPECT_EQ(right["openingType"_L1], "turn"_L1);
    EXPECT_EQ(SectionNode::fromJson(json), leaf);
}

TEST(SectionNode, completesAShtulpPairOfOtherWriters)
{
    const SectionNode bare = read(R"({"pairMode": "shtulp", "splitRatios": [0.6],
        "shtulpLeftInnerDirection": "vertical", "shtulpLeftInnerRatios": [0.5]})");
    EXPECT_EQ(bare.openingType, OpeningType::shtulp);
    EXPECT_EQ(bare.shtulpRatio, 0.6);
    EXPECT_EQ(bare.shtulpLeadingSide, u"right"_s);
    EXPECT_EQ(bare.shtulpLeftInnerRatios, QList<double>{0.5});
    EXPECT_EQ(read(R"({"pairMode": "shtulp"})").shtulpRatio, 0.5);

    const SectionNode leftLeads = read(R"({"pairMode": "shtulp",
        "children": [{"openingType": "turnTilt", "hasMosquitoNet": true}, {"openingType": "turn"}]})");
    EXPECT_EQ(leftLeads.shtulpLeadingSide, u"left"_s);
    EXPECT_TRUE(leftLeads.hasMosquitoNet);
}

TEST(SectionNode, everyNodeOfATreeHasAnIdOfItsOwn)
{
    const SectionNode root = read(R"({"paneId": "a", "splitDirection": "vertical", "splitRatios": [0.3, 0.6],
        "children": [{"paneId": "a"}, {"paneId": ""}, {"paneId": "a"}]})");
    EXPECT_EQ(findNode(root, u"a"), &root.children[0]) << "fillings are stored under the ids of leaves";
    EXPECT_NE(root.paneId, u"a"_s);
    EXPECT_NE(root.children[2].paneId, u"a"_s);
    EXPECT_FALSE(root.children[1].paneId.isEmpty());
    EXPECT_EQ(findNode(root, root.children[1].paneId), &root.children[1]);
    EXPECT_EQ(findNode(root, u"gone"), nullptr);
}

// Else an order that nobody touched would look changed.
TEST(SectionNode, theSameTextGivesTheSameIds)
{
    const QByteArray text = R"({"splitDirection": "vertical", "splitRatios": [0.3, 0.6], "children": [
        {"paneId": "a", "openingType": "turn", "innerSplitDirection": "vertical", "innerSplitRatios": [0.5]},
        {"paneId": "a", "openingType": "tilt", "innerLayout": {"splitDirection": "vertical", "splitRatios": [0.5], "children": [{}, {}]}},
        {"paneId": "section-2"}]})";
    const SectionNode tree = read(text);
    EXPECT_EQ(tree, read(text));
    EXPECT_EQ(tree.children[2].paneId, u"section-2"_s) << "a new id took the place of a stored one";
    EXPECT_NE(tree.children[1].paneId, u"section-2"_s);
    EXPECT_EQ(SectionNode::fromJson(tree.toJson()), tree);
}

// What a damaged or hostile answer holds must cost neither the stack nor the memory.
TEST(SectionNode, refusesTreesBeyondAllMeasure)
{
    EXPECT_NO_THROW(SectionNode::fromJson(nested(90, "children"_L1)));
    EXPECT_THROW(SectionNode::fromJson(nested(1'000, "children"_L1)), FormatError);
    EXPECT_THROW(SectionNode::fromJson({{"innerLayout"_L1, nested(1'000, "children"_L1)}}), FormatError);

    QJsonArray manyRatios;
    for (int n = 1; n < 1'000; ++n)
        manyRatios.append(n / 1'000.0);
    const QJsonObject grid{{"innerHorizontalSplitRatios"_L1, manyRatios}, {"innerVerticalSplitRatios"_L1, manyRatios}};
    EXPECT_THROW(SectionNode::fromJson(grid), FormatError);

    // Such a sash could be read, but never be written again.
    QJsonArray tooManyRatios = manyRatios;
    for (int n = 0; n < 2'000; ++n)
        tooManyRatios.append(0.5);
    for (QJsonObject shtulp : {QJsonObject{{"openingType"_L1, "shtulp"_L1}}, {{"pairMode"_L1, "shtulp"_L1}}}) {
        shtulp.insert("shtulpLeftInnerDirection"_L1, "vertical"_L1);
        shtulp.insert("shtulpLeftInnerRatios"_L1, manyRatios);
        EXPECT_NO_THROW(SectionNode::fromJson(shtulp).toJson());
        shtulp.insert("shtulpLeftInnerRatios"_L1, tooManyRatios);
        EXPECT_THROW(SectionNode::fromJson(shtulp), FormatError);
    }

    const QJsonObject sash{{"innerSplitDirection"_L1, "vertical"_L1}, {"innerSplitRatios"_L1, manyRatios}};
    QJsonArray sashes;
    for (int n = 0; n < 100; ++n)
        sashes.append(sash);
    EXPECT_THROW(SectionNode::fromJson({{"children"_L1,
                     QJsonArray{QJsonObject{{"children"_L1, sashes}}, QJsonObject{{"children"_L1, sashes}}}}}),
        FormatError);

    QJsonArray panes;
    for (int n = 0; n < 10'000; ++n)
        panes.append(QJsonObject{{"paneId"_L1, QString::number(n)}});
    EXPECT_EQ(SectionNode::fromJson({{"children"_L1, panes}}).children.size(), 10'000u);
}

} // namespace section_node_test
