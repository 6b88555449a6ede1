#include "benchmarks/figures.h"

#include "demo/orders/orders.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "positions/position_editor_page.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "ui/overlays/overlay_host.h"

#include <QElapsedTimer>
#include <QTimer>

#include <ctime>

using namespace Qt::StringLiterals;

// Opening a position from its order's page, where every answer of the server takes 200 ms.

namespace {

constexpr std::chrono::milliseconds delay{200};

struct Order : TestTheme {
    Order() { window.resize(1440, 900), window.show(); }

    DemoService service;
    PageServices member{service};
    OverlayHost window{theme};
    QString id = sampleOrderId(SampleOrder::everyConstruction);
    QJsonObject whole = finished(fetchOrderFull(member.api, id));
};

// Milliseconds until the last answer that the position waits for can be seen. The limits leave room for a busy machine,
// but not for one more answer that is waited for.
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
        state, [](PositionEditorPage& page) { return !page.state().isLoading(); }, 300);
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
        550);
}
BENCHMARK(untilItIsChecked)->UseManualTime()->Iterations(10);

// The longest time that the window stands still while an assembled position is saved, with new pictures of all its
// windows. The service refuses it at once: what it does itself happens in this program, too.
void standstillOfASave(benchmark::State& state)
{
    Order order;
    const DemoOrder& assemblies = *order.service.data<DemoOrders>().find(sampleOrderId(SampleOrder::assemblies));
    const QJsonObject largest = *std::ranges::max_element(
        assemblies.groups, {}, [](const QJsonObject& group) { return listOf(group, u"modules").size(); });
    const QString id = textOf(largest, u"id"), path = u"/api/orders/%1/assembly-groups/"_s.arg(assemblies.id);
    AnsweredDialogs dialogs;
    PositionEditorState position(order.member.api, dialogs, dialogs, {.orderId = assemblies.id, .assemblyGroupId = id});
    finished(position.loadConstructorBootstrap());
    setLimit(state, 16);
    for (auto _ : state) {
        position.position().store().editDraft({}, [](PositionDraft draft) {
            for (const AssemblyModule& module : QList(draft.modules)) {
                Construction wider = module.construction;
                wider.width += 10;
                draft = withConstruction(std::move(draft), module.moduleIndex, wider);
            }
            return draft;
        });
        waitFor([&] { return position.isProfileReady(); });
        order.service.answer("POST", path + u"preview"_s, 200, QJsonObject());
        order.service.answer("PUT", path + id, 422, {});
        double longest = 0;
        std::clock_t lastTurn = std::clock(); // of all threads: it could also stand still to wait for one
        QTimer turns;
        QObject::connect(&turns, &QTimer::timeout, [&] {
            const std::clock_t now = std::clock();
            longest = std::max(longest, double(now - std::exchange(lastTurn, now)) / CLOCKS_PER_SEC);
        });
        turns.start(0);
        finished(position.savePositionFlow());
        state.SetIterationTime(longest);
    }
}
BENCHMARK(standstillOfASave)->UseManualTime()->Iterations(10);

} // namespace
