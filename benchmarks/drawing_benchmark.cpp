/*
 * Times the painters alone, drawing into an image without a widget: a full drawing, thumbnails,
 * editor drawings at double density and the repainting of a small part. Two benchmarks paint only
 * sixSashes(), one against a limit and one beside its recorded picture. The others collect their
 * samples as callables and hand them to paintSlowest(), which reports the costliest.
 */
#include "benchmarks/figures.h"

#include "drawing/construction_painter.h"
#include "drawing/positions/assembly_thumbnail.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <QPainter>
#include <QPicture>

using namespace Qt::StringLiterals;

namespace {

constexpr QSize large(1200, 800);
constexpr QSize small(56, 56);

// A drawing with much in it: all six sashes carry each kind of hardware set here, a handle height
// and limits at both hinges.
ConstructionPainter sixSashes()
{
    const auto row = [](const QString& first, const QString& second, const QString& third) {
        using enum OpeningType;
        return columns({0.33, 0.67}, {sash(first, turnTilt), sash(second, turnTilt), sash(third, turnTilt)});
    };
    // Two rows of three, matching the window below. Sashes added there need their ids here to get
    // hardware.
    const QSet<QString> all{u"1.1"_s, u"1.2"_s, u"1.3"_s, u"2.1"_s, u"2.2"_s, u"2.3"_s};
    ConstructionDrawing drawing{
        .construction = window(2700, 1800, rows({0.5}, {row(u"A"_s, u"B"_s, u"C"_s), row(u"D"_s, u"E"_s, u"F"_s)})),
        .showHandleDimension = true};
    SashHardware& hardware = drawing.hardware;
    hardware.microventSashes = hardware.securitySashes = hardware.mishandlingDeviceSashes = all;
    hardware.adjustableTiltHingeSashes = hardware.additionalScissorsSashes = all;
    // Handle heights are keyed by a number from 0 to 5, unlike the rest of the hardware, which
    // goes by the sash's id.
    for (int place = 0; place < 6; ++place)
        hardware.handleHeightsBySash.insert(place, 400);
    for (const QString& sash : all)
        hardware.upperHingeLimitBySash[sash] = hardware.lowerHingeLimitBySash[sash] = u"до 130 кг"_s;
    return ConstructionPainter(drawing);
}

// Size is in the painter's units: 1400 by 900 at density 2 makes 2800 by 1800 pixels. The fill is
// needed because a new QImage holds undefined pixels.
QImage canvasOf(QSize size, double density = 1)
{
    QImage canvas(size * density, QImage::Format_ARGB32_Premultiplied);
    canvas.setDevicePixelRatio(density);
    canvas.fill(Qt::white);
    return canvas;
}

void paintSixSashes(benchmark::State& state)
{
    // Made before the rounds, so that only paint() counts. Rounds draw over one another without
    // clearing the canvas.
    const ConstructionPainter drawn = sixSashes();
    QImage canvas = canvasOf(large);
    QPainter painter(&canvas);
    setLimit(state, 4);
    for ([[maybe_unused]] auto round : state)
        drawn.paint(painter, large);
}
BENCHMARK(paintSixSashes);

// Beside the same drawing out of a recorded picture: what is above that goes into geometry.
void paintBesideReplay(benchmark::State& state)
{
    const ConstructionPainter drawn = sixSashes();
    QPicture picture;
    {
        // The block ends this painter, which completes the recording before it is replayed.
        QPainter recorder(&picture);
        drawn.paint(recorder, large);
    }
    QImage canvas = canvasOf(large);
    QPainter painter(&canvas);
    compare(
        state, [&] { drawn.paint(painter, large); }, [&] { painter.drawPicture(0, 0, picture); }, 1.5);
}
BENCHMARK(paintBesideReplay)->UseManualTime();

using Painting = std::function<void(QPainter&)>;

// The slowest of all samples, each at its best.
void paintSlowest(benchmark::State& state, const QList<Painting>& paintings, QSize size, double most = 0.3,
    double density = 1, const QRect& visible = {})
{
    // Starts far above any real time, so that the first round replaces it.
    QList<double> best(paintings.size(), 1e9);
    QImage canvas = canvasOf(size, density);
    QPainter painter(&canvas);
    // Without a visible part, which is the default, nothing is clipped.
    if (!visible.isEmpty())
        painter.setClipRect(visible);
    for ([[maybe_unused]] auto round : state)
        for (int i = 0; i < paintings.size(); ++i) {
            // Read around each painting, so that the loop itself is not counted.
            const double before = processorTime();
            paintings[i](painter);
            best[i] = std::min(best[i], processorTime() - before);
        }
    // Best times of 0.2 and 0.5 report 0.5. A round that was disturbed drops out, while a slow
    // sample cannot hide behind quick ones. The list must not be empty.
    setFigure(state, *std::ranges::max_element(best), most);
}

void paintThumbnail(benchmark::State& state)
{
    QList<Painting> paintings;
    // The callables run after this loop, so each keeps its own copy of the construction. The
    // painter is made inside, and its making counts as part of the thumbnail.
    for (const SampleConstruction& sample : sampleConstructions())
        paintings.append([construction = sample.construction](QPainter& painter) {
            ConstructionPainter({.construction = construction, .showDimensions = false, .compact = true})
                .paint(painter, small);
        });
    paintSlowest(state, paintings, small);
}
BENCHMARK(paintThumbnail);

// The constructor's canvas on a screen of double density.
constexpr QSize editor(1400, 900);

// The window with all its hardware comes first, then the samples, each with the metrics derived
// from its own construction.
QList<ConstructionPainter> editorDrawings()
{
    QList<ConstructionPainter> drawings{sixSashes()};
    for (const SampleConstruction& sample : sampleConstructions())
        drawings.append(ConstructionPainter(
            {.construction = sample.construction, .drawingMetrics = drawingMetricsOf(sample.construction)}));
    return drawings;
}

// Every frame of a drag.
void paintAtDoubleDensity(benchmark::State& state)
{
    QList<Painting> paintings;
    // The painters are made beforehand, but paint() gets only a size here, whereas repaintPart
    // hands it a finished layout.
    for (const ConstructionPainter& drawn : editorDrawings())
        paintings.append([drawn](QPainter& painter) { drawn.paint(painter, editor); });
    paintSlowest(state, paintings, editor, 8, 2);
}
BENCHMARK(paintAtDoubleDensity);

// Something small moves over the drawing, whose layout is known.
void repaintPart(benchmark::State& state)
{
    QList<Painting> paintings;
    // The layout is worked out once, when the callable is made, and so stays out of the rounds.
    for (const ConstructionPainter& drawn : editorDrawings())
        paintings.append([drawn, layout = drawn.layout(editor)](QPainter& painter) { drawn.paint(painter, layout); });
    // Clipped to 120 by 60 of 1400 by 900, less than a hundredth of the canvas.
    paintSlowest(state, paintings, editor, 2, 2, {640, 390, 120, 60});
}
BENCHMARK(repaintPart);

void paintThumbnailOfAssembly(benchmark::State& state)
{
    constexpr QSize card(280, 104);
    QList<Painting> paintings;
    // The views of connectors and modules are built as the callable is made, so the rounds hold
    // only the painting.
    for (const SampleAssembly& sample : sampleAssemblies())
        paintings.append([=, connectors = buildAssemblyConnectorViews(sample.group.connections),
                             modules = buildAssemblyModuleViews(sample.group.modules)](
                             QPainter& painter) { paintAssemblyThumbnail(painter, card, connectors, modules); });
    paintSlowest(state, paintings, card);
}
BENCHMARK(paintThumbnailOfAssembly);

} // namespace
