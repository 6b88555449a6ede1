#include "assistant/draft_view/draft_calculate_actions.h"

#include "assistant/drafts/product_draft_tab.h"
#include "ui/controls/button.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

DraftCalculateActions::DraftCalculateActions(QWidget* parent) : QWidget(parent)
{
    auto* flow = new FlowLayout(this, {.gap = 8, .lineGap = 4});
    calculate_ = setElementKey(
        new Button({.text = u"Посчитать"_s, .icon = u"calculate"_s, .height = 40}), u"ai-product-calculate"_s);
    auto* cancel = setElementKey(
        new Button({.text = u"Отменить"_s, .kind = ButtonKind::text, .height = 40}), u"ai-product-cancel"_s);
    flow->addWidget(calculate_);
    flow->addWidget(cancel);
    connect(calculate_, &Button::clicked, this, &DraftCalculateActions::calculationWanted);
    connect(cancel, &Button::clicked, this, &DraftCalculateActions::cancelWanted);
}

void DraftCalculateActions::set(const AiProductDraft& draft, bool isBusy, bool isFinishedByHand)
{
    const bool isComplete = (draft.status == AiProductDraftStatus::valid || isFinishedByHand) && !isDraftExpired(draft);
    calculate_->setEnabled(isComplete && !isBusy);
    setHint(calculate_,
        isComplete ? u"Посчитать текущими правилами Rivton Core без сохранения"_s
                   : u"Сначала заполните и подтвердите черновик"_s);
}
