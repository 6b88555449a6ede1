#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

Task<> AiProductDraftTab::answerDraftQuestion(QString text, bool isEchoed)
{
    const int work = begin(DraftWork::question);
    const BusyGuard working = ending(work);
    const std::optional<bool> isConfirmed = co_await confirmFor(work);
    if (!isConfirmed)
        co_return;
    if (!*isConfirmed && !construction_.hasManualEdits())
        co_return co_await runProductDraftTurn(text, {.isEchoed = isEchoed, .isCoreAsked = true});
    if (isEchoed) {
        conversation_.appendMessageForTab(userMessage(text), id());
        clearSentText(text);
        touch();
    }
    std::optional<AiWorkspaceReadResponse> answer;
    if (*isConfirmed)
        answer = co_await construction_.readWorkspace(text);
    const QString failure = construction_.notice().isEmpty()
        ? u"Конструкция изменилась, пока Core отвечал. Задайте вопрос ещё раз."_s
        : construction_.notice();
    conversation_.appendMessageForTab(answer
            ? makeMessage(AiConversationRole::assistant, AiWorkspaceReadAnswerBlock{*answer})
            : draftMessage(failure),
        id());
}

Task<std::optional<AiWorkspaceReadResponse>> AiProductDraftTab::readHardwareComposition()
{
    const int question = begin(DraftWork::question);
    const BusyGuard working = ending(question);
    const std::optional<bool> isConfirmed = co_await confirmFor(question);
    std::optional<AiWorkspaceReadResponse> answer;
    if (isConfirmed.value_or(false))
        answer = co_await construction_.readWorkspace(u"Покажи состав и закупочные цены фурнитуры"_s);
    co_return isCurrent(question) ? answer : std::nullopt;
}
