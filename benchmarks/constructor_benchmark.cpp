/*
 * Times the constructor's canvas while a division is dragged, hovered over and selected, and while
 * an edit is undone and redone. Desk joins an edited position to a canvas and renders it into an
 * image. A round changes the canvas state or the store and then calls showFrame(); beside it
 * paintAlone() draws the same view into the same image without the widget. The benchmark's
 * argument, 1 or 2, is the density of the image.
 */
#include "benchmarks/figures.h"

#include "constructor/canvas/canvas_highlights.h"
#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "drawing/positions/assembly_painter.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_parts.h"
#include "ui/dialogs/notices.h"

#include <QApplication>
#include <QPainter>

using namespace Qt::StringLiterals;

// What a hand feels at the drawing: from a movement of the pointer to the painted frame, beside painting alone.

namespace {

PositionDraft sixSashes()
{
    const auto row = [](const QString& first, const QString& second, const QString& third) {
        using enum OpeningType;
        return columns({0.33, 0.67}, {sash(first, turnTilt), sash(second, turnTilt), sash(third, turnTilt)});
    };
    return singlePositionDraft(
        window(2700, 1800, rows({0.5}, {row(u"A"_s, u"B"_s, u"C"_s), row(u"D"_s, u"E"_s, u"F"_s)})));
}

// Relies on the order of the samples: the last one has to stay the assembly with five modules.
PositionDraft fiveModules()
{
    const AssemblyGroup group = sampleAssemblies().last().group;
    return {.modules = group.modules, .connections = group.connections, .isAssembly = true};
}

class Desk {
public:
    // The image has more pixels, but is still painted in the canvas's own coordinates: at density
    // 2 it holds 2400 by 1600 for a canvas of 1200 by 800.
    Desk(const PositionDraft& draft, int density)
        : frame_(QSize(1200, 800) * density, QImage::Format_ARGB32_Premultiplied)
    {
        frame_.setDevicePixelRatio(density);
        position.open(draft);
        canvas.resize(1200, 800);
        canvas.show();
        showFrame();
    }

    void showFrame(const QRegion& changed = {})
    {
        for (int round = 0; round < 4; ++round) // each of the states tells the next one
            QCoreApplication::sendPostedEvents();
        // An empty region renders the whole canvas. Otherwise render() would put the region's
        // corner at the image's origin, so it is given that corner as the offset: a part at (300,
        // 200) lands at (300, 200).
        canvas.render(&frame_, changed.boundingRect().topLeft(), changed);
    }
    void paintAlone()
    {
        QPainter painter(&frame_);
        const ConstructionPainter drawn(canvas.view().drawing);
        if (canvas.view().assembly)
            AssemblyLayoutPainter{.layout = *canvas.view().assembly, .drawing = canvas.view().drawing}.paint(painter);
        else
            drawn.paint(painter, canvas.view().size);
    }
    void moveTo(QPointF place) { canvas.state().moveTo(canvas.view(), place); }
    // The middle of the first division among the keyboard stops. The draft must have one, as the
    // hit is read unchecked.
    QPointF line() const { return firstHit(keyboardStops(canvas.view()), {CanvasHitKind::division})->rect.center(); }

private:
    ApiClient api_{u"http://127.0.0.1:1"_s};
    QWidget screen_;
    ScreenNotices notices_{screen_};
    QImage frame_;

public:
    // Public, yet declared after the private members, because position takes api_ and the canvas
    // takes both position and notices_.
    EditedPosition position{api_};
    ConstructorCanvas canvas{position, notices_};
};

// Presses on a division and starts to move it before the rounds, so that they hold only further
// movement. The last argument bounds a round as a multiple of painting alone.
void drag(benchmark::State& state, const PositionDraft& draft, double mostTimes)
{
    Desk desk(draft, int(state.range(0)));
    const QPointF start = desk.line();
    desk.canvas.state().press(desk.canvas.view(), start, false);
    desk.moveTo(start + QPointF(5, 5));
    double way = 0;
    compare(
        state,
        [&] {
            // Runs 12, 24 and so on to 72, then back to 0, so every round moves the division to
            // another place.
            way = way > 60 ? 0 : way + 12;
            desk.moveTo(start + QPointF(way, way));
            desk.showFrame();
        },
        [&] { desk.paintAlone(); }, mostTimes);
}

void dragAMullion(benchmark::State& state)
{
    drag(state, sixSashes(), 1.5);
}
BENCHMARK(dragAMullion)->Arg(1)->Arg(2)->UseManualTime();

void dragInAnAssembly(benchmark::State& state)
{
    drag(state, fiveModules(), 1.2);
}
BENCHMARK(dragInAnAssembly)->Arg(1)->Arg(2)->UseManualTime();

void hoverAndSelect(benchmark::State& state)
{
    Desk desk(sixSashes(), int(state.range(0)));
    const QPointF line = desk.line();
    bool isThere = false;
    compare(
        state,
        [&] {
            isThere = !isThere;
            // Taken before the change: the old highlight has to be painted over too, so the frame
            // covers the regions from before and after.
            const QRegion before = highlightRegion(desk.canvas.view(), desk.canvas.state());
            desk.canvas.state().hover(desk.canvas.view(), isThere ? line : QPointF(2, 2), true);
            // Always the same division, so the selection goes on and off by turns.
            desk.canvas.state().toggleDivisionSelection(desk.canvas.view(), line);
            desk.showFrame(before + highlightRegion(desk.canvas.view(), desk.canvas.state()));
        },
        [&] { desk.paintAlone(); }, 0.4);
}
BENCHMARK(hoverAndSelect)->Arg(1)->Arg(2)->UseManualTime();

void undoAndRedo(benchmark::State& state)
{
    Desk desk(sixSashes(), int(state.range(0)));
    ConstructorStore& store = desk.position.store();
    // Gives the store its one step to undo, from a width of 2700 to 2600.
    store.edit(u"Изменение ширины"_s, [](Construction window) {
        window.width = 2600;
        return window;
    });
    compare(
        state,
        [&] {
            // After the undo nothing is left to undo, so the next round redoes: the two take
            // turns.
            store.canUndo() ? store.undoEdit() : store.redoEdit();
            desk.showFrame();
        },
        [&] { desk.paintAlone(); }, 2);
}
BENCHMARK(undoAndRedo)->Arg(1)->Arg(2)->UseManualTime();

} // namespace
