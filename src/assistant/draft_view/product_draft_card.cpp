#include "assistant/draft_view/product_draft_card.h"

#include "assistant/draft_view/draft_status_chip.h"
#include "assistant/drafts/product_draft_tab.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ProductDraftCard::ProductDraftCard(AiProductDraft draft, DraftCardForm form, QWidget* parent)
    : Card({.padding = form == DraftCardForm::technical ? 16 : 13, .radius = 12, .isTinted = true}, parent),
      draft_(std::move(draft))
{
    setElementKey(this, u"ai-product-draft-"_s + draft_.draftId);
    auto* column = columnIn(this, 12);
    auto* head = addRow(column, 10);
    auto* texts = addColumn(head, 2, 1);
    texts->addWidget(new ElidedLabel(u"Черновик изделия"_s, {.weight = Weight::bold}));
    texts->addWidget(new ElidedLabel(
        u"Предпросмотр намерения · без расчёта и записи"_s, {.size = 12, .color = &UiColors::secondaryText}));
    status_ = new DraftStatusChip(draft_.status, isDraftExpired(draft_));
    head->addWidget(status_);
    setBusy(false);
}

void ProductDraftCard::setBusy(bool isBusy)
{
    const bool isExpired = isDraftExpired(draft_);
    status_->set(draft_.status, isExpired);
    setAccessibleName(u"Черновик изделия. "_s + draftStatusLabel(draft_.status, isExpired));
    for (QWidget* choice : std::as_const(choices_))
        choice->setEnabled(!isBusy && !isExpired);
}
