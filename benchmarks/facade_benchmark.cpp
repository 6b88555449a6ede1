#include "benchmarks/figures.h"

#include "core/json.h"
#include "demo/orders/orders.h"
#include "glazing_bars/plan_changes.h"
#include "glazing_bars/screen/layout_screen.h"
#include "glazing_bars/sketch/overall_sketch.h"
#include "order_data/order_requests.h"
#include "tests/support/page_services.h"

#include <QApplication>

using namespace Qt::StringLiterals;

// Glazing bars over an order of 100 positions. The answers are read outside of the rounds, so that the figures hold no
// work of the server.

namespace {

class HundredWindows : private TestTheme {
    DemoService service_;

public:
    HundredWindows()
    {
        order = finished(fetchOrderFull(member.api, sampleOrderId(SampleOrder::hundredPositions)));
        const QUrlQuery query{{u"production_id"_s, textOf(order, u"production_id")}};
        bars = objectsOf(finished(member.api.getList(u"/api/decorative-bars"_s, query)));
        window.resize(1440, 900);
        window.show();
    }

    PageServices member{service_};
    OverlayHost window{theme};
    using TestTheme::preferences;
    QJsonObject order;
    QList<QJsonObject> bars;
};

// One who hears when the state has come into step.
void settle(GlazingBarLayoutState& state)
{
    bool isSettled = false;
    const auto heard = QObject::connect(&state, &State::changed, [&] { isSettled = true; });
    while (!isSettled)
        QCoreApplication::sendPostedEvents();
    QObject::disconnect(heard);
}

// Until the bars of all windows are there: the request, the draft and what is drawn of it.
void layoutChanged(benchmark::State& state)
{
    HundredWindows at;
    GlazingBarLayoutState layout(at.member.api, at.order, at.bars);
    waitFor([&] { return layout.verified() && layout.shown(); });
    setLimit(state, 8);
    bool isCross = false;
    for (auto _ : state) {
        isCross = !isCross;
        layout.setPlan(
            withLayoutTemplate(layout.order(), layout.plan(), *layoutTemplate(isCross ? u"cross"_s : u"two_by_two"_s)));
        settle(layout);
    }
}
BENCHMARK(layoutChanged)->Unit(benchmark::kMillisecond);

void sketchPaintedAnew(benchmark::State& state)
{
    HundredWindows at;
    GlazingBarLayoutState layout(at.member.api, at.order, at.bars);
    waitFor([&] { return layout.verified() && layout.shown(); });
    auto* sketch = new OverallSketch(layout);
    at.window.setPage(sketch);
    sketch->refresh();
    QPixmap picture(at.window.size());
    setLimit(state, 8);
    for (auto _ : state) {
        sketch->refresh();
        at.window.render(&picture);
    }
}
BENCHMARK(sketchPaintedAnew)->Unit(benchmark::kMillisecond);

void screenOpened(benchmark::State& state)
{
    HundredWindows at;
    QPixmap picture(at.window.size());
    setLimit(state, 50);
    for (auto _ : state) {
        GlazingBarLayoutScreen screen(at.member.api, at.preferences.settings, u"7"_s, at.order, at.bars);
        screen.resize(at.window.size());
        screen.render(&picture);
    }
}
BENCHMARK(screenOpened)->Unit(benchmark::kMillisecond);

} // namespace
