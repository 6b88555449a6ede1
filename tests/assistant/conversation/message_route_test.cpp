#include "assistant/conversation/message_route.h"

#include "assistant/conversation/intent_rules.h"
#include "assistant/conversation/shape_rule.h"

#include <gtest/gtest.h>

#include <ostream>

namespace message_route_test {

using namespace Qt::StringLiterals;
using enum MessageFlow;

const RouteFacts noTab{};
const RouteFacts newTab{.isProductMode = true};
const RouteFacts liveDraft{.isProductMode = true, .hasLiveDraft = true, .hasUnexpiredDraft = true};
const RouteFacts orderCard{
    .isProductMode = true, .hasLiveDraft = true, .hasUnexpiredDraft = true, .concernsOrder = true};

TEST(MessageRouteTest, aMessageGoesToWhoeverCanAnswerIt)
{
    struct Case {
        const char* text;
        MessageFlow withoutTab, inNewTab, withDraft;
    };
    const Case cases[] = {
        {"окно 1300 на 1400, две створки", chat, turn, turn},
        {"новое окно 1300 на 1400", newDraft, newDraft, newDraft},
        {"с нуля", newDraft, newDraft, newDraft},
        {"Добрый день, клиенту нужно ещё одно глухое белое окно 900 на 1200", newDraft, newDraft, newDraft},
        {"ещё одну створку окна сделай глухой", chat, turn, turn},
        {"сколько будет стоить заказ, если добавить ещё одно окно?", chat, chat, chat},
        {"хочу новое окно", chat, chat, chat},
        {"продолжим черновик: сделай ширину 1500", resume, resume, resume},
        {"равно по стеклу", chat, turn, equalize},
        {"какой профиль выбран?", chat, turn, question},
        {"какой профиль?", chat, turn, turn},
        {"сколько стоит стеклопакет 32?", chat, chat, question},
        {"посчитай", chat, chat, turn},
        {"спасибо", chat, chat, turn},
        {"добавь в заказ", chat, chat, chat},
        {"найди заказ 14280", chat, chat, chat},
        {"нарисуй арочное окно", chat, chat, chat},
        {"сделай его арочным", chat, chat, chat},
        {"  \n ", none, none, none},
    };
    for (const Case& one : cases) {
        const QString text = QString::fromUtf8(one.text);
        EXPECT_EQ(routeOf(text, noTab).flow, one.withoutTab) << one.text;
        EXPECT_EQ(routeOf(text, newTab).flow, one.inNewTab) << one.text;
        EXPECT_EQ(routeOf(text, liveDraft).flow, one.withDraft) << one.text;
        EXPECT_EQ(routeOf(text, orderCard).flow, one.withDraft == none ? none : chat) << one.text;
    }
}

TEST(MessageRouteTest, whatIsNoEditLeavesTheProductMode)
{
    EXPECT_TRUE(routeOf(u"найди заказ 14280"_s, liveDraft).leavesProductMode);
    EXPECT_TRUE(routeOf(u"нарисуй арочное окно"_s, liveDraft).leavesProductMode);
    EXPECT_FALSE(routeOf(u"сделай ширину 1500"_s, liveDraft).leavesProductMode);
    EXPECT_FALSE(routeOf(u"найди заказ 14280"_s, orderCard).leavesProductMode);
    EXPECT_FALSE(routeOf(u"найди заказ 14280"_s, noTab).leavesProductMode);
}

TEST(MessageRouteTest, aShapeIsARequestWhenSomethingIsToBeMadeOfIt)
{
    struct Case {
        const char* text;
        bool alone, withDraft;
    };
    const Case cases[] = {
        {"Нарисуй арочное окно 1200 на 1500", true, true},
        {"Не нужно арочное окно", false, false},
        {"как нарисовать арочное окно?", false, false},
        {"Арочное окно 1500 мм", true, true},
        {"Арочное окно. Сколько стоит?", false, false},
        {"сделай его арочным", false, true},
        {"Арочное окно с профилем 70 нарисуй", true, true},
        {"вот арочное окно один два три четыре нарисуй", false, false},
        {"Нарисуй один два три четыре пять арочное окно", true, true},
        {"Нарисуй один два три четыре пять шесть арочное окно", false, false},
        {"вот нарисуй, арочное окно", false, false},
        {"окно в форме трапеции", true, true},
        {"окно 1300 на 1400", false, false},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(isNonstandardShapeRequest(QString::fromUtf8(one.text), false), one.alone) << one.text;
        EXPECT_EQ(isNonstandardShapeRequest(QString::fromUtf8(one.text), true), one.withDraft) << one.text;
    }
}

TEST(MessageRouteTest, commandsAreReadWithTheirRest)
{
    EXPECT_EQ(matchResumeCommand(u"Вернёмся к окну"_s), QString());
    EXPECT_EQ(matchResumeCommand(u"ВЕРНЁМСЯ К ОКНУ!"_s), QString());
    EXPECT_EQ(matchResumeCommand(u"продолжим черновик: сделай ширину 1500."_s), u"сделай ширину 1500"_s);
    EXPECT_FALSE(matchResumeCommand(u"может, вернёмся к окну"_s));

    using enum ConstructorMullionDistribution;
    EXPECT_EQ(matchEqualizeCommand(u"равно по стеклу"_s), equalGlass);
    EXPECT_EQ(matchEqualizeCommand(u"Выровняй  импосты\nпоровну по\u00a0оси окна."_s), equalAxis);
    EXPECT_FALSE(matchEqualizeCommand(u"равно по стеклу и добавь створку"_s));
}

TEST(MessageRouteTest, ordersAndPapersAreNoMatterOfTheDraft)
{
    for (const char* text : {"фп-15", "фп – 15", "фп15", "акт", "весом", "сколько будет стоить замена"})
        EXPECT_TRUE(isNonProductTopic(QString::fromUtf8(text))) << text;
    for (const char* text : {"фактура", "фп", "весна", "окно"})
        EXPECT_FALSE(isNonProductTopic(QString::fromUtf8(text))) << text;
}

TEST(MessageRouteTest, answersToQuestionsAreEditsBeforeThereIsADraft)
{
    for (const char* text : {"Да", "левая!", "Сделай, пожалуйста, вертикально.", "друг над другом", "1500"})
        EXPECT_TRUE(isDraftEditMessage(QString::fromUtf8(text), false)) << text;
    for (const char* text : {"привет", "сколько стоит стекло", "каталог профилей"})
        EXPECT_FALSE(isDraftEditMessage(QString::fromUtf8(text), false)) << text;
    EXPECT_FALSE(isDraftEditMessage(u"сколько стоит стекло"_s, true));
    EXPECT_TRUE(isDraftEditMessage(u"привет"_s, true));
}

} // namespace message_route_test
