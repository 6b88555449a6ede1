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

// What this thread has taken of the processor until now, ms, with the programs that it has started and seen end. Unlike
// a clock it stands still while others have their turn, and also while this thread waits for something.
double processorTime();

// Milliseconds for one round: of the processor, or real ones with UseRealTime().
void setLimit(benchmark::State& state, double most);

// Something other than the time of a round: the longest frame, the memory. Call it after the rounds.
void setFigure(benchmark::State& state, double value, double most, const char* unit = "ms");

// Runs all rounds: the work and its reference in turn, so that a busy machine slows them alike. The limit is how many
// times the reference's processor time the work may take. Register it with UseManualTime().
void compare(benchmark::State& state, const std::function<void()>& work, const std::function<void()>& reference,
    double mostTimes);
