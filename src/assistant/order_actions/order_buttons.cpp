#include "assistant/order_actions/order_buttons.h"

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_action_gate.h"
#include "ui/controls/button.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

OrderButtons::OrderButtons(AiAssistantController& assistant, const OrderButtonTexts& texts) : assistant_(assistant)
{
    auto* row = rowIn(this, 8);
    auto* holder = setElementKey(new QWidget, u"ai-workspace-create-order"_s);
    create_ = setElementKey(
        new Button({.text = texts.create, .icon = u"add_shopping_cart"_s, .height = 40}), u"ai-product-create-order"_s);
    rowIn(holder)->addWidget(create_);
    add_ = setElementKey(
        new Button({.text = texts.add, .icon = u"playlist_add"_s, .height = 40}), u"ai-workspace-add-to-order"_s);
    row->addWidget(holder);
    row->addWidget(add_);
    connect(create_, &Button::clicked, &assistant_, &AiAssistantController::createOrderFromDraft);
    connect(add_, &Button::clicked, &assistant_, &AiAssistantController::addDraftToOrder);
}

void OrderButtons::setTexts(const OrderButtonTexts& texts)
{
    create_->setText(texts.create);
    add_->setText(texts.add);
}

void OrderButtons::refresh()
{
    const OrderActionFacts facts = orderActionFactsOf(assistant_);
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    const bool isChecked = tab && !tab->construction().isBeingChecked(); // else they would go off and on again
    QString reason = orderActionBlockReason(facts);
    if (reason.isEmpty() && facts.isClarificationPending)
        reason = u"Сначала ответьте на вопрос в чате."_s;
    for (Button* button : {create_, add_}) {
        if (!button->isDown()) // a press that has just taken a size from its field on the drawing still counts
            button->setEnabled(isChecked && canRunOrderActions(facts));
        setHint(button, reason);
    }
}
