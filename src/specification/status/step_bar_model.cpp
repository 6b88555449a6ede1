/*
 * Derives from the position's facts which buttons of the step bar work and which notices explain a
 * button that doesn't. Saving, saving a draft and completing an assembly all rest on the same
 * permission by status, each with further conditions of its own.
 */
#include "specification/status/step_bar_model.h"

#include "construction/edits/module_edits.h"
#include "editing/position_payload.h"
#include "editing/save_readiness.h"
#include "editing/spec_steps.h"

using namespace Qt::StringLiterals;

SpecStepBarModel buildSaveUnavailableBanner(const PositionFacts& facts)
{
    const bool isAllowed = isSaveAllowedByStatus(facts);
    // A viewer who may go back to editing counts as an editor here.
    const bool isEditable = !facts.host.isViewOnly || facts.host.mayEditAgain;
    const bool isAssembly = facts.draft.isAssembly && isEditable;
    const bool canSave = isEditable && isAllowed && isSettled(facts);
    // Which system and colour the whole has comes first: connectors that are chosen before that are chosen twice.
    const bool mayComplete = assemblyConnectorsComplete(facts.draft) || !hasSingleSystemAndFinish(facts.draft);
    SpecStepBarModel bar{.step = facts.progress.step,
        .isSaving = facts.host.isSaving,
        .isExisting = facts.host.isExisting,
        .isAssembly = isAssembly,
        .canGoBack = facts.progress.step != SpecStep::frame,
        .canGoNext = canGoToNextStep(facts),
        .canSave = canSave,
        .canSaveDraft = canSave && isAssembly,
        .canComplete = isAllowed && isAssembly && mayComplete};
    // With the status allowing it, connectors are the only reason left.
    if (isAssembly && isAllowed && !bar.canComplete)
        bar.missingConnectorsNotice =
            u"Чтобы завершить сборку, выберите соединители: правый клик по стыку, «Заменить соединитель»."_s;
    if (!isAllowed && isEditable && !facts.host.viewSettings.showPositionStatus)
        bar.saveBlockedNotice =
            u"Сохранение недоступно. Включите «Статус позиции» в настройках вида, чтобы увидеть причину."_s;
    return bar;
}
