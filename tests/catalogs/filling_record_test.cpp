/*
 * Checks how a filling's JSON is read and how the list of fillings is filtered, sorted and
 * described. The first tests feed odd or incomplete records to the reading functions and pin down
 * the fallbacks. The filter tests share four fixed records whose ids are single letters, so a
 * result of filtering and sorting can be written as a short string such as "dbac". The same
 * records supply the choices offered in the filter and the names in its summary. No server or
 * window takes part.
 */
#include "catalogs/fillings/filling_filter.h"
#include "catalogs/fillings/filling_record.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace filling_record_test {

using namespace Qt::StringLiterals;

// Anything but a JSON object comes out as an empty object, which is how toObject treats other
// values.
static QJsonObject read(const char* json)
{
    return decodeJson(json).toObject();
}

// In order: tags are trimmed, inner blanks collapsed, and repeats that differ in case dropped
// along with empty and null entries; an empty list falls back to the flags; a list with a tag wins
// over them; a list that is no array counts as missing, and the text "true" is not a set flag.
TEST(FillingRecord, readsTheCharacteristics)
{
    const std::pair<const char*, QStringList> cases[] = {
        {R"({"feature_tags": [" Аргон ", "аргон", "Тёплая   рамка", "", null]})", {u"Аргон"_s, u"Тёплая рамка"_s}},
        {R"({"feature_tags": [], "is_tinted": true, "is_energy_saving": true})",
            {u"Энергосберегающий"_s, u"Тонированный"_s}},
        {R"({"feature_tags": ["Триплекс"], "is_tinted": true})", {u"Триплекс"_s}},
        {R"({"feature_tags": "Триплекс", "is_tinted": true, "is_energy_saving": "true"})", {u"Тонированный"_s}},
        {"{}", {}},
    };
    for (const auto& [json, tags] : cases)
        EXPECT_EQ(glassFeatureTags(read(json)), tags) << json;
}

TEST(FillingRecord, readsWhatIsMissingOrOdd)
{
    // With an empty code the record counts as a glass unit, yet its key is taken from the name in
    // small letters, so types without a code can still be told apart in the filter.
    const QJsonObject ownType = read(R"({"filling_type_system_code": "", "filling_type_name": "МДФ"})");
    EXPECT_TRUE(isGlassUnitRecord(ownType));
    EXPECT_EQ(glassTypeKey(ownType), u"мдф"_s);
    EXPECT_EQ(glassThicknessMm(read(R"({"thickness_mm": "24"})")), 24);
    // Zero means that no whole thickness could be read; a fraction isn't cut down to 4.
    EXPECT_EQ(glassThicknessMm(read(R"({"thickness_mm": "4.5"})")), 0);
    // A filling is inactive only with a real false. Null and the text "false" leave it active.
    EXPECT_TRUE(isGlassActive(read(R"({"is_active": null})")));
    EXPECT_TRUE(isGlassActive(read(R"({"is_active": "false"})")));
    EXPECT_FALSE(isGlassActive(read(R"({"is_active": false})")));
    // A blank supplier_name doesn't hide the other spelling of the field. The label keeps its
    // capitals, and the key is in small letters so that it can be compared.
    const QJsonObject supplied = read(R"({"supplier_name": " ", "supplierName": " ООО Стекло "})");
    EXPECT_EQ(glassSupplierLabel(supplied), u"ООО Стекло"_s);
    EXPECT_EQ(glassSupplierKey(supplied), u"ооо стекло"_s);
    EXPECT_EQ(glassColorModeText(read(R"({"filling_color_mode": "one_sided"})")), u"односторонний"_s);
    EXPECT_EQ(glassColorModeText(read(R"({"filling_color_mode": "two_sided", "filling_color_name": "Венге"})")),
        u"2 ст. Венге"_s);
}

// Each record differs where a filter looks: a is inactive, b has its tint as a flag without tags
// and its supplier in capitals, c has no supplier, and d has another type. Formulas and
// thicknesses repeat so that ties occur.
static const QList<QJsonObject> fillings{
    read(R"({"id": "a", "formula": "б", "thickness_mm": 24, "supplier_name": "Стекло", "is_active": false,
             "feature_tags": ["Аргон", "Триплекс"]})"),
    read(R"({"id": "b", "formula": "А", "thickness_mm": 32, "supplier_name": "СТЕКЛО", "is_tinted": true})"),
    read(R"({"id": "c", "formula": "в", "thickness_mm": 24, "feature_tags": ["аргон", "Бронза"]})"),
    read(R"({"id": "d", "formula": "А", "thickness_mm": 4, "supplier_name": "Ясно", "filling_type_name": "Стекло",
             "filling_type_system_code": "single_glass"})"),
};

// Joins the ids in the order shown, so one comparison covers both the choice and the sorting.
static QString shownWith(const GlassCatalogFilterState& filter)
{
    QString ids;
    for (const QJsonObject& filling : visibleGlassRows(fillings, filter))
        ids += textOf(filling, u"id");
    return ids;
}

TEST(FillingFilter, choosesAndOrders)
{
    EXPECT_EQ(shownWith({}), u"dbac"_s); // equal formulas by thickness
    EXPECT_EQ(shownWith({.status = GlassActivityFilter::active}), u"dbc"_s);
    EXPECT_EQ(shownWith({.status = GlassActivityFilter::inactive}), u"a"_s);
    // Finds both "Стекло" and "СТЕКЛО", since suppliers are compared by key.
    EXPECT_EQ(shownWith({.supplierKey = u"стекло"_s}), u"ba"_s);
    EXPECT_EQ(shownWith({.supplierKey = missingGlassSupplierKey}), u"c"_s);
    EXPECT_EQ(shownWith({.typeKey = u"single_glass"_s}), u"d"_s);
    EXPECT_EQ(shownWith({.thicknessMm = 24}), u"ac"_s);
    EXPECT_EQ(shownWith({.features = {u"Аргон"_s}}), u"ac"_s);
    // A filling needs all chosen characteristics, not one of them: c has argon but no triplex and
    // drops out. Case doesn't matter.
    EXPECT_EQ(shownWith({.features = {u"Аргон"_s, u"триплекс"_s}}), u"a"_s);
    EXPECT_EQ(shownWith({.features = {u"Тонированный"_s}}), u"b"_s);
    EXPECT_EQ(shownWith({.sort = GlassCatalogSortMode::supplier}), u"cbad"_s); // "Без поставщика" among the others
    // Thicknesses are 4, 24, 24 and 32; the two equal ones, a and c, are ordered by formula.
    EXPECT_EQ(shownWith({.sort = GlassCatalogSortMode::thickness}), u"dacb"_s);
}

TEST(FillingFilter, offersWhatThereIs)
{
    // The two spellings of one supplier make one choice, under the first label met. The choice for
    // no supplier stands last here, whereas sorting puts it among the names.
    const QList<GlassCatalogFilterOption> suppliers{
        {u"стекло"_s, u"Стекло"_s}, {u"ясно"_s, u"Ясно"_s}, {missingGlassSupplierKey, u"Без поставщика"_s}};
    EXPECT_EQ(glassSupplierFilterOptions(fillings), suppliers);
    EXPECT_EQ(glassThicknessFilterOptions(fillings), (QList{4, 24, 32}));
    // "Матовый" occurs in no record and is offered because it is passed as already chosen;
    // otherwise the user couldn't take it off. "Тонированный" comes from the flag of b.
    const QStringList features{u"Аргон"_s, u"Тонированный"_s, u"Триплекс"_s, u"Бронза"_s, u"Матовый"_s};
    EXPECT_EQ(glassFeatureFilterOptions(fillings, {u"Матовый"_s}), features);
}

TEST(FillingFilter, isToldInWords)
{
    EXPECT_EQ(glassCatalogFilterSummary(fillings, {}), u"Фильтр"_s);
    // The words follow their own order, with the characteristics after supplier and thickness,
    // whatever the order of the fields. The filter holds the key "стекло"; the records supply the
    // label "Стекло".
    EXPECT_EQ(glassCatalogFilterSummary(fillings,
                  {.status = GlassActivityFilter::inactive,
                      .features = {u"Аргон"_s},
                      .supplierKey = u"стекло"_s,
                      .thicknessMm = 24,
                      .sort = GlassCatalogSortMode::thickness}),
        u"Фильтр: выключенные, Стекло, 24 мм, Аргон, сортировка: По толщине"_s);
}

} // namespace filling_record_test
