#include "benchmarks/figures.h"

#include "demo/orders/orders.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "positions/position_editor_page.h"
#include "tests/support/page_services.h"
#include "ui/overlays/overlay_host.h"

#include <QElapsedTimer>

using namespace Qt::StringLiterals;

// Opening a position from its order's page, where every answer of the server takes 100 ms.

namespace {

constexpr std::chrono::milliseconds delay{100};

struct Order : TestTheme {
    Order() { window.resize(1440, 900), window.show(); }

    DemoService service;
    PageServices member{service};
    OverlayHost window{theme};
    QString id = sampleOrderId(SampleOrder::everyConstruction);
    QJsonObject whole = finished(fetchOrderFull(member.api, id));
};

// Milliseconds until the last answer that the position waits for can be seen.
void openPosition(benchmark::State& state, const std::function<bool(PositionEditorPage&)>& isThere, double limit)
{
    Order order;
    const QJsonObject item = listOf(order.whole, u"items").first().toObject();
    setLimit(state, limit);
    for (auto _ : state) {
        order.service.setDelay(delay);
        QElapsedTimer timer;
        timer.start();
        auto* page = new PositionEditorPage(order.member,
            {.orderId = order.id,
                .itemId = textOf(item, u"id"),
                .seed = PositionEditorRouteSeed{.orderId = order.id,
                    .itemId = textOf(item, u"id"),
                    .orderSummary = orderSummaryForEditor(order.whole),
                    .item = item}});
        order.window.setPage(page);
        waitFor([&] { return isThere(*page); });
        order.window.repaint();
        state.SetIterationTime(double(timer.nsecsElapsed()) / 1e9);
        order.service.setDelay({});
        waitFor([] { return false; }, 3 * delay); // the rest of its answers
        delete page;
    }
}

void untilItCanBeEdited(benchmark::State& state)
{
    openPosition(
        state, [](PositionEditorPage& page) { return !page.state().isLoading(); }, 140);
}
BENCHMARK(untilItCanBeEdited)->UseManualTime()->Iterations(10);

void untilItIsChecked(benchmark::State& state)
{
    openPosition(
        state,
        [](PositionEditorPage& page) {
            const PreviewAnswer& check = page.state().facts().answers.status;
            return check.isCurrent && !check.isLoading;
        },
        250);
}
BENCHMARK(untilItIsChecked)->UseManualTime()->Iterations(10);

} // namespace
