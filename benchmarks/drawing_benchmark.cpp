// How long drawings take. Bounds: a window of six sashes with all its captions 4 ms and 1.5 times the replay of its own
// picture, a thumbnail 0.3 ms.

#include "drawing/assembly_thumbnail.h"
#include "drawing/construction_painter.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "ui/fonts.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QElapsedTimer>
#include <QPainter>
#include <QPicture>

using namespace Qt::StringLiterals;

namespace {

constexpr QSize large(1200, 800);
constexpr QSize small(56, 56);

ConstructionPainter sixSashes()
{
    const auto row = [](const QString& first, const QString& second, const QString& third) {
        using enum OpeningType;
        return columns({0.33, 0.67}, {sash(first, turnTilt), sash(second, turnTilt), sash(third, turnTilt)});
    };
    const QSet<QString> all{u"1.1"_s, u"1.2"_s, u"1.3"_s, u"2.1"_s, u"2.2"_s, u"2.3"_s};
    ConstructionDrawing drawing{
        .construction = window(2700, 1800, rows({0.5}, {row(u"A"_s, u"B"_s, u"C"_s), row(u"D"_s, u"E"_s, u"F"_s)})),
        .showHandleDimension = true};
    SashHardware& hardware = drawing.hardware;
    hardware.microventSashes = hardware.securitySashes = hardware.mishandlingDeviceSashes = all;
    hardware.adjustableTiltHingeSashes = hardware.additionalScissorsSashes = all;
    for (int place = 0; place < 6; ++place)
        hardware.handleHeightsBySash.insert(place, 400);
    for (const QString& sash : all)
        hardware.upperHingeLimitBySash[sash] = hardware.lowerHingeLimitBySash[sash] = u"до 130 кг"_s;
    return ConstructionPainter(drawing);
}

QImage canvasOf(QSize size)
{
    QImage canvas(size, QImage::Format_ARGB32_Premultiplied);
    canvas.fill(Qt::white);
    return canvas;
}

void paintSixSashes(benchmark::State& state)
{
    const ConstructionPainter drawn = sixSashes();
    QImage canvas = canvasOf(large);
    QPainter painter(&canvas);
    for (auto _ : state)
        drawn.paint(painter, large);
}

// Both in turn, so that a busy machine slows them alike.
void compareWithReplay(benchmark::State& state)
{
    const ConstructionPainter drawn = sixSashes();
    QPicture picture;
    {
        QPainter recorder(&picture);
        drawn.paint(recorder, large);
    }
    QImage canvas = canvasOf(large);
    QPainter painter(&canvas);
    qint64 paintTime = 0;
    qint64 replayTime = 0;
    QElapsedTimer timer;
    for (auto _ : state) {
        timer.start();
        drawn.paint(painter, large);
        paintTime += timer.nsecsElapsed();
        timer.start();
        painter.drawPicture(0, 0, picture);
        replayTime += timer.nsecsElapsed();
    }
    state.counters["paint / replay"] = double(paintTime) / double(replayTime);
}

void paintThumbnail(benchmark::State& state, const Construction& construction)
{
    QImage canvas = canvasOf(small);
    QPainter painter(&canvas);
    for (auto _ : state)
        ConstructionPainter({.construction = construction, .showDimensions = false, .compact = true})
            .paint(painter, small);
}

void paintThumbnailOfAssembly(benchmark::State& state, const AssemblyGroup& group)
{
    const auto modules = buildAssemblyModuleViews(group.modules);
    const auto connectors = buildAssemblyConnectorViews(group.connections);
    const QSize card(280, 104);
    QImage canvas = canvasOf(card);
    QPainter painter(&canvas);
    for (auto _ : state)
        paintAssemblyThumbnail(painter, card, connectors, modules);
}

} // namespace

BENCHMARK(paintSixSashes)->Unit(benchmark::kMicrosecond);
BENCHMARK(compareWithReplay)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication application(argc, argv);
    loadFonts();
    for (const SampleConstruction& sample : sampleConstructions())
        benchmark::RegisterBenchmark(
            ("thumbnail/" + sample.name.toStdString()).c_str(), paintThumbnail, sample.construction)
            ->Unit(benchmark::kMicrosecond);
    for (const SampleAssembly& sample : sampleAssemblies())
        benchmark::RegisterBenchmark(
            ("thumbnail/" + sample.name.toStdString()).c_str(), paintThumbnailOfAssembly, sample.group)
            ->Unit(benchmark::kMicrosecond);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
