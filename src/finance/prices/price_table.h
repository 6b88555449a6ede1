#pragma once

#include "finance/finance_choice.h"
#include "price_lists/price_coverage.h"
#include "ui/dialogs/toast.h"
#include "ui/lists/table_cells.h"

class FinanceScreenState;

// All that differs between the price lists, as data. `profile_prices` is a whole example; `finance_tabs.h` says how a
// table gets onto the page.

// Why something cannot have a price yet, on its button and in the button's hint.
struct PriceObstacle {
    QString text, hint;
};

// One thing with a purchase price.
struct PriceRow {
    QString id; // empty: its price cannot be written
    QString name, article = {}, group = {};
    QString supplier = {}; // empty: none
    QString unit = {};
    int rank = 0; // among its like, for lists that sort by a number
    std::optional<double> price = {};
    std::optional<PriceObstacle> obstacle = {};
    QJsonObject record = {}; // as sent
};

struct PriceTexts {
    QString title;
    QString counts; // "%1 из %2 позиций с ценой, без цены: %3"
    QString heading; // above the rows
    QString updating, empty; // in their place
    QString emptyTitle = {}; // above `empty`, when that is a panel of its own
    QString emptyFilter = {}; // when a filter leaves nothing; else `empty`
    QString saved; // the toast
    QString cleared = {}; // the same after a price was taken away
    QString failed = QStringLiteral("Не удалось сохранить цену"); // before the reason
    TopToastType savedLook = TopToastType::info;
    QString icon = QStringLiteral("price_check");
};

struct PriceColumn {
    TableColumn column;
    TableCell (*cell)(const PriceRow&);
};

// The dialog that asks for a price.
struct PriceQuestion {
    QString title;
    QString name; // of the thing
    QString label, suffix; // of the field
    QString price; // as the field opens
    QString help = {};
    double least = 0;
    bool isLeastAllowed = false; // else it has to be more
    // What is wrong with any other text.
    QString problem = QStringLiteral("Введите цену больше 0");
    bool mayBeCleared = false;
};

struct PriceWrite {
    PricePlace place;
    PriceRow row;
    std::optional<double> price; // nothing: the price is taken away
};

struct PriceTable {
    PriceTexts texts;
    QStringList lists; // the member of the coverage with the rows: the first one that has any
    QString clearedPrice = {}; // what does not count in the rows of the second list, "missing_…"
    PriceRow (*read)(const QJsonObject& record);
    bool (*isBefore)(const PriceRow&, const PriceRow&) = nullptr; // without it they stay as the server sent them
    bool (*isShown)(const PriceRow&, const FinanceChoice&) = nullptr; // the filters
    // Before them, for this list only: a filter may name what these rows no longer have.
    void (*settleFilters)(FinanceChoice&, const QList<PriceRow>&) = nullptr;
    QList<PriceColumn> columns; // the button follows them
    int leastWidth = 800; // narrower places scroll sideways
    int headerHeight = 40, rowHeight = 48;
    int mostHeight = 420; // higher lists scroll
    int blocksBelow = 0; // in a place narrower than this the rows are blocks, not a table
    PriceQuestion (*ask)(const PriceRow&);
    // A free function that also drops what this computer remembers (`writePrice`), so that it does when the page has
    // gone.
    Task<QJsonObject> (*write)(ApiClient&, PriceWrite);
    // The answer to a write is the new coverage. Then it is not asked for again, the rows stay in sight meanwhile, and
    // prices can be saved side by side.
    bool answersCoverage = false;
    // Controls between the counts and the rows: a supplier filter, a markup, a request. They follow the state.
    QWidget* (*buildTools)(FinanceScreenState&) = nullptr;
};

QList<PriceRow> priceRowsOf(const PriceTable& table, const PriceCoverageMap& coverage); // read and sorted

// What the writes of prices have in common. The query names the place; the finance cache of the production goes, also
// when the answer got lost.
Task<QJsonObject> writePrice(ApiClient& api, QString productionId, Task<QJsonObject> write);

// A number, or a text with a decimal point. A comma is none: the server does not write one.
std::optional<double> plainPriceOf(const QJsonValue& value);
QString formatPrice(double price); // "640", "12.50"
QString priceAsTyped(std::optional<double> price); // in a field: "640.0", "12.345"; nothing without a price
