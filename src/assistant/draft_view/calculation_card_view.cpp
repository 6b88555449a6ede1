#include "assistant/draft_view/calculation_card_view.h"

#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

CalculationCardView::CalculationCardView(const AiProductCalculationCard& card, QWidget* parent)
    : Card({.radius = 12, .isTinted = true}, parent), isReady_(card.status == AiProductCalculationStatus::ready)
{
    setElementKey(this, u"ai-product-calculation-"_s + card.draftId);
    setAccessibleName(
        isReady_ ? u"Предварительный расчёт Rivton Core готов"_s : u"Предварительный расчёт Rivton Core неполный"_s);
    auto* column = columnIn(this, 12);
    column->addWidget(new ElidedLabel(u"Предварительный расчёт Core"_s, {.weight = Weight::bold}));
    column->addWidget(new ElidedLabel(card.amount ? formatMoney(card.amount->totalPrice, 2, 2)
                                                  : u"Сумма не показана: Core не подтвердил полный расчёт."_s,
        {.lines = 0}));
    order_ =
        setElementKey(new Button({.text = u"Создать заказ"_s, .icon = u"shopping_cart"_s, .kind = ButtonKind::filled}),
            u"ai-product-create-order"_s);
    column->addWidget(order_, 0, Qt::AlignRight);
    connect(order_, &Button::clicked, this, &CalculationCardView::orderWanted);
    offerOrder(false);
}

void CalculationCardView::offerOrder(bool isOffered, bool isLocked)
{
    order_->setVisible(isReady_ && isOffered);
    order_->setEnabled(!isLocked);
}
