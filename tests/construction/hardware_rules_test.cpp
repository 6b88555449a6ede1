#include "construction/hardware/hardware_rules.h"

#include "construction_samples.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace hardware_rules_test {

using namespace Qt::StringLiterals;
using enum OpeningType;
using enum HardwareHandleMode;

namespace {

const QString accado = u"accado-v1"_s, maco = u"maco-multi-matic-v1"_s, futuruss = u"futuruss-v1"_s,
              roto = u"roto-nx-pvc-v1"_s, winkhaus = u"winkhaus-activpilot-concept-v1"_s;
const QString power = u"multi_power"_s, powerMicrovent = u"multi_power_microvent"_s;

// Everything that is on, in a fixed order, so that a whole selection can be compared at once.
QString words(const HardwareSelection& selection)
{
    QStringList on{selection.handleMode == kyo ? u"kyo"_s : u"kys"_s};
    const std::pair<bool, QString> flags[] = {{selection.antiBurglary, u"burglary"_s},
        {selection.microvent, u"microvent"_s}, {selection.tiltFirst, u"tiltFirst"_s},
        {selection.hiddenHinges, u"hidden"_s}, {selection.mishandlingDevice, u"mishandling"_s},
        {selection.adjustableTiltHinge, u"adjustable"_s}};
    for (const auto& [isOn, word] : flags)
        if (isOn)
            on.append(word);
    return (on + sortedMacoOptions(selection.macoOptions)).join(u' ');
}

HardwareSelection everything(const QString& system, const QStringList& macoOptions = {})
{
    return {.systemCode = system,
        .handleMode = kys,
        .antiBurglary = true,
        .microvent = true,
        .hiddenHinges = true,
        .mishandlingDevice = true,
        .adjustableTiltHinge = true,
        .macoOptions = macoOptions};
}

Construction withLeaves(const QList<OpeningType>& types, const HardwareSelection& selection)
{
    std::vector<SectionNode> leaves;
    QList<double> ratios;
    for (OpeningType type : types) {
        leaves.push_back(pane(QString::number(leaves.size()), type));
        ratios.append(double(leaves.size()) / double(types.size()));
    }
    ratios.removeLast();
    Construction construction =
        windowOf(types.size() == 1 ? leaves[0] : split(SplitDirection::vertical, ratios, leaves));
    construction.hardwareSelection = selection;
    return construction;
}

QList<QJsonObject> sashes(const QString& opening, int width)
{
    return {{{u"opening_type"_s, opening}, {u"klg_mm"_s, width}}};
}

} // namespace

TEST(HardwareOptions, excludeOrBringEachOther)
{
    const HardwareSelection onMaco{.systemCode = maco};
    const HardwareSelection tiltingFirst{.tiltFirst = true};
    const HardwareSelection powerful{
        .systemCode = maco, .microvent = true, .hiddenHinges = true, .macoOptions = {power, powerMicrovent}};
    const struct {
        HardwareSelection before;
        HardwareChanges changes;
        QString after;
    } cases[] = {
        {{.handleMode = kys, .microvent = true, .mishandlingDevice = true}, {.tiltFirst = true}, u"kyo tiltFirst"_s},
        {{.systemCode = roto, .handleMode = kys}, {.tiltFirst = true}, u"kys tiltFirst"_s},
        {{}, {.handleMode = kys, .tiltFirst = true}, u"kyo tiltFirst"_s},
        {tiltingFirst, {.microvent = true}, u"kyo microvent"_s},
        {tiltingFirst, {.mishandlingDevice = true}, u"kyo mishandling"_s},
        {{}, {.microvent = true, .tiltFirst = true}, u"kyo"_s},
        {powerful, {.microvent = true, .tiltFirst = true}, u"kyo microvent hidden multi_power multi_power_microvent"_s},
        {powerful, {.microvent = false}, u"kyo hidden multi_power"_s},
        {powerful, {.hiddenHinges = false}, u"kyo microvent"_s},
        {powerful, {.systemCode = accado}, u"kyo microvent hidden"_s},
        {onMaco, {.hiddenHinges = true}, u"kyo hidden multi_power"_s},
        {onMaco, {.macoOptions = QStringList{powerMicrovent}},
            u"kyo microvent hidden multi_power multi_power_microvent"_s},
        {onMaco, {.macoOptions = QStringList{u"ventilator"_s}}, u"kyo ventilator"_s},
        {{}, {.hiddenHinges = true}, u"kyo hidden"_s},
        {{}, {.systemCode = maco}, u"kyo"_s},
    };
    for (const auto& [before, changes, after] : cases)
        EXPECT_EQ(words(copyHardwareSelection(before, changes)), after);

    const HardwareSelection golden{.hingeCoverFinish = u"gold"_s};
    EXPECT_EQ(copyHardwareSelection(golden, {}).hingeCoverFinish, u"gold"_s);
    EXPECT_EQ(copyHardwareSelection(golden, {.hingeCoverFinish = QString()}).hingeCoverFinish, QString());
}

TEST(HardwareNormalizer, dropsWhatSystemAndLeavesRuleOut)
{
    const HardwareSelection tilting{.antiBurglary = true, .tiltFirst = true};
    const auto on = [](const QString& system, HardwareSelection selection) {
        selection.systemCode = system;
        return selection;
    };
    const struct {
        QList<OpeningType> leaves;
        HardwareSelection stored;
        QString normalized;
    } cases[] = {
        {{turnTilt}, everything(accado), u"kys microvent hidden mishandling"_s},
        {{fixed}, everything(accado), u"kyo hidden"_s},
        {{fixed}, everything(futuruss), u"kyo"_s},
        {{turnTilt}, everything(roto), u"kys hidden"_s},
        {{fixed}, everything(roto), u"kyo hidden"_s},
        {{turnTilt}, everything(winkhaus), u"kyo burglary hidden"_s},
        {{turnTilt}, everything(futuruss), u"kyo burglary microvent hidden"_s},
        {{turnTilt, shtulp}, everything(futuruss), u"kyo burglary hidden"_s},
        {{turnTilt, tilt}, everything(maco), u"kys microvent mishandling adjustable"_s},
        {{turnTilt}, everything(u"unknown-v1"_s), u"kyo hidden"_s},
        {{turnTilt}, tilting, u"kyo burglary tiltFirst"_s},
        {{turnTilt, fixed, turn}, tilting, u"kyo burglary"_s},
        {{turnTilt, shtulp}, tilting, u"kyo"_s},
        {{turnTilt, shtulp}, on(winkhaus, tilting), u"kyo burglary"_s},
        {{turnTilt, tilt}, on(winkhaus, tilting), u"kyo"_s},
        {{turnTilt}, on(maco, tilting), u"kyo"_s},
    };
    for (const auto& [leaves, stored, normalized] : cases)
        EXPECT_EQ(words(normalizeHardwareSelection(withLeaves(leaves, stored), {})), normalized)
            << qPrintable(stored.systemCode);

    HardwareSelection plain{.systemCode = futuruss, .antiBurglary = true};
    EXPECT_EQ(words(normalizeHardwareSelection(withLeaves({tilt, turn}, plain), {.sashes = sashes(u"tilt"_s, 500)})),
        u"kyo burglary hidden"_s);
}

TEST(HardwareNormalizer, multiPowerNeedsSashesOfTheRightWidth)
{
    const struct {
        QString opening;
        int width;
        QString normalized;
    } cases[] = {
        {u"turn"_s, 1301, u"kyo microvent"_s},
        {u"turn"_s, 1300, u"kyo microvent hidden multi_power"_s},
        {u"turn_tilt"_s, 1650, u"kyo microvent hidden multi_power multi_power_microvent"_s},
        {u"turn_tilt"_s, 464, u"kyo microvent"_s},
        {u"fixed"_s, 800, u"kyo microvent"_s},
    };
    const HardwareSelection stored{
        .systemCode = maco, .microvent = true, .hiddenHinges = true, .macoOptions = {power, powerMicrovent}};
    for (const auto& [opening, width, normalized] : cases)
        EXPECT_EQ(words(normalizeHardwareSelection(withLeaves({turnTilt}, stored), {.sashes = sashes(opening, width)})),
            normalized)
            << width;
    EXPECT_EQ(words(normalizeHardwareSelection(withLeaves({shtulp}, stored), {.sashes = sashes(u"turn_tilt"_s, 800)})),
        u"kyo microvent"_s);
}

TEST(HardwareNormalizer, startsFromTheProductionsDefaults)
{
    Construction construction = withLeaves({turnTilt}, {});
    construction.hardwareSelection.reset();
    construction.lamination = LaminationColor::goldenOak;
    HardwareSelection selection = normalizeHardwareSelection(construction, {});
    EXPECT_EQ(selection.systemCode, accado);
    EXPECT_EQ(selection.hingeCoverFinish, u"gold"_s);
    EXPECT_EQ(words(selection), u"kyo"_s);

    const auto system = [](const QString& code, bool isEnabled, bool isDefault) {
        return QJsonObject{{u"is_enabled"_s, isEnabled}, {u"is_default"_s, isDefault}, {u"default_microvent"_s, true},
            {u"hardware_system"_s, QJsonObject{{u"system_code"_s, code}}}};
    };
    HardwareOffer offer{
        .systems = {system(roto, false, true), system(maco, true, false), system(futuruss, true, true)}};
    EXPECT_EQ(normalizeHardwareSelection(construction, offer).systemCode, maco);
    EXPECT_FALSE(normalizeHardwareSelection(construction, offer).microvent);
    offer.areDefaultsWanted = true;
    EXPECT_EQ(normalizeHardwareSelection(construction, offer).systemCode, futuruss);
    EXPECT_TRUE(normalizeHardwareSelection(construction, offer).microvent);
}

TEST(HardwareSettings, keepHandleModesAndCoversWithinWhatIsOffered)
{
    const auto settings = [](const QString& key, const QJsonValue& value) {
        return QJsonObject{{u"hardware"_s, QJsonArray{QJsonObject{{u"key"_s, key}, {u"value"_s, value}}}}};
    };
    const QString modes = u"hardware_accado_handle_modes_enabled"_s;
    EXPECT_EQ(parseHandleModeSettings(settings(modes, u"kys"_s)).defaultMode, kys);
    EXPECT_EQ(parseHandleModeSettings(settings(modes, u""_s)).allowedModes, QList{kyo});
    for (const QJsonObject& silent : {QJsonObject(), settings(modes, QJsonValue::Null)})
        EXPECT_EQ(parseHandleModeSettings(silent).allowedModes, (QList{kyo, kys}));

    const HandleModeSettings onlyKys = parseHandleModeSettings(settings(modes, u"kys"_s));
    EXPECT_EQ(normalizeHardwareSelection(withLeaves({turn}, {}), {.handleModes = onlyKys}).handleMode, kys);
    EXPECT_EQ(
        normalizeHardwareSelection(withLeaves({turn}, {.systemCode = roto}), {.handleModes = onlyKys}).handleMode, kyo);

    const QString covers = u"hardware_accado_hinge_cover_finish_golden_oak"_s;
    EXPECT_EQ(
        hingeCoverFinishesByLamination(settings(covers, u"gold; silver,gold,bronze"_s))[LaminationColor::goldenOak],
        (QStringList{u"gold"_s, u"silver"_s}));
    EXPECT_EQ(hingeCoverFinishesByLamination(settings(covers, u"Gold,pink"_s)), hingeCoverFinishTable());
}

} // namespace hardware_rules_test
