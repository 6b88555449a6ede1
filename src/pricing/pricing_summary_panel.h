#pragma once

#include "pricing/pricing_terms.h"
#include "ui/controls/card.h"

class NumberField;
class QBoxLayout;
class SummaryCell;

// What the order costs, and the discount that its offers show.
class PricingSummaryPanel : public Card {
    Q_OBJECT

public:
    explicit PricingSummaryPanel(QWidget* parent = nullptr);

    void show(const QList<PricingSummaryRow>& rows);
    using Card::show;
    void setDiscount(double percent);

signals:
    void taxPressed();
    void discountTyped(double percent);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* discountField();

    QList<SummaryCell*> cells_;
    NumberField* discount_;
    QBoxLayout* parts_; // side by side where there is room
};
