#pragma once

#include "catalogs/commissioning/commissioning.h"
#include "ui/controls/card.h"

class ElidedLabel;

// A slot for which there is nothing to choose: one article fits, or none does.
class SlotCard : public Card {
    Q_OBJECT

public:
    explicit SlotCard(RowKind kind, QWidget* parent = nullptr); // automatic or blocked

    void refresh(const OnboardingRow& row);

protected:
    void changeEvent(QEvent* event) override;

private:
    void colour();

    bool isBlocked_;
    ElidedLabel *title_, *help_, *statement_, *note_;
};
