/*
 * Shows the installations calendar and the summary panel of a single installation, both fed by one
 * demo member. The data comes back asynchronously, so the calendar entry keeps the event loop
 * turning until cards appear, while the panel entry awaits its record before it opens the dialog.
 */
#include "demo/installations/installations.h"
#include "installations/calendar/installation_event_card.h"
#include "installations/calendar/installation_summary_panel.h"
#include "installations/calendar/installations_screen.h"
#include "installations/records/installation_requests.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

#include <QCoreApplication>
#include <QDeadlineTimer>

using namespace Qt::StringLiterals;

namespace {

// Created on first use and shared by both entries. Asking for the demo data here has it prepared
// before a screen sends its first request.
SampleMember& planner()
{
    static SampleMember member;
    member.service.data<DemoInstallations>(); // takes a moment
    return member;
}

// The first look at so many installations takes the service longer than a picture waits.
const Exhibit calendar(
    u"installations"_s, [] { return new InstallationsScreen(planner(), {}); },
    [](QWidget& page) {
        // Stops at the first card or after ten seconds, whichever comes first, so a calendar
        // without cards can't hold the gallery forever. Events must be processed inside the loop,
        // or the answers would never be delivered.
        const QDeadlineTimer patience(std::chrono::seconds(10));
        while (!page.findChild<InstallationEventCard*>() && !patience.hasExpired())
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    });

// The panel needs a complete record, so the dialog is built after the await and may appear when
// the opening function has already returned.
Task<> openPanel(QPointer<QWidget> page)
{
    const QString id = sampleInstallationId(SampleInstallation::longName);
    const InstallationRecord record = co_await fetchInstallation(Services(planner()).api, id);
    openDialog(*page, new InstallationSummaryPanel(record, []() -> Task<> { co_return; }));
}

const Exhibit panel(
    u"installation-panel"_s, [] { return new QWidget; }, [](QWidget& page) { openPanel(&page); });

} // namespace
