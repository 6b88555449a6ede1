#include "benchmarks/figures.h"

#include "glazing_bars/editor/editor_canvas.h"

#include <QApplication>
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
    explicit Bench(int density) : frame_(QSize(1500, 800) * density, QImage::Format_ARGB32_Premultiplied)
    {
        frame_.setDevicePixelRatio(density);
        canvas_.resize(1500, 800);
        canvas_.show();
        showFrame();
    }
    void showFrame()
    {
        QCoreApplication::sendPostedEvents();
        canvas_.render(&frame_);
    }
    void moveTo(QPointF place, Qt::MouseButtons buttons = Qt::NoButton)
    {
        QMouseEvent move(QEvent::MouseMove, place, canvas_.mapToGlobal(place), Qt::NoButton, buttons, {});
        QCoreApplication::sendEvent(&canvas_, &move);
    }

    GlazingBarPositionEditorState editor{fifteenPanes(), firstBarDocument(fifteenPanes(), {}, false)};

private:
    QImage frame_;
    GlazingBarEditorCanvas canvas_{editor};
};

void measureAmongFifteenPanes(benchmark::State& state)
{
    setLimit(state, 2);
    Bench bench(int(state.range(0)));
    bench.editor.toggleMeasureTool();
    double x = 150;
    for (auto _ : state) {
        x = x > 1400 ? 150 : x + 7;
        bench.moveTo({x, 400});
        bench.showFrame();
    }
}
BENCHMARK(measureAmongFifteenPanes)->Arg(1)->Arg(2);

} // namespace
