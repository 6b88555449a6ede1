#include "catalogs/profiles/element_description.h"
#include "catalogs/profiles/element_schema.h"
#include "core/json.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

static void loadAssets() // outside of every namespace
{
    Q_INIT_RESOURCE(assets);
}

namespace element_schema_test {

using namespace Qt::StringLiterals;

TEST(ElementSchema, comesWithTheProgramAndKnowsEveryRole)
{
    loadAssets();
    const CatalogElementSchema schema = finished(loadCatalogElementSchema());
    ASSERT_EQ(schema.roles.size(), qsizetype(allElementRoles.size()));
    for (std::size_t i = 0; i < allElementRoles.size(); ++i) {
        EXPECT_EQ(schema.roles[i].role, nameOf(allElementRoles[i]));
        EXPECT_EQ(schema.roles[i].pluralLabel, textsOf(allElementRoles[i]).pluralLabel);
        EXPECT_FALSE(schema.roles[i].fields.isEmpty());
    }
}

TEST(ElementSchema, refusesWhatIsNoSchema)
{
    const QJsonObject wrong[]{{{u"roles"_s, u"frame"_s}}, {{u"roles"_s, QJsonArray{u"frame"_s}}},
        {{u"roles"_s, QJsonArray{QJsonObject{{u"folder"_s, 5}}}}}, {{u"version"_s, u"one"_s}},
        {{u"applies_to_role_options"_s, QJsonArray{1}}}};
    for (const QJsonObject& json : wrong)
        EXPECT_THROW(parseCatalogElementSchema(json), FormatError);
    EXPECT_TRUE(parseCatalogElementSchema({}).roles.isEmpty());
}

} // namespace element_schema_test
