/*
 * Turns a failed turn of a product draft tab into messages in its conversation.
 * reportTurnFailure() first announces that open dialogs are outdated and drops the calculation,
 * then picks one of three answers by the error code and by whether a draft is live: a clarifying
 * question, a request for the first words again, or a failure notice. Each answer removes the
 * message groups it replaces before adding its own.
 */
#include "assistant/conversation/draft_questions.h"
#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

// Nothing typed is lost: the text goes back into the field, and the tab stays ready for it.
void AiProductDraftTab::reportTurnFailure(const DraftFailure& failure, bool isFirstTurn, const QString& typedText)
{
    emit dialogsOutdated();
    calculation_.reset();
    isProductMode_ = true;
    const bool isLive = hasLiveDraft();
    if (isLive && failure.code == "product_draft_clarification_required"_L1) {
        askToClarify();
    } else if (!isLive && isFirstTurn && failure.code == "product_draft_first_turn_recovery_required"_L1) {
        askForFirstWords(failure.message);
        restoreText(typedText);
    } else {
        // A known code in the wrong state lands here too, such as the clarification code without a
        // live draft. The sentence about the kept draft is added only when there is one.
        removeMessages({AiMessageGroup::calculations, AiMessageGroup::draftFailures});
        const QString kept = u" Последний корректный черновик сохранён; это изменение не применено."_s;
        conversation_.appendMessage(
            unavailableMessage(failure.code, failure.title, isLive ? failure.message + kept : failure.message), id());
        restoreText(typedText);
    }
    touch();
}

void AiProductDraftTab::askToClarify()
{
    isClarificationPending_ = true;
    removeMessages({AiMessageGroup::calculations, AiMessageGroup::draftFailures, AiMessageGroup::unclearChanges});
    // draft_.value() throws when there is no draft, so this may run only where hasLiveDraft() has
    // been checked.
    showDraftReply({.assistantText = u"Не до конца понял изменение."_s, .isChangeUnclear = true}, true,
        clarificationQuestion(draft_.value()));
}

void AiProductDraftTab::askForFirstWords(const QString& message)
{
    draft_.reset();
    isClarificationPending_ = false;
    conversation_.forgetQuestions(id());
    conversation_.forgetReplies(id());
    removeMessages({AiMessageGroup::draftCards, AiMessageGroup::draftFailures, AiMessageGroup::unclearChanges});
    // The earlier pending question goes before the new one is added, so that two do not wait side
    // by side.
    conversation_.removePendingQuestion(id());
    AiConversationMessage question = draftMessage(message);
    question.isPendingQuestion = true;
    conversation_.appendMessage(std::move(question), id());
}
