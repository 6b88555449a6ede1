#include "benchmarks/figures.h"

#include <cstdio>
#include <ctime>
#include <sys/resource.h>

namespace {

double millisecondsOf(const std::function<void()>& work)
{
    const double before = processorTime();
    work();
    return processorTime() - before;
}

class FigureReporter : public benchmark::BenchmarkReporter {
public:
    bool isOver = false;

    bool ReportContext(const Context& /*context*/) override
    {
        std::printf("%-36s %14s %14s %8s %8s\n", "", "value", "reference", "ratio", "limit");
        return true;
    }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs)
            if (run.run_type == Run::RT_Iteration)
                report(run);
        std::fflush(stdout);
    }

private:
    static double counter(const Run& run, const char* name)
    {
        const auto found = run.counters.find(name);
        return found == run.counters.end() ? 0 : found->second.value;
    }

    static std::string nameOf(const Run& run) // without how it was measured
    {
        const auto& name = run.run_name;
        return name.args.empty() ? name.function_name : name.function_name + '/' + name.args;
    }

    void report(const Run& run)
    {
        if (run.error_occurred) {
            std::printf("%-36s %s\n", nameOf(run).c_str(), run.error_message.c_str());
            isOver = true;
            return;
        }
        const bool isRealTime = !run.run_name.time_type.empty();
        const double seconds =
            (isRealTime ? run.real_accumulated_time : run.cpu_accumulated_time) / double(run.iterations);
        const double value = run.counters.contains("value") ? counter(run, "value") : seconds * 1000;
        const double reference = counter(run, "reference");
        const double limit = counter(run, "limit");
        const double measured = reference > 0 ? value / reference : value;
        const char* unit = run.report_label.empty() ? "ms" : run.report_label.c_str();

        std::printf("%-36s %11.3f %-2s ", nameOf(run).c_str(), value, unit);
        if (reference > 0)
            std::printf("%11.3f %-2s %8.2f ", reference, unit, measured);
        else
            std::printf("%14s %8s ", "", "");
        if (limit > 0)
            std::printf("%8g%s", limit, measured > limit ? "  OVER" : "");
        std::printf("\n");
        isOver = isOver || (limit > 0 && measured > limit);
    }
};

} // namespace

double processorTime()
{
    timespec own{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &own);
    rusage started{};
    getrusage(RUSAGE_CHILDREN, &started);
    const auto inMs = [](const timeval& time) { return double(time.tv_sec) * 1e3 + double(time.tv_usec) / 1e3; };
    return double(own.tv_sec) * 1e3 + double(own.tv_nsec) / 1e6 + inMs(started.ru_utime) + inMs(started.ru_stime);
}

void setLimit(benchmark::State& state, double most)
{
    state.counters["limit"] = most;
}

void setFigure(benchmark::State& state, double value, double most, const char* unit)
{
    state.counters["value"] = value;
    state.counters["limit"] = most;
    state.SetLabel(unit);
}

void compare(benchmark::State& state, const std::function<void()>& work, const std::function<void()>& reference,
    double mostTimes)
{
    work(); // both find warm caches
    reference();
    double value = 0, beside = 0;
    for ([[maybe_unused]] auto round : state) {
        const double one = millisecondsOf(work), other = millisecondsOf(reference);
        value += one;
        beside += other;
        state.SetIterationTime((one + other) / 1000);
    }
    state.counters["value"] = value / double(state.iterations());
    state.counters["reference"] = beside / double(state.iterations());
    state.counters["limit"] = mostTimes;
}

int runFigures()
{
    FigureReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.isOver ? 1 : 0;
}
