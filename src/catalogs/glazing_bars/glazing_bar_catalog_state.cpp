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

std::function<Task<>(QJsonObject)> GlazingBarCatalogState::savingOf(const QString& barId)
{
    // These may outlive the screen.
    const auto update = [&api = api_](
                            const QString& id, const QJsonObject& bar) { return updateDecorativeBar(api, id, bar); };
    if (!barId.isEmpty())
        return [this, barId, update](const QJsonObject& bar) { return reloadAfter(update(barId, bar)); };
    const auto creation = std::make_shared<RecordCreation>(
        RecordCreation{.create = [&api = api_](const QJsonObject& bar) { return createDecorativeBar(api, bar); },
            .update = update,
            .read = [&api = api_, production = productionId_] { return fetchDecorativeBars(api, production); },
            .before = bars_});
    return [this, creation](QJsonObject bar) {
        bar.insert("production_id"_L1, productionId_);
        return reloadAfter(createOnce(creation, bar));
    };
}

Task<> GlazingBarCatalogState::reloadAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    loadGlazingBarCatalogScreen(); // also after a failure: the server may have done it
    co_await write;
}

bool GlazingBarCatalogState::isListed(const QString& barId, bool isDefault) const
{
    return errorText_.isEmpty() && std::ranges::any_of(bars_, [&](const QJsonObject& bar) {
        return textOf(bar, u"id") == barId && isTrue(bar, u"is_default") == isDefault;
    });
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
    QString problem;
    try {
        co_await updateDecorativeBar(api_, barId, {{u"is_default"_s, isWanted}});
    } catch (const std::exception& failure) {
        problem = u"Не удалось изменить шпрос по умолчанию: "_s + failureText(failure);
        if (!mayHaveArrived(failure))
            co_return emit told(problem, true);
    }
    co_await loadGlazingBarCatalogScreen();
    if (!problem.isEmpty() && !isListed(barId, isWanted)) // else only the answer got lost
        co_return emit told(problem, true);
    emit told(isWanted ? u"Шпрос выбран по умолчанию"_s : u"Выбор шпроса по умолчанию снят"_s, false);
}
