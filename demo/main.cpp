#include "demo/assistant/assistant.h"
#include "demo/catalogs/price_lists.h"
#include "demo/installations/installations.h"
#include "demo/people/people.h"
#include "demo/releases.h"

#include <QCommandLineParser>
#include <QDir>
#include <QFont>
#include <QGuiApplication>

#include <cstdio>
#include <limits>

using namespace Qt::StringLiterals;

// Files to upload, beside the program.
static QString writePriceLists(const DemoCatalogs& catalogs)
{
    const QDir folder(QCoreApplication::applicationDirPath() + u"/price_lists"_s);
    folder.mkpath(u"."_s);
    for (const DemoPriceList& list : demoPriceLists(catalogs))
        if (QFile file(folder.filePath(list.fileName)); file.open(QFile::WriteOnly))
            file.write(list.bytes);
    return folder.path();
}

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen"); // its documents need fonts, but nobody needs to see a window
    QGuiApplication application(argc, argv);
    // The documents ask for the program's own font, which only the program carries.
    QFont::insertSubstitutions(u"Rivton"_s, {u"Roboto"_s, u"Arial"_s, u"DejaVu Sans"_s});
    QCommandLineParser options;
    options.setApplicationDescription(u"A stand-in for the company's server, with sample data in memory."_s);
    options.addHelpOption();
    options.addOption({u"port"_s, u"Where it listens on the loopback address (8001)."_s, u"number"_s, u"8001"_s});
    options.addOption(
        {u"delay"_s, u"Waits before each answer, so that every busy state can be seen."_s, u"ms"_s, u"0"_s});
    options.addOption({u"fillings"_s, u"How many fillings the catalog has; 5000 is what the program has to bear."_s,
        u"number"_s, u"300"_s});
    options.addOption({u"old-assistant"_s, u"The assistant does not know the newest drafts yet."_s});
    options.process(application);

    DemoService service(quint16(options.value(u"port"_s).toUInt()));
    service.data<DemoReleases>().notes = sampleUpdateNotes();
    service.data<DemoInstallations>().installations =
        plannedInstallations(QDate::currentDate(), std::numeric_limits<int>::max());
    if (options.isSet(u"fillings"_s))
        service.data<DemoCatalogs>().fillings = demoFillings(options.value(u"fillings"_s).toInt());
    service.data<DemoAssistant>().isOld = options.isSet(u"old-assistant"_s);
    service.setDelay(std::chrono::milliseconds(options.value(u"delay"_s).toInt()));
    std::printf("Demo service: %s\n\nSample accounts (password: rivton)\n", qPrintable(service.url()));
    for (const DemoMember& member : service.data<DemoPeople>().members)
        std::printf("  %-26s %s\n", qPrintable(member.email), qPrintable(member.about));
    std::printf("\nInvitations, as the program's argument\n");
    for (const DemoInvitation& invitation : service.data<DemoPeople>().invitations)
        std::printf(
            "  '/invite#token=%s' %s\n", qPrintable(invitation.token), qPrintable(textOf(invitation.json, u"email")));
    std::printf("\nPrice lists to upload: %s\n", qPrintable(writePriceLists(service.data<DemoCatalogs>())));
    std::fflush(stdout);
    return QGuiApplication::exec();
}
