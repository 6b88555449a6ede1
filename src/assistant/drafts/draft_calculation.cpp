#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

Task<> AiProductDraftTab::calculateDraft()
{
    if (!hasUnexpiredDraft() || (draft_->status != AiProductDraftStatus::valid && !construction_.hasManualEdits()))
        co_return;
    const int calculation = begin(DraftWork::calculation);
    const BusyGuard working = ending(calculation);
    const std::optional<bool> isConfirmed = co_await confirmFor(calculation);
    if (!isConfirmed)
        co_return;
    if (!*isConfirmed
        || refuseForManualConfiguration(
            u"предварительный расчёт"_s, u"Цену вы увидите в подтверждении заказа, ещё до его создания."_s)) {
        if (!*isConfirmed)
            answerUnconfirmed(u"Нажмите «Посчитать» ещё раз."_s);
        co_return;
    }
    emit dialogsOutdated();
    removeCalculation();
    try {
        const AiProductCalculationCard card = co_await postProductDraftCalculate(
            api_, scopeFor(u"product-calculate"), draft_->intent, allSelections(draft_.value()));
        if (isCurrent(calculation))
            showCalculation(card);
    } catch (const FormatError&) {
        if (isCurrent(calculation))
            showCalculationUnavailable(u"product_calculation_invalid_response"_s,
                u"Ответ расчёта не прошёл проверку. Сумма не показана и ничего не сохранено."_s);
    } catch (const std::exception&) {
        if (isCurrent(calculation))
            showCalculationUnavailable(u"product_calculation_failed"_s,
                u"Core-расчёт сейчас недоступен. Черновик сохранён только на этом экране; заказ и КП не создавались."_s);
    }
}

void AiProductDraftTab::removeCalculation()
{
    calculation_.reset();
    removeMessages({AiMessageGroup::calculations});
}

void AiProductDraftTab::showCalculation(const AiProductCalculationCard& card)
{
    calculation_ = card;
    conversation_.appendMessage(makeMessage(AiConversationRole::assistant, AiCalculationCardBlock{card}), id());
}

void AiProductDraftTab::showCalculationUnavailable(const QString& code, const QString& message)
{
    conversation_.appendMessage(unavailableMessage(code, u"Предварительный расчёт недоступен"_s, message), id());
}

// Why it did nothing.
void AiProductDraftTab::answerButton(const QString& text)
{
    const QString key = u"button-answer"_s; // the last one takes the place of the one before
    conversation_.removeReplySlot(id(), key);
    AiConversationMessage answer = draftMessage(text);
    answer.replyKey = key;
    if (!text.isEmpty())
        conversation_.appendMessageForTab(std::move(answer), id());
}

// Core gives no reason when the tab was left before it had the construction.
void AiProductDraftTab::answerUnconfirmed(const QString& whatNext)
{
    const QString reason = construction_.notice();
    answerButton(reason.isEmpty() ? u"Core не успел проверить изделие. "_s + whatNext : reason);
}

// Core has nothing against the construction: this is no notice of its.
bool AiProductDraftTab::refuseForManualConfiguration(const QString& action, const QString& whatNext)
{
    if (!construction_.hasManualEdits())
        return false;
    answerButton(u"Изменения конструктора подтверждены Core, но "_s + action
        + u" для ручной конфигурации требует следующего отдельного контракта. Действие не выполнено, рабочий черновик "
          u"сохранён только на этом экране. "_s
        + whatNext);
    return true;
}
