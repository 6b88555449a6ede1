#include "construction/position_record.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace position_record_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject object(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

QList<OpeningType> openingsOf(const SectionNode& node)
{
    if (isLeaf(node))
        return {node.openingType};
    QList<OpeningType> openings;
    for (const SectionNode& child : node.children)
        openings += openingsOf(child);
    return openings;
}

} // namespace

TEST(PositionRecord, buildsOlderPositionsFromTheirFlatFields)
{
    using enum OpeningType;
    const QByteArray sashes = R"("sashes": [{"sash_index": 1, "opening_type": "tilt"},
        {"sash_index": 0, "opening_type": "turn", "handle_side": "right", "has_mosquito_net": true}])";
    const std::pair<const char*, QList<OpeningType>> cases[] = {
        {"fixed", {fixed}},
        {"single_sash", {turn}},
        {"double_sash", {turn, tilt}},
        {"triple_sash", {turn, tilt, turnTilt}},
        {"with_transom", {turn, fixed}},
        {"other", {turnTilt}},
    };
    for (const auto& [type, openings] : cases) {
        const Construction construction = constructionFromPositionRecord(
            object(R"({"lamination": "golden_oak", "construction_type": ")" + QByteArray(type) + "\"," + sashes + "}"));
        EXPECT_EQ(openingsOf(construction.rootSection), openings) << type;
        EXPECT_EQ(construction.lamination, LaminationColor::goldenOak);
        EXPECT_EQ(construction.width, 1300);
    }
    const SectionNode sash = constructionFromPositionRecord(object("{" + sashes + "}")).rootSection;
    EXPECT_EQ(sash.handleSide, u"right"_s);
    EXPECT_TRUE(sash.hasMosquitoNet);
}

TEST(PositionRecord, fallsBackWhenItsConfigurationIsBroken)
{
    const Construction construction = constructionFromPositionRecord(
        object(R"({"configuration": {"width": 900}, "width_mm": 800, "construction_type": "double_sash"})"));
    EXPECT_EQ(construction.width, 800);
    EXPECT_EQ(construction.frameWidth, 60);
    EXPECT_EQ(construction.rootSection.children.size(), 2u);
    for (const char* broken :
        {R"({"sashes": {}})", R"({"sashes": [1]})", R"({"width_mm": "800"})", R"({"sashes": [{"sash_index": "1"}]})"})
        EXPECT_THROW(constructionFromPositionRecord(object(broken)), FormatError) << broken;
}

TEST(PositionRecord, itsLaminationWinsOverTheConfiguration)
{
    const QJsonObject configuration = Construction{.lamination = LaminationColor::white}.toJson();
    EXPECT_EQ(constructionFromPositionRecord({{u"configuration"_s, configuration}}).lamination, LaminationColor::none);
    const Construction inside = constructionFromPositionRecord(
        {{u"configuration"_s, configuration}, {u"lamination"_s, u"mahogany"_s}, {u"lamination_type"_s, u"inside"_s}});
    EXPECT_EQ(inside.lamination, LaminationColor::mahogany);
    EXPECT_EQ(inside.laminationType, LaminationType::inside);
}

TEST(PositionRecord, savesItsOwnFieldsBesideTheConstruction)
{
    const Construction construction;
    const QJsonObject payload = positionPayloadWithConstruction(
        object(R"({"width_mm": "wide", "notes": null, "quantity": 3, "extras": [1], "other": 5})"), construction);
    EXPECT_EQ(payload,
        (QJsonObject{{u"product_type"_s, u"window"_s}, {u"width_mm"_s, u"wide"_s}, {u"construction_type"_s, u"fixed"_s},
            {u"lamination"_s, u"none"_s}, {u"lamination_type"_s, u"none"_s}, {u"quantity"_s, 3},
            {u"sashes"_s, QJsonArray()}, {u"extras"_s, QJsonArray{1}}, {u"configuration"_s, construction.toJson()}}));
    EXPECT_THROW(positionPayloadWithConstruction(object(R"({"sashes": {}})"), construction), FormatError);
}

} // namespace position_record_test
