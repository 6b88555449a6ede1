#pragma once

#include "catalog_data/changed_record.h"
#include "core/newest_load.h"
#include "core/state.h"
#include "finance/finance_tabs.h"
#include "ui/dialogs/toast.h"

#include <QMap>

// What a member is told of a write.
struct SaveTexts {
    QString saved; // the toast
    TopToastType savedLook = TopToastType::info;
    QString failed = {}; // before the reason
    bool isRefusalTold = false; // in a toast, too, where no dialog shows it
};

// The purchase prices of the page's open tab: what the server says of them, and their writes. What went wrong stands
// with the errors of the page.
class PriceCoverageState : public State {
public:
    explicit PriceCoverageState(FinanceScreenState& page) : page_(page) { }

    const PriceTable* table() const; // nothing: its list is still to come
    PricePlace place() const;
    PriceCoverageMap coverage() const; // empty: not answered yet
    QList<PriceRow> rows() const; // read once for each answer
    QList<PriceRow> shownRows() const; // that pass the filters of the tab
    bool isLoading() const { return load_.isRunning(); }

    Task<> loadPriceCoverage();
    Task<> readAgain(); // under what is there
    void beginAnew() { load_.begin(); } // with everything that the prices depend on; ends with the next load
    void forget() { coverages_.clear(); }
    void forget(FinancePriceTab tab) { coverages_.remove(tab); }

    // One change of a price, however many presses it takes: a colleague's is told before it is written over.
    std::shared_ptr<RecordChange> changeOf(const PriceRow& row) const;
    // Writes a price of the open tab and answers whether it was written; else `errorOf(prices)` says why. The new
    // coverage and the toast follow. Nothing in place of a price takes it away. Without a change `row` is what the
    // member was shown.
    Task<bool> savePrice(PriceRow row, std::optional<double> price, std::shared_ptr<RecordChange> change = {});
    // The same for another write into the open tab, as of a common markup; its table says what the answer holds. The id
    // is among `savingPrices` meanwhile.
    Task<bool> save(QString id, Task<QJsonObject> write, SaveTexts texts);
    const BusyIds& savingPrices() const { return savingPrices_; } // until the new coverage is there
    void setCoverage(const PriceCoverageMap& coverage); // of the open tab, when a write has answered it

private:
    struct Coverage {
        PriceCoverageMap map;
        QList<PriceRow> rows;
        PricePlace place;
    };

    Coverage known() const;
    bool hasPlace() const; // else there are no prices to ask for
    Task<> reloadCoverage();
    Task<> takeConfirmation(int load, Task<PriceCoverageMap> confirmation);
    Task<> takeWrittenCoverage(const PriceTable* table, PricePlace place, QJsonObject answer);
    Task<> finishSave(Task<> coverage, SaveTexts texts, std::shared_ptr<BusyGuard> saving);

    FinanceScreenState& page_;
    QMap<FinancePriceTab, Coverage> coverages_;
    BusyIds savingPrices_;
    bool haveSavesOverlapped_ = false; // those under way
    NewestLoad load_;
};
