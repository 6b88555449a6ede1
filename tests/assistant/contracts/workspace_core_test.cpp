#include "answer_samples.h"
#include "assistant/contracts/workspace_requests.h"
#include "construction/position_body.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

// The calculator of the demo service, asked through the client's own requests: they refuse whatever does not fit.

namespace workspace_core_test {

using namespace Qt::StringLiterals;

struct WorkspaceCoreTest : testing::Test {
    DemoService service;
    SignedInClient owner{service, u"owner@rivton.test"_s};
    SignedInClient manager{service};

    const AiProductDraft draft = readContract<AiProductDraft>(answer_samples::draft());
    const AiTabCorrelation tab = readContract<AiArtifactOrigin>(answer_samples::origin()).correlation;
    const QString firstState{64, u'a'};

    AiDraftScope scope() const { return {draft.conversationId, u"request-1"_s, demoMainProduction, draft.draftId}; }
    AiDraftArtifactContext context(const QString& state, const QString& workspace = {}) const
    {
        AiDraftArtifactContext made = buildDraftArtifactContext(tab, draft, state, workspace);
        made.activeState->productionId = demoMainProduction;
        return made;
    }
    static Construction windowWithHardware()
    {
        Construction window = sampleConstruction(u"two-parts"_s);
        window.hardwareSelection = HardwareSelection();
        return window;
    }
    AiWorkspaceReplaceResponse replaced(const Construction& construction)
    {
        const auto configuration = workspaceConfigurationFromConstructor(positionBody({}, construction));
        return finished(postWorkspaceReplace(owner, scope(), context(firstState), firstState, configuration));
    }
    AiWorkspaceReadResponse asked(ApiClient& api, const AiWorkspaceReplaceResponse& confirmed, const QString& text)
    {
        const QString state = confirmed.origin.state->stateFingerprint;
        return finished(postWorkspaceRead(api,
            {.scope = scope(),
                .context = context(state, confirmed.candidateFingerprint),
                .baseFingerprint = state,
                .candidateFingerprint = confirmed.candidateFingerprint,
                .candidate = confirmed.candidate,
                .text = text}));
    }
};

TEST_F(WorkspaceCoreTest, answersInTheWordsOfTheQuestion)
{
    const struct {
        QString question, kind, words;
    } cases[] = {
        {u"Покажи техническую информацию конфигурации"_s, u"technical_summary"_s, u"1300×1400"_s},
        {u"Сколько весит окно?"_s, u"technical_summary"_s, u"кг"_s},
        {u"Какой профиль выбран?"_s, u"selected_assets"_s, u"Профиль: "_s},
        {u"Покажи состав фурнитуры"_s, u"hardware_bom"_s, u"позици"_s},
        {u"Сколько стоит фурнитура?"_s, u"hardware_purchase_prices"_s, u"Закупка фурнитуры"_s},
        {u"Какая себестоимость материалов?"_s, u"material_purchase_prices"_s, u"₽"_s},
        {u"Какие материалы в конфигурации?"_s, u"materials"_s, u"армирование"_s},
        {u"Какая завтра погода?"_s, u"unsupported"_s, u"Спросите"_s},
    };
    const auto confirmed = replaced(windowWithHardware());
    for (const auto& one : cases) {
        SCOPED_TRACE(one.question.toStdString());
        const AiWorkspaceReadResponse answer = asked(owner, confirmed, one.question);
        EXPECT_EQ(answer.questionKind, one.kind);
        EXPECT_TRUE(answer.message.contains(one.words)) << answer.message.toStdString();
    }
}

TEST_F(WorkspaceCoreTest, namesThePartsAsTheyAre)
{
    Construction window = windowWithHardware();
    SectionNode& sash = window.rootSection.children.back();
    sash.openingType = OpeningType::turnTilt;
    for (const QString& side : {u"left"_s, u"right"_s}) {
        sash.handleSide = side;
        const AiWorkspaceReadResponse answer = asked(owner, replaced(window), u"Покажи состав фурнитуры"_s);
        EXPECT_EQ(answer.summary.openings.last().handleSide, side);
        EXPECT_EQ(answer.hardwareBom.lines.first().componentRole, u"Привод"_s);
    }
}

TEST_F(WorkspaceCoreTest, showsPurchasePricesToWhoeverManagesMoney)
{
    const auto confirmed = replaced(windowWithHardware());
    const QString question = u"Сколько стоит фурнитура?"_s;
    EXPECT_FALSE(asked(owner, confirmed, question).hardwareBom.purchase.lines.isEmpty());
    const AiWorkspaceReadResponse answer = asked(manager, confirmed, question);
    EXPECT_TRUE(answer.hardwareBom.purchase.isHidden && answer.materialCosts.isHidden);
    EXPECT_FALSE(answer.hardwareBom.lines.isEmpty());
}

TEST_F(WorkspaceCoreTest, givesBackWhatItUnderstands)
{
    for (const SampleConstruction& sample : sampleConstructions().first(10)) {
        SCOPED_TRACE(sample.name.toStdString());
        const auto confirmed = replaced(sample.construction);
        EXPECT_EQ(canonicalWorkspaceJson(confirmed.candidate),
            canonicalWorkspaceJson(workspaceConfigurationFromConstructor(positionBody({}, sample.construction))));
        EXPECT_NO_THROW(asked(owner, confirmed, u"Сколько стоит фурнитура?"_s));
    }
}

TEST_F(WorkspaceCoreTest, hasItsOwnVersionOfASizeWithAFraction)
{
    Construction dragged = sampleConstruction(u"two-parts"_s);
    dragged.width = 1300.4;
    const auto confirmed = replaced(dragged);
    EXPECT_EQ(Construction::fromJson(confirmed.candidate.configuration).width, 1300);
    EXPECT_EQ(replaced(Construction::fromJson(confirmed.candidate.configuration)).candidateFingerprint,
        confirmed.candidateFingerprint);
}

TEST_F(WorkspaceCoreTest, blocksWhatIsTooLargeAndRefusesAnOutdatedState)
{
    Construction large = sampleConstruction(u"fixed"_s);
    EXPECT_EQ(replaced(large).readiness.status, u"ready"_s);
    large.width = 3001;
    auto confirmed = replaced(large);
    EXPECT_EQ(confirmed.resolvedStatus, u"blocked"_s);
    EXPECT_TRUE(confirmed.readiness.reasons.first().message.contains(u"3000"_s));

    confirmed.candidate.configuration.insert("width"_L1, 3100);
    EXPECT_THROW(asked(owner, confirmed, u"Какой профиль выбран?"_s), ApiException);
}

} // namespace workspace_core_test
