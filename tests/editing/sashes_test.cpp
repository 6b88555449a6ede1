#include "editing/sashes.h"

#include "core/json.h"
#include "editing/sash_hardware_reading.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace sashes_test {

using namespace Qt::StringLiterals;

namespace {

// A fixed pane, a shtulp pair, a sash that tilts.
Construction threeLeaves()
{
    Construction construction = window(2400, 1400,
        columns({0.25, 0.75}, {fixedPane(u"A"_s), shtulpPair(u"B"_s, u"right"_s), sash(u"C"_s, OpeningType::tilt)}));
    construction.hardwareSelection = HardwareSelection();
    return construction;
}

QJsonObject candidateOf(const QJsonValue& leafIndex, const QJsonObject& candidate)
{
    return {{u"leaf_index"_s, leafIndex}, {u"candidates"_s, QJsonArray{candidate}}};
}

QJsonObject part(const QString& family, const QString& placement, int quantity = 1, const QJsonObject& more = {})
{
    QJsonObject variant{{u"default_selected"_s, true}, {u"kp_count"_s, u"3"_s}};
    for (auto member = more.begin(); member != more.end(); ++member)
        variant.insert(member.key(), *member);
    return {{u"component_family_code"_s, family}, {u"component_type_code"_s, family.section(u'_', 0, 0)},
        {u"placement"_s, placement}, {u"quantity_default"_s, quantity}, {u"candidates"_s, QJsonArray{variant}}};
}

QJsonObject kitOf(int sashIndex, const QString& opening, const QJsonArray& bindings, const QJsonObject& more = {})
{
    QJsonObject kit{{u"sash_index"_s, sashIndex}, {u"opening_type"_s, opening}, {u"bindings"_s, bindings}};
    for (auto member = more.begin(); member != more.end(); ++member)
        kit.insert(member.key(), *member);
    return kit;
}

QJsonObject preview(const QString& status, const QJsonArray& kits)
{
    return {{u"status"_s, status}, {u"sashes"_s, kits}};
}

} // namespace

TEST(Sashes, theyAreNumberedAsOnTheDrawing)
{
    EXPECT_EQ(sashLabelsByIndex(threeLeaves().rootSection), (QStringList{u"1"_s, u"2.1"_s, u"2.2"_s, u"3"_s}));
}

TEST(Sashes, sizesComeFromAnswersAboutTheseSashes)
{
    PreviewAnswers answers;
    answers.applicability.value = {{u"sections"_s,
        QJsonArray{candidateOf(u"1"_s, {{u"opening_type"_s, u"turn"_s}, {u"klg_mm"_s, 1100}}),
            candidateOf(2, {{u"opening_type"_s, u"tilt"_s}, {u"klg_mm"_s, 500}})}}};
    answers.hardware.value = preview(u"ready"_s,
        {kitOf(1, u"turn"_s, {}, {{u"klg_mm"_s, 540}, {u"kly_mm"_s, 1300}}),
            kitOf(3, u"tilt"_s, {}, {{u"klg_mm"_s, 501}})});
    const auto widths = [&] {
        QStringList texts;
        for (const QJsonObject& sash : sashDescriptors(threeLeaves(), answers))
            texts.append(textOf(sash, u"klg_mm"));
        return texts;
    };
    EXPECT_EQ(widths(), (QStringList{{}, {}, {}, {}})) << "both are about an older construction";
    answers.hardware.isCurrent = true;
    EXPECT_EQ(widths(), (QStringList{{}, u"540"_s, {}, u"501"_s}));
    answers.applicability.isForTheseSashes = true;
    EXPECT_EQ(widths(), (QStringList{{}, u"540"_s, {}, u"500"_s})) << "the pair as a whole is no sash";
    EXPECT_TRUE(sashDescriptors(threeLeaves(), answers)[3].value(u"kly_mm"_s).isUndefined());
}

TEST(Sashes, aKitWithoutIndexesIsInOrder)
{
    const QJsonObject unnumbered = preview(u"ready"_s, {QJsonObject{{u"klg_mm"_s, 1}}, QJsonObject{{u"klg_mm"_s, 2}}});
    EXPECT_EQ(integerOf(previewSashAt(unnumbered, 1), u"klg_mm"), 2);
    EXPECT_TRUE(previewSashAt(unnumbered, 5).isEmpty());
    EXPECT_TRUE(previewSashAt(preview(u"ready"_s, {kitOf(1, u"turn"_s, {})}), 0).isEmpty());
}

TEST(Sashes, whoChoosesTheHardware)
{
    Construction construction = threeLeaves();
    EXPECT_EQ(hardwareSelectionMode(construction, true), HardwareSelectionMode::accado);
    construction.hardwareSelection.reset();
    EXPECT_EQ(hardwareSelectionMode(construction, true), HardwareSelectionMode::deferSelection);
    EXPECT_EQ(hardwareSelectionMode(construction), HardwareSelectionMode::accado);
    construction.hardwareSelection = HardwareSelection();
    construction.hardwareApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(hardwareSelectionMode(construction), HardwareSelectionMode::withoutHardware);
    EXPECT_EQ(hardwareSelectionMode(sampleConstruction(u"office-door")), HardwareSelectionMode::deferSelection);
}

TEST(SashHardware, anIncompleteKitTellsHandlesAndOptionsOnly)
{
    Construction construction =
        window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, OpeningType::turnTilt)}));
    construction.hardwareSelection = HardwareSelection{.antiBurglary = true, .microvent = true};
    const QJsonArray kits{kitOf(1, u"turn_tilt"_s, {part(u"hinge_upper_130kg"_s, u"upper"_s)},
        {{u"handle_height_mm"_s, u"415,5"_s}, {u"security_mode"_s, u"anti_burglary"_s}})};
    const SashHardware blocked = deriveHardwarePreviewState(construction, preview(u"blocked"_s, kits));
    EXPECT_EQ(blocked.handleHeightsBySash, (QMap<int, double>{{1, 415.5}}));
    EXPECT_EQ(blocked.microventSashes, QSet<QString>{u"2"_s}) << "named by no kit: the sash that can have it";
    EXPECT_TRUE(blocked.securitySashes.isEmpty());
    EXPECT_TRUE(blocked.bindingPlacementsBySash.isEmpty());
    const SashHardware ready = deriveHardwarePreviewState(construction, preview(u"ready"_s, kits));
    EXPECT_EQ(ready.securitySashes, QSet<QString>{u"2"_s});
    EXPECT_EQ(ready.upperHingeLimitBySash.value(u"2"_s), u"130кг"_s);
    EXPECT_EQ(ready.lowerHingeLimitBySash.value(u"2"_s), QString());
}

TEST(SashHardware, optionsThatAStoredPositionCannotCarryLeaveNoMarks)
{
    Construction construction = threeLeaves(); // as nobody has touched it since it was saved
    construction.hardwareSelection->antiBurglary = true;
    const QJsonArray kits{kitOf(2, u"turn_tilt"_s, {}, {{u"security_mode"_s, u"anti_burglary"_s}})};
    EXPECT_TRUE(deriveHardwarePreviewState(construction, preview(u"ready"_s, kits)).securitySashes.isEmpty())
        << "this system has none for a shtulp pair";

    construction.rootSection = sash(u"A"_s, OpeningType::turnTilt);
    construction.hardwareSelection->handleMode = HardwareHandleMode::kys;
    const QJsonArray kit{kitOf(0, u"turn_tilt"_s, {}, {{u"security_mode"_s, u"anti_burglary"_s}})};
    const HardwareOffer kyoOnly{.handleModes = {{HardwareHandleMode::kyo}, HardwareHandleMode::kyo}};
    const auto isMarked = [&] {
        return !deriveHardwarePreviewState(construction, preview(u"ready"_s, kit), kyoOnly).securitySashes.isEmpty();
    };
    EXPECT_FALSE(isMarked()) << "the stored handle holds, offered or not";
    construction.hardwareSelection->handleMode = HardwareHandleMode::kyo;
    EXPECT_TRUE(isMarked());
}

TEST(SashHardware, thePassiveHalfCarriesNoMarks)
{
    Construction construction = threeLeaves();
    construction.hardwareSelection->microvent = true;
    const QJsonObject passive{{u"package_family_code"_s, u"shtulp_passive_microvent"_s}};
    const QJsonObject leading{{u"special_mode"_s, u"microvent"_s}};
    const SashHardware hardware = deriveHardwarePreviewState(
        construction, preview(u"ready"_s, {kitOf(1, u"turn"_s, {}, passive), kitOf(2, u"turn_tilt"_s, {}, leading)}));
    EXPECT_EQ(hardware.microventSashes, QSet<QString>{u"2.2"_s});
}

TEST(SashHardware, partsCountAtTheirPlaces)
{
    Construction construction = threeLeaves();
    construction.hardwareSelection->systemCode = u"maco-multi-matic-v1"_s;
    const QJsonArray parts{part(u"lock"_s, u"top"_s, 2), part(u"strike_plate"_s, u"top"_s, 5),
        part(u"corner_transfer"_s, u"top"_s), part(u"lock"_s, u"LOWER"_s), part(u"lock"_s, u"bottom"_s, 0)};
    const SashHardware hardware = deriveHardwarePreviewState(
        construction, preview(u"ready"_s, {kitOf(3, u"tilt"_s, parts), kitOf(2, u"turn_tilt"_s, parts)}));
    EXPECT_EQ(
        hardware.bindingPlacementsBySash.value(u"3"_s), (BindingPlacementCounts{.top = 6, .side = 3, .upperSide = 3}));
    EXPECT_EQ(hardware.bindingPlacementsBySash.value(u"2.2"_s), (BindingPlacementCounts{.top = 9, .side = 3}));
}

TEST(SashHardware, hingesBearWhatTheirHeaviestPartSays)
{
    struct Case {
        QJsonArray parts;
        QString upper;
        QString lower;
    };
    const QList<Case> cases{
        {{part(u"hinge_100kg"_s, u"LOWER"_s, 1, {{u"max_sash_weight_kg"_s, 130}})}, {}, u"130кг"_s},
        {{part(u"hinge_lower_80 KG"_s, u"rear"_s)}, {}, u"80кг"_s},
        {{part(u"scissors_100kg"_s, u"rear"_s, 1, {{u"max_sash_weight_kg"_s, u"119,6"_s}})}, u"120кг"_s, {}},
        {{part(u"lock_100kg"_s, u"upper"_s), part(u"hinge"_s, u"upper"_s)}, {}, {}},
    };
    for (const Case& one : cases) {
        const SashHardware hardware =
            deriveHardwarePreviewState(threeLeaves(), preview(u"ready"_s, {kitOf(2, u"turn_tilt"_s, one.parts)}));
        SCOPED_TRACE(encodeJson(one.parts).toStdString());
        EXPECT_EQ(hardware.upperHingeLimitBySash.value(u"2.2"_s), one.upper);
        EXPECT_EQ(hardware.lowerHingeLimitBySash.value(u"2.2"_s), one.lower);
    }
}

} // namespace sashes_test
