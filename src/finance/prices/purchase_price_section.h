#pragma once

#include "price_lists/price_list_target.h"

#include <QHash>
#include <QWidget>

class FinanceScreenState;
class FinanceSelectors;
class NoteBox;
class PriceCard;
class PriceImportCards;
class TabStrip;
struct PriceTable;

// The purchase prices of a production, a tab for each catalog. While the server has not confirmed what is shown, it can
// be read, but not changed.
class PurchasePriceSection : public QWidget {
    Q_OBJECT

public:
    explicit PurchasePriceSection(FinanceScreenState& state);

private:
    void refresh();
    void refreshTabs();
    void showPriceCard();
    void showImportCards();
    void openTab(const QString& key);

    FinanceScreenState& state_;
    NoteBox* banner_;
    QWidget* body_;
    TabStrip *tabs_, *hardwareScopes_;
    FinanceSelectors* selectors_;
    QWidget* cards_; // one for each table that was opened, so that each keeps its place
    QHash<const PriceTable*, PriceCard*> cardOfTable_;
    QHash<PriceListKind, PriceImportCards*> importCards_; // likewise
};
