#include "construction/profiles/profile_element.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace profile_element_test {

using namespace Qt::StringLiterals;

namespace {

ProfileCatalogElement elementOf(const QByteArray& members)
{
    return parseProfileCatalogElement(decodeJson(R"({"id": "e", "system_id": "s")" + members + "}").toObject());
}

} // namespace

TEST(ProfileCatalogElement, takesNumbersAndTexts)
{
    const ProfileCatalogElement element = elementOf(R"(, "metal_thickness_mm": "1,5", "price_per_meter": " 250.5 ",
        "width_mm": "64,0", "overlap_mm": 8, "sort_order": "7", "default_reinforcement_element_id": 12)");
    EXPECT_EQ(element.metalThicknessMm, 1.5);
    EXPECT_EQ(element.pricePerMeter, 250.5);
    EXPECT_FALSE(element.widthMm);
    EXPECT_EQ(element.overlapMm, 8);
    EXPECT_EQ(element.sortOrder, 7);
    EXPECT_EQ(element.defaultReinforcementElementId, "12");
    EXPECT_EQ(elementOf(R"(, "sort_order": "first")").sortOrder, 100);
}

TEST(ProfileCatalogElement, knowsWhichFillingsABeadHolds)
{
    const std::pair<QByteArray, QList<int>> cases[] = {
        {"", {}},
        {R"(, "glass_unit_thicknesses_mm": [24, "32", 24, 0, "x", 28.0])", {24, 28, 32}},
        {R"(, "glass_unit_thicknesses_mm": [], "glass_unit_thickness_mm": 24)", {24}},
        {R"(, "glass_unit_thicknesses_mm": null, "glassUnitThicknessesMm": [32])", {32}},
        {R"(, "glass_unit_thicknesses_mm": [24], "glassUnitThicknessesMm": [32])", {24}},
    };
    for (const auto& [members, thicknesses] : cases)
        EXPECT_EQ(elementOf(members).glassUnitThicknessesMm, thicknesses) << members.constData();
}

TEST(ProfileCatalogElement, anUnknownRoleIsAFrame)
{
    EXPECT_EQ(elementOf(R"(, "role": "glazing_bead")").role, ProfileSystemElementRole::glazingBead);
    EXPECT_EQ(elementOf(R"(, "role": "Sash")").role, ProfileSystemElementRole::frame);
    EXPECT_FALSE(elementOf(R"(, "applies_to_role": null)").appliesToRole);
    EXPECT_EQ(elementOf(R"(, "applies_to_role": "door")").appliesToRole, ProfileSystemElementRole::frame);
}

TEST(ProfileCatalogElement, refusesValuesOfTheWrongKind)
{
    EXPECT_THROW(parseProfileCatalogElement({{u"id"_s, u"e"_s}}), FormatError);
    for (const QByteArray members : {R"(, "is_active": "false")", R"(, "article": 5)", R"(, "applies_to_role": 1)",
             R"(, "reinforcement_element_ids": "a")"})
        EXPECT_THROW(elementOf(members), FormatError) << members.constData();
    EXPECT_TRUE(elementOf(R"(, "is_active": null)").isActive);
}

} // namespace profile_element_test
