#include "ui/client_application.h"
#include "ui/theme/fonts.h"
#include "ui/theme/style.h"
#include <gtest/gtest.h>

#include <QStandardPaths>

// Widgets need an application, and tests never touch the settings and files of the person who runs them.
int main(int argc, char** argv)
{
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QStandardPaths::setTestModeEnabled(true);
    QApplication::setOrganizationName(QStringLiteral("RivtonTest-%1").arg(QCoreApplication::applicationPid()));
    testing::InitGoogleTest(&argc, argv);
    const ClientApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();
    return RUN_ALL_TESTS();
}
