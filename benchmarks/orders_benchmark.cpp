#include "demo/orders.h"
#include "order_data/orders_page.h"
#include "orders/order_detail_page.h"
#include "orders/order_totals_bar.h"
#include "tests/support/page_services.h"
#include "ui/fonts.h"
#include "ui/style.h"

#include <benchmark/benchmark.h>
#include <QApplication>

#include <malloc.h>

using namespace Qt::StringLiterals;

// The orders section against a demo service in the same program.

namespace {

struct Workplace : TestTheme {
    Workplace() { window.resize(1280, 800), window.show(); }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    OverlayHost window{theme};
};

void openAndClose(Workplace& at, const QString& orderId)
{
    auto* page = new OrderDetailPage(at.member, orderId);
    at.window.setPage(page);
    waitFor([&] { return page->findChild<OrderTotalsBar*>()->isVisible(); }); // shown only with the positions
    delete page;
    at.service.forgetRequests();
}

// 200 orders a step. What the first look at them leaves behind are caches; after that nothing may grow.
void memoryOfClosedOrders(benchmark::State& state)
{
    Workplace at;
    QStringList orderIds;
    for (int skip = 0; skip < 200; skip += ordersPageSize)
        for (const QJsonObject& order : finished(fetchOrdersPage(at.member.api, {.skip = skip})).items)
            orderIds << orderIdOf(order);
    const auto openAll = [&] {
        for (const QString& id : std::as_const(orderIds))
            openAndClose(at, id);
        return double(mallinfo2().uordblks) / 1024;
    };
    const double before = double(mallinfo2().uordblks) / 1024;
    const double first = openAll();
    double last = first;
    for (auto _ : state)
        last = openAll();
    state.counters["first_KB"] = first - before;
    state.counters["grown_KB"] = (last - first) / double(state.iterations());
}
BENCHMARK(memoryOfClosedOrders)->Unit(benchmark::kMillisecond)->Iterations(3);

} // namespace

int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
