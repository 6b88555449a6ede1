/*
 * Times the component settings of a profile system and the cards of its elements. The three
 * settings benchmarks each fill a demo service with copied records, load the settings from it
 * through a signed-in client and open a section on them. The copies have to be in the service
 * before the settings are fetched. The last benchmark paints a ready screen again and again while
 * nothing in it changes.
 */
#include "benchmarks/figures.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/system_elements_screen.h"
#include "catalogs/settings_dialog/assigned_section.h"
#include "catalogs/settings_dialog/link_group_box.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/wait_for.h"

#include <QApplication>
#include <QElapsedTimer>

using namespace Qt::StringLiterals;

constexpr double frame = 16; // ms, on a smooth display

// The settings of a profile system with far more in it than the samples have.
struct LargeProfileSystem {
    // The catalogs are filled first, then the entry of system-70 is fetched, and the settings are
    // loaded from that entry.
    LargeProfileSystem()
    {
        auto& catalogs = service.data<DemoCatalogs>();
        addCopies(catalogs.elements, u"element-K-30"_s, 300);
        // With the link they are copied from, these 19 make the 20 that openGroupOf20Links
        // unfolds.
        addCopies(catalogs.elementLinks, u"link-element-F-70-element-K-30"_s, 19);
        for (const QJsonObject& entry : finished(fetchProductionProfileSystems(api, demoMainProduction)))
            if (profileSystemIdOf(entry) == "system-70"_L1)
                settings.emplace(api, notices, demoMainProduction, entry);
        finished(settings->loadProfileSystemProductionSettings());
    }
    // The id must be among the records, as the found one is read at once. The copies differ from
    // it in their id alone: element-K-30-0 up to element-K-30-299.
    static void addCopies(QList<QJsonObject>& records, const QString& id, int count)
    {
        // A copy, not a reference: appending may move the list's records to another place in
        // memory.
        QJsonObject record = *std::ranges::find(records, id, [](const QJsonObject& one) { return textOf(one, u"id"); });
        for (int i = 0; i < count; ++i) {
            record.insert("id"_L1, id + u'-' + QString::number(i));
            records.append(record);
        }
    }

    DemoService service;
    SignedInClient api{service, u"technologist@rivton.test"_s};
    AnsweredDialogs notices;
    // Empty until the constructor has fetched the entry that it is made from.
    std::optional<ProfileSettingsState> settings;
};

// The view is chosen before the section is built on the same state. Delivering the posted events
// finishes the queued work, so that the caller gets a settled section.
static std::unique_ptr<AssignedSection> openComponents(
    ProfileSettingsState& settings, ProfileProductionCategoryView view)
{
    settings.selectView(ProfileProductionSection::components, view);
    auto section = std::make_unique<AssignedSection>(settings, ProfileProductionSection::components);
    section->resize(920, 580);
    section->show();
    QCoreApplication::sendPostedEvents();
    return section;
}

static void openGroupOf20Links(benchmark::State& state)
{
    LargeProfileSystem system;
    setLimit(state, 20);
    for (auto _ : state) {
        state.PauseTiming();
        // A new section for each round, as the group of the last one is already open. It is made
        // off the clock, but goes at the end of the round, when the clock runs again.
        const auto section = openComponents(*system.settings, ProfileProductionCategoryView::assignments);
        auto* group = section->findChild<LinkGroupBox*>(u"profile-link-source-component-element-F-70"_s);
        state.ResumeTiming();
        group->setOpen(true);
        QCoreApplication::sendPostedEvents();
    }
}
BENCHMARK(openGroupOf20Links)->Iterations(30);

static void openListOf300Elements(benchmark::State& state)
{
    LargeProfileSystem system;
    setLimit(state, 2 * frame);
    // The returned section is dropped at once, so a round holds building, showing and freeing it.
    for (auto _ : state)
        openComponents(*system.settings, ProfileProductionCategoryView::catalog);
}
BENCHMARK(openListOf300Elements)->Iterations(30);

static void switchOneOf300Elements(benchmark::State& state)
{
    LargeProfileSystem system;
    const auto section = openComponents(*system.settings, ProfileProductionCategoryView::catalog);
    setLimit(state, frame);
    bool isOn = true;
    for (auto _ : state) {
        // Flipped each time, so that no round sets what is already set. The first one switches the
        // element off.
        isOn = !isOn;
        system.settings->change(withElementEnabled(system.settings->settings(), u"element-K-30"_s, isOn));
        QCoreApplication::sendPostedEvents();
    }
}
BENCHMARK(switchOneOf300Elements)->Iterations(30);

// What repaints the cards, as a hint that passes over them, must not draw their sections anew. Run it with
// QT_SCALE_FACTOR=2: on a fine screen the sections are largest.
static void elementCardsPaintedAgain(benchmark::State& state)
{
    const DemoService service;
    PageServices member(service, u"technologist@rivton.test"_s);
    TestTheme theme;
    OverlayHost window(theme.theme);
    auto* screen = new SystemElementsScreen(member, {{u"id"_s, u"system-70"_s}}, true);
    window.setPage(screen);
    window.resize(1280, 900);
    window.show();
    QElapsedTimer sinceStart;
    sinceStart.start();
    waitFor([&] { return sinceStart.hasExpired(1500); }); // the sections have come
    setLimit(state, 8);
    // Unlike update(), repaint() paints before it returns, so the round holds the whole painting.
    for (auto _ : state)
        screen->repaint();
}
BENCHMARK(elementCardsPaintedAgain);
