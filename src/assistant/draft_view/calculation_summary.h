#pragma once

#include "assistant/contracts/calculation_card.h"

#include <QWidget>

class ElidedLabel;
class IconView;

// The preliminary price of a draft in one line, above its drawing.
class CalculationSummary : public QWidget {
    Q_OBJECT

public:
    explicit CalculationSummary(QWidget* parent = nullptr);

    void show(const std::optional<AiProductCalculationCard>& card); // without one it is not there
    using QWidget::show;

private:
    IconView* icon_;
    ElidedLabel *caption_, *amount_;
};
