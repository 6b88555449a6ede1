#include "api/desktop_cache.h"
#include "ui/client_application.h"
#include "ui/platform/announce.h"
#include "ui/theme/fonts.h"
#include "ui/theme/style.h"
#include <gtest/gtest.h>

#include <QDir>
#include <QStandardPaths>

// What the libraries leave behind fails no test, however the program was started.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libQt6\nleak:libglib\nleak:libdbus\n";
}
extern "C" const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Widgets need an application, and tests never touch the settings, files and secrets of the person who runs them.
int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere"); // no key ring answers there
    QStandardPaths::setTestModeEnabled(true);
    QApplication::setOrganizationName(QStringLiteral("RivtonTest-%1").arg(QCoreApplication::applicationPid()));
    testing::InitGoogleTest(&argc, argv);
    const ClientApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();
    voice = [](const QString&) {}; // what is said must not be found on the screen
    const int result = RUN_ALL_TESTS();
    QDir(DesktopCache::usualFolder()).removeRecursively(); // it carries the number of this run
    QDir(QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation) + u'/'
        + QCoreApplication::organizationName())
        .removeRecursively();
    return result;
}
