#pragma once

#include "price_lists/assortment_texts.h"
#include "ui/controls/card.h"

class Button;
class ElidedLabel;

// The confirmed price list that restricts the assortment, and the two ways on from it.
class AttachedPriceList : public Card {
    Q_OBJECT

public:
    explicit AttachedPriceList(const AssortmentTexts& texts);

    void refresh(const QJsonObject& attachment);
    Button* replaceButton() const { return replace_; }
    Button* withdrawButton() const { return withdraw_; }

private:
    const AssortmentTexts& texts_;
    ElidedLabel *file_, *details_, *missing_;
    Button *replace_, *withdraw_;
};
