#include "construction/filling/glass_snapshot.h"
#include "construction/profiles/profile_finish.h"
#include "construction/profiles/profile_snapshot.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace snapshots_test {

using namespace Qt::StringLiterals;

namespace {

template <typename Record> Record read(const QByteArray& text)
{
    return Record::fromJson(decodeJson(text).toObject());
}

} // namespace

TEST(GlassSnapshot, readsTheSpellingOfOtherWriters)
{
    const auto glass = read<GlassSnapshot>(R"({"thickness_mm": 32, "thicknessExactMm": "31,6",
        "feature_tags": [" Энерго ", "энерго", "две  камеры", null, ""]})");
    EXPECT_EQ(glass.thicknessMm, 32);
    EXPECT_EQ(glass.thicknessExactMm, 31.6);
    EXPECT_EQ(glass.featureTags, (QStringList{u"Энерго"_s, u"две камеры"_s}));
    EXPECT_EQ(glass.label, u"Стеклопакет"_s);
    EXPECT_EQ(GlassSnapshot::fromJson(glass.toJson()), glass);
    EXPECT_TRUE(glass.toJson().contains(u"id"));
    EXPECT_FALSE(glass.toJson().contains(u"supplierId"));

    for (const char* broken :
        {R"({"thicknessMm": "32"})", R"({"label": 5})", R"({"supplierId": 5, "supplier_id": "a"})"})
        EXPECT_THROW(read<GlassSnapshot>(broken), FormatError) << broken;
}

TEST(ProfileElement, knowsTheFillingsThatABeadHolds)
{
    EXPECT_EQ(read<ProfileElementSnapshot>(R"({"glass_unit_thicknesses_mm": [32, "24", 32.0, 40.5, -4, "x", null]})")
                  .glassUnitThicknessesMm,
        (QList<int>{24, 32}));
    const auto one = read<ProfileElementSnapshot>(R"({"glassUnitThicknessMm": 31.6})");
    EXPECT_EQ(one.glassUnitThicknessesMm, QList<int>{32});
    EXPECT_EQ(one.glassUnitThicknessMm, 31.6);
}

TEST(ProfileElement, tellsWhatASashIsFor)
{
    using enum ProfileElementUsage;
    const struct {
        QString role, name, notes;
        std::optional<ProfileElementUsage> usage;
    } cases[] = {
        {u"sash"_s, u"Створка, внутреннее открывание"_s, u"[PROFILE_USAGE:door_sash_outward]"_s, doorSashOutward},
        {u"sash"_s, u"Створка"_s, u"[PROFILE_USAGE:other] Наружное открывание"_s, doorSashOutward},
        {u"frame"_s, u"Дверная створка"_s, u"внутренняя"_s, doorSashInward},
        {u"frame"_s, u"Внутреннее открывание"_s, {}, std::nullopt},
        {u"sash"_s, u"Створка Z 77"_s, {}, std::nullopt},
        {u"sash"_s, {}, u"[PROFILE_USAGE:window_sash]"_s, windowSash},
    };
    for (const auto& [role, name, notes, usage] : cases) {
        EXPECT_EQ(profileElementUsage(role, name, notes), usage) << qPrintable(name + notes);
        EXPECT_EQ(isOutwardDoorSashElement({.role = role, .name = name, .notes = notes}),
            role == "sash"_L1 && usage == doorSashOutward);
    }
    EXPECT_FALSE(isDoorSashElement({.role = u"frame"_s, .name = u"Дверная створка внутренняя"_s}));
}

TEST(ProfileSnapshot, comesBackAsItWasWritten)
{
    const auto snapshot = read<ProfileSnapshot>(R"({"id": "p", "systemType": "door", "sashWidthMm": 77.5,
        "profile_strike_geometry": {"geometryCode": 13, "points": [1, 2]}, "hardware_groove_axis_mm": 13,
        "sashElement": {"id": "s", "role": "sash", "price_per_meter": "120,5"}, "frameElement": "none",
        "glazingBeadElement": {"id": "bead"},
        "glazing_bead_elements_by_thickness": {"24": {"id": "b24"}, "32": {"id": "b32"}, "thick": {}, "40": 1},
        "drawing": {"mullionHalfMm": 30}})");
    EXPECT_EQ(snapshot.systemType, ProfileSystemType::door);
    EXPECT_EQ(snapshot.profileStrikeGeometryCode, u"13"_s);
    EXPECT_EQ(snapshot.sashElement->pricePerMeter, 120.5);
    EXPECT_EQ(snapshot.glazingBeadElementsByThickness.keys(), (QList<int>{24, 32}));
    EXPECT_EQ(snapshot.drawing, (ProfileDrawingMetrics{.mullionHalfMm = 30}));
    ProfileSnapshot again = snapshot;
    again.glazingBeadElement.reset(); // of older clients; the beads by thickness have taken its place
    EXPECT_EQ(ProfileSnapshot::fromJson(snapshot.toJson()), again);
    EXPECT_EQ((ProfileSnapshot{.hardwareGrooveAxisMm = 12.5}.toJson()[u"hardwareGrooveAxisMm"]), 13);

    for (const char* broken : {R"({"drawing": []})", R"({"systemType": 1})", R"({"frameWidthMm": "60"})",
             R"({"drawing": {"glazingGapMm": "5"}})"})
        EXPECT_THROW(read<ProfileSnapshot>(broken), FormatError) << broken;
}

TEST(ProfileFinish, takesTheWhiteProfileForWhatItDoesNotKnow)
{
    EXPECT_EQ(read<ProfileFinish>(R"({"finishType": "PAINT", "side": "top"})"), ProfileFinish());
    const ProfileFinish paint{.finishType = ProfileFinishType::paint,
        .applicationSource = ProfileFinishApplicationSource::productionPainting,
        .side = LaminationType::both,
        .colorCode = u"RAL 7016"_s};
    EXPECT_EQ(ProfileFinish::fromJson(paint.toJson()), paint);
    EXPECT_EQ(paint.toJson()[u"side"], "both"_L1);
}

} // namespace snapshots_test
