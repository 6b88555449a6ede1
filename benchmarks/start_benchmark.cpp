#include "benchmarks/figures.h"

#include <QCoreApplication>
#include <QProcess>

#include <sched.h>

using namespace Qt::StringLiterals;

namespace {

// Runs one of the programs beside this one until its first screen is there. Answers its memory in MB.
double start(const QString& program)
{
    QProcess process;
    process.start(QCoreApplication::applicationDirPath() + u'/' + program);
    process.waitForFinished(1000); // ms: a start that waits for something takes longer
    return process.readAllStandardOutput().toDouble();
}

void showFirstScreen(benchmark::State& state)
{
    cpu_set_t core; // the same for both programs: another one may take a fifth longer for the same work
    CPU_ZERO(&core);
    CPU_SET(sched_getcpu(), &core);
    sched_setaffinity(0, sizeof core, &core);
    compare(
        state, [] { start(u"first_screen"_s); }, [] { start(u"bare_window"_s); }, 1.8);
}
BENCHMARK(showFirstScreen)->UseManualTime()->Iterations(30);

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
