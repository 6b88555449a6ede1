#include "core/clock.h"
#include "demo/assistant/assistant.h"
#include "tests/assistant/assistant_fixture.h"
#include "tests/assistant/contracts/answer_samples.h"

#include <QCoreApplication>
#include <QScopeGuard>

namespace assistant_controller_test {

using namespace Qt::StringLiterals;

const QString turnPath = u"/api/ai/product-drafts/turn"_s;
const QString chatPath = u"/api/ai/chat"_s;
const QString window = u"новое окно 1300 на 1400, две створки"_s;

struct AssistantControllerTest : AssistantFixture {
    void say(const QString& text)
    {
        assistant.setComposerText(text);
        finished(assistant.routeAssistantMessage(text));
    }
    const AiProductDraft& draft() const { return assistant.activeProductDraftTab()->draft().value(); }
    QString lastText() const { return textOfMessage(assistant.activeTabMessages().last()); }
    template <typename Block> std::optional<Block> lastBlock() const
    {
        std::optional<Block> last;
        for (const AiConversationMessage& message : assistant.activeTabMessages())
            for (const AiMessageBlock& block : message.blocks)
                if (const auto* found = block.as<Block>())
                    last = *found;
        return last;
    }
    QJsonObject lastSent(const QString& path) const { return service.requests("POST", path).last().json(); }
};

TEST_F(AssistantControllerTest, aSentenceBecomesADraftThatFurtherWordsChange)
{
    say(window);
    EXPECT_EQ(draft().intent.widthMm, 1300);
    EXPECT_EQ(draft().status, AiProductDraftStatus::valid);
    EXPECT_EQ(
        assistant.activeProductDraftTab()->construction().position().store().construction().rootSection.children.size(),
        2);
    EXPECT_TRUE(assistant.composerText().isEmpty());
    EXPECT_TRUE(lastText().endsWith(u"Посчитать предварительную стоимость?"_s)) << lastText().toStdString();

    const QString id = draft().draftId;
    say(u"сделай ширину 1500"_s);
    EXPECT_EQ(draft().draftId, id);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    const QJsonObject sent = lastSent(turnPath);
    EXPECT_EQ(sent.value("history"_L1)[0]["text"_L1], window);
    EXPECT_TRUE(sent.value("artifact_context"_L1)["active_state"_L1].isObject());
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(AssistantControllerTest, theChatLeadsADescriptionToANewDraft)
{
    say(u"окно 1300 на 1400, три створки"_s);
    EXPECT_EQ(draft().intent.sections.size(), 3);
    EXPECT_TRUE(lastSent(turnPath).value("history"_L1).toArray().isEmpty());
    EXPECT_EQ(assistant.activeTabMessages().first().role, AiConversationRole::user); // said once
    EXPECT_EQ(
        std::ranges::count(assistant.activeTabMessages(), AiConversationRole::user, &AiConversationMessage::role), 1);
    EXPECT_TRUE(assistant.conversation().supervisorChatHistory().isEmpty());
}

TEST_F(AssistantControllerTest, whatIsMissingIsAskedFor)
{
    say(u"новое окно"_s);
    EXPECT_FALSE(lastBlock<AiUnavailableBlock>());
    EXPECT_EQ(assistant.composerText(), u"новое окно"_s); // nothing was understood: it can be completed
    say(u"две створки"_s);
    EXPECT_EQ(lastText(), u"Секций: 2. Какие размеры окна, ширина и высота в миллиметрах?"_s);
    EXPECT_FALSE(draft().preview);
    say(u"1300х1400"_s);
    EXPECT_TRUE(draft().preview);
    EXPECT_EQ(draft().intent.sections.size(), 2);
}

TEST_F(AssistantControllerTest, anOlderServiceIsAskedForItsOwnDrafts)
{
    service.data<DemoAssistant>().isOld = true;
    say(window);
    EXPECT_EQ(draft().contractVersion, 3);
    say(u"ширина 1500"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);

    service.data<DemoAssistant>().isOld = false;
    say(u"антрацит"_s);
    EXPECT_EQ(draft().contractVersion, 4);
    service.data<DemoAssistant>().isOld = true; // it cannot hold what this draft says
    say(u"ширина 1600"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"product_draft_request_failed"_s);
}

TEST_F(AssistantControllerTest, aTurnWithoutAnAnswerLosesNothing)
{
    service.answer("POST", turnPath, 500, {});
    say(window);
    ASSERT_TRUE(lastBlock<AiUnavailableBlock>());
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"product_draft_request_failed"_s);
    EXPECT_EQ(assistant.composerText(), window);
    EXPECT_TRUE(assistant.isProductModeOn());
    say(u"окно 1300 на 1400, две створки"_s);
    EXPECT_EQ(draft().intent.widthMm, 1300);

    service.answer("POST", turnPath, 200, QJsonObject{{u"half"_s, 1}});
    say(u"ширина 1500"_s);
    EXPECT_EQ(draft().intent.widthMm, 1300);
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"product_draft_invalid_response"_s);
    EXPECT_TRUE(lastBlock<AiUnavailableBlock>()->message.endsWith(u"это изменение не применено."_s));
    EXPECT_EQ(assistant.composerText(), u"ширина 1500"_s);
    say(u"ширина 1500"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    EXPECT_FALSE(lastBlock<AiUnavailableBlock>());
}

TEST_F(AssistantControllerTest, anUnclearChangeIsAskedAboutUntilOneIsUnderstood)
{
    say(window);
    say(u"сделай красивее"_s);
    EXPECT_EQ(lastText(), u"Не до конца понял изменение. Опишите другими словами, что именно нужно изменить."_s);
    EXPECT_TRUE(assistant.activeProductDraftTab()->isClarificationPending());
    say(u"сделай красивее"_s);
    const auto isUnclear = [](const AiConversationMessage& one) {
        return belongsTo(one, AiMessageGroup::unclearChanges);
    };
    EXPECT_EQ(std::ranges::count_if(assistant.activeTabMessages(), isUnclear), 1);
    say(u"антрацит"_s);
    EXPECT_EQ(std::ranges::count_if(assistant.activeTabMessages(), isUnclear), 0);
    EXPECT_FALSE(assistant.activeProductDraftTab()->isClarificationPending());
}

TEST_F(AssistantControllerTest, aClarificationLastsUntilTheDraftChanges)
{
    const auto isPending = [&] { return assistant.activeProductDraftTab()->isClarificationPending(); };
    say(window);
    say(u"сделай поудобнее"_s);
    EXPECT_TRUE(isPending());
    say(u"спасибо"_s); // changes nothing
    EXPECT_TRUE(isPending());
    say(u"антрацит"_s);
    EXPECT_FALSE(isPending());
}

TEST_F(AssistantControllerTest, questionsAndAYesChangeNothingAndBlockNothing)
{
    say(window);
    const std::pair<QString, QString> cases[] = {{u"какой профиль?"_s, u"Профиль: Профиль 70 мм."_s},
        {u"какой стеклопакет?"_s, u"Стеклопакет: 4М1-10-4М1-10-4И."_s}, {u"да"_s, u"Нажмите «Посчитать»"_s},
        {u"сколько стоит?"_s, u"Нажмите «Посчитать»"_s}, {u"оставь как есть"_s, u"Черновик остался"_s}};
    for (const auto& [text, answer] : cases) {
        say(u"сделай красивее"_s);
        say(text);
        EXPECT_TRUE(lastText().startsWith(answer)) << lastText().toStdString();
        EXPECT_FALSE(assistant.activeProductDraftTab()->isClarificationPending());
    }
}

TEST_F(AssistantControllerTest, whatAWindowCannotBeIsAskedAboutInWordsThatHelp)
{
    const auto isAnsweredWith = [&](const QString& text, const QString& words) {
        say(text);
        EXPECT_TRUE(lastText().contains(words)) << lastText().toStdString();
    };
    isAnsweredWith(u"балконный блок"_s, u"опишите окно"_s); // by the chat
    say(window);
    isAnsweredWith(u"балконный блок 2100 на 2100"_s, u"опишите окно"_s);
    isAnsweredWith(u"две створки без импоста"_s, u"штульп"_s);
    isAnsweredWith(u"профиль 90"_s, u"Есть: Профиль 70 мм"_s);
    isAnsweredWith(u"сетка слева"_s, u"в конструкторе"_s);
    isAnsweredWith(u"антрацит снаружи"_s, u"с обеих сторон"_s);
    isAnsweredWith(u"закалённое"_s, u"Выберите вариант"_s);
    isAnsweredWith(u"сверху фрамуга 400"_s, u"в конструкторе"_s);
    isAnsweredWith(u"цвет розовый, ширина 1500"_s, u"Такого цвета нет"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    EXPECT_EQ(draft().intent.heightMm, 1400);
}

TEST_F(AssistantControllerTest, aDraftOfAnotherTabOrThePastIsRefusedWhole)
{
    say(window);
    AiProductDraftTab& tab = *assistant.activeProductDraftTab();
    const auto refuses = [&](auto change) {
        AiProductDraft other = draft();
        other.intent.widthMm = 2000;
        change(other);
        EXPECT_THROW(tab.applyDraft(other, {}), FormatError);
        EXPECT_EQ(draft().intent.widthMm, 1300);
    };
    refuses([](AiProductDraft& other) { other.conversationId = u"another"_s; });
    refuses([](AiProductDraft& other) { other.productionId = u"another"_s; });
    refuses([](AiProductDraft& other) { other.draftId.clear(); });
    refuses([](AiProductDraft& other) { other.expiresAt = QDateTime::currentDateTimeUtc().addSecs(-1); });
    refuses([](AiProductDraft& other) { other.questionPlan = AiQuestionPlan{}; }); // there is nothing to ask
}

TEST_F(AssistantControllerTest, theDraftThatStaysKeepsItsStateWhenItsSuccessorIsRefused)
{
    say(window);
    onDraft(service, u"turn"_s, [](const DemoCatalogs& /*catalogs*/, const QJsonObject& question) {
        QByteArray text = encodeJson(answer_samples::turn());
        for (const QString& id : {u"conversation"_s, u"request"_s, u"production"_s, u"draft"_s})
            text.replace('"' + id.toUtf8() + "-1\"", encodeJson(question.value(id + u"_id"_s)));
        text.replace("2027-01-01T12:30:00Z", "2020-01-01T12:30:00Z"); // it has expired on its way
        QJsonObject answer = decodeJson(text).toObject();
        answer.insert("origin"_L1, demoOrigin(objectOf(question, u"artifact_context"), objectOf(answer, u"draft")));
        return answer;
    });
    say(u"ширина 1500"_s);
    ASSERT_TRUE(lastBlock<AiUnavailableBlock>());
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"product_draft_invalid_response"_s);
    EXPECT_EQ(assistant.activeProductDraftTab()->stateFingerprint(),
        lastSent(turnPath).value("artifact_context"_L1)["active_state"_L1]["state_fingerprint"_L1].toString());
}

TEST_F(AssistantControllerTest, anUnansweredDescriptionReturnsWhenNoProductionIsChosen)
{
    service.data<DemoCatalogs>() = DemoCatalogs();
    say(u"окно 1300 на 1400, две створки"_s); // the question is closed
    EXPECT_FALSE(assistant.activeProductDraftTab());
    EXPECT_EQ(assistant.composerText(), u"окно 1300 на 1400, две створки"_s);
    EXPECT_TRUE(assistant.activeTabMessages().isEmpty())
        << "It is said again from the field, and then stands there once";
    EXPECT_FALSE(assistant.isBusy());

    assistant.setComposerText({});
    finished(assistant.routeAssistantMessage(window)); // spoken
    EXPECT_EQ(assistant.composerText(), window);
}

TEST_F(AssistantControllerTest, wordsChangeTheirOwnWindowWhateverIsInFrontByThen)
{
    say(window);
    const auto held = service.hold("POST", turnPath);
    const Task<> asked = assistant.routeAssistantMessage(u"ширина 1500"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    const QString first = assistant.tabs().activeTabId();
    EXPECT_TRUE(finished(assistant.openNewDraftTab()));
    EXPECT_FALSE(assistant.isBusy());
    assistant.activateWorkspaceTab(first);
    EXPECT_TRUE(assistant.isBusy()) << "It is still under way here";
    assistant.activateWorkspaceTab(assistant.tabs().workspaceTabsSnapshot().last()->id());
    held->letGo();
    finished(asked);
    say(u"окно 900 на 900, глухое"_s);
    EXPECT_EQ(draft().intent.widthMm, 900);
    assistant.activateWorkspaceTab(first);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    EXPECT_EQ(assistant.activeProductDraftTab()->construction().position().store().construction().width, 1500);
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(AssistantControllerTest, theChatAnswersWhereItWasAskedAndCallsNobodyAway)
{
    const QString question = u"найди заказ 14280"_s;
    say(window);
    const QString first = assistant.tabs().activeTabId();
    const auto sayAndTurnAway = [&](const QString& text) {
        assistant.activateWorkspaceTab(first);
        const auto held = service.hold("POST", chatPath);
        const Task<> asked = assistant.routeAssistantMessage(text);
        EXPECT_TRUE(waitFor([&] { return held->hasArrived(); }));
        EXPECT_TRUE(finished(assistant.openNewDraftTab()));
        const QString second = assistant.tabs().activeTabId();
        held->letGo();
        finished(asked);
        EXPECT_EQ(assistant.tabs().activeTabId(), second);
        EXPECT_FALSE(assistant.activeProductDraftTab()->draft());
    };
    const qsizetype before = assistant.conversation().supervisorChatHistory().size();
    sayAndTurnAway(question);
    EXPECT_EQ(assistant.conversation().supervisorChatHistory().size(), before + 2);

    sayAndTurnAway(u"хочу новое окно 1700 на 1400"_s);
    assistant.activateWorkspaceTab(first);
    EXPECT_EQ(draft().intent.widthMm, 1700);
}

TEST_F(AssistantControllerTest, aWindowDescribedToTheChatOpensBehindWhereTheMemberHasTurned)
{
    finished(assistant.openCurrentCommercialPreview(sampleOrderId(SampleOrder::changedSinceOffer)));
    const QString offer = assistant.tabs().activeTabId();
    finished(assistant.openNewDraftTab());
    const QString draftTab = assistant.tabs().activeTabId();
    assistant.activateWorkspaceTab(offer);
    const auto held = service.hold("POST", chatPath);
    const Task<> asked = assistant.routeAssistantMessage(u"окно 1300 на 1400, три створки"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    assistant.activateWorkspaceTab(draftTab);
    held->letGo();
    finished(asked);
    EXPECT_EQ(assistant.tabs().activeTabId(), draftTab);
    ASSERT_EQ(assistant.tabs().workspaceTabsSnapshot().size(), 3);
    assistant.activateWorkspaceTab(assistant.tabs().workspaceTabsSnapshot().last()->id());
    EXPECT_EQ(draft().intent.sections.size(), 3);
}

TEST_F(AssistantControllerTest, unsentTextBelongsToItsTab)
{
    assistant.setComposerText(u"в чат"_s);
    finished(assistant.openNewDraftTab());
    assistant.setComposerText(u"ширина"_s);
    const QString first = assistant.tabs().activeTabId();
    finished(assistant.openNewDraftTab());
    EXPECT_TRUE(assistant.composerText().isEmpty());
    assistant.activateWorkspaceTab(first);
    EXPECT_EQ(assistant.composerText(), u"ширина"_s);
    assistant.leaveProductDraft();
    assistant.leaveProductDraft();
    EXPECT_EQ(assistant.composerText(), u"в чат"_s);
    EXPECT_EQ(lastText(), u"Черновик отменён. Ничего не рассчитано и не сохранено."_s);
}

TEST_F(AssistantControllerTest, aQuestionTypedBesideADraftIsStillThereInTheChat)
{
    const QString change = u"сделай шире"_s, question = u"какие заказы ждут оплаты?"_s;
    const auto typeBesideNewDraft = [&](const QString& text) {
        finished(assistant.openNewDraftTab());
        assistant.setComposerText(text);
    };
    assistant.setComposerText(u"добрый день"_s);
    typeBesideNewDraft(change);
    typeBesideNewDraft(question);
    finished(assistant.returnToChat());
    EXPECT_EQ(assistant.composerText(), change) << "nothing is added to the words for another draft";

    assistant.setComposerText({});
    typeBesideNewDraft(u"спасибо"_s);
    finished(assistant.returnToChat());
    EXPECT_EQ(assistant.composerText(), u"спасибо"_s) << "in sight, though another draft comes first";
    finished(assistant.returnToChat());
    EXPECT_TRUE(assistant.tabs().activeTabId().isEmpty());
    EXPECT_EQ(assistant.composerText(), u"добрый день\n"_s + question + u"\nспасибо"_s);
}

TEST_F(AssistantControllerTest, aDraftThatWasLeftCanBeResumed)
{
    say(window);
    say(u"найди заказ"_s);
    EXPECT_FALSE(assistant.isProductModeOn());
    say(u"продолжим черновик: сделай ширину 1500"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    EXPECT_EQ(lastSent(turnPath).value("text"_L1), u"сделай ширину 1500"_s);
    say(u"вернёмся к окну"_s);
    EXPECT_EQ(lastText(), u"Продолжаем прежний черновик. Что хотите изменить?"_s);

    assistant.leaveProductDraft();
    say(u"вернёмся к окну"_s);
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"product_resume_unavailable"_s);
}

TEST_F(AssistantControllerTest, handMadeChangesAreNotMixedWithWords)
{
    say(window);
    assistant.activeProductDraftTab()->construction().position().store().edit(u"Ширина"_s, [](Construction edited) {
        edited.width = 1400;
        return edited;
    });
    service.forgetRequests();
    say(u"высота 1500"_s);
    EXPECT_TRUE(service.requests("POST", turnPath).isEmpty());
    EXPECT_TRUE(lastText().startsWith(u"В конструкторе есть подтверждённые ручные изменения."_s));

    const qsizetype before = assistant.activeTabMessages().size();
    say(u"продолжим черновик: высота 1500"_s);
    EXPECT_EQ(assistant.activeTabMessages().size(), before + 2); // what was said stands there once
}

TEST_F(AssistantControllerTest, theChatAnswersOrSaysThatItCannot)
{
    say(u"что ты умеешь?"_s);
    EXPECT_EQ(assistant.conversation().supervisorChatHistory().size(), 2);
    service.answer("POST", chatPath, 500, {});
    say(u"что ты умеешь?"_s);
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"request_failed"_s);
    say(u"нейросеть отдыхает"_s);
    EXPECT_EQ(lastBlock<AiUnavailableBlock>()->code, u"empty_response"_s);
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(AssistantControllerTest, aProductionIsChosenWhereThereAreSeveral)
{
    service.data<DemoCatalogs>() = DemoCatalogs();
    EXPECT_FALSE(finished(assistant.openNewDraftTab())); // closed
    dialogs.answers << std::any(1);
    EXPECT_TRUE(finished(assistant.openNewDraftTab()));
    const QString production = assistant.activeProductDraftTab()->productionId();
    EXPECT_TRUE(finished(assistant.openNewDraftTab(true)));
    EXPECT_EQ(assistant.activeProductDraftTab()->productionId(), production);
    EXPECT_EQ(dialogs.asked.size(), 2);
}

TEST_F(AssistantControllerTest, aNinthTabIsRefused)
{
    for (int number = 0; number < AiWorkspaceTabs::mostTabs; ++number)
        EXPECT_TRUE(finished(assistant.openNewDraftTab()));
    EXPECT_FALSE(finished(assistant.openNewDraftTab()));
    EXPECT_EQ(lastText(), u"Можно открыть не более 8 рабочих вкладок. Закройте одну из них."_s);
}

TEST_F(AssistantControllerTest, anExpiredDraftStaysInSightAndItsWordsBeginAnother)
{
    say(window);
    say(u"ширина 1500"_s);
    const QString old = assistant.tabs().activeTabId();
    AiProductDraft shortLived = draft();
    shortLived.expiresAt = QDateTime::currentDateTimeUtc().addMSecs(300);
    assistant.activeProductDraftTab()->applyDraft(shortLived, {});
    const auto isTold = [&] { return lastText().startsWith(u"Срок черновика истёк"_s); };
    ASSERT_TRUE(waitFor(isTold));
    EXPECT_EQ(assistant.composerText(), window + u"\nширина 1500"_s);
    EXPECT_TRUE(assistant.activeProductDraftTab()->construction().isOpen());
    const qsizetype told = assistant.activeTabMessages().size();

    say(u"высота 1600"_s);
    EXPECT_FALSE(lastText().contains(u"повторите"_s)) << "Nothing was changed by hand";
    EXPECT_NE(assistant.tabs().activeTabId(), old);
    EXPECT_EQ(lastSent(turnPath).value("history"_L1)[0]["text"_L1], window) << "It is meant for that window";
    EXPECT_TRUE(lastSent(turnPath).value("draft_id"_L1).isNull());

    assistant.activateWorkspaceTab(old);
    say(window + u"\nширина 1500"_s);
    EXPECT_EQ(draft().intent.widthMm, 1500);
    assistant.activateWorkspaceTab(old);
    QCoreApplication::processEvents();
    EXPECT_EQ(assistant.activeTabMessages().size(), told) << "It is told once";
}

TEST_F(AssistantControllerTest, whatWasDrawnByHandIsMissedInTheDraftThatTakesItsPlace)
{
    say(window);
    ASSERT_TRUE(waitFor([&] { return assistant.activeProductDraftTab()->construction().hasCatalogs(); }));
    AiProductDraft shortLived = draft();
    shortLived.expiresAt = QDateTime::currentDateTimeUtc().addMSecs(600);
    assistant.activeProductDraftTab()->applyDraft(shortLived, {});
    assistant.activeProductDraftTab()->construction().position().store().edit(u"Ширина"_s, [](Construction edited) {
        edited.width = 1400;
        return edited;
    });
    ASSERT_TRUE(waitFor([&] { return lastText().startsWith(u"Срок черновика истёк"_s); }));
    EXPECT_TRUE(lastText().contains(u"на чертеже"_s));
    say(assistant.composerText());
    EXPECT_EQ(draft().intent.widthMm, 1300);
    EXPECT_TRUE(lastText().endsWith(u"повторите это перед заказом."_s)) << lastText().toStdString();
}

TEST_F(AssistantControllerTest, aFastClockIsNamedAndCostsNothing)
{
    say(window);
    const auto restore = qScopeGuard([] { currentTime = &QDateTime::currentDateTimeUtc; });
    currentTime = [] { return QDateTime::currentDateTimeUtc().addSecs(2 * 60 * 60); };
    say(window);
    EXPECT_TRUE(lastBlock<AiUnavailableBlock>()->message.contains(u"часы компьютера спешат"_s));
    EXPECT_EQ(assistant.composerText(), window);
}

TEST_F(AssistantControllerTest, aDraftThatExpiresDuringATurnGivesTheTextBack)
{
    say(window);
    AiProductDraft shortLived = draft();
    shortLived.expiresAt = QDateTime::currentDateTimeUtc().addSecs(1);
    assistant.activeProductDraftTab()->applyDraft(shortLived, {});
    service.answer("POST", turnPath, 500, {});
    service.setDelay(std::chrono::milliseconds(1100));
    assistant.setComposerText(u"ширина 1500"_s);
    assistant.routeAssistantMessage(u"ширина 1500"_s);
    EXPECT_TRUE(assistant.composerText().isEmpty());
    ASSERT_TRUE(waitFor([&] { return lastText().startsWith(u"Срок черновика истёк"_s); }));
    EXPECT_EQ(assistant.composerText(), u"ширина 1500"_s);
}

TEST_F(AssistantControllerTest, onlyTheRouteOfAnOrderIsFollowed)
{
    QStringList visited;
    QObject::connect(
        &assistant, &AiAssistantController::orderWanted, [&](const QString& location) { visited << location; });
    for (const QString& route : {u"/orders/7"_s, u"/orders/"_s, u"/orders"_s, u"/orders/7/items"_s, u"/orders/7/"_s,
             u"https://rivton.test/orders/7"_s, u"//rivton.test/orders/7"_s, u"file:/orders/7"_s, u"/clients/7"_s,
             u""_s})
        assistant.openAssistantOrderRoute(route);
    EXPECT_EQ(visited, QStringList{u"/orders/7"_s});
}

TEST_F(AssistantControllerTest, withoutTheRightNothingIsSent)
{
    assistant.setCanChat(false);
    service.forgetRequests();
    say(window);
    EXPECT_FALSE(finished(assistant.openNewDraftTab()));
    EXPECT_TRUE(service.requests().isEmpty());
    EXPECT_EQ(assistant.composerText(), window);
}

} // namespace assistant_controller_test
