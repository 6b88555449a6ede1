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
    connect(&prices_, &State::changed, this, &FinanceScreenState::touch);
    connect(&markupRules_, &State::changed, this, &FinanceScreenState::touch);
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

bool FinanceScreenState::isLoadingCoverage() const
{
    return prices_.isLoading() || (choice_.tab == FinancePriceTab::hardware && isLoadingHardwareSystems_);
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
    prices_.forget();
    touch();
    co_await load_.begin(api_);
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
    return prices_.loadPriceCoverage();
}

Task<> FinanceScreenState::readAgain()
{
    if (isLoadingProductions_)
        co_return;
    if (canRetry())
        co_return co_await retry();
    co_await load_.begin(api_);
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
        co_return co_await prices_.readAgain();
    resetPriceImportState(); // the system in sight is no longer offered
    co_await prices_.loadPriceCoverage();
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

void FinanceScreenState::syncHardwareSupplierFilter()
{
    if (choice_.tab == FinancePriceTab::hardware && choice_.hardwareScope == FinanceHardwareScope::door)
        choice_.hardwareSupplier = resolveSupplierFilterKey(
            collectSuppliers(prices_.rows(), missingHardwareSupplier), choice_.hardwareSupplier, allHardwareSuppliers);
}

void FinanceScreenState::selectFinanceSection(FinanceSection section)
{
    if (section == choice_.section)
        return;
    choice_.section = section;
    setError(FinanceSource::pricingRules, {}); // these are asked for again with each look at them
    clearErrors(FinanceSource::prices);
    markupRules_.forgetSaveError();
    if (section == FinanceSection::pricingRules)
        markupRules_.loadPricingRules();
}

void FinanceScreenState::selectFinancePriceTab(FinancePriceTab tab)
{
    if (tab == choice_.tab)
        return;
    choice_.tab = tab;
    resetPriceImportState();
    prices_.loadPriceCoverage();
}

void FinanceScreenState::selectFinanceHardwareScope(FinanceHardwareScope scope)
{
    if (scope == choice_.hardwareScope)
        return;
    choice_.hardwareScope = scope;
    chooseHardwareSystem({});
    prices_.forget(FinancePriceTab::hardware);
    resetPriceImportState();
    prices_.loadPriceCoverage();
}

Task<> FinanceScreenState::selectFinanceProduction(QString productionId)
{
    if (productionId.isEmpty() || productionId == choice_.productionId)
        co_return;
    choice_.productionId = productionId;
    prices_.forget();
    prices_.beginAnew();
    errors_.clear();
    markupRules_.forgetSaveError();
    resetPriceImportState();
    co_await loadSystemsAndPrices();
}

void FinanceScreenState::selectFinanceProfileSystem(const QString& systemId)
{
    if (systemId == choice_.profileSystemId)
        return;
    choice_.profileSystemId = systemId;
    resetPriceImportState();
    prices_.loadPriceCoverage();
}

void FinanceScreenState::selectFinanceHardwareSystem(const QString& systemId)
{
    if (systemId == choice_.hardwareSystemId)
        return;
    choice_.hardwareSystemId = systemId;
    resetPriceImportState();
    prices_.loadPriceCoverage();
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

QString FinanceScreenState::errorText() const
{
    QStringList errors = errors_.values();
    if (const QString unsaved = markupRules_.saveError(); !unsaved.isEmpty())
        errors << unsaved;
    return errors.join(u'\n');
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
    co_await prices_.loadPriceCoverage();
}
