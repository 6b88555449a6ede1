#include "construction/area_keys.h"
#include "construction/pane_layout.h"

#include <benchmark/benchmark.h>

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

void layOutPanes(benchmark::State& state)
{
    const Construction construction = constructionOf(int(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(layoutPanes(construction, frameGeometry(construction, {}, 0.5)));
    state.SetComplexityN(state.range(0));
}

void nameAreas(benchmark::State& state)
{
    const Construction construction = constructionOf(int(state.range(0)));
    const PaneLayout layout = layoutPanes(construction, frameGeometry(construction, {}, 0.5));
    for (auto _ : state)
        benchmark::DoNotOptimize(paneRectsByKey(layout));
    state.SetComplexityN(state.range(0));
}

} // namespace

BENCHMARK(layOutPanes)->Arg(4)->Arg(200)->Arg(400)->Arg(1600)->Arg(6400)->Complexity()->Unit(benchmark::kMicrosecond);
BENCHMARK(nameAreas)->Arg(4)->Arg(200)->Arg(400)->Arg(1600)->Arg(6400)->Complexity()->Unit(benchmark::kMicrosecond);
