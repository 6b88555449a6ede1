#pragma once

#include "finance/prices/price_table.h"

#include <functional>

class QWidget;
class FinanceScreenState;

// What can be opened on the finance page, in the order of its tabs. This is the one place where a tab or a section is
// added; what is not made yet shows disabled, "Будет добавлено позже".
//
// A price list comes onto the page like this:
//  1. `…_prices.h` declares its `PriceTable` (price_table.h), `…_prices.cpp` fills it, as `profile_prices` does;
//  2. the tab's entry in finance_tabs.cpp answers it as `table`. The page then loads, lists, asks and saves.
// Controls of its own stand in the table's `buildTools`. A list that needs a dialog in place of a tab gives its entry
// `open`. A section gives `build`: a widget that follows the state.

struct PriceTabEntry {
    QString key, text;
    std::optional<FinancePriceTab> tab = {}; // nothing: it never is the open one
    QString FinanceChoice::*system = nullptr; // whose prices they are; nothing: those of the whole production
    Task<CoverageRead> (*load)(ApiClient&, PricePlace) = nullptr;
    const PriceTable& (*table)(const FinanceChoice&) = nullptr;
    void (*open)(QWidget& page, FinanceScreenState&) = nullptr; // needs a production
};
const QList<PriceTabEntry>& priceTabs();
const PriceTabEntry& priceTabOf(FinancePriceTab tab);

struct FinanceSectionEntry {
    QString key, text;
    FinanceSection section;
    QWidget* (*build)(FinanceScreenState&) = nullptr;
};
const QList<FinanceSectionEntry>& financeSections();
