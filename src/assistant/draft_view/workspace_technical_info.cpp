#include "assistant/draft_view/workspace_technical_info.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/calculation_card_view.h"
#include "assistant/draft_view/product_draft_card.h"
#include "assistant/draft_view/workspace_info.h"
#include "assistant/draft_view/workspace_info_rows.h"
#include "assistant/order_actions/draft_order_actions.h"
#include "ui/controls/button.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

WorkspaceTechnicalInfo::WorkspaceTechnicalInfo(AiAssistantController& assistant, AiProductDraftTab& tab)
    : assistant_(assistant), tab_(&tab)
{
    auto* column = columnIn(this, 12);
    draft_ = new ProductDraftCard(tab.draft().value(), DraftCardForm::technical);
    column->addWidget(draft_);
    connect(draft_, &ProductDraftCard::chosen, this, &WorkspaceTechnicalInfo::closeDialogAndResolveChoice);
    calculationPlace_ = new QWidget;
    columnIn(calculationPlace_, 0);
    calculationPlace_->hide();
    column->addWidget(calculationPlace_);
    addState();
    addOrderActions();
    connect(&assistant_, &State::changed, this, &WorkspaceTechnicalInfo::refresh);
    refresh();
}

void WorkspaceTechnicalInfo::addState()
{
    auto* column = static_cast<QVBoxLayout*>(layout());
    progress_ = setElementKey(new BusyRing(22), u"ai-workspace-read-progress"_s);
    column->addWidget(progress_);
    pending_ = paragraphLabel(u"Показана последняя подтверждённая версия. Core проверяет изменения."_s);
    column->addWidget(pending_);
    notice_ =
        setElementKey(new ElidedLabel({}, {.color = &UiColors::error, .lines = 0}), u"ai-workspace-replace-error"_s);
    column->addWidget(notice_);
    unconfirmed_ = paragraphLabel(u"Информация появится после side-effect-free проверки Core. Позиция не сохранена."_s);
    column->addWidget(unconfirmed_);
    rows_ = new WorkspaceInfoRows;
    column->addWidget(rows_);
}

void WorkspaceTechnicalInfo::addOrderActions()
{
    auto* column = static_cast<QVBoxLayout*>(layout());
    hardware_ = setElementKey(
        new Button({.text = u"Показать фурнитуру"_s, .icon = u"hardware"_s}), u"ai-workspace-show-hardware"_s);
    connect(hardware_, &Button::clicked, this, &WorkspaceTechnicalInfo::hardwareWanted);
    column->addWidget(hardware_, 0, Qt::AlignLeft);
    orderButtons_ = new DraftOrderActions(assistant_);
    column->addWidget(orderButtons_);
    message_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0});
    column->addWidget(message_);
}

void WorkspaceTechnicalInfo::refresh()
{
    if (!tab_ || !tab_->draft())
        return; // the dialog is about to close
    draft_->setVisible(!tab_->construction().hasManualEdits()); // else it says what the window was
    draft_->setBusy(assistant_.isBusy() || tab_->isClarificationPending() || tab_->construction().isConfirming());
    refreshCalculation();
    refreshState();
    orderButtons_->refresh();
}

void WorkspaceTechnicalInfo::refreshCalculation()
{
    const auto& card = tab_->calculationCard();
    const QString id = card ? card->requestId : QString();
    if (std::exchange(calculationId_, id) == id)
        return;
    qDeleteAll(calculationPlace_->findChildren<CalculationCardView*>(Qt::FindDirectChildrenOnly));
    if (card)
        calculationPlace_->layout()->addWidget(new CalculationCardView(*card));
    calculationPlace_->setVisible(card.has_value());
}

void WorkspaceTechnicalInfo::refreshState()
{
    const DraftConstruction& construction = tab_->construction();
    const bool isChecking = construction.isConfirming() || construction.isReading();
    progress_->setVisible(isChecking);
    pending_->setVisible(construction.hasUnconfirmedEdits());
    notice_->setText(construction.notice());
    notice_->setVisible(!construction.notice().isEmpty());

    const auto& confirmed = construction.confirmedWorkspace();
    unconfirmed_->setVisible(!confirmed);
    rows_->setVisible(confirmed.has_value());
    hardware_->setVisible(confirmed.has_value());
    message_->setVisible(confirmed.has_value());
    if (!confirmed)
        return;
    const WorkspaceInfo info = workspaceInfoOf(*confirmed, construction.workspaceAnswer());
    rows_->show(info);
    message_->setText(info.message);
    hardware_->setEnabled(
        info.isHardwareKnown && !isChecking && !construction.hasUnconfirmedEdits() && !assistant_.isBusy());
}

void WorkspaceTechnicalInfo::closeDialogAndResolveChoice(AiProductCatalogField field, const QString& candidateId)
{
    AiAssistantController& assistant = assistant_;
    closeDialog(this);
    assistant.resolveDraftChoice(field, candidateId);
}
