#include "catalogs/glazing_bars/glazing_bar_catalog_state.h"

#include "api/lost_answer.h"
#include "catalog_data/decorative_bars.h"
#include "catalog_data/productions.h"
#include "catalog_data/saving_record.h"
#include "catalogs/glazing_bars/glazing_bar_form.h"

using namespace Qt::StringLiterals;

Task<> GlazingBarCatalogState::loadGlazingBarCatalogScreen()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString production = productionId_, error;
    QList<QJsonObject> loaded;
    try {
        if (production.isEmpty())
            production = pickDefaultProductionId(co_await fetchActiveProductions(api_));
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
    const SaveRecord save = savingRecord(api_, barId,
        {.create =
                [&api = api_, production = productionId_](QJsonObject bar) {
                    bar.insert("production_id"_L1, production); // it stays there: no change names it
                    return createDecorativeBar(api, bar);
                },
            .update = [&api = api_](
                          const QString& id, const QJsonObject& bar) { return updateDecorativeBar(api, id, bar); },
            .read = [&api = api_, production = productionId_] { return fetchDecorativeBars(api, production); },
            .formOf = [](const QJsonObject& stored) { return GlazingBarForm::of(stored).record(); },
            .labels = {{u"article"_s, u"Артикул"_s}, {u"name"_s, u"Наименование"_s}, {u"color"_s, u"Цвет"_s},
                {u"width_mm"_s, u"Ширина, мм"_s}, {u"kind"_s, u"Вид"_s}, {u"min_edge_axis_mm"_s, u"Край → ось, мм"_s},
                {u"min_axis_spacing_mm"_s, u"Минимальный шаг осей, мм"_s},
                {u"min_cavity_width_mm"_s, u"Камера от, мм"_s}, {u"max_cavity_width_mm"_s, u"Камера до, мм"_s},
                {u"is_active"_s, u"Активен"_s}},
            .words = {{u"kind"_s, {{u"overlay"_s, u"Накладной"_s}, {u"between_glass"_s, u"Межстекольный"_s}}}},
            .shown = bars_});
    return [this, save](const QJsonObject& bar) { return reloadAfter(save(bar)); };
}

Task<> GlazingBarCatalogState::reloadAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    loadGlazingBarCatalogScreen(); // also after a failure: the server may have done it
    co_await write;
}

// There is one default only, so that a change concerns other bars, too.
Task<> GlazingBarCatalogState::writeDefault(QString barId, bool isWanted)
{
    co_await updateDecorativeBar(api_, barId, {{u"is_default"_s, isWanted}});
    co_await loadGlazingBarCatalogScreen();
}

Task<> GlazingBarCatalogState::toggleDefaultGlazingBar(QString barId, bool isWanted)
{
    if (defaultChanges_.contains(barId))
        co_return;
    const BusyGuard changing = marked(defaultChanges_, barId);
    const auto isSeen = [this, barId, isWanted] {
        return std::ranges::any_of(bars_, [&](const QJsonObject& bar) {
            return textOf(bar, u"id") == barId && isTrue(bar, u"is_default") == isWanted;
        });
    };
    const QString problem = co_await whyNotDone(*this, writeDefault(barId, isWanted),
        {.whatFailed = u"Не удалось изменить шпрос по умолчанию"_s,
            .readAgain = [this] { return finishReading(*this, loadGlazingBarCatalogScreen(), load_); },
            .isSeen = isSeen,
            .isAlwaysNamed = true});
    if (!problem.isEmpty())
        co_return emit told(problem, true);
    emit told(isWanted ? u"Шпрос выбран по умолчанию"_s : u"Выбор шпроса по умолчанию снят"_s, false);
}
