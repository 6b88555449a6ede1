#include "first_paint.h"

#include "api/credential_store.h"
#include "app/application.h"
#include "ui/theme/fonts.h"
#include "ui/theme/style.h"

#include <QSettings>

// The client as its own `main` starts it, up to the sign-in screen. There is no server: nobody waits for one here.
int main(int argc, char** argv)
{
    const QApplication application(argc, argv);
    QApplication::setOrganizationName(QStringLiteral("RivtonBenchmark"));
    loadFonts();
    QApplication::setStyle(new AppStyle);
    const FirstPaint watch("SignInScreen");
    QSettings preferences;
    MemoryCredentialStore credentials;
    Application client(QStringLiteral("http://127.0.0.1:9"), currentClientInfo(), preferences, credentials);
    client.start();
    return QApplication::exec();
}
