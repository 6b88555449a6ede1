#pragma once

#include "core/task.h"
#include "price_lists/price_list_target.h"

#include <QWidget>

class Button;
class ElidedLabel;
class FinanceScreenState;
enum class ImportStep;
class NoteBox;
class PriceColumnsCard;
class PricePreviewCard;

// Takes prices over from a supplier's price list, a card for each step. They show the state as long as lists of this
// kind go into the open tab.
class PriceImportCards : public QWidget {
    Q_OBJECT

public:
    PriceImportCards(FinanceScreenState& state, PriceListKind kind);

private:
    QWidget* buildPriceImportSection();
    void refresh();
    void showNewest();
    void showFailure(ImportStep step);
    Task<> pickAndUploadPriceList();

    FinanceScreenState& state_;
    const PriceListKind kind_;
    ElidedLabel* explanation_;
    Button* upload_;
    QWidget* uploadCard_;
    PriceColumnsCard* columns_;
    PricePreviewCard* preview_;
    NoteBox *applied_, *error_;
    QWidget* newest_ = nullptr; // what the last step has brought
};
