#include "assistant/contracts/workspace_read.h"
#include "assistant/conversation/message_route.h"
#include "benchmarks/figures.h"
#include "tests/assistant/contracts/answer_samples.h"

using namespace Qt::StringLiterals;

namespace {

// A large facade with the hardware of all its sashes.
QByteArray answerWithHardwareLines(int count)
{
    QJsonObject answer = answer_samples::materialPrices();
    QJsonObject hardware = objectOf(answer, u"hardware_bom");
    QJsonObject line = listOf(hardware, u"lines").first().toObject();
    QJsonArray lines;
    for (int number = 0; number < count; ++number) {
        line.insert("line_key"_L1, u"line-%1"_s.arg(number));
        lines.append(line);
    }
    hardware.insert("lines"_L1, lines);
    answer.insert("hardware_bom"_L1, hardware);
    return encodeJson(answer);
}

// It is read between two frames, while the member looks at his drawing.
void readHardwareList(benchmark::State& state)
{
    const QByteArray answer = answerWithHardwareLines(200);
    setLimit(state, 2);
    for ([[maybe_unused]] auto step : state)
        benchmark::DoNotOptimize(readContract<AiWorkspaceReadResponse>(decodeJson(answer).toObject()));
}
BENCHMARK(readHardwareList)->Unit(benchmark::kMillisecond);

// Sent with Enter: the longest message that the field takes, in the words that the rules look for.
void routeLongMessage(benchmark::State& state)
{
    const QString text = u"окно с профилем без арочного стекла посчитай его "_s.repeated(41).left(2000);
    const RouteFacts facts{.isProductMode = true, .hasLiveDraft = true, .hasUnexpiredDraft = true};
    setLimit(state, 16);
    for ([[maybe_unused]] auto step : state)
        benchmark::DoNotOptimize(routeOf(text, facts));
}
BENCHMARK(routeLongMessage)->Unit(benchmark::kMillisecond);

} // namespace
