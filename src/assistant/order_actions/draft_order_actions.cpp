#include "assistant/order_actions/draft_order_actions.h"

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_action_gate.h"
#include "assistant/order_actions/order_buttons.h"
#include "assistant/order_actions/workspace_action_result_card.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

DraftOrderActions::DraftOrderActions(AiAssistantController& assistant) : assistant_(assistant)
{
    auto* column = columnIn(this, 8);
    column->addWidget(new ElidedLabel(u"Действия с заказом"_s, {.weight = Weight::bold}));
    buttons_ = new OrderButtons(assistant, {.create = u"Создать новый заказ"_s, .add = u"Добавить в заказ"_s});
    column->addWidget(buttons_, 0, Qt::AlignLeft);
    reason_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0});
    column->addWidget(reason_);
    result_ = new WorkspaceActionResultCard(assistant);
    column->addWidget(result_);
    refresh();
}

void DraftOrderActions::refresh()
{
    buttons_->refresh();
    reason_->setText(orderActionBlockReason(orderActionFactsOf(assistant_)));
    reason_->setVisible(!reason_->text().isEmpty());
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    result_->show(tab ? tab->orderResult() : std::nullopt);
}
