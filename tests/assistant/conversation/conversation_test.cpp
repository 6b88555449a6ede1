#include "assistant/conversation/conversation.h"

#include "assistant/conversation/local_id.h"
#include "tests/assistant/contracts/answer_samples.h"

#include <gtest/gtest.h>

namespace conversation_test {

using namespace Qt::StringLiterals;

const QString tab = u"tab-1"_s;

struct ConversationTest : testing::Test {
    Conversation conversation;

    QStringList shown(const QString& activeTab = tab) const
    {
        QStringList texts;
        for (const AiConversationMessage& message : conversation.messagesFor(activeTab))
            texts << textOfMessage(message);
        return texts;
    }
    QStringList remembered() const
    {
        QStringList texts;
        for (const AiHistoryTurn& turn : conversation.tabHistorySnapshot(tab))
            texts << turn.text;
        return texts;
    }
    void ask(const QString& key, const QString& assistantText, const QString& question, bool isRepeatAllowed = false)
    {
        conversation.postDraftQuestion(
            tab, {.key = key, .assistantText = assistantText, .text = question, .isRepeatAllowed = isRepeatAllowed});
    }
};

TEST_F(ConversationTest, aMessageAboutADraftIsShownAndRememberedThereOnly)
{
    conversation.appendMessage(userMessage(u"ширина 1500"_s), tab);
    conversation.appendMessageForTab(draftMessage(u"Уже так"_s), tab);
    conversation.appendChatMessage(userMessage(u"найди заказ"_s));
    EXPECT_EQ(shown(), (QStringList{u"ширина 1500"_s, u"Уже так"_s, u"найди заказ"_s}));
    EXPECT_EQ(shown(u"tab-2"_s), QStringList{u"найди заказ"_s});
    EXPECT_EQ(remembered(), QStringList{u"ширина 1500"_s});
    EXPECT_EQ(
        conversation.supervisorChatHistory(), (QList<AiHistoryTurn>{{AiConversationRole::user, u"найди заказ"_s}}));
}

TEST_F(ConversationTest, historiesAreShort)
{
    for (int number = 1; number <= 21; ++number) {
        conversation.appendMessage(userMessage(QString::number(number)), tab);
        conversation.appendChatMessage(userMessage(QString(5000, u'a')));
    }
    EXPECT_EQ(remembered().size(), 20);
    EXPECT_EQ(remembered().first(), u"2"_s);
    ASSERT_EQ(conversation.supervisorChatHistory().size(), 8);
    EXPECT_EQ(conversation.supervisorChatHistory().first().text.size(), 2000);
}

TEST_F(ConversationTest, aMessageThatTheChatHandsOverBelongsToTheDraft)
{
    conversation.appendChatMessage(userMessage(u"окно 1300 на 1400"_s));
    conversation.moveToDraft(conversation.messages().first().id, tab);
    EXPECT_TRUE(conversation.supervisorChatHistory().isEmpty());
    EXPECT_EQ(remembered(), QStringList{u"окно 1300 на 1400"_s});
    EXPECT_TRUE(shown(u"tab-2"_s).isEmpty());
}

TEST_F(ConversationTest, theSameQuestionStandsInTheChatOnce)
{
    ask(u"a"_s, {}, u"Какая ширина?"_s);
    ask(u"a"_s, {}, u"Какая ширина?"_s);
    ask(u"a"_s, u"Высота принята."_s, u"Какая ширина?"_s);
    EXPECT_EQ(shown(), (QStringList{u"Какая ширина?"_s, u"Высота принята."_s}));

    ask(u"a"_s, u"Не понял."_s, u"Какая ширина?"_s, true); // after a clarification it moves to the end
    EXPECT_EQ(shown(), (QStringList{u"Высота принята."_s, u"Не понял. Какая ширина?"_s}));

    ask(u"b"_s, {}, u"Какое стекло?"_s);
    ask(u"a"_s, {}, u"Какая ширина?"_s);
    EXPECT_EQ(shown().last(), u"Какая ширина?"_s);
}

TEST_F(ConversationTest, theNextReplyToAClarificationTakesTheLastOnesPlace)
{
    conversation.postDraftText(tab, u" Уточните сторону. "_s, u"clarification_id:1"_s);
    conversation.postDraftText(tab, u"  "_s, u"clarification_id:1"_s);
    EXPECT_EQ(shown(), QStringList{u"Уточните сторону."_s});
    conversation.postDraftText(tab, u"Левая или правая?"_s, u"clarification_id:1"_s);
    EXPECT_EQ(shown(), QStringList{u"Левая или правая?"_s});
}

TEST_F(ConversationTest, anAnsweredQuestionIsRememberedUntilTheDraftMovesOn)
{
    AiConversationMessage question = draftMessage(u"Опишите размеры."_s);
    question.isPendingQuestion = true;
    conversation.appendMessage(std::move(question), tab);
    conversation.removePendingQuestion(tab);
    EXPECT_TRUE(shown().isEmpty());
    EXPECT_EQ(remembered(), QStringList{u"Опишите размеры."_s});

    conversation.appendMessage(unavailableMessage(u"product_draft_x"_s, u"Нет"_s, u"Позже"_s), tab);
    conversation.removeActiveTabMessages(tab, AiMessageGroup::draftFailures);
    EXPECT_TRUE(remembered().isEmpty());
    EXPECT_TRUE(conversation.messages().isEmpty());
}

TEST_F(ConversationTest, theChatIsToldWhatItsCardsSaid)
{
    AiConversationMessage reply = draftMessage(u" Вот он: "_s);
    reply.blocks += {makeBlock(AiOrderCardBlock{
                         {.orderNumber = u"ФП-14280"_s, .customerName = u"Ольга"_s, .statusLabel = u"В работе"_s}}),
        makeBlock(AiEvidenceBlock{
            u"Факты"_s, {{u"Срочно"_s, true}, {u"Этапы"_s, QJsonArray{u"замер"_s, 2}}, {u"Бригада"_s, {}}}}),
        makeBlock(AiWorkspaceRouteBlock{}),
        makeBlock(AiProductDraftCardBlock{readContract<AiProductDraft>(answer_samples::draft())})};
    const QStringList lines = chatHistoryTextOf(reply).split(u'\n');
    EXPECT_EQ(lines.first(6),
        (QStringList{u"Вот он:"_s, u"ФП-14280 · Ольга: В работе"_s, u"Факты"_s, u"Срочно: Да"_s, u"Этапы: замер, 2"_s,
            u"Бригада: Не указано"_s}));
    EXPECT_TRUE(lines.last().startsWith(u"Черновик изделия: "_s)) << lines.last().toStdString();
}

TEST_F(ConversationTest, idsDifferAlsoWithinAMicrosecond)
{
    EXPECT_NE(makeLocalId(u"message"), makeLocalId(u"message"));
    EXPECT_TRUE(makeLocalId(u"request").startsWith(u"request-"_s));
}

} // namespace conversation_test
