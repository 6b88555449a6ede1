#include "benchmarks/figures.h"

#include "installations/records/installation_record.h"
#include "installations/records/lenient_json.h"
#include "tests/support/signed_in_client.h"

using namespace Qt::StringLiterals;

// Without a period the list gets every installation that a company ever had, on the interface's own thread.
static void readThreeThousandInstallations(benchmark::State& state)
{
    constexpr int count = 3000;
    const DemoService service;
    SignedInClient api(service);
    const QJsonArray known = finished(api.getList(u"/api/installations"_s));
    QJsonArray many;
    for (int i = 0; i < count; ++i)
        many.append(known[i % known.size()]);
    const QByteArray answer = encodeJson(QJsonObject{{u"items"_s, many}});
    setLimit(state, 100);
    for (auto _ : state)
        benchmark::DoNotOptimize(readList(decodeJson(answer), parseInstallationSummary));
    state.SetLabel(std::to_string(answer.size() / 1024) + " KB");
}
BENCHMARK(readThreeThousandInstallations);
