#include "assistant/contracts/draft_requests.h"
#include "assistant/conversation/intent_rules.h"
#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

Task<> AiProductDraftTab::runProductDraftTurn(QString text, DraftTurnOptions options)
{
    if (hasExpiredDraft()) { // just now
        restoreText(text);
        tellExpiry();
        co_return;
    }
    if (construction_.hasManualEdits()) {
        if (isDraftQuestion(text))
            co_await answerDraftQuestion(text, options.isEchoed);
        else
            refuseTextChange(text, options.isEchoed);
        co_return;
    }
    const QList<AiHistoryTurn> history = options.history.value_or(conversation_.tabHistorySnapshot(id()));
    const int turn = begin(DraftWork::turn);
    const BusyGuard working = ending(turn);
    beginTurn(text, options.isEchoed);
    const bool isFirstTurn = !draft_;
    if (!options.isCoreAsked) // it answers with what it knows by then
        co_await construction_.syncConstructorEdits();
    if (!isCurrent(turn))
        co_return;
    try {
        const AiProductTurnResponse answer = co_await postProductDraftTurn(api_,
            {.scope = scopeFor(u"product-interpret"),
                .text = text,
                .history = history,
                .currentIntent = draft_ ? std::optional(draft_->intent) : std::nullopt,
                .selections = draft_ ? draftSelections(*draft_) : QList<AiDraftSelection>(),
                .context = artifactContext()});
        if (isCurrent(turn))
            takeTurnAnswer(answer, text, isFirstTurn);
    } catch (const ExpiredOnArrival& failure) {
        if (isCurrent(turn))
            reportTurnFailure(
                {u"product_draft_invalid_response"_s, u"Предпросмотр недоступен"_s, QString::fromUtf8(failure.what())},
                isFirstTurn, text);
    } catch (const FormatError&) {
        if (isCurrent(turn))
            reportTurnFailure(
                {u"product_draft_invalid_response"_s, u"Предпросмотр недоступен"_s,
                    u"Геометрия ответа не прошла локальную проверку. Ничего не рассчитано и не сохранено."_s},
                isFirstTurn, text);
    } catch (const std::exception&) {
        if (isCurrent(turn))
            reportTurnFailure({u"product_draft_request_failed"_s, u"Черновик изделия недоступен"_s,
                                  u"Описание не было превращено в конфигурацию или заказ. Повторите позже."_s},
                isFirstTurn, text);
    }
}

void AiProductDraftTab::beginTurn(const QString& text, bool isEchoed)
{
    isProductMode_ = true;
    conversation_.removePendingQuestion(id());
    removeMessages({AiMessageGroup::calculations, AiMessageGroup::draftFailures});
    if (!isEchoed)
        return;
    conversation_.appendMessage(userMessage(text), id());
    clearSentText(text);
}

void AiProductDraftTab::takeTurnAnswer(const AiProductTurnResponse& answer, const QString& text, bool isFirstTurn)
{
    switch (answer.outcome) {
    case AiProductTurnOutcome::unavailable: {
        const AiTurnUnavailable reason = answer.unavailable.value_or(
            AiTurnUnavailable{.code = u"provider_unavailable"_s, .message = u"Попробуйте уточнить описание позже."_s});
        reportTurnFailure(
            {u"product_draft_"_s + reason.code, u"Не удалось обновить черновик"_s, reason.message}, isFirstTurn, text);
        break;
    }
    case AiProductTurnOutcome::clarification:
    case AiProductTurnOutcome::noChange:
        applyTurnWithoutDraft(answer);
        break;
    case AiProductTurnOutcome::applied:
        applyDraft(answer.draft.value(), // the contract of the answer sees to it
            {.assistantText = answer.assistantText.value_or(QString()),
                .replyKey = clarificationIdOf(answer).value_or(QString()),
                .isClarificationRequired = hasClarificationRequired(answer)});
    }
    if (answer.origin) // not before: the draft that stays when a new one is refused has its own state
        noteConfirmedState(answer.origin->state);
}

void AiProductDraftTab::applyTurnWithoutDraft(const AiProductTurnResponse& answer)
{
    if (hasCoreValidationBlocked(answer))
        isClarificationPending_ = false;
    else if (answer.outcome == AiProductTurnOutcome::clarification || hasClarificationRequired(answer))
        isClarificationPending_ = true;
    conversation_.postDraftText(
        id(), answer.assistantText.value_or(QString()), clarificationIdOf(answer).value_or(QString()));
}

void AiProductDraftTab::refuseTextChange(const QString& text, bool isEchoed)
{
    isProductMode_ = true;
    if (isEchoed) {
        clearSentText(text);
        conversation_.appendMessageForTab(userMessage(text), id());
    }
    conversation_.appendMessageForTab(
        draftMessage(
            u"В конструкторе есть подтверждённые ручные изменения. Пока их нельзя безопасно объединить с "
            u"текстовой правкой. Продолжите редактирование в конструкторе или откройте новый черновик. Текущая "
            u"конфигурация не изменена."_s),
        id());
    touch();
}
