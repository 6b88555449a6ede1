#include "construction/catalog_item.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace catalog_item_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject object(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

} // namespace

TEST(CatalogItem, labelsAFillingByFormulaThicknessAndColour)
{
    const std::pair<const char*, QString> cases[] = {
        {R"({"formula": " 4-16-4 ", "thickness_mm": 24})", u"4-16-4 (24 мм)"_s},
        {R"({"formula": "4-16-4", "thickness_mm": 24, "thickness_exact_mm": 24.005})", u"4-16-4 (24 мм)"_s},
        {R"({"formula": "4-16-4", "thickness_mm": 24, "thickness_exact_mm": "24,5"})", u"4-16-4 (24.5 мм)"_s},
        {R"({"formula": " ", "thickness_exact_mm": 23.80})", u"Стеклопакет (23.8 мм)"_s},
        {R"({"filling_type_name": "Сэндвич", "filling_color_mode": "two_sided", "filling_color_name": "дуб"})",
            u"Сэндвич · 2 ст. дуб"_s},
        {R"({"filling_color_mode": "two_sided"})", u"Стеклопакет · двусторонний"_s},
        {R"({"filling_color_mode": "white"})", u"Стеклопакет · белый"_s},
    };
    for (const auto& [json, label] : cases)
        EXPECT_EQ(parseGlassTypeCatalogItem(object(json)).name, label) << json;
}

TEST(CatalogItem, derivesTheDrawingSizesOfAProfileSystem)
{
    const std::pair<const char*, ProfileDrawingMetrics> cases[] = {
        {"{}", {}},
        {R"({"frame_profile_visible_mm": 48, "frame_glazing_bead_mm": 22})", {70, 22, 22.5, 22, 5, 70, 8, 28}},
        {R"({"mullion_profile_visible_mm": 84, "sash_overlap_mm": 6})", {65, 20, 42, 20, 5, 70, 6, 28}},
    };
    for (const auto& [json, metrics] : cases)
        EXPECT_EQ(parseProfileSystemDrawingGeometry(object(json)), metrics) << json;
}

TEST(CatalogItem, refusesValuesOfTheWrongKind)
{
    EXPECT_THROW(parseGlassTypeCatalogItem(object(R"({"id": 5})")), FormatError);
    EXPECT_THROW(parseGlassTypeCatalogItem(object(R"({"thickness_mm": "24"})")), FormatError);
    EXPECT_THROW(parseProfileSystemCatalogItem(object(R"({"frame_width_mm": "60"})")), FormatError);
    EXPECT_FALSE(parseProfileSystemCatalogItem(object(R"({"is_default": "true"})")).isDefault);
}

TEST(CatalogItem, isTheSameChoiceWhateverItsWidths)
{
    const auto item =
        parseProfileSystemCatalogItem(object(R"({"id": "p", "brand": "A", "series": "70", "frame_width_mm": 60})"));
    ConstructorCatalogItem other = item;
    other.frameWidthMm = 70;
    other.disabledInProduction = true;
    EXPECT_EQ(other, item);
    EXPECT_EQ(qHash(other), qHash(item));
    other.drawingMetrics.glazingGapMm = 6;
    EXPECT_NE(other, item);
}

} // namespace catalog_item_test
