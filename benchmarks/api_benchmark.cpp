#include "benchmarks/figures.h"

#include "api/api_client.h"
#include "api/credential_store.h"
#include "api/desktop_cache.h"
#include "core/json.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTemporaryDir>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Prices of profile elements, as the finance screens ask for them.
QByteArray answerOfOneMegabyte()
{
    QJsonArray rows;
    for (int i = 0; i < 8700; ++i)
        rows.append(QJsonObject{{u"id"_s, u"0c2a8f5e-9a43-4f0f-8a52-%1"_s.arg(i, 12, 10, QChar(u'0'))},
            {u"name"_s, u"Створка дверная 104"_s}, {u"price"_s, i * 1.25}, {u"is_active"_s, true}});
    return encodeJson(QJsonObject{{u"rows"_s, rows}});
}

void wait(const auto& task)
{
    while (!task.isReady())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// From the question on the screen's thread to the decoded answer there.
void readFromCache(benchmark::State& state, CacheRowKind kind)
{
    const QTemporaryDir folder;
    MemoryCredentialStore credentials;
    DesktopCache cache(credentials, folder.path());
    cache.openDesktopCache(u"company"_s, u"user"_s);
    const QByteArray body = answerOfOneMegabyte();
    wait(cache.writeDesktopCacheEntry(
        {.rowKey = u"row"_s, .cacheNamespace = u"finance:1"_s, .body = body, .kind = kind}));
    double quickest = HUGE_VAL; // by the clock: it may also wait for the disk or for another thread
    for ([[maybe_unused]] auto step : state) {
        QElapsedTimer time;
        time.start();
        wait(cache.readDesktopCacheEntry(u"row"_s, kind));
        quickest = std::min(quickest, double(time.nsecsElapsed()) / 1e6);
        // Freeing one answer beside the next read would only measure the memory's lock.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    setFigure(state, quickest, 20);
}
BENCHMARK_CAPTURE(readFromCache, plain, CacheRowKind::plain)->UseRealTime();
BENCHMARK_CAPTURE(readFromCache, encrypted, CacheRowKind::encrypted)->UseRealTime();

// How long a large answer keeps the screen's thread busy, with freeing it. That ends before the next one is read: two
// threads would wait for the memory's lock.
void holdUpTheWindow(benchmark::State& state)
{
    ApiClient api(u"http://127.0.0.1"_s);
    const ApiReply reply{
        .status = 200, .headers = {{"content-type", "application/json"}}, .body = answerOfOneMegabyte()};
    setLimit(state, 4);
    for ([[maybe_unused]] auto step : state) {
        wait(api.readAnswer(reply));
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}
BENCHMARK(holdUpTheWindow)->Unit(benchmark::kMillisecond);

} // namespace
