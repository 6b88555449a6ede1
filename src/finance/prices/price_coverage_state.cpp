#include "finance/prices/price_coverage_state.h"

#include "finance/finance_screen_state.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString priceKey = u"price"_s;

static QJsonObject priceOf(const PriceRow& row)
{
    return {{u"id"_s, row.id}, {priceKey, numberOrNull(row.price)}};
}

static Task<QList<QJsonObject>> fetchPrices(
    ApiClient& api, const PriceTabEntry* tab, const PriceTable* table, PricePlace place)
{
    const PriceCoverageMap coverage = co_await confirmedCoverage(co_await tab->load(api, place));
    QList<QJsonObject> prices;
    for (const PriceRow& row : priceRowsOf(*table, coverage))
        prices << priceOf(row);
    co_return prices;
}

PriceCoverageState::Coverage PriceCoverageState::known() const
{
    return coverages_.value(page_.choice().tab);
}

PriceCoverageMap PriceCoverageState::coverage() const
{
    return known().map;
}

QList<PriceRow> PriceCoverageState::rows() const
{
    return known().rows;
}

const PriceTable* PriceCoverageState::table() const
{
    const PriceTabEntry& tab = priceTabOf(page_.choice().tab);
    return tab.table ? &tab.table(page_.choice()) : nullptr;
}

PricePlace PriceCoverageState::place() const
{
    const PriceTabEntry& tab = priceTabOf(page_.choice().tab);
    return {
        .productionId = page_.choice().productionId, .systemId = tab.system ? page_.choice().*tab.system : QString()};
}

QList<PriceRow> PriceCoverageState::shownRows() const
{
    const PriceTable* table = this->table();
    QList<PriceRow> rows = this->rows();
    if (!table || !table->isShown)
        return rows;
    FinanceChoice filters = page_.choice();
    if (table->settleFilters)
        table->settleFilters(filters, rows);
    rows.removeIf([&](const PriceRow& row) { return !table->isShown(row, filters); });
    return rows;
}

bool PriceCoverageState::hasPlace() const
{
    const PricePlace wanted = place();
    return !wanted.productionId.isEmpty() && (!priceTabOf(page_.choice().tab).system || !wanted.systemId.isEmpty());
}

Task<> PriceCoverageState::loadPriceCoverage()
{
    if (hasPlace())
        page_.clearErrors(FinanceSource::coverage);
    return reloadCoverage();
}

Task<> PriceCoverageState::reloadCoverage()
{
    const int load = load_.begin();
    const PriceTabEntry& tab = priceTabOf(page_.choice().tab);
    const PricePlace wanted = place();
    touch();
    if (!hasPlace()) {
        load_.end(load, {});
        co_return;
    }
    QString error;
    try {
        const CoverageRead read = co_await tab.load(page_.api(), wanted);
        if (load != load_.newest() || wanted != place()) // the lists of systems may have chosen another one
            co_return;
        setCoverage(read.map);
        if (read.confirmation)
            takeConfirmation(load, *read.confirmation);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить цены"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (coverages_.value(page_.choice().tab).place != wanted) // prices of another system under the name of this one
        coverages_.remove(page_.choice().tab);
    page_.setError(FinanceSource::coverage, error);
}

Task<> PriceCoverageState::readAgain()
{
    if (!hasPlace() || load_.isRunning())
        co_return;
    if (isCoverageUnconfirmed(coverage()))
        co_return co_await loadPriceCoverage();
    load_.outdate();
    const int load = load_.newest();
    const PricePlace wanted = place();
    try {
        const CoverageRead read = co_await priceTabOf(page_.choice().tab).load(page_.api(), wanted);
        const PriceCoverageMap coverage = co_await confirmedCoverage(read);
        if (load == load_.newest() && wanted == place() && !isCoverageUnconfirmed(coverage))
            setCoverage(coverage);
    } catch (const std::exception&) { // what is there stays
    }
}

// The server was slow, not gone: as soon as it answers the prices can be changed.
Task<> PriceCoverageState::takeConfirmation(int load, Task<PriceCoverageMap> confirmation)
{
    try {
        const PriceCoverageMap confirmed = co_await confirmation;
        if (load == load_.newest())
            setCoverage(confirmed);
    } catch (const std::exception&) { // the banner stays and offers to try again
    }
}

void PriceCoverageState::setCoverage(const PriceCoverageMap& coverage)
{
    const PriceTable* table = this->table();
    coverages_.insert(
        page_.choice().tab, {coverage, table ? priceRowsOf(*table, coverage) : QList<PriceRow>(), place()});
    page_.syncHardwareSupplierFilter();
    touch();
}

std::shared_ptr<RecordChange> PriceCoverageState::changeOf(const PriceRow& row) const
{
    const PriceTable* table = this->table(); // lives as long as the program, like its tab
    const PriceTabEntry* tab = &priceTabOf(page_.choice().tab);
    ApiClient& api = page_.api();
    return std::make_shared<RecordChange>(RecordChange{
        .update =
            [&api, table, row, place = place()](const QJsonObject& record) {
                return table->write(api, {.place = place, .row = row, .price = parseNumeric(record.value(priceKey))});
            },
        .read = [&api, table, tab, place = place()] { return fetchPrices(api, tab, table, place); },
        .formOf = [](const QJsonObject& price) { return price; },
        .labels = {{priceKey, u"Закупочная цена"_s}},
        .opened = priceOf(row)});
}

Task<bool> PriceCoverageState::savePrice(
    PriceRow row, std::optional<double> price, std::shared_ptr<RecordChange> change)
{
    const PriceTable* table = this->table();
    if (!table || row.id.isEmpty() || row.obstacle || page_.choice().productionId.isEmpty())
        co_return false;
    if (!change)
        change = changeOf(row);
    row.price = price;
    const PriceTexts& texts = table->texts;
    co_return co_await save(row.id, changeKnowingly(page_.api(), change, priceOf(row)),
        {.saved = price || texts.cleared.isEmpty() ? texts.saved : texts.cleared,
            .savedLook = texts.savedLook,
            .failed = texts.failed});
}

Task<bool> PriceCoverageState::save(QString id, Task<QJsonObject> write, SaveTexts texts)
{
    const PriceTable* table = this->table();
    const PricePlace place = this->place();
    haveSavesOverlapped_ |= !savingPrices_.isEmpty();
    savingPrices_.insert(id);
    page_.setError(FinanceSource::prices, {});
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
        page_.setError(FinanceSource::prices, wordsOfFailure(failure, texts.failed));
        if (texts.isRefusalTold && dynamic_cast<const ApiException*>(&failure))
            page_.notices().tell(page_.errorOf(FinanceSource::prices), TopToastType::error);
        if (mayHaveArrived(failure))
            reloadCoverage(); // to show what became of it
    }
    co_return false;
}

Task<> PriceCoverageState::takeWrittenCoverage(const PriceTable* table, PricePlace place, QJsonObject answer)
{
    if (table && !table->answersCoverage)
        co_return co_await loadPriceCoverage();
    if (this->table() != table || this->place() != place)
        co_return;
    // A lost answer leaves the price alone. Of those that cross each other nobody knows which one is the newest.
    const bool isCoverage =
        table && std::ranges::any_of(table->lists, [&answer](const QString& list) { return answer.contains(list); });
    if (haveSavesOverlapped_ || load_.isRunning() || !isCoverage)
        co_return co_await reloadCoverage();
    load_.outdate(); // a silent one, which may have been asked for before the write
    setCoverage(answer);
}

// The price stays busy until the new coverage shows it.
Task<> PriceCoverageState::finishSave(Task<> coverage, SaveTexts texts, std::shared_ptr<BusyGuard> saving)
{
    co_await coverage;
    saving.reset();
    page_.notices().tell(texts.saved, texts.savedLook);
}
