#pragma once

#include "specification/hardware/hardware_section_model.h"
#include "ui/controls/card.h"

class CheckRow;
class ElidedLabel;

// The sliding kit, which a large window can take beside its own hardware.
class PatioKitCard : public Card {
    Q_OBJECT

public:
    explicit PatioKitCard(QWidget* parent = nullptr);

    void show(const PatioKit& kit);
    using QWidget::show;

signals:
    void switched(bool isOn);

private:
    CheckRow* check_;
    ElidedLabel *binding_, *message_;
};
