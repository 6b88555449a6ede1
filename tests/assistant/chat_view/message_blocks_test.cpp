/*
 * Checks what a person sees of an assistant answer, on the page itself and in the lists prepared
 * for the chat view. The page tests build an AssistantPage on a demo service, click a suggested
 * question and look widgets up by visible text or object name. A test that wants its own answer
 * has to register it with answerWith before that click. The remaining tests call the filtering and
 * line-writing functions directly and compare plain values, with no window.
 */
#include "assistant/assistant_page.h"
#include "assistant/chat_view/hide_draft_blocks.h"
#include "assistant/chat_view/workspace_answer_lines.h"
#include "demo/orders/orders.h"
#include "tests/assistant/contracts/answer_samples.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace message_blocks_test {

using namespace Qt::StringLiterals;

// The member is built from service, so service has to stay declared first: members are constructed
// in declaration order and destroyed in reverse.
struct MessageBlocksTest : testing::Test {
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};

    void answerWith(const QJsonArray& blocks)
    {
        // The blocks are captured by value because the handler runs after answerWith has returned,
        // when the caller's array may be gone.
        service.on("POST", u"/api/ai/chat"_s, [blocks](const DemoRequest& request) {
            const QJsonObject question = request.json();
            QJsonObject answer{{u"contract_version"_s, u"3"_s}, {u"message_id"_s, u"message-7"_s},
                {u"created_at"_s, u"2026-12-31T10:00:00Z"_s}, {u"provider_status"_s, u"available"_s},
                {u"blocks"_s, blocks}, {u"provenance"_s, QJsonValue()}, {u"origin"_s, QJsonValue()}};
            // Both ids are echoed from the request rather than fixed, so the reply carries
            // whatever ids the question came with.
            for (const auto key : {"conversation_id"_L1, "request_id"_L1})
                answer.insert(key, question.value(key));
            return DemoReply{.json = answer};
        });
    }
};

TEST_F(MessageBlocksTest, anOwnerFindsAnOrderOpensItAndAsksOn)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    click(window, u"ai-chat-suggested-find_order"_s);
    click(window, u"ФП-14280"_s);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    EXPECT_TRUE(shows(window, u"ai-order-card-"_s + orderId));
    EXPECT_TRUE(shows(window, u"Подтверждённые данные Core"_s));
    click(window, u"ai-order-open-"_s + orderId);
    EXPECT_EQ(member.navigation.visited, QStringList{u"+/orders/"_s + orderId}); // on top: "back" returns to the chat
}

TEST_F(MessageBlocksTest, eachKindOfBlockShowsWhatItKnows)
{
    const auto row = [](const QString& label, const QJsonValue& value) {
        return QJsonObject{{u"label"_s, label}, {u"value"_s, value}};
    };
    const QString date = u"2026-12-31T10:00:00Z"_s;
    // The order number is padded with blanks, while the lookups below use it without them. The
    // route leads to a client, which is why the button for opening the order must end up disabled.
    const QJsonObject attention{{u"order_number"_s, u" ФП-7 "_s}, {u"title"_s, u"Срок вышел"_s},
        {u"created_at"_s, date}, {u"updated_at"_s, date}, {u"observed_at"_s, date},
        {u"recommended_action"_s, QJsonObject{{u"route"_s, u"/clients/7"_s}}}};
    // The evidence rows cover three kinds of value: the array 1 and 2 is expected as "1, 2", false
    // as "Нет" and null as "Не указано". The last block has a type the page doesn't know, and its
    // name must appear in the fallback message.
    answerWith({QJsonObject{{u"type"_s, u"text"_s}, {u"text"_s, u"Нашлось вот что"_s}, {u"kind"_s, u"core_fact"_s}},
        QJsonObject{{u"type"_s, u"attention_list"_s}, {u"items"_s, QJsonArray{attention}}},
        QJsonObject{{u"type"_s, u"order_search_results"_s},
            {u"items"_s,
                QJsonArray{QJsonObject{{u"id"_s, u"8"_s}, {u"order_number"_s, u"ФП-8"_s},
                    {u"status_label"_s, u"Готовность"_s}, {u"route"_s, u""_s}}}}},
        QJsonObject{{u"type"_s, u"evidence"_s},
            {u"rows"_s, QJsonArray{row(u"Список"_s, QJsonArray{1, 2}), row(u"Монтаж"_s, false), row(u"Сумма"_s, {})}}},
        QJsonObject{{u"type"_s, u"hologram"_s}}});
    const TestWindow window(new AssistantPage(member), {1440, 900});
    click(window, u"ai-chat-suggested-attention_reason"_s);
    for (const QString& text : {u"Факт Core"_s, u"Детерминированный контроль Core"_s, u"ФП-7"_s, u"Срок вышел"_s,
             u"Найден заказ"_s, u"ФП-8"_s, u"Готовность"_s, u"1, 2"_s, u"Нет"_s, u"Не указано"_s,
             u"Этот структурированный блок пока не поддерживается (hologram)."_s})
        EXPECT_TRUE(shows(window, text)) << text.toStdString();
    EXPECT_FALSE(findShown(window, u"ai-order-open-8"_s)->isEnabled()); // it leads nowhere
    EXPECT_FALSE(findShown(window, u"Открыть заказ ФП-7"_s)->isEnabled()); // not to an order
}

TEST(HideWorkspaceDraftBlocks, leavesOnlyWhatTheWorkspaceDoesNotShow)
{
    AiProductDraft undecided;
    undecided.ambiguousFields.append(AiAmbiguousField());
    const auto message = [](const QString& id, const QList<AiBlockContent>& contents) {
        AiConversationMessage message{.id = id};
        for (const AiBlockContent& content : contents)
            message.blocks.append(makeBlock(content));
        return message;
    };
    // Of these three messages, the first is expected to vanish as it holds nothing but a price
    // card, the second to keep its text and lose the draft card, and the third to stay because its
    // draft still has an ambiguous field to settle.
    const QList<AiConversationMessage> all{message(u"price"_s, {AiCalculationCardBlock()}),
        message(u"text and draft"_s, {AiTextBlock(), AiProductDraftCardBlock()}),
        message(u"choice"_s, {AiProductDraftCardBlock{undecided}})};
    const QList<AiConversationMessage> left = hideWorkspaceDraftBlocks(all);
    ASSERT_EQ(left.size(), 2);
    EXPECT_EQ(left[0].id, u"text and draft"_s);
    EXPECT_EQ(left[0].blocks.size(), 1);
    EXPECT_EQ(left[1].id, u"choice"_s);
    EXPECT_EQ(hideWorkspaceDraftBlocks(all, true).size(), 1); // the drawing has been edited since
}

TEST(WorkspaceAnswerLines, groupHardwareBySashAndKeepPurchasePricesOut)
{
    auto answer = readContract<AiWorkspaceReadResponse>(answer_samples::hardwarePrices());
    // The lines are deliberately out of order: sash 1, no sash, sash 0. The expected text sorts
    // them by sash, counts sashes from one in the headings, and puts the line without a sash last
    // under the common heading.
    answer.hardwareBom.lines = {
        {.name = u"Петля"_s, .quantity = 2, .unit = u"шт"_s, .sashIndex = 1, .klgMm = 600, .klyMm = 1200},
        {.article = u"R-1"_s, .name = u"Ручка"_s, .quantity = 0.125, .unit = u"шт"_s},
        {.name = u"Тяга"_s, .quantity = 1.5, .unit = u"м"_s, .sashIndex = 0, .klgMm = 500, .klyMm = 1200}};
    // The sample comes with visible prices, so they are hidden here to make the closing message
    // appear.
    answer.hardwareBom.purchase.isHidden = true;
    QStringList texts;
    for (const WorkspaceAnswerLine& line : workspaceAnswerLines(answer))
        texts << line.text;
    EXPECT_EQ(texts,
        QStringList(
            {u"Створка 1 — KLG 500 × KLY 1200 мм"_s, u"• Тяга · 1.5 м"_s, u"Створка 2 — KLG 600 × KLY 1200 мм"_s,
                u"• Петля · 2 шт"_s, u"Общие позиции"_s, u"• R-1 — Ручка · 0.125 шт"_s, hiddenPurchaseMessage}));
}

TEST(WorkspaceAnswerLines, writeMaterialCostsUngrouped)
{
    auto answer = readContract<AiWorkspaceReadResponse>(answer_samples::materialPrices());
    // Without a total the second line must say that the price is not confirmed, while 4200.5 in
    // the first is written as 4200,50.
    answer.materialCosts.lines[1].purchaseTotal.reset();
    const QList<WorkspaceAnswerLine> lines = workspaceAnswerLines(answer);
    ASSERT_EQ(lines.size(), 2);
    EXPECT_EQ(lines[0].text, u"Профили: 4200,50 ₽"_s);
    EXPECT_EQ(lines[1].text, u"Стеклопакеты: цена не подтверждена"_s);
}

} // namespace message_blocks_test
