#include "api/client_info.h"
#include "api/keychain_credential_store.h"
#include "app/application.h"
#include "ui/fonts.h"
#include "ui/style.h"

#include <QApplication>
#include <QSettings>

using namespace Qt::StringLiterals;

namespace {

// An error that leaves a slot would end the program with everything that was typed. It becomes a report instead.
class Program : public QApplication {
public:
    using QApplication::QApplication;

    bool notify(QObject* receiver, QEvent* event) override
    {
        try {
            return QApplication::notify(receiver, event);
        } catch (const Abandoned&) {
            return true;
        } catch (...) {
            if (onUnhandledError)
                onUnhandledError(std::current_exception());
            return true;
        }
    }
};

} // namespace

int main(int argc, char** argv)
{
    Program program(argc, argv);
    QApplication::setOrganizationName(u"Rivton"_s);
    QApplication::setApplicationName(u"Rivton"_s);
    loadFonts();
    QApplication::setStyle(new AppStyle);

    QSettings preferences;
    KeychainCredentialStore credentials;
    Application client(apiBaseUrl(), currentClientInfo(), preferences, credentials);
    client.start(locationOfLink(QApplication::arguments().value(1, u"/"_s)));
    return QApplication::exec();
}
