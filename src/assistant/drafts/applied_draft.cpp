#include "assistant/conversation/draft_questions.h"
#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

void AiProductDraftTab::applyDraft(AiProductDraft draft, DraftReply reply)
{
    if (!isQuestionPlanConsistent(draft) || draft.conversationId != conversation_.id()
        || draft.productionId != productionId_ || draft.draftId.isEmpty())
        throw FormatError(u"Некорректный ProductDraft"_s);
    if (isDraftExpired(draft))
        throw ExpiredOnArrival();

    emit dialogsOutdated();
    construction_.open(draft);
    calculation_.reset();
    if (draft_ && draft_->draftId != draft.draftId)
        conversation_.forgetQuestions(id());
    if (!reply.isClarificationRequired || (draft_ && draft_->draftId != draft.draftId))
        conversation_.forgetReplies(id());
    draft_ = std::move(draft);
    if (isInFront() && !construction_.hasCatalogs()) // else when it comes to the front
        construction_.loadDraftTabCatalogs();
    isExpiryTold_ = false;
    const bool wasClarifying = std::exchange(isClarificationPending_, reply.isClarificationRequired);
    isProductMode_ = true;

    conversation_.removePendingQuestion(id());
    removeMessages({AiMessageGroup::draftCards, AiMessageGroup::draftFailures});
    if (wasClarifying)
        removeMessages({AiMessageGroup::unclearChanges});
    conversation_.appendMessage(
        makeMessage(AiConversationRole::assistant, AiProductDraftCardBlock{draft_.value()}), id());
    showDraftReply(reply, wasClarifying, draftFollowUpQuestion(draft_.value(), false));
    tellOrderStays();
    orderResult_.reset();
    scheduleDraftExpiry();
    touch();
}

void AiProductDraftTab::showDraftReply(const DraftReply& reply, bool isRepeatAllowed, const QString& question)
{
    conversation_.postDraftQuestion(id(),
        {.key = questionKey(draft_.value()),
            .assistantText = reply.assistantText.trimmed(),
            .text = question.trimmed(),
            .replyKey = reply.replyKey,
            .isRepeatAllowed = isRepeatAllowed,
            .isChangeUnclear = reply.isChangeUnclear});
}
