#include "benchmarks/figures.h"

#include "installations/calendar/installation_calendar_view.h"
#include "installations/calendar/installation_list_view.h"
#include "installations/records/installation_record.h"
#include "installations/records/lenient_json.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/signed_in_client.h"

#include <QCoreApplication>
#include <QStackedWidget>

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

namespace {

// Calendar and list of the sample company, which has some 1,800 installations.
struct Planner : TestTheme {
    Planner()
    {
        views.addWidget(new InstallationCalendarView(state));
        views.addWidget(new InstallationListView(state));
        window.setPage(&views);
        window.resize(1440, 900);
        window.show();
        state.selectCalendarDay(firstDayOfMonth(state.selectedDay()).addDays(-16)); // in a month full of work
        finished(state.reloadInstallationsScreen());
        paint();
    }
    void paint()
    {
        QCoreApplication::processEvents();
        window.repaint();
    }
    // The longest of all rounds, from the press to the picture.
    void measure(benchmark::State& rounds, const std::function<void(int round)>& press)
    {
        constexpr double frame = 16; // ms, on a smooth display
        double worst = 0;
        int round = 0;
        press(round++); // fonts and pictograms are drawn for the first time
        paint();
        for (auto _ : rounds) {
            const double before = processorTime();
            press(round++);
            paint();
            worst = std::max(worst, processorTime() - before);
        }
        setFigure(rounds, worst, frame);
    }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    AnsweredDialogs notices;
    InstallationsState state{member.api, member.session, notices};
    OverlayHost window{theme};
    QStackedWidget views;
};

void anotherDayOfInstallations(benchmark::State& rounds)
{
    Planner planner;
    const QDate first = planner.state.shownMonth();
    planner.measure(rounds, [&](int round) { planner.state.selectCalendarDay(first.addDays(round % 28)); });
}
BENCHMARK(anotherDayOfInstallations)->Iterations(100);

void anotherInstaller(benchmark::State& rounds)
{
    Planner planner;
    const QList<InstallationAssignee> installers = planner.state.installerChoices();
    planner.measure(
        rounds, [&](int round) { planner.state.changeInstallerFilter(installers[round % installers.size()].id); });
}
BENCHMARK(anotherInstaller)->Iterations(100);

void anotherTabOfInstallations(benchmark::State& rounds)
{
    Planner planner;
    planner.measure(rounds, [&](int round) { planner.views.setCurrentIndex((round + 1) % 2); });
}
BENCHMARK(anotherTabOfInstallations)->Iterations(100);

} // namespace
