#include "samples/sample_constructions.h"

#include <QJsonDocument>

#include <benchmark/benchmark.h>

#include <chrono>

// A position is read and written for every preview, thumbnail and undo step. `times_json` is the cost as a multiple of
// what QJsonDocument alone needs for the same bytes; it has to stay below 3.

namespace {

QList<QByteArray> texts()
{
    QList<QByteArray> all;
    for (const SampleConstruction& sample : sampleConstructions())
        all.append(QJsonDocument(sample.construction.toJson()).toJson(QJsonDocument::Compact));
    return all;
}

template <typename Work, typename Reference> void measure(benchmark::State& state, Work work, Reference reference)
{
    using Clock = std::chrono::steady_clock;
    Clock::duration working{}, referring{};
    for (auto _ : state) {
        const auto start = Clock::now();
        work();
        const auto middle = Clock::now();
        reference();
        referring += Clock::now() - middle;
        working += middle - start;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["times_json"] = double(working.count()) / double(referring.count());
}

void readSamples(benchmark::State& state)
{
    const QList<QByteArray> all = texts();
    const auto parse = [](const QByteArray& text) { return QJsonDocument::fromJson(text).object(); };
    measure(
        state,
        [&] {
            for (const QByteArray& text : all)
                benchmark::DoNotOptimize(Construction::fromJson(parse(text)));
        },
        [&] {
            for (const QByteArray& text : all)
                benchmark::DoNotOptimize(parse(text));
        });
}
BENCHMARK(readSamples)->UseManualTime()->Unit(benchmark::kMicrosecond);

void writeSamples(benchmark::State& state)
{
    QList<Construction> constructions;
    QList<QJsonObject> objects;
    for (const SampleConstruction& sample : sampleConstructions()) {
        constructions.append(sample.construction);
        objects.append(sample.construction.toJson());
    }
    const auto write = [](const QJsonObject& json) { return QJsonDocument(json).toJson(QJsonDocument::Compact); };
    measure(
        state,
        [&] {
            for (const Construction& construction : constructions)
                benchmark::DoNotOptimize(write(construction.toJson()));
        },
        [&] {
            for (const QJsonObject& object : objects)
                benchmark::DoNotOptimize(write(object));
        });
}
BENCHMARK(writeSamples)->UseManualTime()->Unit(benchmark::kMicrosecond);

} // namespace
