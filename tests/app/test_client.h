#pragma once

#include "api/credential_store.h"
#include "app/application.h"
#include "demo/demo_service.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

// The whole client against a demo service of its own.
//
//     TestClient client;
//     client.signIn("owner@rivton.test");
//     client.open(u"/settings"_s);
class TestClient {
public:
    // `prepare` changes the server's data before the client asks for them.
    explicit TestClient(const QString& location = QStringLiteral("/"), int theme = 0,
        const std::function<void(DemoService&)>& prepare = {});

    void signIn(const QString& email); // with the sample password, by the form
    void open(const QString& location);
    OverlayHost& window() { return application_->window(); }
    Services services() const { return application_->services(); }
    QString location() const { return services().navigation.location(); }
    // As if the program had been closed and started again.
    void restart(const QString& location = QStringLiteral("/"), std::optional<WayToServer> wayToServer = {});

    // Saves what the window shows into the folder that RIVTON_PICTURES names, to be looked at. Nothing without one.
    void picture(const QString& name);

    DemoService service;
    MemoryCredentialStore credentials;
    TestPreferences preferences;

private:
    std::unique_ptr<Application> application_;
};
