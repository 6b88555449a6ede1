#pragma once

#include "ui/controls/card.h"

enum class ChoiceMark { none, check, radio };

// A card of a set of which one is chosen. A press only tells (`clicked`); whoever owns the choice calls setChosen.
class ChoiceCard : public Card {
    Q_OBJECT

public:
    explicit ChoiceCard(ChoiceMark mark = ChoiceMark::check, QWidget* parent = nullptr);

    void setChosen(bool isChosen);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ChoiceMark mark_;
    bool isChosen_ = false;
};
