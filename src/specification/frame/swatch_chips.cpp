/*
 * Shows a row of chips, rebuilt when their looks change and otherwise just checked anew, and
 * reports a click by the chip's index.
 */
#include "specification/frame/swatch_chips.h"

#include "ui/controls/choice_chip.h"
#include "ui/flow_layout.h"
#include "ui/overlays/hint.h"

SwatchChips::SwatchChips(QWidget* parent) : QWidget(parent), row_(new FlowLayout(this)) { }

void SwatchChips::show(const QList<SwatchChip>& chips, const QString& chosenKey)
{
    if (chips != shown_) { // else the chips stay, with their focus
        // chips_ is emptied here, so the indices below start from 0 again.
        qDeleteAll(std::exchange(chips_, {}));
        shown_ = chips;
        for (const SwatchChip& look : chips) {
            auto* chip = new ChoiceChip({.text = look.text, .swatch = look.swatch});
            chip->setEnabled(look.isEnabled);
            setHint(chip, look.hint);
            row_->addWidget(chip);
            chip->show();
            // The size is taken before the append, which makes it this chip's own index.
            connect(chip, &ChoiceChip::clicked, this, [this, at = int(chips_.size())] { emit chosen(at); });
            chips_.append(chip);
        }
        updateGeometry();
    }
    for (int at = 0; at < chips_.size(); ++at)
        chips_[at]->setChecked(shown_[at].key == chosenKey);
}
