#pragma once

#include "finance/prices/price_table.h"
#include "ui/controls/card.h"

class BusyRing;
class DataTable;
class ElidedLabel;
class FinanceScreenState;
class KeyedRows;
struct RecordChange;
class StatePanel;
class ThinProgress;

// One price list of the finance page: how much of it has a price, and its rows. It shows the state as long as its table
// is the open one.
class PriceCard : public Card {
    Q_OBJECT

public:
    PriceCard(FinanceScreenState& state, const PriceTable& table);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();
    void showCounts(const PriceCoverageMap& coverage);
    void showList();
    void showRows(const QList<PriceRow>& rows);
    void showMessage(const QString& text);
    void showOnly(QWidget* part); // nothing: none of them
    TableRow tableRowOf(const PriceRow& row) const;
    TableButton buttonOf(const PriceRow& row) const;
    Task<> editPrice(QString id);
    Task<QString> save(PriceRow row, std::optional<double> price, std::shared_ptr<RecordChange> change);

    FinanceScreenState& state_;
    const PriceTable& table_;
    BusyRing* ring_;
    ThinProgress* share_;
    ElidedLabel *counts_, *message_;
    QWidget* list_;
    DataTable* rows_;
    PricePlace shownPlace_; // whose rows these are
    KeyedRows* blocks_; // the rows in a narrow place
    StatePanel* nothing_;
    bool isNarrow_ = false;
};
