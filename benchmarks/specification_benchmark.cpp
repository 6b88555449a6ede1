#include "benchmarks/figures.h"

#include "catalog_data/constructor_requests.h"
#include "construction/settled_construction.h"
#include "demo/catalogs/catalogs.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_parts.h"
#include "specification/filling/all_glass_units_dialog.h"
#include "specification/filling/area_filling_dialog.h"
#include "specification/filling/filling_picker.h"
#include "specification/frame/frame_section_model.h"
#include "specification/specification_state.h"
#include "tests/support/signed_in_client.h"

#include <QApplication>
#include <QLineEdit>

using namespace Qt::StringLiterals;

constexpr double frame = 16; // ms, on a smooth display
constexpr double turn = 2; // ms, beside the drawing, on every step of a drag

static const PositionFacts& factsOfLargeCatalog()
{
    static const PositionFacts facts = [] {
        PositionFacts facts{.production = demoProductionData(u"system-70"_s, 5000)};
        const Construction glazed = window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt));
        facts.draft = singlePositionDraft(settledConstruction(glazed, {.production = facts.production}));
        return facts;
    }();
    return facts;
}

static void modelsAfterAnEdit(benchmark::State& state)
{
    FillingOffer offer;
    offer.update(factsOfLargeCatalog());
    setLimit(state, turn);
    for (auto _ : state) {
        benchmark::DoNotOptimize(frameSectionModel(factsOfLargeCatalog()));
        benchmark::DoNotOptimize(fillingSectionModel(factsOfLargeCatalog(), offer.update(factsOfLargeCatalog())));
    }
}
BENCHMARK(modelsAfterAnEdit);

// From an edit to everything that follows from it, and the models of all panels.
static void turnAfterAnEdit(benchmark::State& state)
{
    const DemoService service;
    SignedInClient api(service);
    QWidget screen;
    ScreenNotices notices(screen);
    ScreenDialogs dialogs(screen);
    EditedPosition position(api);
    const SpecificationState specification(position, notices, dialogs);
    position.production().setCatalogs(demoMainProduction, finished(loadConstructorCatalogs(api, demoMainProduction)));
    position.open(singlePositionDraft(window(1300, 1400, sash(u"A"_s, OpeningType::turnTilt))));
    position.setHost({.productionId = demoMainProduction, .isExisting = true});
    if (!waitFor([&] { return position.facts().answers.hardware.isCurrent; }))
        return state.SkipWithError("the production did not load");

    const auto finishTurn = [] { // each of the states tells the next one
        for (int round = 0; round < 4; ++round)
            QCoreApplication::sendPostedEvents();
    };
    setLimit(state, turn);
    for (auto _ : state) {
        position.store().edit(u"Изменение ширины"_s, [](Construction window) {
            window.width = window.width == 1300 ? 1310 : 1300;
            return window;
        });
        finishTurn();
        if (specification.facts().construction().width != position.store().construction().width)
            return state.SkipWithError("the turn has not ended");
    }
}
BENCHMARK(turnAfterAnEdit);

static void fillingsAfterLoading(benchmark::State& state)
{
    setLimit(state, 40);
    for (auto _ : state)
        benchmark::DoNotOptimize(FillingOffer().update(factsOfLargeCatalog()).size());
}
BENCHMARK(fillingsAfterLoading);

static void menuOfFillings(benchmark::State& state)
{
    const FillingSectionModel model =
        fillingSectionModel(factsOfLargeCatalog(), FillingOffer().update(factsOfLargeCatalog()));
    setLimit(state, frame);
    for (auto _ : state)
        benchmark::DoNotOptimize(buildFillingMenuEntries(model, {u"glass-32"_s}, colorsOf(nullptr)));
}
BENCHMARK(menuOfFillings);

static void keyInTheSearch(benchmark::State& state)
{
    const OfferedFillings fillings = FillingOffer().update(factsOfLargeCatalog());
    AllGlassUnitsDialog dialog(fillings, u"glass-32"_s, {});
    dialog.resize(760, 740);
    auto* line = dialog.findChild<QLineEdit*>();
    setLimit(state, frame);
    for (auto _ : state) {
        line->setText(line->text().isEmpty() ? u"4"_s : QString());
        emit line->textEdited(line->text());
        benchmark::DoNotOptimize(dialog.grab());
    }
}
BENCHMARK(keyInTheSearch);

static void fillingsOfAnArea(benchmark::State& state)
{
    const OfferedFillings fillings = FillingOffer().update(factsOfLargeCatalog());
    setLimit(state, frame);
    for (auto _ : state) {
        AreaFillingDialog dialog({.area = u"Створка 1"_s, .offered = fillings});
        dialog.resize(520, 680);
        benchmark::DoNotOptimize(dialog.grab());
    }
}
BENCHMARK(fillingsOfAnArea);
