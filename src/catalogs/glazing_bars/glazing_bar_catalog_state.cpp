#include "catalogs/glazing_bars/glazing_bar_catalog_state.h"

#include "catalog_data/decorative_bars.h"
#include "catalog_data/productions.h"
#include "catalogs/created_record.h"

using namespace Qt::StringLiterals;

Task<> GlazingBarCatalogState::loadGlazingBarCatalogScreen()
{
    const int generation = ++loadGeneration_;
    isLoading_ = true;
    touch();
    QString production = productionId_, error;
    QList<QJsonObject> loaded;
    try {
        if (production.isEmpty()) {
            const QList<QJsonObject> productions = co_await fetchActiveProductions(api_);
            if (productions.isEmpty())
                throw std::runtime_error("Нет активного производства");
            production = textOf(productions.first(), u"id");
        }
        loaded = co_await fetchDecorativeBars(api_, production);
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (generation != loadGeneration_)
        co_return;
    isLoading_ = false;
    errorText_ = error;
    if (error.isEmpty()) {
        productionId_ = production;
        bars_ = loaded;
    }
    touch();
}

Task<> GlazingBarCatalogState::saveGlazingBar(QString barId, QJsonObject record)
{
    if (barId.isEmpty())
        co_await createOnce(record);
    else
        co_await updateDecorativeBar(api_, barId, record);
    loadGlazingBarCatalogScreen();
}

Task<> GlazingBarCatalogState::createOnce(QJsonObject record)
{
    record.insert("production_id"_L1, productionId_);
    if (barsBeforeLostAnswer_ && co_await wasCreatedUnheard(record))
        co_return;
    std::exception_ptr lost;
    try {
        co_await createDecorativeBar(api_, record);
        co_return;
    } catch (const std::exception& failure) {
        if (!mayHaveArrived(failure))
            throw;
        lost = std::current_exception();
    }
    barsBeforeLostAnswer_ = bars_;
    if (!co_await wasCreatedUnheard(record))
        std::rethrow_exception(lost);
}

Task<bool> GlazingBarCatalogState::wasCreatedUnheard(QJsonObject record)
{
    const QList<QJsonObject> now = co_await fetchDecorativeBars(api_, productionId_);
    const QList<QJsonObject> before = *std::exchange(barsBeforeLostAnswer_, {});
    co_return createdRecord(before, now, record).has_value();
}

Task<> GlazingBarCatalogState::toggleDefaultGlazingBar(QString barId, bool isWanted)
{
    if (defaultChanges_.contains(barId))
        co_return;
    defaultChanges_.insert(barId);
    touch();
    const BusyGuard changing(this, [this, barId] {
        defaultChanges_.remove(barId);
        touch();
    });
    try {
        co_await updateDecorativeBar(api_, barId, {{u"is_default"_s, isWanted}});
    } catch (const std::exception& failure) {
        emit told(u"Не удалось изменить шпрос по умолчанию: "_s + failureText(failure), true);
        co_return;
    }
    co_await loadGlazingBarCatalogScreen();
    emit told(isWanted ? u"Шпрос выбран по умолчанию"_s : u"Выбор шпроса по умолчанию снят"_s, false);
}
