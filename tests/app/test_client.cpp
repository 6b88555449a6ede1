/*
 * Builds, restarts and operates the client under test, while the service, settings and credentials
 * stay with TestClient.
 */
#include "tests/app/test_client.h"

#include <QDir>

using namespace Qt::StringLiterals;

TestClient::TestClient(const QString& location, int theme, const std::function<void(DemoService&)>& prepare)
{
    if (prepare)
        prepare(service);
    preferences.settings.setValue("theme_index", theme);
    restart(location);
}

void TestClient::restart(const QString& location, std::optional<WayToServer> wayToServer)
{
    // The old application has to go first: the assignment alone would build the new one while the
    // old still used the same settings and credentials.
    application_.reset();
    application_ = std::make_unique<Application>(service.url(),
        ClientInfo{.version = u"1.4.2"_s, .build = u"57"_s, .platform = u"windows"_s, .deviceName = u"test"_s},
        preferences.settings, credentials);
    application_->start(location, wayToServer);
}

void TestClient::signIn(const QString& email)
{
    type(window(), u"sign-in-email"_s, email);
    type(window(), u"sign-in-password"_s, u"rivton"_s);
    click(window(), u"sign-in-button"_s);
    // The result is ignored, as some tests sign in to see it fail; they check the screen
    // themselves.
    waitFor([this] { return location() != "/login"_L1; });
}

void TestClient::open(const QString& location)
{
    application_->services().navigation.goTo(location);
}

void TestClient::picture(const QString& name)
{
    const QString folder = qEnvironmentVariable("RIVTON_PICTURES");
    if (!folder.isEmpty())
        window().grab().save(QDir(folder).filePath(name + u".png"_s));
}
