#include "editing/position_status.h"

#include "core/json.h"
#include "editing/opening_blockers.h"
#include "editing/save_readiness.h"
#include "editing/spec_steps.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/editing/facts_of.h"

#include <gtest/gtest.h>

namespace position_status_test {

using namespace Qt::StringLiterals;

namespace {

const QString aboutGlass = u"Проверьте стеклопакет"_s;
const QString aboutSize = u"Размер рамы: нужна проверка"_s;
const QString aboutLock = u"Выберите нажимной гарнитур, замок, петли и вставку замка"_s;

QJsonObject statusMap(const QString& status, const QStringList& reasons, const QStringList& codes = {})
{
    return {{u"status"_s, status}, {u"reasons"_s, QJsonArray::fromStringList(reasons)},
        {u"reason_codes"_s, QJsonArray::fromStringList(codes)}};
}

PositionFacts factsWith(const QJsonObject& status, SpecStep step)
{
    PositionFacts facts = factsOf(window(900, 1400, sash(u"A"_s, OpeningType::turn)), step);
    facts.answers.status = {.value = status, .isCurrent = true};
    return facts;
}

QJsonObject candidate(const QJsonObject& more = {})
{
    QJsonObject json{
        {u"opening_type"_s, u"turn"_s}, {u"status"_s, u"blocked"_s}, {u"klg_mm"_s, 600}, {u"kly_mm"_s, u"1400"_s}};
    for (auto member = more.begin(); member != more.end(); ++member)
        json.insert(member.key(), *member);
    return json;
}

QJsonArray blockers(const QString& code, const QString& message)
{
    return {QJsonObject{{u"code"_s, code}, {u"message"_s, message}}};
}

// Of a window whose second leaf turns.
PositionFacts factsWithCandidate(const QJsonObject& candidate)
{
    PositionFacts facts =
        factsOf(window(1400, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, OpeningType::turn)})));
    facts.answers.applicability = {
        .value = {{u"sections"_s,
            QJsonArray{QJsonObject{{u"leaf_index"_s, u"1"_s}, {u"candidates"_s, QJsonArray{candidate}}}}}},
        .isCurrent = true};
    return facts;
}

} // namespace

TEST(PositionStatus, eachStepShowsWhatBelongsToIt)
{
    struct Case {
        SpecStep step;
        QJsonObject status;
        QString shown;
        QStringList reasons;
    };
    using enum SpecStep;
    const QJsonObject hardwareOnly = statusMap(u"blocked"_s, {u"Нет комплекта"_s}, {u" HARDWARE_sash_size "_s});
    const QList<Case> cases{
        {frame, hardwareOnly, u"ready"_s, {}},
        {filling, hardwareOnly, u"ready"_s, {}},
        {hardware, hardwareOnly, u"blocked"_s, {u"Нет комплекта"_s}},
        {frame, statusMap(u"blocked"_s, {aboutGlass, aboutSize}), u"review"_s, {aboutSize}},
        {filling, statusMap(u"blocked"_s, {aboutGlass, aboutSize}), u"blocked"_s, {aboutGlass, aboutSize}},
        {frame, statusMap(u"blocked"_s, {aboutGlass, u"Рама слишком велика"_s}), u"blocked"_s,
            {u"Рама слишком велика"_s}},
        {frame, statusMap(u"input_required"_s, {aboutLock}), u"ready"_s, {}},
        {frame, statusMap(u"review"_s, {u"Нет ответных планок ACCADO"_s}), u"ready"_s, {}},
        // A code without a text belongs to no reason, and no reason to a blank one before it.
        {hardware, statusMap(u"blocked"_s, {aboutSize}, {u"size"_s, u"hardware_x"_s}), u"review"_s, {aboutSize}},
        {frame, statusMap(u"blocked"_s, {u" "_s, aboutLock, aboutSize}, {u"a"_s, u"hardware_x"_s, u"c"_s}), u"review"_s,
            {aboutSize}},
    };
    for (const Case& one : cases) {
        const QJsonObject shown = effectivePositionStatus(factsWith(one.status, one.step));
        SCOPED_TRACE(encodeJson(one.status).toStdString());
        EXPECT_EQ(textOf(shown, u"status"), one.shown);
        EXPECT_EQ(textsOf(listOf(shown, u"reasons")), one.reasons);
    }
}

TEST(PositionStatus, theFillingStepWaitsForAChoice)
{
    const auto shownReasons = [](const QJsonObject& status, bool isApplicable = true) {
        PositionFacts facts = factsWith(status, SpecStep::filling);
        Construction& window = facts.draft.modules.first().construction;
        window.glassSnapshot.reset();
        window.glassApplicability = isApplicable ? ConfigApplicability::applicable : ConfigApplicability::notApplicable;
        return textsOf(listOf(effectivePositionStatus(facts), u"reasons"));
    };
    const QStringList choice{u"Выберите заполнение или пункт «Без заполнения»."_s};
    EXPECT_EQ(shownReasons({}), choice);
    EXPECT_EQ(shownReasons(statusMap(u"blocked"_s, {aboutGlass})), choice);
    EXPECT_EQ(shownReasons(statusMap(u"blocked"_s, {aboutGlass, aboutSize})), (QStringList{aboutGlass, aboutSize}));
    EXPECT_EQ(shownReasons({}, false), QStringList());

    PositionFacts viewed = factsWith({}, SpecStep::filling);
    viewed.draft.modules.first().construction.glassSnapshot.reset();
    viewed.host.isViewOnly = true;
    viewed.host.savedStatus = statusMap(u"blocked"_s, {aboutGlass});
    EXPECT_EQ(effectivePositionStatus(viewed), viewed.host.savedStatus) << "he has nothing to choose";
}

TEST(PositionStatus, aCheckUnderWayOrLostReplacesTheLastWord)
{
    PositionFacts facts = factsWith(statusMap(u"ready"_s, {}), SpecStep::hardware);
    EXPECT_TRUE(positionStatusReady(facts));
    EXPECT_TRUE(isSaveAllowedByStatus(facts));
    facts.answers.status.isLoading = true;
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "input_required");
    EXPECT_TRUE(isSaveAllowedByStatus(facts)) << "the save waits for it";
    facts.answers.status = {.error = u"Сервер не отвечает"_s};
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "review");
    EXPECT_FALSE(isSaveAllowedByStatus(facts));
    facts.answers.status = {};
    facts.host.savedStatus = statusMap(u"ready"_s, {});
    EXPECT_TRUE(positionStatusReady(facts));
}

TEST(PositionStatus, aPositionThatWasOnlyOpenedKeepsItsSavedStatusDuringTheCheck)
{
    PositionFacts facts = factsWith({}, SpecStep::hardware);
    facts.answers.status.isLoading = true;
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "input_required");
    facts.draft.modules.first().item = {{u"position_status"_s, statusMap(u"review"_s, {aboutSize})}};
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "review");
    facts.host.savedStatus = statusMap(u"ready"_s, {});
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "ready");
    EXPECT_FALSE(positionStatusReady(facts));
    facts.draft.modules.first().construction.width += 10;
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "input_required");
}

TEST(PositionStatus, whoOnlyLooksSeesWhatWasSaidAboutTheModule)
{
    PositionFacts facts = factsWith({}, SpecStep::hardware);
    facts.draft.modules.first().item = {{u"position_status"_s, statusMap(u"review"_s, {u"Нужна проверка"_s})}};
    facts.opened.reset();
    EXPECT_TRUE(effectivePositionStatus(facts).isEmpty()) << "the draft may have changed since";
    facts.host.isViewOnly = true;
    EXPECT_EQ(textOf(effectivePositionStatus(facts), u"status"), "review");
}

TEST(PositionStatus, doorsSayOnceThatTheirHardwareIsChosenByHand)
{
    PositionFacts facts = factsOf(sampleConstruction(u"office-door"));
    facts.answers.status.value = statusMap(u"ready"_s, {});
    const QJsonObject shown = effectivePositionStatus(facts);
    EXPECT_EQ(listOf(shown, u"info_messages").size(), 1);
    facts.answers.status.value = shown;
    EXPECT_EQ(listOf(effectivePositionStatus(facts), u"info_messages").size(), 1);
    facts.progress.step = SpecStep::filling;
    facts.answers.status.value = statusMap(u"ready"_s, {});
    EXPECT_EQ(listOf(effectivePositionStatus(facts), u"info_messages").size(), 0);
}

TEST(PositionStatus, sashesWithoutHardwareBlockWithTheBestReason)
{
    const QString start = u"Секция 2: нет подходящей фурнитуры для поворотной створки (фальц 600 × 1400 мм)."_s;
    const QString vague = u"opening_applicability_no_supported_systems"_s;
    const QJsonArray refused{
        QJsonObject{{u"system_code"_s, u"maco-multi-matic-v1"_s}, {u"blockers"_s, blockers({}, u"Мала для MACO."_s)}},
        QJsonObject{{u"system_code"_s, u"accado-v1"_s}, {u"blockers"_s, blockers({}, u" Мала для ACCADO. "_s)}}};
    struct Case {
        QJsonObject candidate;
        QStringList blockers;
    };
    const QList<Case> cases{
        {candidate(), {start}},
        {candidate({{u"klg_mm"_s, 600.5}}), {u"Секция 2: нет подходящей фурнитуры для поворотной створки."_s}},
        {candidate({{u"supported_systems"_s, QJsonArray{QJsonObject()}}}), {}},
        {candidate({{u"status"_s, u"available"_s}}), {}},
        {candidate({{u"blockers"_s, blockers(vague, u"Ничего нет."_s)}}), {start + u" Ничего нет."_s}},
        {candidate({{u"blockers"_s, blockers(vague, u"Ничего нет."_s)}, {u"blocked_systems"_s, refused}}),
            {start + u" Мала для ACCADO."_s}},
        {candidate({{u"blockers"_s, blockers(u"slanted"_s, u"Косая."_s)}, {u"blocked_systems"_s, refused}}),
            {start + u" Косая."_s}},
        {candidate({{u"blocked_systems"_s, u"broken"_s}}), {start}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(encodeJson(one.candidate).toStdString());
        PositionFacts facts = factsWithCandidate(one.candidate);
        facts.draft.modules.first().construction.hardwareSelection = HardwareSelection();
        EXPECT_EQ(openingApplicabilityBlockers(facts), one.blockers);
        facts.answers.applicability.isCurrent = false;
        EXPECT_EQ(openingApplicabilityBlockers(facts), QStringList()) << "about an older construction";
    }
}

TEST(PositionStatus, blockersJoinTheServersReasonsOnce)
{
    PositionFacts facts = factsWithCandidate(candidate());
    const QString blocker = openingApplicabilityBlockers(facts).value(0);
    EXPECT_EQ(positionStatusWithBlockers(facts),
        (QJsonObject{{u"status"_s, u"blocked"_s}, {u"reasons"_s, QJsonArray{blocker}}}));
    facts.answers.status.value = statusMap(u"review"_s, {aboutSize, blocker});
    EXPECT_EQ(textsOf(listOf(positionStatusWithBlockers(facts), u"reasons")), (QStringList{aboutSize, blocker}));
    // The spare code must not become that of the blocker, which would hide it from the first step.
    facts.answers.status.value = statusMap(u"review"_s, {aboutSize}, {u"size"_s, u"hardware_x"_s});
    facts.progress.step = SpecStep::frame;
    EXPECT_EQ(textsOf(listOf(effectivePositionStatus(facts), u"reasons")), (QStringList{aboutSize, blocker}));
}

TEST(SaveReadiness, whatNobodyCanBuildIsNotSaved)
{
    struct Case {
        QString code;
        bool isAllowed;
    };
    const QList<Case> cases{{u" OUTER_SHAPE_unknown_kind "_s, false}, {u"profile_supplier_assortment_frame"_s, false},
        {u"nonstandard_arch_legs_required"_s, false}, {u"hardware_sash_size_unsupported"_s, true}};
    for (const Case& one : cases)
        EXPECT_EQ(isSaveAllowedByStatus(factsWith(statusMap(u"blocked"_s, {aboutSize}, {one.code}), SpecStep::frame)),
            one.isAllowed)
            << qPrintable(one.code);

    PositionFacts arch = factsOf(sampleConstruction(u"arch-with-legs"));
    EXPECT_FALSE(isSaveAllowedByStatus(arch)) << "welded as the production's rules say, which have not come";
    EXPECT_EQ(textOf(positionStatusWithBlockers(arch), u"status"), "blocked");
    arch.production.rules = {{}, u"1"_s};
    EXPECT_TRUE(isSaveAllowedByStatus(arch));
}

TEST(SaveReadiness, aWindowIsFinishedWhenItsKitIs)
{
    PositionFacts facts = factsWith(statusMap(u"ready"_s, {}), SpecStep::hardware);
    EXPECT_FALSE(editorReadyForCompletion(facts)) << "no kit yet";
    facts.answers.hardware.value = {{u"status"_s, u"ready"_s}};
    EXPECT_TRUE(editorReadyForCompletion(facts));
    facts.progress.step = SpecStep::filling;
    EXPECT_FALSE(hardwareReadyForSave(facts));
    Construction& window = facts.draft.modules.first().construction;
    window.rootSection.openingType = OpeningType::fixed;
    EXPECT_TRUE(hardwareReadyForSave(facts)) << "needs none, on any step";
    facts.answers.status.isLoading = true;
    EXPECT_FALSE(editorReadyForCompletion(facts));
    EXPECT_FALSE(hardwareReadyForSave(factsOf(sampleConstruction(u"office-door"))));
}

TEST(SaveReadiness, connectorsNeedTheirProfiles)
{
    PositionDraft draft{
        .modules = {{}, {}, {}}, .connections = {{.profileSystemElementId = u"a"_s}}, .isAssembly = true};
    EXPECT_FALSE(assemblyConnectorsComplete(draft));
    draft.connections.append({.profileSystemElementId = u" "_s});
    EXPECT_FALSE(assemblyConnectorsComplete(draft));
    draft.connections.last().profileSystemElementId = u"b"_s;
    EXPECT_TRUE(assemblyConnectorsComplete(draft));
}

TEST(SpecSteps, hardwareComesAfterTheFilling)
{
    PositionFacts facts = factsOf(window(900, 1400, sash(u"A"_s, OpeningType::turn)), SpecStep::filling);
    EXPECT_TRUE(canGoToNextStep(facts));
    facts.draft.modules.first().construction.glassSnapshot.reset();
    EXPECT_FALSE(canGoToNextStep(facts));
    const SpecProgress atHardware = progressAt({}, SpecStep::hardware);
    EXPECT_EQ(advanceStepAfterFilling(atHardware, facts.construction()).step, SpecStep::filling);
    facts.draft.modules.first().construction.glassApplicability = ConfigApplicability::notApplicable;
    EXPECT_TRUE(canGoToNextStep(facts));
    EXPECT_EQ(advanceStepAfterFilling(atHardware, facts.construction()), atHardware);
}

} // namespace position_status_test
