#include "tests/assistant/assistant_fixture.h"

namespace draft_buttons_test {

using namespace Qt::StringLiterals;

const QString calculatePath = u"/api/ai/product-drafts/calculate"_s;
const QString choicePath = u"/api/ai/product-drafts/resolve-context"_s;

struct DraftButtonsTest : AssistantFixture {
    void describe(const QString& text) { say(u"новое окно "_s + text); }
    AiProductDraftTab& tab() const { return *assistant.activeProductDraftTab(); }
    template <typename Block> QList<Block> blocks() const
    {
        QList<Block> found;
        for (const AiConversationMessage& message : assistant.activeTabMessages())
            for (const AiMessageBlock& block : message.blocks)
                if (const auto* one = block.as<Block>())
                    found << *one;
        return found;
    }
    QStringList failures() const
    {
        QStringList codes;
        for (const AiUnavailableBlock& block : blocks<AiUnavailableBlock>())
            codes << block.code;
        return codes;
    }
    void choose(int place)
    {
        const AiAmbiguousField open = tab().draft().value().ambiguousFields.value(0);
        finished(assistant.resolveDraftChoice(open.field, open.candidates.value(place).id));
    }
    void editByHand()
    {
        EXPECT_TRUE(waitFor([&] { return tab().construction().hasCatalogs(); })); // nobody can edit before
        tab().construction().position().store().edit(u"Ширина"_s, [](Construction edited) {
            edited.width = 1400;
            return edited;
        });
    }
};

TEST_F(DraftButtonsTest, aDraftGetsItsPriceUntilItChanges)
{
    describe(u"1300 на 1400, две створки"_s);
    finished(assistant.calculateDraft());
    finished(assistant.calculateDraft());
    ASSERT_EQ(blocks<AiCalculationCardBlock>().size(), 1); // the newest
    EXPECT_GT(tab().calculationCard().value().amount.value().totalPrice, 0);
    EXPECT_FALSE(assistant.isBusy());

    finished(assistant.routeAssistantMessage(u"без фурнитуры"_s));
    EXPECT_FALSE(tab().calculationCard());
    EXPECT_TRUE(blocks<AiCalculationCardBlock>().isEmpty());
    finished(assistant.calculateDraft());
    EXPECT_EQ(tab().calculationCard().value().status, AiProductCalculationStatus::partial);
    EXPECT_FALSE(tab().calculationCard().value().amount);

    editByHand();
    ASSERT_TRUE(waitFor([&] { return !tab().calculationCard(); }));
    EXPECT_TRUE(blocks<AiCalculationCardBlock>().isEmpty());

    finished(assistant.calculateDraft());
    const qsizetype count = assistant.activeTabMessages().size();
    finished(assistant.calculateDraft());
    EXPECT_EQ(assistant.activeTabMessages().size(), count) << "The reason stands there once";
    EXPECT_TRUE(textOfMessage(assistant.activeTabMessages().last()).contains(u"для ручной конфигурации"_s));
    EXPECT_TRUE(tab().construction().notice().isEmpty()) << "Core has not failed";
}

TEST_F(DraftButtonsTest, everyProductionHasAPrice)
{
    service.data<DemoCatalogs>() = DemoCatalogs();
    for (int production = 0; production < 2; ++production) {
        dialogs.answers << std::any(production);
        finished(assistant.openNewDraftTab());
        finished(assistant.routeAssistantMessage(u"окно 1300 на 1400, две створки"_s));
        finished(assistant.calculateDraft());
        ASSERT_TRUE(tab().calculationCard()) << production;
        EXPECT_GT(tab().calculationCard()->amount.value().totalPrice, 0);
    }
}

TEST_F(DraftButtonsTest, aCalculationThatFailsSaysWhatIsKept)
{
    describe(u"1300 на 1400, две створки"_s);
    service.answer("POST", calculatePath, 500, {});
    finished(assistant.calculateDraft());
    EXPECT_EQ(failures(), QStringList{u"product_calculation_failed"_s});

    finished(assistant.calculateDraft());
    QJsonObject ofAnother = service.requests("POST", calculatePath).last().json();
    ofAnother.insert("request_id"_L1, u"another"_s);
    service.answer("POST", calculatePath, 200, ofAnother);
    finished(assistant.calculateDraft());
    EXPECT_EQ(failures(), QStringList{u"product_calculation_invalid_response"_s});
    EXPECT_FALSE(tab().calculationCard());
    EXPECT_TRUE(assistant.hasLiveDraft());
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(DraftButtonsTest, whatAButtonAskedForComesAlsoWhileAnotherTabIsInFront)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    const QString id = tab().id();
    const auto askAndTurnAway = [&](const QString& path, auto ask) {
        const auto held = service.hold("POST", path);
        const Task<> asked = ask();
        EXPECT_TRUE(waitFor([&] { return held->hasArrived(); }));
        finished(assistant.openNewDraftTab());
        held->letGo();
        finished(asked);
        assistant.activateWorkspaceTab(id);
        EXPECT_FALSE(assistant.isBusy());
    };
    const AiAmbiguousField open = tab().draft().value().ambiguousFields.value(0);
    const QString wanted = open.candidates.value(1).id;
    askAndTurnAway(choicePath, [&] { return assistant.resolveDraftChoice(open.field, wanted); });
    EXPECT_EQ(tab().draft().value().glassType.value().id, wanted);
    askAndTurnAway(calculatePath, [&] { return assistant.calculateDraft(); });
    EXPECT_TRUE(tab().calculationCard());
}

TEST_F(DraftButtonsTest, whoeverTurnsAwayBeforeTheDraftIsCheckedReadsThatNothingWasCalculated)
{
    const auto profiles = service.hold("GET", u"/api/constructor/profile-systems/system-70/elements"_s);
    describe(u"1300 на 1400, две створки"_s);
    const QString id = tab().id();
    editByHand();
    ASSERT_TRUE(waitFor([&] { return profiles->hasArrived(); }));
    const Task<> asked = assistant.calculateDraft(); // nothing is checked without the profiles
    finished(assistant.openNewDraftTab());
    profiles->letGo();
    finished(asked);
    assistant.activateWorkspaceTab(id);
    EXPECT_TRUE(textOfMessage(assistant.activeTabMessages().last()).contains(u"Нажмите «Посчитать» ещё раз"_s));
}

TEST_F(DraftButtonsTest, whoeverDrawsOnMeanwhileIsToldThatNothingWasChosen)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    const AiAmbiguousField open = tab().draft().value().ambiguousFields.value(0);
    const auto held = service.hold("POST", choicePath);
    const Task<> asked = assistant.resolveDraftChoice(open.field, open.candidates.value(1).id);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    editByHand();
    ASSERT_TRUE(waitFor([&] { return !assistant.isBusy(); }));
    held->letGo();
    finished(asked);
    EXPECT_EQ(failures(), QStringList{u"product_choice_failed"_s});
    EXPECT_TRUE(tab().construction().hasManualEdits());
}

TEST_F(DraftButtonsTest, aCalculationOfAnotherWindowMeetsNobody)
{
    describe(u"1300 на 1400, две створки"_s);
    const auto held = service.hold("POST", calculatePath);
    assistant.calculateDraft();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    editByHand();
    EXPECT_TRUE(waitFor([&] { return !assistant.isBusy(); }));
    held->letGo();
    tab().construction().position().store().undoEdit();
    finished(assistant.calculateDraft());
    EXPECT_EQ(blocks<AiCalculationCardBlock>().size(), 1);
}

TEST_F(DraftButtonsTest, aChoiceAnswersAfterWordsThatDidNot)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    finished(assistant.routeAssistantMessage(u"какой-нибудь потеплее"_s));
    choose(1);
    EXPECT_EQ(tab().draft().value().status, AiProductDraftStatus::valid);
    finished(assistant.routeAssistantMessage(u"стеклопакет"_s));
    const QString third = tab().draft().value().ambiguousFields.value(0).candidates.value(2).id;
    finished(assistant.routeAssistantMessage(u"третий"_s));
    EXPECT_EQ(tab().draft().value().glassType.value().id, third);
}

TEST_F(DraftButtonsTest, oneButtonChoosesBetweenWhatFits)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    const AiCatalogCandidate wanted = tab().draft().value().ambiguousFields.value(0).candidates.value(1);
    choose(1);
    EXPECT_EQ(tab().draft().value().glassType.value().id, wanted.id);
    EXPECT_EQ(tab().draft().value().status, AiProductDraftStatus::valid);
    EXPECT_FALSE(assistant.isBusy());
    finished(assistant.routeAssistantMessage(u"ширина 1500"_s));
    EXPECT_EQ(tab().draft().value().glassType.value().id, wanted.id);
}

TEST_F(DraftButtonsTest, aDraftWithoutASizeCanBeChosenFor)
{
    describe(u"две створки, стеклопакет"_s);
    choose(2);
    EXPECT_TRUE(tab().draft().value().glassType);
    EXPECT_EQ(tab().draft().value().status, AiProductDraftStatus::collecting);
}

TEST_F(DraftButtonsTest, onlyARefusedChoiceCostsTheDraft)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    service.breakOff("POST", choicePath);
    choose(0);
    service.answer("POST", choicePath, 503, {});
    choose(0);
    EXPECT_EQ(failures(), QStringList{u"product_choice_failed"_s});
    EXPECT_EQ(blocks<AiUnavailableBlock>().first().message, u"Не удалось применить выбор. Черновик не изменён."_s);
    ASSERT_TRUE(assistant.hasLiveDraft());

    service.answer("POST", choicePath, 409, {});
    choose(0);
    EXPECT_FALSE(tab().draft());
    EXPECT_EQ(blocks<AiUnavailableBlock>().first().message, u"Каталог изменился или вариант больше недоступен."_s);
    EXPECT_FALSE(assistant.isBusy());
    finished(assistant.routeAssistantMessage(u"окно 900 на 900, глухое"_s)); // the tab goes on
    EXPECT_EQ(tab().draft().value().intent.widthMm, 900);
}

TEST_F(DraftButtonsTest, aDraftIsReadAnewFromItsIntent)
{
    describe(u"1300 на 1400, две створки"_s);
    const AiProductDraft draft = tab().draft().value();
    const AiDraftScope scope{.conversationId = draft.conversationId,
        .requestId = u"product-resolve-1"_s,
        .productionId = draft.productionId,
        .draftId = draft.draftId};
    const AiProductDraft again = finished(postProductDraftResolve(client, scope, draft.intent));
    EXPECT_EQ(again.intent.widthMm, 1300);
    EXPECT_EQ(again.status, AiProductDraftStatus::valid);
    EXPECT_NO_THROW(tab().applyDraft(again, {}));
}

TEST_F(DraftButtonsTest, aDraftIsCancelledAlsoAfterTheTalkHasTurnedFromIt)
{
    describe(u"1300 на 1400, две створки"_s);
    finished(assistant.routeAssistantMessage(u"найди заказ"_s));
    ASSERT_FALSE(assistant.isProductModeOn());
    finished(assistant.cancelActiveDraft());
    EXPECT_FALSE(assistant.activeProductDraftTab());
}

TEST_F(DraftButtonsTest, nothingIsAskedForAConstructionMadeByHand)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    editByHand();
    service.forgetRequests();
    choose(0);
    finished(assistant.calculateDraft());
    EXPECT_TRUE(service.requests("POST", choicePath).isEmpty());
    EXPECT_TRUE(service.requests("POST", calculatePath).isEmpty());
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(DraftButtonsTest, theQuestionAndTheSentenceOfAChangeCanBeHadAgain)
{
    describe(u"1300 на 1400, две створки, стеклопакет"_s);
    finished(assistant.routeAssistantMessage(u"спасибо"_s));
    const qsizetype count = assistant.activeTabMessages().size();
    assistant.promptExactChoice();
    EXPECT_EQ(assistant.activeTabMessages().size(), count); // it has moved to the end
    EXPECT_TRUE(textOfMessage(assistant.activeTabMessages().last()).contains(u"стеклопакет"_s));

    assistant.setComposerText(u"ширина 1500"_s);
    assistant.editDraftByText();
    EXPECT_EQ(assistant.composerText(), u"Измени изделие: ширина 1500"_s);
}

} // namespace draft_buttons_test
