/*
 * Prepares the process, builds the client and runs the event loop. The organization and
 * application names come before QSettings, whose default constructor derives its storage place
 * from them. The way to the server is worked out before the client starts and is handed to it. The
 * client keeps a reference to the preferences, so they are declared first and destroyed after it.
 */
#include "api/client_info.h"
#include "api/keychain_credential_store.h"
#include "api/private_file.h"
#include "api/proxy_search.h"
#include "app/application.h"
#include "ui/client_application.h"
#include "ui/theme/fonts.h"
#include "ui/theme/style.h"

#include <QSettings>

using namespace Qt::StringLiterals;

int main(int argc, char** argv)
{
    ClientApplication application(argc, argv);
    QApplication::setOrganizationName(u"Rivton"_s);
    QApplication::setApplicationName(u"Rivton"_s);
    loadFonts();
    QApplication::setStyle(new AppStyle);

    QSettings preferences;
    if (const QString place = preferences.fileName(); !place.startsWith(u'\\')) // Windows keeps them in its registry
        makePrivate(place); // earlier clients kept the session's token there
    auto* proxies = new ProxySearch;
    QNetworkProxyFactory::setApplicationProxyFactory(proxies); // which owns it
    const WayToServer wayToServer = findWayToServer(preferences, *proxies, QUrl(apiBaseUrl()));

    KeychainCredentialStore credentials;
    Application client(apiBaseUrl(), currentClientInfo(), preferences, credentials);
    client.start(locationOfLink(QApplication::arguments().value(1, u"/"_s)), wayToServer);
    return QApplication::exec();
}
