#include "construction/edits/hardware_edits.h"

#include "construction/edits/hardware_option_rows.h"
#include "construction/hardware/maco_options.h"
#include "construction/hardware/patio.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace hardware_edits_test {

using namespace Qt::StringLiterals;
using enum OpeningType;
using enum HardwareHandleMode;

const QString accado = u"accado-v1"_s, maco = u"maco-multi-matic-v1"_s, futuruss = u"futuruss-v1"_s,
              roto = u"roto-nx-pvc-v1"_s, winkhaus = u"winkhaus-activpilot-concept-v1"_s;
const QStringList bothPowers{u"multi_power"_s, u"multi_power_microvent"_s};

Construction windowWith(OpeningType type, const HardwareSelection& selection)
{
    Construction construction = window(900, 1400, type == shtulp ? shtulpPair(u"A"_s, u"left"_s) : sash(u"A"_s, type));
    construction.hardwareSelection = selection;
    return construction;
}

HardwareOffer offerFor(const QString& opening, QJsonValue klgMm = {})
{
    return {.sashes = {{{u"opening_type"_s, opening}, {u"klg_mm"_s, klgMm}}}};
}

const HardwareOffer turnTiltSash = offerFor(u"turn_tilt"_s, 800);

TEST(HardwareEdits, anotherSystemDropsWhatItLacks)
{
    const Construction start = windowWith(
        turnTilt, {.systemCode = accado, .antiBurglary = true, .microvent = true, .mishandlingDevice = true});
    const HardwareSelection toRoto = *setHardwareSystem(start, turnTiltSash, roto).hardwareSelection;
    EXPECT_EQ(toRoto.handleMode, kys);
    EXPECT_FALSE(toRoto.microvent || toRoto.mishandlingDevice || toRoto.antiBurglary || toRoto.tiltFirst);
    const Construction hidden = windowWith(turnTilt, {.systemCode = futuruss, .hiddenHinges = true});
    EXPECT_TRUE(setHardwareSystem(hidden, turnTiltSash, maco).hardwareSelection->hiddenHinges);
    EXPECT_FALSE(setHardwareSystem(hidden, turnTiltSash, winkhaus).hardwareSelection->hiddenHinges);
}

TEST(HardwareEdits, macosHiddenHingesAndMultiPowerAreOne)
{
    const Construction start = windowWith(turnTilt, {.systemCode = maco, .microvent = true});
    const HardwareSelection on = *setHiddenHinges(start, turnTiltSash, true).hardwareSelection;
    EXPECT_TRUE(on.hiddenHinges);
    EXPECT_EQ(sortedMacoOptions(on.macoOptions), bothPowers);

    const Construction both = windowWith(turnTilt, on);
    const HardwareSelection withoutVent =
        *setMacoOption(both, turnTiltSash, u"multi_power_microvent"_s, false).hardwareSelection;
    EXPECT_FALSE(withoutVent.microvent);
    EXPECT_TRUE(withoutVent.hiddenHinges);
    const HardwareSelection none = *setMacoOption(both, turnTiltSash, u"multi_power"_s, false).hardwareSelection;
    EXPECT_TRUE(none.macoOptions.isEmpty());
    EXPECT_FALSE(none.hiddenHinges);

    const Construction wide = windowWith(turn, {.systemCode = maco});
    EXPECT_EQ(setHiddenHinges(wide, offerFor(u"turn"_s, 1301), true), wide);
    EXPECT_NE(setHiddenHinges(wide, offerFor(u"turn"_s, 1300), true), wide);
}

TEST(HardwareEdits, futurussBuildsSomeCombinationsWithHiddenHingesOnly)
{
    const Construction tilting = windowWith(tilt, {.systemCode = futuruss});
    const HardwareOffer offer = offerFor(u"tilt"_s);
    const Construction secured = setAntiBurglary(tilting, offer, true);
    const HardwareSelection shown = shownHardwareSelection(secured, offer);
    EXPECT_TRUE(shown.antiBurglary && shown.hiddenHinges);
    EXPECT_EQ(setHiddenHinges(secured, offer, false), secured);
    const HardwareOptionRow row = hardwareOptionRows(secured, offer).security.first();
    EXPECT_EQ(row.option, HardwareOption::hiddenHinges);
    EXPECT_TRUE(row.isOn && !row.isEnabled);
    EXPECT_TRUE(row.explanation.startsWith(u"Почему недоступно: Futuruss взломостойкая фрамуга подтверждена каталогом "
                                           "только через скрытые петли; это обязательная часть комплекта.\n\n"));
}

TEST(HardwareEdits, refuseWhatTheWindowRulesOut)
{
    const Construction fixed = window(900, 1400, fixedPane(u"A"_s));
    EXPECT_EQ(setHardwareSystem(fixed, {}, maco), fixed);
    EXPECT_EQ(setWithoutHardware(fixed), fixed);
    const Construction pair = windowWith(shtulp, {.systemCode = accado});
    EXPECT_EQ(setAntiBurglary(pair, {}, true), pair);
    EXPECT_EQ(setTiltFirst(pair, {}, true), pair);
    const Construction secured = windowWith(turnTilt, {.systemCode = accado, .antiBurglary = true, .tiltFirst = true});
    const HardwareSelection kysNow = *setHandleMode(secured, turnTiltSash, kys).hardwareSelection;
    EXPECT_EQ(kysNow.handleMode, kys);
    EXPECT_FALSE(kysNow.antiBurglary || kysNow.tiltFirst);
    const HardwareOffer kyoOnly{.handleModes = {.allowedModes = {kyo}, .defaultMode = kyo}};
    EXPECT_EQ(setHandleMode(secured, kyoOnly, kys), secured);
}

TEST(HardwareEdits, patioNeedsAnOfferForThisVeryLayout)
{
    Construction wide = sampleConstruction(u"patio-slider");
    wide.hardwareSelection = HardwareSelection();
    const PatioCandidate candidate = *detectPatioCandidate(wide);
    QJsonObject preview{{u"available"_s, true}, {u"target_pane_id"_s, candidate.targetPaneId},
        {u"geometry_key"_s, u"of another window"_s}};
    EXPECT_EQ(setPatioEnabled(wide, {}, preview, true), wide);
    preview.insert("geometry_key"_L1, candidate.geometryKey);
    const Construction sliding = setPatioEnabled(wide, {}, preview, true);
    EXPECT_TRUE(activePatioOverlay(sliding));
    EXPECT_TRUE(setPatioEnabled(sliding, {}, {}, false).hardwareSelection->overlaySelections.isEmpty());
}

QStringList titlesOf(const QList<HardwareOptionRow>& rows)
{
    QStringList titles;
    for (const HardwareOptionRow& row : rows)
        titles.append(row.isEnabled ? row.title : u'-' + row.title);
    return titles;
}

TEST(HardwareOptionRows, followSystemAndLeaves)
{
    const struct {
        OpeningType type;
        HardwareSelection selection;
        QStringList security, comfort;
        int choices, notes;
    } cases[] = {
        {turnTilt, {.systemCode = accado}, {u"Микровентиляция"_s, u"-Скрытые петли"_s, u"Антивзлом"_s, u"Tilt First"_s},
            {u"Блокиратор"_s}, 2, 0},
        {turnTilt, {.systemCode = accado, .tiltFirst = true},
            {u"Микровентиляция"_s, u"-Скрытые петли"_s, u"Антивзлом"_s, u"Tilt First"_s}, {}, 2, 2},
        {turnTilt, {.systemCode = accado, .mishandlingDevice = true},
            {u"Микровентиляция"_s, u"-Скрытые петли"_s, u"Антивзлом"_s}, {u"Блокиратор"_s}, 2, 0},
        {shtulp, {.systemCode = accado}, {u"Микровентиляция"_s, u"-Скрытые петли"_s}, {u"Блокиратор"_s}, 4, 0},
        {turnTilt, {.systemCode = roto}, {}, {}, 2, 0},
        {tilt, {.systemCode = winkhaus}, {}, {}, 0, 0},
        {turnTilt, {.systemCode = futuruss},
            {u"Микровентиляция"_s, u"Скрытые петли"_s, u"Антивзлом"_s, u"Tilt First"_s}, {}, 0, 0},
    };
    for (const auto& [type, selection, security, comfort, choices, notes] : cases) {
        const HardwareOptionRows rows = hardwareOptionRows(windowWith(type, selection), {});
        const std::string where = selection.systemCode.toStdString();
        EXPECT_EQ(titlesOf(rows.security), security) << where;
        EXPECT_EQ(titlesOf(rows.comfort), comfort) << where;
        EXPECT_EQ(rows.passiveSash.size() + rows.handlePosition.size(), choices) << where;
        EXPECT_EQ(rows.notes.size(), notes) << where;
        EXPECT_EQ(rows.isEmpty(), selection.systemCode == winkhaus);
    }
}

TEST(HardwareOptionRows, sayWhyMacoHasNoSuchOption)
{
    const auto hinges = [](OpeningType type, const HardwareOffer& offer) {
        return hardwareOptionRows(windowWith(type, {.systemCode = maco}), offer).security.last();
    };
    const HardwareOptionRow wide = hinges(turn, offerFor(u"turn"_s, 1400));
    EXPECT_FALSE(wide.isEnabled);
    EXPECT_EQ(wide.explanation,
        u"Почему недоступно: каталог MACO подтверждает эту опцию для KLG от 465 до 1300 мм для поворотной створки и от "
        "465 до 1650 мм для поворотно-откидной. Текущий KLG: 1400 мм.\n\n"_s
            + macoOptionCatalog().first().description);
    EXPECT_TRUE(hinges(turnTilt, offerFor(u"turn_tilt"_s, 1400)).isEnabled);
    EXPECT_TRUE(hinges(turn, offerFor(u"turn"_s)).isEnabled); // not measured yet
    EXPECT_TRUE(hinges(shtulp, offerFor(u"turn_tilt"_s)).explanation.contains(u"для MACO-штульпа пока подтверждён"));

    const QList<HardwareOptionRow> fanlight =
        hardwareOptionRows(windowWith(tilt, {.systemCode = maco}), offerFor(u"tilt"_s)).comfort;
    EXPECT_EQ(fanlight.first().title, u"Регулируемые петли"_s);
    EXPECT_EQ(titlesOf(fanlight).filter(u"-"_s).size(), 8);
    const auto security =
        std::ranges::find(fanlight, u"turn_hinge_security"_s, &HardwareOptionRow::macoCode)->explanation;
    EXPECT_TRUE(
        security.startsWith(u"Почему недоступно: Защита петли применяется только к поворотной створке. Измените "
                            "тип открывания, чтобы опция стала доступной."));
}

TEST(HardwareOptionRows, offerBothDrivesOfAFanlight)
{
    const auto preview = [](QList<int> cams) {
        QJsonArray candidates;
        for (const int count : cams)
            candidates.append(QJsonObject{{u"kp_count"_s, count}});
        const QJsonObject drive{
            {u"component_family_code"_s, u"drive_tilt_dm15_center_handle"_s}, {u"candidates"_s, candidates}};
        return QJsonObject{
            {u"sashes"_s, QJsonArray{QJsonObject{{u"opening_type"_s, u"tilt"_s}, {u"bindings"_s, QJsonArray{drive}}}}}};
    };
    EXPECT_TRUE(macoFanlightCamChoiceOffered(preview({3, 4})));
    EXPECT_FALSE(macoFanlightCamChoiceOffered(preview({4})));
}

TEST(HardwareOptionRows, sayThatTheProductionDoesNotOfferAHandle)
{
    const HardwareOffer kysOnly{.handleModes = {.allowedModes = {kys}, .defaultMode = kys}};
    Construction window = windowWith(turnTilt, {.systemCode = accado});
    const auto stored = hardwareOptionRows(window, kysOnly).handlePosition.first();
    EXPECT_TRUE(stored.isChosen) << "it is saved, too";
    EXPECT_EQ(stored.title, u"По центру · больше не предлагается"_s);
    window.hardwareSelection.reset();
    const HardwareOptionRows rows = hardwareOptionRows(window, kysOnly);
    EXPECT_FALSE(rows.handlePosition.first().isEnabled);
    EXPECT_TRUE(rows.handlePosition.last().isChosen);
    EXPECT_TRUE(rows.handlePosition.first().explanation.startsWith(
        u"Почему недоступно: режим «По центру» отключён в настройках производства.\n\n"));
    EXPECT_FALSE(titlesOf(rows.security).contains(u"Tilt First"_s));
}

} // namespace hardware_edits_test
