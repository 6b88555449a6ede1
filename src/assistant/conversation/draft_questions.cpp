#include "assistant/conversation/draft_questions.h"

using namespace Qt::StringLiterals;

namespace {

QString questionForMissing(const AiMissingField& missing)
{
    if (missing.code == "sections_required"_L1)
        return u"Как разделить окно на секции и как должна открываться каждая?"_s;
    if (missing.code == "split_direction_required"_L1)
        return u"Деление сделать вертикальным или горизонтальным?"_s;
    return missing.question.trimmed();
}

} // namespace

QString questionKey(const AiProductDraft& draft)
{
    if (!draft.questionPlan)
        return {};
    const AiQuestionPlan& plan = *draft.questionPlan;
    return QStringList{draft.draftId, plan.planId, plan.batch.batchId, plan.draftFingerprint}.join(u'|');
}

QString draftFollowUpQuestion(const AiProductDraft& draft, bool isClarifying)
{
    if (draft.questionPlan) {
        const AiQuestionBatch& batch = draft.questionPlan->batch;
        const QString text = batch.text.trimmed();
        if (!text.isEmpty() && (!isClarifying || batch.phrasingSource == "deterministic"_L1))
            return text;
    }
    if (!draft.missingFields.isEmpty())
        return questionForMissing(draft.missingFields.first());
    if (!draft.ambiguousFields.isEmpty())
        return u"Уточните %1: выберите один из предложенных вариантов."_s.arg(
            draft.ambiguousFields.first().label.toLower());
    if (draft.status == AiProductDraftStatus::valid)
        return u"Черновик готов. Посчитать предварительную стоимость?"_s;
    if (!draft.validationIssues.isEmpty())
        return u"Уточните описание: "_s + draft.validationIssues.first().message;
    return {};
}

QString clarificationQuestion(const AiProductDraft& draft)
{
    if (draft.status == AiProductDraftStatus::valid)
        return u"Опишите другими словами, что именно нужно изменить."_s;
    const QString question = draftFollowUpQuestion(draft, true);
    return question.isEmpty() ? u"Уточните размеры, деление и открывание каждой секции."_s : question;
}
