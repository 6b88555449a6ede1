#include "orders/materials/additional_materials.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace materials_answer_test {

using namespace Qt::StringLiterals;

namespace {

AdditionalMaterialsSummary parsed(const QByteArray& answer, const QByteArray& item = "{}")
{
    return parseAdditionalMaterialsSummary(decodeJson(answer).toObject(), decodeJson(item).toObject());
}

} // namespace

TEST(MaterialsAnswer, groupsOfOneKindBecomeOne)
{
    const auto summary = parsed(R"({"groups": [
        {"key": "expansion_profiles", "status": "blocked", "customer_total": 5, "items": [{"name": "А"}]}, {"key": "ebb"},
        {"key": "additional_profiles", "label": "Профили", "source": "constructor", "rows": [{"name": "Б"}]}]})");
    ASSERT_EQ(summary.groups.size(), 2);
    const AdditionalMaterialsGroup& profiles = summary.groups[0];
    EXPECT_EQ(profiles.key + u' ' + profiles.status, u"additional_profiles blocked"_s);
    EXPECT_EQ(profiles.total, 5);
    ASSERT_EQ(profiles.items.size(), 2);
    EXPECT_EQ(profiles.items[0].name + profiles.items[1].name, u"АБ"_s);
    EXPECT_EQ(profiles.items[0].sourceBadge, u"Ранее добавлено"_s);
    EXPECT_EQ(profiles.items[1].sourceBadge, u"Из конструктора"_s);
    EXPECT_EQ(summary.group(u"ebbs"_s)->status, u"empty"_s);
}

TEST(MaterialsAnswer, olderAnswersNameOnlyTheExtenders)
{
    for (const char* profiles :
        {R"([{"width_mm": "62,5"}])", R"({"items": [{"widthMm": 62.5}], "source": "constructor"})"}) {
        const auto summary = parsed(R"({"groups": [], "additional_profiles": )" + QByteArray(profiles) + '}');
        ASSERT_EQ(summary.groups.size(), 1) << profiles;
        ASSERT_EQ(summary.groups[0].items.size(), 1) << profiles;
        EXPECT_EQ(summary.groups[0].items[0].widthMm, 62.5);
        EXPECT_EQ(summary.groups[0].items[0].sourceBadge, u"Из конструктора"_s);
    }
}

TEST(MaterialsAnswer, theOrdersPositionFillsInWhatTheAnswerLeavesOut)
{
    const QByteArray item = R"({"position_display_label": "3 · Кухня", "position_number": 3, "width_mm": 1300,
        "profile_system": {"name": "Профиль 70"}, "product_type": "assembly"})";
    const auto position = parsed(R"({"position": {"position_display_label": " ", "width_mm": "1200"}})", item).position;
    EXPECT_EQ(position.label, u"3 · Кухня"_s);
    EXPECT_EQ(position.frameWidthMm, 1200);
    EXPECT_EQ(position.profileSystemLabel, u"Профиль 70"_s);
    EXPECT_TRUE(position.isAssembly);
    EXPECT_EQ(parsed("{}").position.label, u"—"_s);
}

TEST(MaterialsAnswer, connectorsHaveAShelfWhereTheyCanBe)
{
    const auto hasConnectors = [](const AdditionalMaterialsSummary& summary) {
        return visibleCategories(summary).size() == additionalMaterialsCategories().size();
    };
    EXPECT_FALSE(hasConnectors(parsed("{}")));
    EXPECT_TRUE(hasConnectors(parsed("{}", R"({"is_assembly": true})")));
    EXPECT_TRUE(hasConnectors(parsed(R"({"groups": [{"key": "connector_profiles"}]})")));
}

} // namespace materials_answer_test
