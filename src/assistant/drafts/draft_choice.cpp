#include "assistant/conversation/draft_questions.h"
#include "assistant/drafts/product_draft_tab.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// What the member decides about a draft by a button instead of words.

namespace {

const QString beginningOfChange = u"Измени изделие: "_s;

const AiCatalogCandidate* candidateOf(const AiProductDraft& draft, AiProductCatalogField field, const QString& id)
{
    for (const AiAmbiguousField& ambiguous : draft.ambiguousFields)
        for (const AiCatalogCandidate& candidate : ambiguous.candidates)
            if (ambiguous.field == field && candidate.id == id)
                return &candidate;
    return nullptr;
}

QList<AiDraftSelection> withChoice(QList<AiDraftSelection> selections, AiDraftSelection choice)
{
    const auto present = std::ranges::find(selections, choice.field, &AiDraftSelection::field);
    if (present == selections.end())
        selections.append(std::move(choice));
    else
        *present = std::move(choice);
    return selections;
}

} // namespace

Task<> AiProductDraftTab::resolveDraftChoice(AiProductCatalogField field, QString candidateId)
{
    if (!hasUnexpiredDraft() || !candidateOf(*draft_, field, candidateId))
        co_return;
    const int choice = begin(DraftWork::choice);
    const BusyGuard working = ending(choice);
    const std::optional<bool> isConfirmed = co_await confirmFor(choice);
    if (!isConfirmed)
        co_return;
    // A draft that still asks for its size has no construction to confirm: it can be chosen for all the same.
    if (construction_.hasManualEdits()) {
        if (*isConfirmed)
            refuseForManualConfiguration(u"смена AI-кандидата"_s, u"Выберите вариант в конструкторе."_s);
        else
            answerUnconfirmed(u"Выберите вариант ещё раз."_s);
        co_return;
    }
    emit dialogsOutdated();
    removeCalculation();
    removeMessages({AiMessageGroup::draftFailures});
    conversation_.appendMessage(userMessage(u"Выбрано: "_s + candidateOf(*draft_, field, candidateId)->label), id());
    const auto isStillMeant = [&] {
        if (!isCurrent(choice))
            reportChoiceFailure(u"Чертёж с тех пор изменён. Выберите вариант в конструкторе."_s);
        return isCurrent(choice);
    };
    try {
        const AiResolveContextResponse answer =
            co_await postProductDraftResolveContext(api_, scopeFor(u"product-resolve"), draft_->intent,
                withChoice(draftSelections(*draft_), {field, candidateId}), artifactContext());
        if (isStillMeant())
            takeChoice(answer);
    } catch (const ExpiredOnArrival& failure) {
        reportChoiceFailure(QString::fromUtf8(failure.what()));
    } catch (const FormatError&) {
        if (isStillMeant())
            reportRefusedChoice();
    } catch (const std::exception& failure) {
        if (!isStillMeant())
            co_return;
        if (isRefusedByServer(failure))
            reportRefusedChoice();
        else // nothing is known against the draft
            reportChoiceFailure(u"Не удалось применить выбор. Черновик не изменён."_s);
    }
}

void AiProductDraftTab::takeChoice(const AiResolveContextResponse& answer)
{
    applyDraft(answer.draft, {});
    noteConfirmedState(answer.origin.state); // not before: a draft that is refused leaves the old one its own
}

// The draft speaks of a catalog that is no more. The tab stays ready for a new description.
void AiProductDraftTab::reportRefusedChoice()
{
    const QString productionId = productionId_;
    clearActiveDraft();
    productionId_ = productionId;
    isProductMode_ = true;
    reportChoiceFailure(u"Каталог изменился или вариант больше недоступен."_s);
}

void AiProductDraftTab::reportChoiceFailure(const QString& message)
{
    conversation_.appendMessage(unavailableMessage(u"product_choice_failed"_s, u"Выбор не применён"_s, message), id());
}

void AiProductDraftTab::promptExactChoice()
{
    emit dialogsOutdated();
    removeCalculation();
    isProductMode_ = true;
    const QString question = draftFollowUpQuestion(draft_.value(), false);
    showDraftReply({}, true, question.isEmpty() ? u"Выберите точный вариант из предложенного списка."_s : question);
    touch();
}

void AiProductDraftTab::editDraftByText()
{
    emit dialogsOutdated();
    removeCalculation();
    isProductMode_ = true;
    if (!unsentText().startsWith(beginningOfChange))
        setUnsentText(beginningOfChange + unsentText()); // what is being typed stays
    touch();
}

QString AiProductDraftTab::unsentWords() const
{
    const QString text = unsentText();
    return (text.startsWith(beginningOfChange) ? text.mid(beginningOfChange.size()) : text).trimmed();
}
