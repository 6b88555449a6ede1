#include "benchmarks/figures.h"

#include "demo/orders/orders.h"
#include "order_data/order_requests.h"
#include "order_data/orders_page.h"
#include "orders/list/orders_list_screen.h"
#include "orders/list/paged_orders_view.h"
#include "orders/page/order_detail_page.h"
#include "orders/positions/positions_section.h"
#include "orders/positions/positions_section_body.h"
#include "orders/prices/order_totals_bar.h"
#include "orders/statuses/order_status_operations.h"
#include "tests/support/page_services.h"
#include "ui/controls/card.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScrollBar>

#include <malloc.h>

using namespace Qt::StringLiterals;

// The orders section against a demo service in the same program.

namespace {

constexpr double frame = 16; // ms, on a smooth display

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

// 200 orders a step. What the first look at them leaves behind are caches; after that nothing may grow but the demo
// service, which notes with each request when the member was last seen: some 20 KB.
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
    const double first = openAll();
    double last = first;
    for (auto _ : state)
        last = openAll();
    setFigure(state, (last - first) / double(state.iterations()), 64, "KB");
}
BENCHMARK(memoryOfClosedOrders)->Iterations(3);

// The positions of an order of 100, as its page shows them. The answer is read outside of the page, so that the figures
// hold no work of the server.
class HundredPositions : public TestTheme {
    DemoService service_;

public:
    HundredPositions()
    {
        answer = encodeJson(finished(fetchOrderFull(member.api, sampleOrderId(SampleOrder::hundredPositions))));
    }
    struct Shown {
        explicit Shown(HundredPositions& at)
            : state(at.member.api, at.member.navigation, notices, dialogs, u"100"_s, decodeJson(at.answer).toObject())
        {
            section.resize(1400, 900);
            section.show();
            section.refresh();
        }
        QWidget screen;
        ScreenNotices notices{screen};
        ScreenDialogs dialogs{screen};
        OrderPageState state;
        PositionsSection section{state};
    };
    PageServices member{service_};
    QByteArray answer;
};

void showHundredPositions(benchmark::State& state)
{
    HundredPositions at;
    setLimit(state, 150);
    for (auto _ : state) {
        auto shown = std::make_unique<HundredPositions::Shown>(at);
        shown->section.grab();
        state.PauseTiming();
        shown.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(showHundredPositions);

void scrollHundredPositions(benchmark::State& state)
{
    HundredPositions at;
    const HundredPositions::Shown shown(at);
    QScrollBar& bar = *shown.section.findChild<PositionsSectionBody*>()->verticalScrollBar();
    QCoreApplication::processEvents();
    double worst = 0;
    int step = 60; // px for each frame
    for (auto _ : state) {
        const double before = processorTime();
        if (bar.value() + step > bar.maximum() || bar.value() + step < 0)
            step = -step;
        bar.setValue(bar.value() + step);
        QCoreApplication::processEvents();
        worst = std::max(worst, processorTime() - before);
    }
    setFigure(state, worst, frame);
}
BENCHMARK(scrollHundredPositions)->MinTime(2);

void clickQuantity(benchmark::State& state)
{
    HundredPositions at;
    HundredPositions::Shown shown(at);
    QCoreApplication::processEvents();
    const QString id = textOf(orderItemsOf(shown.state.order()).first(), u"id");
    int quantity = 0;
    setLimit(state, frame);
    for (auto _ : state) {
        shown.state.changeItemQuantity(id, quantity++ % 99 + 1);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(clickQuantity);

double answeredKilobytes(const DemoService& service)
{
    qint64 size = 0;
    for (const DemoRequest& request : service.requests())
        size += request.answerSize;
    return double(size) / 1024;
}

// What a "+" reads until the total of an order of 100 positions is the new one.
void readForAQuantity(benchmark::State& state)
{
    Workplace at;
    QWidget screen;
    ScreenNotices notices{screen};
    ScreenDialogs dialogs{screen};
    OrderPageState page(
        at.member.api, at.member.navigation, notices, dialogs, sampleOrderId(SampleOrder::hundredPositions));
    finished(page.reloadOrderDetail());
    const QString id = orderIdOf(orderItemsOf(page.order()).first());
    at.service.forgetRequests();
    int quantity = 0;
    for (auto _ : state) {
        page.changeItemQuantity(id, quantity++ % 99 + 1);
        finished(page.flushPendingQuantities());
        waitFor([&] { return page.isTotalSettled(); });
    }
    setFigure(state, answeredKilobytes(at.service) / double(state.iterations()), 32, "KB");
}
BENCHMARK(readForAQuantity)->Iterations(5);

// What the list reads to move an order of 100 positions on.
void readForTheNextStage(benchmark::State& state)
{
    Workplace at;
    const QString id = sampleOrderId(SampleOrder::hundredPositions);
    const QJsonObject order = finished(fetchOrder(at.member.api, id));
    auto* list = new QWidget;
    at.window.setPage(list);
    OrderStatusOperations operations(*list, at.member.api, at.member.navigation);
    at.service.forgetRequests();
    for (auto _ : state) {
        operations.run(OrderRowAction::changeStatus, order);
        Card* next = nullptr;
        waitFor([&] { return next = at.window.findChild<Card*>(u"order-status-forward-in_work"_s); });
        emit next->clicked();
        waitFor([&] { return !at.service.requests("PATCH").isEmpty(); });
    }
    setFigure(state, answeredKilobytes(at.service), 32, "KB");
}
BENCHMARK(readForTheNextStage)->Iterations(1);

const OrdersListScreen& openOrdersList(Workplace& at)
{
    auto* screen = new OrdersListScreen(at.member);
    at.window.setPage(screen);
    waitFor([&] { return screen->findChild<QWidget*>(u"orders-compact-card-list"_s)->isVisible(); });
    return *screen;
}

// 50 orders, from the server's answer to their picture on the screen.
void pageOfTheOrdersList(benchmark::State& state)
{
    Workplace at;
    const OrdersListScreen& screen = openOrdersList(at);
    bool isTurned = false; // until then the former page stays in sight
    QObject::connect(
        screen.findChild<PagedOrdersView*>(), &PagedOrdersView::pageTurned, &screen, [&] { isTurned = true; });
    auto* next = screen.findChild<QAbstractButton*>(u"orders-pagination-next"_s);
    auto* previous = screen.findChild<QAbstractButton*>(u"orders-pagination-previous"_s);
    setLimit(state, 50);
    for (auto _ : state) {
        isTurned = false;
        const auto answer = at.service.hold("GET", u"/api/orders/page"_s);
        (next->isEnabled() ? next : previous)->click();
        waitFor([&] { return answer->hasArrived(); });
        QElapsedTimer timer; // not the processor's time: other threads read the answer meanwhile
        timer.start();
        answer->letGo();
        waitFor([&] { return isTurned; });
        at.window.repaint();
        state.SetIterationTime(double(timer.nsecsElapsed()) / 1e9);
    }
}
BENCHMARK(pageOfTheOrdersList)->UseManualTime()->Iterations(30);

// A key in the search field, until the window shows it.
void keyInTheOrdersSearch(benchmark::State& state)
{
    Workplace at;
    auto* field = openOrdersList(at).findChild<QWidget*>(u"orders-search"_s)->findChild<QLineEdit*>();
    double worst = 0;
    for (auto _ : state) {
        const double before = processorTime();
        QKeyEvent press(QEvent::KeyPress, Qt::Key_A, {}, u"а"_s);
        QApplication::sendEvent(field, &press);
        QCoreApplication::processEvents();
        at.window.repaint();
        worst = std::max(worst, processorTime() - before);
    }
    setFigure(state, worst, frame);
}
BENCHMARK(keyInTheOrdersSearch)->Iterations(150);

} // namespace
