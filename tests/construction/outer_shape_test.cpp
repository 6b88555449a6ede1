/*
 * Checks how an outer shape is read from JSON, brought within its limits and written back. The
 * read helper decodes text and passes it through OuterShape::fromJson, so the tests cover the same
 * path as stored data. Older or incomplete forms are turned into side heights or defaults, while
 * data that belongs to another kind is kept.
 */
#include "construction/geometry/outer_shape.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace outer_shape_test {

using namespace Qt::StringLiterals;

namespace {

OuterShape read(const QByteArray& text)
{
    return OuterShape::fromJson(decodeJson(text).toObject());
}

} // namespace

// An absent, null or empty version means 1, and positive whole numbers are taken as numbers or as
// padded text. Anything else gives 0, including text of blanks alone, which is not the same as
// empty text.
TEST(OuterShape, understandsVersionsOfEveryWriter)
{
    const std::pair<QJsonValue, int> cases[] = {
        {QJsonValue::Undefined, 1},
        {QJsonValue::Null, 1},
        {u""_s, 1},
        {2, 2},
        {3.0, 3},
        {u" 2 "_s, 2},
        {u"  "_s, 0},
        {0, 0},
        {-3, 0},
        {2.5, 0},
        {true, 0},
        {u"v2"_s, 0},
        {u"-2"_s, 0},
        {QJsonArray(), 0},
    };
    for (const auto& [value, version] : cases)
        EXPECT_EQ(parseSchemaVersion(value), version) << encodeJson(value).constData();
    // This value is far beyond an int, so just the sign is checked: a careless conversion could
    // turn it into zero or a negative version.
    EXPECT_GT(parseSchemaVersion(1e300), 0);
}

// A ratio counts down from the top: 0.3 of 1500 leaves a side of 1050. Without ratios the left
// side keeps the full height and the right one loses 0.22 of it, 1400 giving 1092. Ratios are held
// between 0 and 1, and stored heights win over them, even when one exceeds the height passed in,
// as 1200 does over 1000.
TEST(OuterShape, storesATrapezoidByTheHeightsOfItsSides)
{
    const struct {
        const char* json;
        double height, left, right;
    } cases[] = {
        {R"({"topRight": {"yRatio": 0.3}})", 1500, 1500, 1050},
        {R"({})", 1400, 1400, 1092},
        {R"({"topLeft": {"yRatio": 1.4}, "topRight": {"yRatio": -0.5}})", 1000, 0, 1000},
        {R"({"leftHeightMm": "900,5", "rightHeightMm": 1200, "topLeft": {"yRatio": 0.5}})", 1000, 900.5, 1200},
    };
    for (const auto& [json, height, left, right] : cases) {
        const OuterShape shape = read(QByteArray(R"({"kind": "trapezoid", "trapezoid": )") + json + "}");
        EXPECT_EQ(
            shape.toJson(height)[u"trapezoid"], (QJsonObject{{u"leftHeightMm"_s, left}, {u"rightHeightMm"_s, right}}))
            << json;
        EXPECT_EQ(trapezoidMaxHeight(shape, height), std::max(left, right));
    }
}

TEST(OuterShape, keepsRatiosAndSizesWithinTheirLimits)
{
    // Ratios are rounded to nine decimals, and unreadable text puts the apex in the middle.
    const std::pair<QJsonValue, double> apexes[] = {
        {u"0,25"_s, 0.25}, {1.7, 1}, {-1, 0}, {0.1234567891234, 0.123456789}, {u"middle"_s, 0.5}};
    for (const auto& [value, ratio] : apexes)
        EXPECT_EQ(triangleApexRatio({.triangle = {{u"apexXRatio"_s, value}}}), ratio);
    EXPECT_EQ(archRiseRatio({}), 0.18);
    EXPECT_EQ(circleOuterShape(-20).circle[u"diameterMm"], 0);
    // Without a stored diameter the second argument is used.
    EXPECT_EQ(circleDiameterMm({}, 900), 900);
}

TEST(OuterShape, keepsWhatARectangleOrArchCarries)
{
    // Kinds are case-sensitive: "Trapezoid" is unknown and becomes a rectangle. Its trapezoid data
    // survives unchanged, with the unknown note, so the shape is no longer plain; the empty arch
    // object is dropped on writing.
    const OuterShape rect = read(R"({"kind": "Trapezoid", "trapezoid": {"leftHeightMm": 5, "note": "x"}, "arch": {}})");
    EXPECT_EQ(rect.kind, OuterShapeKind::rect);
    EXPECT_FALSE(isPlainRectShape(rect));
    EXPECT_EQ(rect.toJson()[u"trapezoid"], rect.trapezoid);
    EXPECT_FALSE(rect.toJson().contains(u"arch"));

    const OuterShape arch =
        read(R"({"schemaVersion": 2, "kind": "arch", "arch": {"subtype": "semicircular_with_legs"}})");
    EXPECT_TRUE(isArchWithLegs(arch));
    EXPECT_EQ(OuterShape::fromJson(arch.toJson()), arch);
    EXPECT_FALSE(
        isArchWithLegs(read(R"({"schemaVersion": 2, "kind": "arch", "arch": {"subtype": "circular_segment"}})")));
    // Unknown text falls back to a rectangle, but a kind that is not text is an error.
    EXPECT_THROW(read(R"({"kind": 5})"), FormatError);
}

} // namespace outer_shape_test
