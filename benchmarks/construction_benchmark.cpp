#include "benchmarks/figures.h"

#include "samples/sample_constructions.h"

#include <QJsonDocument>

// A position is read and written for every preview, thumbnail and undo step. What QJsonDocument alone needs for the
// same bytes is the reference.

namespace {

QList<QByteArray> texts()
{
    QList<QByteArray> all;
    for (const SampleConstruction& sample : sampleConstructions())
        all.append(QJsonDocument(sample.construction.toJson()).toJson(QJsonDocument::Compact));
    return all;
}

void readSamples(benchmark::State& state)
{
    const QList<QByteArray> all = texts();
    const auto parse = [](const QByteArray& text) { return QJsonDocument::fromJson(text).object(); };
    compare(
        state,
        [&] {
            for (const QByteArray& text : all)
                benchmark::DoNotOptimize(Construction::fromJson(parse(text)));
        },
        [&] {
            for (const QByteArray& text : all)
                benchmark::DoNotOptimize(parse(text));
        },
        3);
}
BENCHMARK(readSamples)->UseManualTime();

void writeSamples(benchmark::State& state)
{
    QList<Construction> constructions;
    QList<QJsonObject> objects;
    for (const SampleConstruction& sample : sampleConstructions()) {
        constructions.append(sample.construction);
        objects.append(sample.construction.toJson());
    }
    const auto write = [](const QJsonObject& json) { return QJsonDocument(json).toJson(QJsonDocument::Compact); };
    compare(
        state,
        [&] {
            for (const Construction& construction : constructions)
                benchmark::DoNotOptimize(write(construction.toJson()));
        },
        [&] {
            for (const QJsonObject& object : objects)
                benchmark::DoNotOptimize(write(object));
        },
        3);
}
BENCHMARK(writeSamples)->UseManualTime();

} // namespace
