#include "specification/hardware/patio_kit_card.h"

#include "ui/controls/check_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

PatioKitCard::PatioKitCard(QWidget* parent)
    : Card({}, parent), check_(new CheckRow({.text = u"Комплект фурнитуры патио №1"_s,
                            .hint = u"Створка выезжает на себя и сдвигается в сторону глухой части."_s})),
      binding_(new ElidedLabel(
          u"Обвязка фурнитуры Patio требует проверки."_s, {.size = 12, .color = &UiColors::attention, .lines = 0})),
      message_(noteLabel({}))
{
    auto* column = columnIn(this, 6);
    column->addWidget(setElementKey(check_, u"constructor-patio-slide-checkbox"_s));
    column->addWidget(setElementKey(binding_, u"constructor-patio-binding-warning"_s));
    column->addWidget(message_);
    connect(check_, &CheckRow::clicked, this, &PatioKitCard::switched);
}

void PatioKitCard::show(const PatioKit& kit)
{
    setVisible(kit.isOffered);
    setChosen(kit.isSelected);
    check_->setChecked(kit.isSelected);
    check_->setEnabled(kit.isSelected || kit.isAvailable);
    binding_->setVisible(kit.isSelected);
    message_->setText(kit.message);
    message_->setVisible(!kit.message.isEmpty());
}
