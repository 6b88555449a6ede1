/*
 * Times the way of constructions into JSON text and back, the reading of a long list of fillings,
 * and what is worked out after an edit. Samples and texts are made before the rounds, so that only
 * the step in question counts. Reading and writing are set beside QJsonDocument doing its share of
 * the same work, the other two against a fixed limit.
 */
#include "benchmarks/figures.h"

#include "construction/catalog_item.h"
#include "construction/position_body.h"
#include "construction/settled_construction.h"
#include "core/strict_json.h"
#include "demo/catalogs/catalogs.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_constructions.h"

#include <QJsonDocument>

using namespace Qt::StringLiterals;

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
    // Both sides parse with this same function, so what the first takes beyond the second is
    // Construction::fromJson() alone.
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
    // Converted beforehand for the reference, which then only writes text. The measured side calls
    // toJson() anew in each round.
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

// A production may have 5,000 fillings; the constructor opens while they are read.
void readFillings(benchmark::State& state)
{
    QJsonArray list;
    for (const QJsonObject& filling : demoFillings(5000))
        list.append(filling);
    // Encoding is done here, once; decoding the text belongs to the rounds.
    const QByteArray text = encodeJson(list);
    setLimit(state, 40);
    for ([[maybe_unused]] auto step : state) {
        // Made within the round, so that growing the list and freeing it count as well.
        QList<ConstructorCatalogItem> fillings;
        for (const QJsonObject& filling : strictObjects(decodeJson(text).toArray()))
            fillings.append(parseGlassTypeCatalogItem(filling));
        benchmark::DoNotOptimize(fillings);
    }
}
BENCHMARK(readFillings)->Unit(benchmark::kMillisecond);

// What follows from each edit, and the request that asks the server about it.
void settleAfterAnEdit(benchmark::State& state)
{
    const ProductionData production = demoProductionData();
    QList<Construction> constructions;
    QList<QJsonObject> items;
    for (const SampleConstruction& sample : sampleConstructions()) {
        constructions.append(sample.construction);
        // The body of the construction at the same index. The rounds thus hand positionBody() an
        // item that is already filled, as it is after an edit, and not an empty one.
        items.append(positionBody({}, sample.construction));
    }
    // One millisecond for each construction, as a round settles them all: 12 samples would have 12
    // ms together.
    setLimit(state, double(constructions.size()));
    for ([[maybe_unused]] auto step : state)
        for (qsizetype i = 0; i < constructions.size(); ++i)
            benchmark::DoNotOptimize(
                positionBody(items[i], settledConstruction(constructions[i], {.production = production})));
}
BENCHMARK(settleAfterAnEdit)->Unit(benchmark::kMillisecond);

} // namespace
