#include "assistant/drafts/editor_construction.h"

#include <gtest/gtest.h>

namespace editor_construction_test {

using namespace Qt::StringLiterals;

QJsonObject system(const QJsonObject& differing = {})
{
    QJsonObject system{{u"id"_s, u"h-1"_s}, {u"system_code"_s, u" roto-nx-pvc-v1 "_s},
        {u"application_scope"_s, u"window"_s}, {u"catalog_role"_s, u"base"_s}};
    for (auto member = differing.begin(); member != differing.end(); ++member)
        system.insert(member.key(), *member);
    return system;
}

TEST(EditorConstruction, findsOnlyWhatTheProductionOffersForWindows)
{
    const auto codeOf = [](const QJsonObject& entry) {
        return productionHardwareSystemCode({.hardwareSystems = {entry}}, u"h-1"_s);
    };
    const QString code = u"roto-nx-pvc-v1"_s;
    EXPECT_EQ(codeOf(system()), code);
    EXPECT_EQ(codeOf({{u"hardware_system"_s, system()}}), code);
    EXPECT_EQ(codeOf({{u"hardware_system_id"_s, u"h-1"_s}, {u"hardware_system"_s, system({{u"id"_s, {}}})}}), code);
    EXPECT_EQ(codeOf({{u"is_enabled"_s, false}, {u"hardware_system"_s, system()}}), QString());
    EXPECT_EQ(codeOf(system({{u"is_active"_s, false}})), QString());
    EXPECT_EQ(codeOf(system({{u"application_scope"_s, u"door"_s}})), QString());
    EXPECT_EQ(codeOf(system({{u"catalog_role"_s, u"overlay"_s}})), QString());
    EXPECT_EQ(productionHardwareSystemCode({.hardwareSystems = {system()}}, {}), QString());
}

TEST(EditorConstruction, hardwareIsGivenToAWindowThatHasNoneAndTakesSome)
{
    const Construction window;
    const auto given = prepareEditorConstruction(window, u"roto-nx-pvc-v1"_s, true).hardwareSelection;
    ASSERT_TRUE(given);
    EXPECT_EQ(given->systemCode, u"roto-nx-pvc-v1"_s);
    EXPECT_TRUE(given->microvent);
    EXPECT_EQ(prepareEditorConstruction(window, {}, true), window);
    const Construction chosen{.hardwareSelection = HardwareSelection()};
    EXPECT_EQ(prepareEditorConstruction(chosen, u"roto-nx-pvc-v1"_s, true), chosen);
    const Construction without{.hardwareApplicability = ConfigApplicability::notApplicable};
    EXPECT_EQ(prepareEditorConstruction(without, u"roto-nx-pvc-v1"_s, true), without);
}

} // namespace editor_construction_test
