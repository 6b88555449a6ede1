#include "benchmarks/figures.h"

#include "glazing_bars/editor/editor_canvas.h"

#include <QApplication>
#include <QJsonArray>
#include <QMouseEvent>

using namespace Qt::StringLiterals;

// What a hand feels while it lays out the bars of one target: from a movement of the pointer to the painted frame.

namespace {

// Five windows of three panes each, with two bars in both directions.
BarScene fifteenPanes()
{
    const auto axis = [](const QString& orientation, double offset) {
        return QJsonObject{{u"orientation"_s, orientation}, {u"offsetMm"_s, offset}};
    };
    const QJsonArray axes{
        axis(u"vertical"_s, 200), axis(u"vertical"_s, 400), axis(u"horizontal"_s, 500), axis(u"horizontal"_s, 900)};
    QList<GlazingBarEditorModule> modules;
    for (int number = 0; number < 5; ++number) {
        QJsonObject panes;
        for (int place = 0; place < 3; ++place)
            panes.insert(QString::number(place),
                QJsonObject{{u"widthMm"_s, 600}, {u"heightMm"_s, 1400}, {u"axes"_s, axes},
                    {u"frameBoundsMm"_s,
                        QJsonObject{{u"xMm"_s, 60 + 650 * place}, {u"yMm"_s, 60}, {u"widthMm"_s, 600},
                            {u"heightMm"_s, 1400}}}});
        GlazingBarEditorModule module{.itemId = QString::number(number),
            .construction = {.width = 2020, .height = 1520},
            .cornerMm = {2020.0 * number, 0},
            .sizeMm = {2020, 1520}};
        module.construction.decorativeBars = {{u"panes"_s, panes}};
        modules << module;
    }
    return barSceneOf({}, modules, {.widthMm = 18}, BarEdge::bottom);
}

class Bench {
public:
    Bench()
    {
        canvas_.resize(1500, 800);
        canvas_.show();
        for (int round = 0; round < 10; ++round) // until its window stands on the screen
            QCoreApplication::processEvents();
    }
    // Returns when it is painted.
    void send(QEvent::Type type, QPointF place, Qt::MouseButtons buttons = Qt::NoButton)
    {
        const Qt::MouseButton button = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
        QMouseEvent event(type, place, canvas_.mapToGlobal(place), button, buttons, {});
        QCoreApplication::sendEvent(&canvas_, &event);
        QCoreApplication::sendPostedEvents(); // the state tells of its change
        QEvent frame(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&canvas_, &frame);
    }
    QPointF placeOf(QPointF mm) const { return canvas_.canvasLayout().mmToCanvas(mm); }
    QPointF firstLabel() { return canvas_.findPart(u"spross-user-measurement-measurement-0"_s).place.center(); }

    GlazingBarPositionEditorState editor{fifteenPanes(), firstBarDocument(fifteenPanes(), {}, false)};

private:
    GlazingBarEditorCanvas canvas_{editor};
};

void measureAmongFifteenPanes(benchmark::State& state)
{
    setLimit(state, 2);
    Bench bench;
    bench.editor.toggleMeasureTool();
    double x = 150;
    for (auto _ : state) {
        x = x > 1400 ? 150 : x + 7;
        bench.send(QEvent::MouseMove, {x, 400});
    }
}
BENCHMARK(measureAmongFifteenPanes);

void dragADimension(benchmark::State& state)
{
    setLimit(state, 2);
    Bench bench;
    bench.editor.toggleMeasureTool();
    for (const QPointF point : {QPointF(0, 800), QPointF(2020, 800)}) {
        bench.send(QEvent::MouseButtonPress, bench.placeOf(point), Qt::LeftButton);
        bench.send(QEvent::MouseButtonRelease, bench.placeOf(point));
    }
    bench.editor.cancelEditorTool();
    const QPointF label = bench.firstLabel();
    bench.send(QEvent::MouseButtonPress, label, Qt::LeftButton);
    double way = 20;
    for (auto _ : state) {
        way = way > 90 ? 20 : way + 7;
        bench.send(QEvent::MouseMove, label - QPointF(0, way), Qt::LeftButton);
    }
    bench.send(QEvent::MouseButtonRelease, label);
}
BENCHMARK(dragADimension);

} // namespace
