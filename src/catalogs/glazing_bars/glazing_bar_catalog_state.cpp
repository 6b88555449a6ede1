#include "catalogs/glazing_bars/glazing_bar_catalog_state.h"

#include "catalog_data/changed_record.h"
#include "catalog_data/created_record.h"
#include "catalog_data/decorative_bars.h"
#include "catalog_data/productions.h"
#include "catalogs/glazing_bars/glazing_bar_form.h"

using namespace Qt::StringLiterals;

Task<> GlazingBarCatalogState::loadGlazingBarCatalogScreen()
{
    const int load = load_.begin();
    touch();
    QString production = productionId_, error;
    QList<QJsonObject> loaded;
    try {
        if (production.isEmpty())
            production = textOf((co_await fetchActiveProductions(api_)).value(0), u"id");
        if (production.isEmpty())
            error = u"Нет активного производства"_s;
        else
            loaded = co_await fetchDecorativeBars(api_, production);
    } catch (const std::exception& failure) {
        error = u"Не удалось загрузить шпросы: "_s + failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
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
    const auto read = [&api = api_, production = productionId_] { return fetchDecorativeBars(api, production); };
    if (!barId.isEmpty()) {
        const auto bar = std::ranges::find(bars_, barId, [](const QJsonObject& one) { return textOf(one, u"id"); });
        const auto change = std::make_shared<RecordChange>(
            RecordChange{.update = [barId, update](const QJsonObject& record) { return update(barId, record); },
                .read = read,
                .formOf = [](const QJsonObject& stored) { return GlazingBarForm::of(stored).record(); },
                .labels = {{u"article"_s, u"артикул"_s}, {u"name"_s, u"наименование"_s}, {u"color"_s, u"цвет"_s},
                    {u"width_mm"_s, u"ширину, мм"_s}},
                .opened = bar == bars_.end() ? QJsonObject() : *bar});
        return [this, change](const QJsonObject& record) { return reloadAfter(changeKnowingly(change, record)); };
    }
    const auto creation = std::make_shared<RecordCreation>(
        RecordCreation{.create = [&api = api_](const QJsonObject& bar) { return createDecorativeBar(api, bar); },
            .update = update,
            .read = read,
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
    return load_.error().isEmpty() && std::ranges::any_of(bars_, [&](const QJsonObject& bar) {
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
