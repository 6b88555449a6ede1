#pragma once

#include "core/busy.h"
#include "core/newest_load.h"
#include "finance/finance_tabs.h"
#include "finance/markups/markup_rules_state.h"
#include "price_lists/price_list_import.h"
#include "ui/dialogs/notices.h"

#include <QMap>

// What went wrong, by who has to put it right: each takes back its own.
enum class FinanceSource {
    productions,
    profileSystems,
    hardwareSystems,
    pricingRules,
    coverage,
    prices,
    markups,
    priceImport
};

// What a member is told of a write.
struct SaveTexts {
    QString saved; // the toast
    TopToastType savedLook = TopToastType::info;
    QString failed = {}; // before the reason
    bool isRefusalTold = false; // in a toast, too, where no dialog shows it
};

// What the finance page shows and does: whose prices are open, what the server says of them, and their writes. The
// lists of prices, the import and the markups all read it.
class FinanceScreenState : public State {
    Q_OBJECT

public:
    FinanceScreenState(ApiClient& api, Notices& notices, QObject* parent = nullptr);

    const FinanceChoice& choice() const { return choice_; }
    const QList<QJsonObject>& productions() const { return productions_; }
    const QList<QJsonObject>& profileSystems() const { return profileSystems_; }
    const QList<QJsonObject>& hardwareSystems() const { return hardwareSystems_; } // enabled ones of both scopes
    QList<QJsonObject> hardwareSystemsInScope() const;
    bool isLoadingProductions() const { return isLoadingProductions_; }
    bool isLoadingHardwareSystems() const { return isLoadingHardwareSystems_; }

    // Of the open tab.
    const PriceTable* table() const; // nothing: its list is still to come
    PricePlace place() const;
    PriceCoverageMap coverage() const { return coverages_.value(choice_.tab).map; } // empty: not answered yet
    QList<PriceRow> rows() const { return coverages_.value(choice_.tab).rows; } // read once for each answer
    QList<PriceRow> shownRows() const; // that pass its filters
    bool isLoadingCoverage() const; // or what it waits for

    QString productionName() const; // whose prices all tabs show; empty: there is no other one

    Task<> loadFinanceScreen();
    Task<> readAgain(); // the page came into sight again: colleagues and other pages may have changed all of it
    Task<> loadFinanceProfileSystems(Reading reading = Reading::aloud);
    Task<> loadFinanceHardwareSystems(Reading reading = Reading::aloud);
    Task<> loadPriceCoverage();

    void selectFinanceSection(FinanceSection section);
    void selectFinancePriceTab(FinancePriceTab tab);
    void selectFinanceHardwareScope(FinanceHardwareScope scope);
    Task<> selectFinanceProduction(QString productionId);
    void selectFinanceProfileSystem(const QString& systemId);
    void selectFinanceHardwareSystem(const QString& systemId);
    void selectHardwareSupplierFilter(const QString& key);
    void selectHardwareCoverageMode(HardwarePriceCoverageMode mode);
    void selectGlassSupplierFilter(const QString& key);

    // Writes a price of the open tab and answers whether it was written; else `errorOf(prices)` says why. The new
    // coverage and the toast follow. Nothing in place of a price takes it away.
    Task<bool> savePrice(PriceRow row, std::optional<double> price);
    // The same for another write into the open tab, as of a common markup; its table says what the answer holds. The id
    // is among `savingPrices` meanwhile.
    Task<bool> save(QString id, Task<QJsonObject> write, SaveTexts texts);
    const BusyIds& savingPrices() const { return savingPrices_; } // until the new coverage is there
    void setCoverage(const PriceCoverageMap& coverage); // of the open tab, when a write has answered it

    QString errorText() const; // of all sources
    QString errorOf(FinanceSource source) const { return errors_.value(source); }
    void setError(FinanceSource source, const QString& text); // an empty one takes it back
    bool canRetry() const; // something could not be loaded
    Task<> retry();

    PriceListImport& priceImport() { return import_; } // into the open tab; its draft goes with another choice
    MarkupRulesState& markupRules() { return markupRules_; }
    ApiClient& api() const { return api_; }
    Notices& notices() const { return notices_; }

signals:
    void importFailed(ImportStep step); // the error says why

private:
    struct Coverage {
        PriceCoverageMap map;
        QList<PriceRow> rows;
        PricePlace place;
    };

    bool hasPlace() const; // else there are no prices to ask for
    Task<> loadSystemsAndPrices();
    Task<> loadPricesAfter(Task<> systems, QString FinanceChoice::*system);
    Task<> loadPricesInSight();
    void resetPriceImportState();
    void resetHardwareFilters();
    void chooseHardwareSystem(const QString& preferredId);
    void syncHardwareSupplierFilter();
    void clearErrors(FinanceSource first); // and those after it
    Task<> reloadCoverage();
    Task<> readCoverageAgain();
    Task<> takeConfirmation(int load, Task<PriceCoverageMap> confirmation);
    Task<> takeWrittenCoverage(const PriceTable* table, PricePlace place, QJsonObject answer);
    Task<> finishSave(Task<> coverage, SaveTexts texts, std::shared_ptr<BusyGuard> saving);

    ApiClient& api_;
    Notices& notices_;
    PriceListImport import_;
    FinanceChoice choice_;
    QList<QJsonObject> productions_, profileSystems_, hardwareSystems_;
    QMap<FinancePriceTab, Coverage> coverages_;
    QMap<FinanceSource, QString> errors_;
    BusyIds savingPrices_;
    bool haveSavesOverlapped_ = false; // those under way
    bool isLoadingProductions_ = true;
    bool isLoadingHardwareSystems_ = false;
    NewestLoad coverageLoad_; // begins anew with everything that the coverage depends on
    MarkupRulesState markupRules_{*this};
};
