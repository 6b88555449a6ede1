#include "assistant/draft_view/calculation_summary.h"

#include "assistant/draft_view/calculation_status_chip.h"
#include "core/text.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

CalculationSummary::CalculationSummary(QWidget* parent) : QWidget(parent)
{
    setElementKey(this, u"ai-workspace-calculation-summary"_s);
    auto* row = rowIn(this, 8);
    icon_ = new IconView(u"calculate"_s);
    caption_ = new ElidedLabel(u"Предварительно · не КП"_s, {.size = 13, .color = &UiColors::secondaryText});
    amount_ = new ElidedLabel({}, {.size = 16, .weight = Weight::bold});
    row->addWidget(icon_);
    row->addWidget(caption_);
    row->addWidget(amount_);
    row->addStretch(); // the amount stays beside its caption
    hide();
}

void CalculationSummary::show(const std::optional<AiProductCalculationCard>& card)
{
    setVisible(card.has_value());
    if (!card)
        return;
    const bool hasAmount = card->amount.has_value();
    QColor UiColors::*color = calculationStatusColor(card->status);
    icon_->setColor(color);
    amount_->setText(hasAmount ? formatMoney(card->amount->totalPrice, 2, 2) : u"Сумма не подтверждена"_s);
    amount_->setColor(hasAmount ? &UiColors::main : color);
    setElementKey(amount_, hasAmount ? u"ai-product-calculation-amount"_s : u"ai-product-calculation-no-amount"_s);
    setAccessibleName(caption_->text() + u": "_s + amount_->text());
}
