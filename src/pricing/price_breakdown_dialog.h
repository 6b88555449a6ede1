#pragma once

#include "pricing/price_breakdown.h"
#include "ui/dialogs/dialog.h"

class DataTable;

// What a position costs and why. True: the member wants it printed.
class PriceBreakdownDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    PriceBreakdownDialog(const QString& title, const PriceBreakdown& breakdown, bool canPrint);

private:
    void addGroups();

    PriceBreakdown breakdown_;
};
QString priceBreakdownTitle(const QJsonObject& position); // "Состав цены позиции 3"

// What one group of it is made of.
class GroupCompositionDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    explicit GroupCompositionDialog(const MarkupGroupRow& group);
};
