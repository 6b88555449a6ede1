#include "benchmarks/figures.h"

#include <QCoreApplication>
#include <QProcess>

using namespace Qt::StringLiterals;

namespace {

// Runs one of the programs beside this one until its first screen is there. Answers its memory in MB.
double start(const QString& program)
{
    QProcess process;
    process.start(QCoreApplication::applicationDirPath() + u'/' + program);
    process.waitForFinished();
    return process.readAllStandardOutput().toDouble();
}

void showFirstScreen(benchmark::State& state)
{
    compare(
        state, [] { start(u"first_screen"_s); }, [] { start(u"bare_window"_s); }, 2);
}
BENCHMARK(showFirstScreen)->UseManualTime()->Iterations(60); // the quickest one of fewer is a matter of luck

void holdFirstScreen(benchmark::State& state)
{
    double memory = 0;
    for ([[maybe_unused]] auto round : state)
        memory = start(u"first_screen"_s);
    if (memory > 0)
        setFigure(state, memory, 90, "MB");
    else
        state.SkipWithError("The first screen does not come");
}
BENCHMARK(holdFirstScreen)->Iterations(1);

} // namespace
