#include "finance/finance_screen_state.h"

#include "catalog_data/constructor_requests.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/productions.h"
#include "finance/supplier_requests/supplier_filter.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QString idOf(const QJsonObject& record)
{
    return textOf(record, u"id");
}

FinanceHardwareScope applicationScopeOf(const QJsonObject& entry)
{
    const QJsonValue system = entry.value("hardware_system"_L1);
    const QString scope = trimmedTextOf(system.isObject() ? system.toObject() : entry, u"application_scope");
    return scope == "door"_L1 ? FinanceHardwareScope::door : FinanceHardwareScope::window;
}

PriceListTarget importTargetOf(const FinanceChoice& choice)
{
    const auto target = [&choice](PriceListKind kind, const QString& systemId = {}) {
        return PriceListTarget{
            .kind = kind, .productionId = choice.productionId, .systemId = systemId, .use = ImportUse::prices};
    };
    switch (choice.tab) {
    case FinancePriceTab::profiles:
        return target(PriceListKind::profiles, choice.profileSystemId);
    case FinancePriceTab::glass:
        return target(PriceListKind::fillings);
    case FinancePriceTab::hardware:
        return target(PriceListKind::hardware, choice.hardwareSystemId);
    case FinancePriceTab::installationMaterials:
        break;
    }
    return {.use = ImportUse::prices}; // suppliers have no lists of these
}

} // namespace

FinanceScreenState::FinanceScreenState(ApiClient& api, Notices& notices, QObject* parent)
    : State(parent), api_(api), notices_(notices), import_(api)
{
    resetPriceImportState();
}

QList<QJsonObject> FinanceScreenState::hardwareSystemsInScope() const
{
    QList<QJsonObject> systems;
    for (const QJsonObject& entry : hardwareSystems_)
        if (applicationScopeOf(entry) == choice_.hardwareScope)
            systems.append(entry);
    return systems;
}

const PriceTable* FinanceScreenState::table() const
{
    const PriceTabEntry& tab = priceTabOf(choice_.tab);
    return tab.table ? &tab.table(choice_) : nullptr;
}

PricePlace FinanceScreenState::place() const
{
    const PriceTabEntry& tab = priceTabOf(choice_.tab);
    return {.productionId = choice_.productionId, .systemId = tab.system ? choice_.*tab.system : QString()};
}

QList<PriceRow> FinanceScreenState::shownRows() const
{
    const PriceTable* table = this->table();
    QList<PriceRow> rows = this->rows();
    if (!table || !table->isShown)
        return rows;
    FinanceChoice filters = choice_;
    if (table->settleFilters)
        table->settleFilters(filters, rows);
    rows.removeIf([&](const PriceRow& row) { return !table->isShown(row, filters); });
    return rows;
}

bool FinanceScreenState::hasPlace() const
{
    const PricePlace wanted = place();
    return !wanted.productionId.isEmpty() && (!priceTabOf(choice_.tab).system || !wanted.systemId.isEmpty());
}

bool FinanceScreenState::isLoadingCoverage() const
{
    return coverageLoad_.isRunning() || (choice_.tab == FinancePriceTab::hardware && isLoadingHardwareSystems_);
}

QString FinanceScreenState::productionName() const
{
    const auto chosen = std::ranges::find(productions_, choice_.productionId, idOf);
    return productions_.size() > 1 && chosen != productions_.end() ? productionDisplayName(*chosen) : QString();
}

Task<> FinanceScreenState::loadFinanceScreen()
{
    isLoadingProductions_ = true;
    errors_.clear();
    coverages_.clear();
    touch();
    co_await api_.finishChanges();
    try {
        productions_ = co_await fetchActiveProductions(api_);
    } catch (const std::exception& failure) {
        isLoadingProductions_ = false;
        setError(FinanceSource::productions, wordsOfFailure(failure, u"Не удалось загрузить производства"_s));
        co_return;
    }
    choice_.productionId = pickDefaultProductionId(productions_);
    co_await allEnded(loadSystemsAndPrices(), markupRules_.loadPricingRules());
}

// The prices in sight wait for the systems of their own tab only.
Task<> FinanceScreenState::loadSystemsAndPrices()
{
    const bool needsSystem = priceTabOf(choice_.tab).system;
    const auto profiles = loadPricesAfter(loadFinanceProfileSystems(), &FinanceChoice::profileSystemId);
    const auto hardware = loadPricesAfter(loadFinanceHardwareSystems(), &FinanceChoice::hardwareSystemId);
    if (!needsSystem)
        co_await loadPricesInSight();
    co_await allEnded(profiles, hardware);
}

Task<> FinanceScreenState::loadPricesAfter(Task<> systems, QString FinanceChoice::*system)
{
    const QString production = choice_.productionId;
    co_await systems;
    if (production == choice_.productionId && priceTabOf(choice_.tab).system == system)
        co_await loadPricesInSight();
}

Task<> FinanceScreenState::loadPricesInSight()
{
    isLoadingProductions_ = false;
    resetPriceImportState();
    return loadPriceCoverage();
}

Task<> FinanceScreenState::readAgain()
{
    if (isLoadingProductions_)
        co_return;
    if (canRetry())
        co_return co_await retry();
    co_await api_.finishChanges();
    const QString production = choice_.productionId;
    try {
        productions_ = co_await fetchActiveProductions(api_, true);
    } catch (const std::exception&) {
        co_return;
    }
    if (production != choice_.productionId)
        co_return; // its lists are on their way
    if (std::ranges::find(productions_, production, idOf) == productions_.end())
        co_return co_await loadFinanceScreen();
    touch();
    co_await allEnded(loadFinanceProfileSystems(Reading::silent), loadFinanceHardwareSystems(Reading::silent));
    if (production != choice_.productionId)
        co_return;
    if (choice_.section == FinanceSection::pricingRules)
        markupRules_.loadPricingRules(Reading::silent);
    if (importTargetOf(choice_) == import_.target())
        co_return co_await readCoverageAgain();
    resetPriceImportState(); // the system in sight is no longer offered
    co_await loadPriceCoverage();
}

Task<> FinanceScreenState::loadFinanceProfileSystems(Reading reading)
{
    const QString production = choice_.productionId;
    QList<QJsonObject> systems;
    QString error;
    if (!production.isEmpty()) {
        try {
            systems = co_await fetchConstructorProfileSystems(api_, production, reading == Reading::silent);
        } catch (const std::exception& failure) {
            error = wordsOfFailure(failure, u"Не удалось загрузить профильные системы"_s);
        }
    }
    if (production != choice_.productionId || (reading == Reading::silent && !error.isEmpty()))
        co_return;
    profileSystems_ = systems;
    if (std::ranges::find(systems, choice_.profileSystemId, idOf) == systems.end())
        choice_.profileSystemId = idOf(systems.value(0));
    setError(FinanceSource::profileSystems, error);
}

Task<> FinanceScreenState::loadFinanceHardwareSystems(Reading reading)
{
    const QString production = choice_.productionId;
    QList<QJsonObject> systems;
    QString error;
    if (!production.isEmpty()) {
        isLoadingHardwareSystems_ |= reading == Reading::aloud;
        touch();
        try {
            systems = co_await fetchProductionHardwareSystems(api_, production, {.isEnabledOnly = true});
        } catch (const std::exception& failure) {
            error = wordsOfFailure(failure, u"Не удалось загрузить системы фурнитуры"_s);
        }
    }
    if (production != choice_.productionId || (reading == Reading::silent && !error.isEmpty()))
        co_return;
    isLoadingHardwareSystems_ = false;
    systems.removeIf([](const QJsonObject& entry) { return !isTrue(entry, u"is_enabled"); });
    hardwareSystems_ = systems;
    chooseHardwareSystem(choice_.hardwareSystemId);
    if (reading == Reading::aloud)
        resetHardwareFilters();
    setError(FinanceSource::hardwareSystems, error);
}

void FinanceScreenState::chooseHardwareSystem(const QString& preferredId)
{
    const QList<QJsonObject> systems = hardwareSystemsInScope();
    const bool isThere = std::ranges::find(systems, preferredId, hardwareSystemIdOfEntry) != systems.end();
    choice_.hardwareSystemId = isThere ? preferredId : hardwareSystemIdOfEntry(systems.value(0));
}

Task<> FinanceScreenState::loadPriceCoverage()
{
    if (hasPlace())
        clearErrors(FinanceSource::coverage);
    return reloadCoverage();
}

Task<> FinanceScreenState::reloadCoverage()
{
    const int load = coverageLoad_.begin();
    const PriceTabEntry& tab = priceTabOf(choice_.tab);
    const PricePlace wanted = place();
    touch();
    if (!hasPlace()) {
        coverageLoad_.end(load, {});
        co_return;
    }
    QString error;
    try {
        const CoverageRead read = co_await tab.load(api_, wanted);
        if (load != coverageLoad_.newest() || wanted != place()) // the lists of systems may have chosen another one
            co_return;
        setCoverage(read.map);
        if (read.confirmation)
            takeConfirmation(load, *read.confirmation);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить цены"_s);
    }
    if (!coverageLoad_.end(load, error))
        co_return;
    if (coverages_.value(choice_.tab).place != wanted) // prices of another system under the name of this one
        coverages_.remove(choice_.tab);
    setError(FinanceSource::coverage, error);
}

Task<> FinanceScreenState::readCoverageAgain()
{
    if (!hasPlace() || coverageLoad_.isRunning())
        co_return;
    if (isCoverageUnconfirmed(coverage()))
        co_return co_await loadPriceCoverage();
    coverageLoad_.outdate();
    const int load = coverageLoad_.newest();
    const PricePlace wanted = place();
    try {
        const CoverageRead read = co_await priceTabOf(choice_.tab).load(api_, wanted);
        PriceCoverageMap coverage = read.map;
        if (read.confirmation)
            coverage = co_await *read.confirmation;
        if (load == coverageLoad_.newest() && wanted == place() && !isCoverageUnconfirmed(coverage))
            setCoverage(coverage);
    } catch (const std::exception&) { // what is there stays
    }
}

// The server was slow, not gone: as soon as it answers the prices can be changed.
Task<> FinanceScreenState::takeConfirmation(int load, Task<PriceCoverageMap> confirmation)
{
    try {
        const PriceCoverageMap confirmed = co_await confirmation;
        if (load == coverageLoad_.newest())
            setCoverage(confirmed);
    } catch (const std::exception&) { // the banner stays and offers to try again
    }
}

void FinanceScreenState::setCoverage(const PriceCoverageMap& coverage)
{
    const PriceTable* table = this->table();
    coverages_.insert(choice_.tab, {coverage, table ? priceRowsOf(*table, coverage) : QList<PriceRow>(), place()});
    syncHardwareSupplierFilter();
    touch();
}

void FinanceScreenState::syncHardwareSupplierFilter()
{
    if (choice_.tab == FinancePriceTab::hardware && choice_.hardwareScope == FinanceHardwareScope::door)
        choice_.hardwareSupplier = resolveSupplierFilterKey(
            collectSuppliers(rows(), missingHardwareSupplier), choice_.hardwareSupplier, allHardwareSuppliers);
}

void FinanceScreenState::selectFinanceSection(FinanceSection section)
{
    if (section == choice_.section)
        return;
    choice_.section = section;
    setError(FinanceSource::pricingRules, {}); // these are asked for again with each look at them
    clearErrors(FinanceSource::prices);
    if (section == FinanceSection::pricingRules)
        markupRules_.loadPricingRules();
}

void FinanceScreenState::selectFinancePriceTab(FinancePriceTab tab)
{
    if (tab == choice_.tab)
        return;
    choice_.tab = tab;
    resetPriceImportState();
    loadPriceCoverage();
}

void FinanceScreenState::selectFinanceHardwareScope(FinanceHardwareScope scope)
{
    if (scope == choice_.hardwareScope)
        return;
    choice_.hardwareScope = scope;
    chooseHardwareSystem({});
    coverages_.remove(FinancePriceTab::hardware);
    resetPriceImportState();
    loadPriceCoverage();
}

Task<> FinanceScreenState::selectFinanceProduction(QString productionId)
{
    if (productionId.isEmpty() || productionId == choice_.productionId)
        co_return;
    choice_.productionId = productionId;
    coverages_.clear();
    coverageLoad_.begin(); // ends with the prices of the new one
    errors_.clear();
    resetPriceImportState();
    co_await loadSystemsAndPrices();
}

void FinanceScreenState::selectFinanceProfileSystem(const QString& systemId)
{
    if (systemId == choice_.profileSystemId)
        return;
    choice_.profileSystemId = systemId;
    resetPriceImportState();
    loadPriceCoverage();
}

void FinanceScreenState::selectFinanceHardwareSystem(const QString& systemId)
{
    if (systemId == choice_.hardwareSystemId)
        return;
    choice_.hardwareSystemId = systemId;
    resetPriceImportState();
    loadPriceCoverage();
}

void FinanceScreenState::selectHardwareSupplierFilter(const QString& key)
{
    choice_.hardwareSupplier = key.isEmpty() ? allHardwareSuppliers : key;
    touch();
}

void FinanceScreenState::selectHardwareCoverageMode(HardwarePriceCoverageMode mode)
{
    choice_.hardwareCoverage = mode;
    touch();
}

void FinanceScreenState::selectGlassSupplierFilter(const QString& key)
{
    choice_.glassSupplier = key.isEmpty() ? allGlassSuppliers : key;
    touch();
}

void FinanceScreenState::resetPriceImportState()
{
    import_.setTarget(importTargetOf(choice_));
    resetHardwareFilters();
}

void FinanceScreenState::resetHardwareFilters()
{
    choice_.hardwareCoverage = HardwarePriceCoverageMode::all;
    choice_.hardwareSupplier = allHardwareSuppliers;
    touch();
}

Task<bool> FinanceScreenState::savePrice(PriceRow row, std::optional<double> price)
{
    const PriceTable* table = this->table(); // lives as long as the program
    const PriceWrite write{.place = place(), .row = row, .price = price};
    if (!table || row.id.isEmpty() || row.obstacle || write.place.productionId.isEmpty())
        co_return false;
    const PriceTexts& texts = table->texts;
    co_return co_await save(row.id, table->write(api_, write),
        {.saved = price || texts.cleared.isEmpty() ? texts.saved : texts.cleared,
            .savedLook = texts.savedLook,
            .failed = texts.failed});
}

Task<bool> FinanceScreenState::save(QString id, Task<QJsonObject> write, SaveTexts texts)
{
    const PriceTable* table = this->table();
    const PricePlace place = this->place();
    haveSavesOverlapped_ |= !savingPrices_.isEmpty();
    savingPrices_.insert(id);
    setError(FinanceSource::prices, {});
    const auto saving = std::make_shared<BusyGuard>(this, [this, id] {
        savingPrices_.remove(id);
        haveSavesOverlapped_ &= !savingPrices_.isEmpty();
        touch();
    });
    try {
        const QJsonObject answer = co_await write;
        finishSave(takeWrittenCoverage(table, place, answer), texts, saving);
        co_return true;
    } catch (const std::exception& failure) {
        setError(FinanceSource::prices, wordsOfFailure(failure, texts.failed));
        if (texts.isRefusalTold && dynamic_cast<const ApiException*>(&failure))
            notices_.tell(errorOf(FinanceSource::prices), TopToastType::error);
        if (mayHaveArrived(failure))
            reloadCoverage(); // to show what became of it
    }
    co_return false;
}

Task<> FinanceScreenState::takeWrittenCoverage(const PriceTable* table, PricePlace place, QJsonObject answer)
{
    if (table && !table->answersCoverage)
        co_return co_await loadPriceCoverage();
    if (this->table() != table || this->place() != place)
        co_return;
    // Of answers that cross each other nobody knows which one is the newest.
    if (haveSavesOverlapped_ || coverageLoad_.isRunning() || answer.isEmpty())
        co_return co_await reloadCoverage();
    coverageLoad_.outdate(); // a silent one, which may have been asked for before the write
    setCoverage(answer);
}

// The price stays busy until the new coverage shows it.
Task<> FinanceScreenState::finishSave(Task<> coverage, SaveTexts texts, std::shared_ptr<BusyGuard> saving)
{
    co_await coverage;
    saving.reset();
    notices_.tell(texts.saved, texts.savedLook);
}

QString FinanceScreenState::errorText() const
{
    return errors_.values().join(u'\n');
}

void FinanceScreenState::setError(FinanceSource source, const QString& text)
{
    if (text.isEmpty())
        errors_.remove(source);
    else
        errors_.insert(source, text);
    touch();
}

// What could not be loaded once and is not asked for again by itself stays in words until it is there.
void FinanceScreenState::clearErrors(FinanceSource first)
{
    errors_.removeIf([first](QMap<FinanceSource, QString>::iterator error) { return error.key() >= first; });
    touch();
}

bool FinanceScreenState::canRetry() const
{
    return std::ranges::any_of(errors_.keys(), [](FinanceSource source) { return source < FinanceSource::prices; });
}

Task<> FinanceScreenState::retry()
{
    if (errors_.contains(FinanceSource::productions))
        co_return co_await loadFinanceScreen();
    if (errors_.contains(FinanceSource::pricingRules))
        markupRules_.loadPricingRules();
    const bool lacksProfiles = errors_.contains(FinanceSource::profileSystems);
    const bool lacksHardware = errors_.contains(FinanceSource::hardwareSystems);
    if (lacksProfiles)
        co_await loadFinanceProfileSystems();
    if (lacksHardware)
        co_await loadFinanceHardwareSystems();
    if (lacksProfiles || lacksHardware)
        resetPriceImportState();
    co_await loadPriceCoverage();
}
