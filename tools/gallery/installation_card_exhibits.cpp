/*
 * Opens the installation card for three existing samples and for a new installation. An existing
 * one is fetched by its id first and its summary is given to the card; both this fetch and the
 * card's own loading are waited out by processing events, so the card is filled when the opening
 * function returns.
 */
#include "demo/installations/installations.h"
#include "installations/card/installation_card.h"
#include "installations/records/installation_requests.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"
#include "ui/pages/scroll_page.h"

#include <QCoreApplication>

using namespace Qt::StringLiterals;

namespace {

// An empty id skips the fetch and leaves the summary at its defaults, which is how the entry for a
// new installation is made.
void openSampleInstallation(QWidget& page, const QString& id)
{
    static SampleMember planner;
    ApiClient& api = Services(planner).api;
    InstallationSummary listed;
    if (!id.isEmpty()) {
        const Task<InstallationRecord> record = fetchInstallation(api, id);
        while (!record.isReady())
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
        // This function is no coroutine and can't await, so a small inner one takes the result out
        // of the task once the loop above has seen it ready.
        [](Task<InstallationRecord> read, InstallationSummary& summary) -> Task<> {
            summary = (co_await read).summary;
        }(record, listed);
    }
    showInstallationCard(page, api, listed, {});
    const auto* sections = page.window()->findChild<ScrollPage*>();
    while (!sections->isVisible()) // the first answers of the demo service take their time
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
}

QWidget* installationPage()
{
    return new QWidget;
}

// The returned function holds its own copy of the enum value and looks the id up only when the
// page is opened.
Exhibit::Open sampleCard(SampleInstallation installation)
{
    return [=](QWidget& page) { openSampleInstallation(page, sampleInstallationId(installation)); };
}

const Exhibit cardOfOverlap(u"installation-card"_s, installationPage, sampleCard(SampleInstallation::overlap));
const Exhibit cardOfLongName(u"installation-card-long"_s, installationPage, sampleCard(SampleInstallation::longName));
const Exhibit cardOfCancelled(
    u"installation-card-cancelled"_s, installationPage, sampleCard(SampleInstallation::cancelled));
const Exhibit cardOfNew(
    u"installation-card-new"_s, installationPage, [](QWidget& page) { openSampleInstallation(page, {}); });

} // namespace
