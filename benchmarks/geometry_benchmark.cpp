#include "benchmarks/figures.h"

#include "construction/geometry/area_keys.h"
#include "construction/geometry/pane_layout.h"

namespace {

// Halves of halves: upright and level mullions, fixed panes and sashes in turn.
SectionNode sectionOf(int panes, bool isUpright = true)
{
    if (panes == 1)
        return initSectionNode({.openingType = isUpright ? OpeningType::fixed : OpeningType::turnTilt});
    return initSectionNode({.splitDirection = isUpright ? SplitDirection::vertical : SplitDirection::horizontal,
        .splitRatios = {0.5},
        .children = {sectionOf(panes / 2, !isUpright), sectionOf(panes - panes / 2, !isUpright)}});
}

Construction constructionOf(int panes)
{
    return {.width = 20'000, .height = 20'000, .rootSection = sectionOf(panes)};
}

void layOut(const Construction& construction)
{
    benchmark::DoNotOptimize(scaled(layoutPanes(construction, frameGeometry(construction, {})), 0.5));
}

void nameAreas(const Construction& construction)
{
    benchmark::DoNotOptimize(paneRectsByKey(scaled(layoutPanes(construction, frameGeometry(construction, {})), 0.5)));
}

template <void work(const Construction&)> void twoHundredPanes(benchmark::State& state)
{
    const Construction construction = constructionOf(200);
    setLimit(state, 1);
    for ([[maybe_unused]] auto round : state)
        work(construction);
}
BENCHMARK(twoHundredPanes<layOut>);
BENCHMARK(twoHundredPanes<nameAreas>);

// Eight times the panes: eight times the time, and a little for what no longer fits into the processor's cache.
template <void work(const Construction&)> void eightTimesThePanes(benchmark::State& state)
{
    const Construction many = constructionOf(3200);
    const Construction few = constructionOf(400);
    compare(
        state, [&] { work(many); }, [&] { work(few); }, 12);
}
BENCHMARK(eightTimesThePanes<layOut>)->UseManualTime();
BENCHMARK(eightTimesThePanes<nameAreas>)->UseManualTime();

} // namespace
