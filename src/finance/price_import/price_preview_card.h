#pragma once

#include "price_lists/price_list_target.h"
#include "ui/controls/card.h"
#include "ui/lists/table_cells.h"

#include <QJsonObject>
#include <QSet>

class Button;
class DataTable;
class FinanceScreenState;
class PriceDiagnosisView;
class StatusChip;

// What the server has found in a price list. The ticked rows are those whose prices will be written.
class PricePreviewCard : public Card {
    Q_OBJECT

public:
    PricePreviewCard(FinanceScreenState& state, PriceListKind kind);

    void refresh();
    QWidget* summary() const { return summary_; } // how many rows are right

protected:
    void changeEvent(QEvent* event) override;

private:
    QWidget* addChips(QList<StatusChip*>& chips, int count);
    void showPreview(const QJsonObject& preview);
    void showRows();
    TableRow tableRowOf(const QJsonObject& row) const;

    FinanceScreenState& state_;
    const PriceListKind kind_;
    std::optional<QJsonObject> preview_; // as shown
    TableSource source_; // its rows
    QSet<QString> ticked_;
    QList<StatusChip*> counts_, policy_;
    QWidget* summary_;
    PriceDiagnosisView *gaps_, *unused_;
    DataTable* rows_;
    Button* apply_;
};
