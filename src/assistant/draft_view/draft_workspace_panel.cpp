/*
 * Builds the strip above a drawing once; refresh() then copies the tab's current state into the
 * parts. The calculation buttons signal straight to the assistant controller, and the two chips
 * open dialogs made anew from the tab at each click. Nothing here listens for changes of the
 * draft, so refresh() has to be called after one.
 */
#include "assistant/draft_view/draft_workspace_panel.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/calculation_summary.h"
#include "assistant/draft_view/core_status.h"
#include "assistant/draft_view/draft_calculate_actions.h"
#include "assistant/draft_view/draft_sources.h"
#include "assistant/draft_view/hardware_composition_dialog.h"
#include "assistant/draft_view/workspace_link_chip.h"
#include "assistant/draft_view/workspace_technical_info.h"
#include "assistant/order_actions/workspace_action_bar.h"
#include "assistant/order_actions/workspace_action_result_card.h"
#include "ui/beside_or_below.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/sideways_row.h"

using namespace Qt::StringLiterals;

// The controller is held by reference and must outlive the panel, whereas the tab is held by a
// guarded pointer that becomes null when the tab is destroyed.
DraftWorkspacePanel::DraftWorkspacePanel(AiAssistantController& assistant, AiProductDraftTab& tab)
    : assistant_(assistant), tab_(&tab)
{
    setElementKey(this, u"ai-workspace-toolbar"_s);
    auto* column = columnIn(this, 4, {12, 6, 12, 8});
    auto* facts = new QWidget;
    auto* head = new BesideOrBelow(facts, {.leastWidth = 560, .lineGap = 4});
    column->addWidget(facts);
    auto* chips = new SidewaysRow(18);
    core_ = setElementKey(new WorkspaceLinkChip(u"Core"_s), u"ai-workspace-core-link"_s);
    sources_ = setElementKey(new WorkspaceLinkChip(u"Источники"_s), u"ai-workspace-sources-link"_s);
    chips->row()->addWidget(core_);
    chips->row()->addWidget(sources_);
    notice_ = new ElidedLabel({}, {.size = 13, .color = &UiColors::error});
    // The stretch gives the notice the room that the chips leave in their row.
    chips->row()->addWidget(notice_, 1);
    head->addWidget(chips);
    calculation_ = new CalculationSummary;
    head->addWidget(calculation_);
    // Has to exist before the action bar, which receives it. The panel puts just the bar into its
    // column, but keeps this pointer to connect the buttons and to update them.
    calculateButtons_ = new DraftCalculateActions;
    actions_ = new WorkspaceActionBar(assistant, calculateButtons_);
    column->addWidget(actions_);
    orderResult_ = new WorkspaceActionResultCard(assistant);
    column->addWidget(orderResult_);

    connect(core_, &WorkspaceLinkChip::clicked, this, &DraftWorkspacePanel::openCoreDialog);
    connect(sources_, &WorkspaceLinkChip::clicked, this, &DraftWorkspacePanel::openSourcesDialog);
    // With the controller as receiver, the connection ends as soon as either side is destroyed.
    connect(calculateButtons_, &DraftCalculateActions::calculationWanted, &assistant_,
        &AiAssistantController::calculateDraft);
    connect(calculateButtons_, &DraftCalculateActions::cancelWanted, &assistant_,
        &AiAssistantController::cancelActiveDraft);
    // Comes last because it writes to the widgets created above.
    refresh();
}

void DraftWorkspacePanel::refresh()
{
    // Without a tab or a draft the widgets keep what they showed last.
    if (!tab_ || !tab_->draft())
        return;
    const AiProductDraft& draft = tab_->draft().value();
    const CoreStatusFacts facts = coreStatusFactsOf(*tab_);
    core_->set(coreStatusText(facts), coreStatusColor(facts));
    // The hint lists the open points, one to a line.
    setHint(core_, facts.open.join(u'\n'));
    notice_->setText(tab_->construction().notice());
    // Counts all references, even when the dialog behind the chip lists only the first of them.
    sources_->set(QString::number(draft.intent.sourceRefs.size()), &UiColors::secondaryText);
    calculation_->show(tab_->calculationCard());
    // A pending clarification counts as busy, just like a request under way. Manual edits of the
    // construction are passed on separately.
    calculateButtons_->set(
        draft, assistant_.isBusy() || tab_->isClarificationPending(), tab_->construction().hasManualEdits());
    actions_->refresh();
    orderResult_->show(tab_->orderResult());
}

void DraftWorkspacePanel::openCoreDialog()
{
    auto* dialog = new Dialog({.title = u"Техническая информация Core"_s, .width = 720});
    setElementKey(dialog, u"ai-workspace-core-dialog"_s);
    auto* info = new WorkspaceTechnicalInfo(assistant_, *tab_);
    dialog->body()->addWidget(info);
    connect(info, &WorkspaceTechnicalInfo::hardwareWanted, this,
        [this] { showHardwareComposition(*this, assistant_); }); // comes also when the dialog has been closed meanwhile
    // The dialog is the context of this connection, so once it is destroyed a late signal no
    // longer reaches the captured pointer.
    connect(tab_, &AiProductDraftTab::dialogsOutdated, dialog, [dialog] { closeDialog(dialog); });
    showDialog(*this, dialog);
}

void DraftWorkspacePanel::openSourcesDialog()
{
    auto* dialog = new Dialog({.title = u"Источники проверки параметров"_s, .width = 620});
    setElementKey(dialog, u"ai-workspace-sources-dialog"_s);
    // The list is a picture of the sources at this moment and does not follow the draft, which is
    // why the dialog closes when the tab declares its dialogs outdated.
    dialog->body()->addWidget(new DraftSourceList(tab_->draft().value().intent.sourceRefs));
    connect(tab_, &AiProductDraftTab::dialogsOutdated, dialog, [dialog] { closeDialog(dialog); });
    showDialog(*this, dialog);
}
