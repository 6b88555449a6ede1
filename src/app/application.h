#pragma once

#include "api/access_token_store.h"
#include "api/api_client.h"
#include "api/client_diagnostics.h"
#include "api/desktop_cache.h"
#include "api/proxy_search.h"
#include "api/session_controller.h"
#include "app/routes/router.h"
#include "app/running_programs.h"
#include "app/updates/client_update.h"
#include "app/window_geometry.h"
#include "ui/overlays/overlay_host.h"
#include "ui/services.h"
#include "ui/theme/theme.h"

class CredentialStore;

// Everything that lives for the whole run, in the order in which it needs each other.
class Application {
public:
    Application(const QString& baseUrl, ClientInfo client, QSettings& preferences, CredentialStore& credentials);

    // Shows the window at once. The session and the first page follow when it is known that the server still speaks
    // with this version, or when the server has no answer to that.
    // Requests begin when `wayToServer` has ended.
    void start(const QString& location = QStringLiteral("/"), std::optional<WayToServer> wayToServer = {});
    OverlayHost& window() { return window_; }
    Services services();

private:
    void shareWithOtherWindows();
    void openInterface(const std::optional<WayToServer>& wayToServer);
    void quitWhenWritten();

    RunningPrograms programs_;
    AccessTokenStore tokens_;
    DesktopCache cache_;
    ApiClient api_;
    SessionController session_;
    ClientDiagnostics diagnostics_;
    ThemeController theme_;
    UpdateController updates_;
    OverlayHost window_;
    Router* router_; // inside the window
    WindowGeometryKeeper geometry_;
    QSettings& preferences_;
    std::unique_ptr<QObject> closing_; // while the window has gone and something is still being written
    std::optional<QString> firstLocation_; // until the interface opens
};
