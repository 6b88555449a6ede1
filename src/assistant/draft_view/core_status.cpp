#include "assistant/draft_view/core_status.h"

#include "assistant/draft_view/draft_preview_notes.h"
#include "assistant/drafts/product_draft_tab.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

const AiWorkspaceReadiness* readinessOf(const DraftConstruction& construction) // or null: Core has not seen it yet
{
    if (construction.workspaceAnswer())
        return &construction.workspaceAnswer()->summary.readiness;
    return construction.confirmedWorkspace() ? &construction.confirmedWorkspace()->readiness : nullptr;
}

QStringList openPointsOf(const AiProductDraft& draft)
{
    QStringList points;
    for (const AiMissingField& field : draft.missingFields)
        points << field.question;
    for (const AiAmbiguousField& field : draft.ambiguousFields)
        points << u"Уточните: "_s + field.label;
    for (const AiDraftIssue& issue : draft.validationIssues)
        points << issue.message;
    return points;
}

} // namespace

CoreStatusFacts coreStatusFactsOf(const AiProductDraftTab& tab)
{
    const DraftConstruction& construction = tab.construction();
    const AiProductDraft& draft = tab.draft().value();
    CoreStatusFacts facts{.isChecking = construction.isBeingChecked() || construction.isReading(),
        .hasFailed = !construction.notice().isEmpty(),
        .isExpired = tab.hasExpiredDraft(),
        .isPreliminary = !draftPreviewNotes(draft).isEmpty()};
    if (const AiWorkspaceReadiness* readiness = readinessOf(construction))
        for (const AiWorkspaceIssue& reason : readiness->reasons)
            facts.open << reason.message;
    else
        facts.open = openPointsOf(draft);
    return facts;
}

QString coreStatusText(const CoreStatusFacts& facts)
{
    if (facts.isExpired)
        return u"срок черновика истёк"_s;
    const QString prefix = facts.isPreliminary && !facts.hasFailed ? u"предварительно · "_s : QString();
    if (facts.isChecking)
        return prefix + u"проверяет"_s;
    if (facts.hasFailed)
        return u"ошибка"_s;
    return prefix
        + (facts.open.isEmpty() ? u"проверено"_s
                                : russianCountPhrase(facts.open.size(), u"уточнение", u"уточнения", u"уточнений"));
}

QColor UiColors::*coreStatusColor(const CoreStatusFacts& facts)
{
    if (facts.isExpired)
        return &UiColors::attention;
    if (facts.hasFailed)
        return &UiColors::error;
    return facts.open.isEmpty() ? &UiColors::main : &UiColors::attention;
}
