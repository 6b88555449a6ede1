/*
 * Times two actions in the wizard that takes a hardware system into service, each for two systems:
 * going on to the next section, and choosing another option in the last one. Workplace loads the
 * state and shows the window, openWizard() puts a new wizard there, and paint() ends a round by
 * delivering the events and drawing the frame.
 */
#include "benchmarks/figures.h"

#include "catalogs/commissioning/onboarding_wizard.h"
#include "demo/catalogs/catalogs.h"
#include "price_lists/price_list_panel.h"
#include "tests/support/page_services.h"

#include <QApplication>

using namespace Qt::StringLiterals;

// Taking a hardware system into service, with some 40 slots: from a press to the painted frame.

namespace {

constexpr double frame = 16; // ms, on a smooth display

// The theme is a base class so that it exists before window_, which is made from it.
class Workplace : TestTheme {
public:
    explicit Workplace(const QString& systemCode)
        : state(member_.api, notices_, demoMainProduction,
            {{u"hardware_system_id"_s, u"hardware-"_s + systemCode},
                {u"hardware_system"_s, QJsonObject{{u"system_code"_s, systemCode}}}})
    {
        finished(state.load());
        // Both benchmarks need the sections: one walks through them, the other reads the last.
        waitFor([this] { return !state.sections().isEmpty(); });
        window_.resize(920, 600);
        window_.show();
    }
    // With nothing but its first section made.
    std::unique_ptr<OnboardingWizard> openWizard()
    {
        auto wizard = std::make_unique<OnboardingWizard>(state, new PriceListPanel(member_, PriceListKind::hardware));
        window_.setPage(wizard.get());
        wizard->refresh();
        paint();
        return wizard;
    }
    void paint()
    {
        QCoreApplication::sendPostedEvents(); // the state tells of its change
        // Sent straight to the window, this paints what is out of date now, without waiting for
        // the event loop.
        QEvent request(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&window_, &request);
    }

private:
    DemoService service_;
    PageServices member_{service_, u"owner@rivton.test"_s};
    OverlayHost window_{theme};
    ScreenNotices notices_{window_};

public:
    // Declared last because it is built from member_ and notices_: members are made in the order
    // of their declaration, not in that of the initializer list.
    CommissioningState state;
};

void openEachSection(benchmark::State& rounds, const QString& systemCode)
{
    setLimit(rounds, frame);
    Workplace at(systemCode);
    // Declared after the workplace, so that it is freed before the state and the window it uses.
    std::unique_ptr<OnboardingWizard> wizard;
    for (auto _ : rounds) {
        if (!wizard || wizard->isLast()) {
            rounds.PauseTiming();
            // Freed first, or the old wizard would still live while the new one is made.
            wizard.reset();
            wizard = at.openWizard();
            rounds.ResumeTiming();
        }
        wizard->step(1);
        at.paint();
    }
}
BENCHMARK_CAPTURE(openEachSection, maco, u"maco-multi-matic-v1"_s);
BENCHMARK_CAPTURE(openEachSection, roto, u"roto-nx-pvc-v1"_s);

void chooseAnArticle(benchmark::State& rounds, const QString& systemCode)
{
    setLimit(rounds, frame);
    Workplace at(systemCode);
    const auto wizard = at.openWizard();
    QObject::connect(&at.state, &CommissioningState::changed, wizard.get(), &OnboardingWizard::refresh);
    while (!wizard->isLast())
        wizard->step(1);
    at.paint();
    // A copy, so that it stays valid whatever a decision does to the sections.
    const OnboardingRow row = at.state.sections().last().rows[1];
    qsizetype chosen = 0;
    for (auto _ : rounds) {
        // Counted up before use, so the choice starts at the second option and wraps round: with
        // three options it goes 1, 2, 0, 1.
        at.state.decide(row.key, row.options[++chosen % row.options.size()].code);
        at.paint();
    }
}
BENCHMARK_CAPTURE(chooseAnArticle, maco, u"maco-multi-matic-v1"_s);
BENCHMARK_CAPTURE(chooseAnArticle, roto, u"roto-nx-pvc-v1"_s);

} // namespace
