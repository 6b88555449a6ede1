#pragma once

#include "api/page_load.h"
#include "finance/markups/markup_rules_state.h"
#include "finance/prices/price_coverage_state.h"
#include "price_lists/price_list_import.h"
#include "ui/dialogs/notices.h"

#include <QMap>

// What went wrong, by who has to put it right: each takes back its own.
enum class FinanceSource { productions, profileSystems, hardwareSystems, pricingRules, coverage, prices, priceImport };

// What is open on the finance page: the production, its systems, a section, a tab and its filters. The prices, their
// import and the markups have states of their own, which read it.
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

    bool isLoadingCoverage() const; // the prices of the open tab, or what they wait for

    QString productionName() const; // whose prices all tabs show; empty: there is no other one

    Task<> loadFinanceScreen();
    Task<> readAgain(); // the page came into sight again: colleagues and other pages may have changed all of it
    Task<> loadFinanceProfileSystems(Reading reading = Reading::aloud);
    Task<> loadFinanceHardwareSystems(Reading reading = Reading::aloud);

    void selectFinanceSection(FinanceSection section);
    void selectFinancePriceTab(FinancePriceTab tab);
    void selectFinanceHardwareScope(FinanceHardwareScope scope);
    Task<> selectFinanceProduction(QString productionId);
    void selectFinanceProfileSystem(const QString& systemId);
    void selectFinanceHardwareSystem(const QString& systemId);
    void selectHardwareSupplierFilter(const QString& key);
    void selectHardwareCoverageMode(HardwarePriceCoverageMode mode);
    void selectGlassSupplierFilter(const QString& key);

    QString errorText() const; // of all sources
    QString errorOf(FinanceSource source) const { return errors_.value(source); }
    void setError(FinanceSource source, const QString& text); // an empty one takes it back
    void clearErrors(FinanceSource first); // and those after it
    void syncHardwareSupplierFilter(); // with the suppliers that the prices name
    bool canRetry() const; // something could not be loaded
    Task<> retry();

    PriceCoverageState& prices() { return prices_; }
    const PriceCoverageState& prices() const { return prices_; }
    PriceListImport& priceImport() { return import_; } // into the open tab; its draft goes with another choice
    MarkupRulesState& markupRules() { return markupRules_; }
    ApiClient& api() const { return api_; }
    Notices& notices() const { return notices_; }

signals:
    void importFailed(ImportStep step); // the error says why

private:
    Task<> loadSystemsAndPrices();
    Task<> loadPricesAfter(Task<> systems, QString FinanceChoice::*system);
    Task<> loadPricesInSight();
    void resetPriceImportState();
    void resetHardwareFilters();
    void chooseHardwareSystem(const QString& preferredId);

    ApiClient& api_;
    Notices& notices_;
    PriceListImport import_;
    FinanceChoice choice_;
    QList<QJsonObject> productions_, profileSystems_, hardwareSystems_;
    QMap<FinanceSource, QString> errors_;
    PageLoad load_{[this] { readAgain(); }};
    bool isLoadingProductions_ = true;
    bool isLoadingHardwareSystems_ = false;
    PriceCoverageState prices_{*this};
    MarkupRulesState markupRules_{*this};
};
