#pragma once

#include <benchmark/benchmark.h>

#include <functional>

// Each figure stands beside what it may not pass; `benchmarks/run` prints both and fails when one is over its limit.
// Every program has a QApplication with our style and fonts; its `main` is here.
//
//     static void readFromCache(benchmark::State& state)
//     {
//         setLimit(state, 20);
//         for (auto _ : state)
//             read();
//     }
//     BENCHMARK(readFromCache);

// Milliseconds for one round: of the processor, or real ones with UseRealTime().
void setLimit(benchmark::State& state, double most);

// Something other than the time of a round: the longest frame, the memory. Call it after the rounds.
void setFigure(benchmark::State& state, double value, double most, const char* unit = "ms");

// Runs all rounds: the work and its reference in turn, so that a busy machine slows them alike. The quickest round of
// each counts, for all others were held up by something else. The limit is how many times the reference's duration the
// work may take. Register it with UseManualTime().
void compare(benchmark::State& state, const std::function<void()>& work, const std::function<void()>& reference,
    double mostTimes);
