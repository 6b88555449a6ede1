/*
 * Offers the tax modes as chips and closes with the code of the chosen one. Pressing a chip only
 * calls `choose()`, which keeps `chosen_` and the checked chip in step; the answer is given by the
 * apply button.
 */
#include "pricing/tax_mode_dialog.h"

#include "ui/controls/choice_chip.h"
#include "ui/flow_layout.h"

using namespace Qt::StringLiterals;

TaxModeDialog::TaxModeDialog(const QList<TaxMode>& modes, const QString& chosen)
    : DialogOf({.title = u"Настройка НДС"_s, .width = 468})
{
    auto* choices = new QWidget;
    auto* flow = new FlowLayout(choices, {.gap = 8, .lineGap = 8});
    for (const TaxMode& mode : modes) {
        auto* chip = new ChoiceChip({.text = mode.label});
        chips_.insert(mode.code, chip);
        flow->addWidget(chip);
        connect(chip, &ChoiceChip::clicked, this, [this, code = mode.code] { choose(code); });
    }
    body()->addWidget(choices);
    // Comes after the loop, since it walks over the finished chips. A code without a chip checks
    // none of them but is still the answer if nothing else is pressed.
    choose(chosen);
    addCancelButton();
    Button* apply = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(apply, &Button::clicked, this, [this] { closeWith(chosen_); });
}

void TaxModeDialog::choose(const QString& code)
{
    chosen_ = code;
    for (auto chip = chips_.begin(); chip != chips_.end(); ++chip)
        (*chip)->setChecked(chip.key() == code);
}
