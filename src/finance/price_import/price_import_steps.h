#pragma once

#include "finance/finance_screen_state.h"

// The steps of an import on the finance page. Once prices were written, those of the open tab are read again.

Task<> uploadPurchasePriceList(FinanceScreenState& state, PickedFile file);
Task<> previewPurchasePriceImport(FinanceScreenState& state);
Task<> applyPurchasePriceImport(FinanceScreenState& state);

void togglePreviewRowSelection(PriceListImport& priceList, const QString& rowId, bool isTicked);
void setStickLength(PriceListImport& priceList, const QString& text); // one that is no number leaves the last length
