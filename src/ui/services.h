#pragma once

class ApiClient;
class Navigation;
class QSettings;
class SessionController;
class ThemeController;

// What lives for the whole run, made once at start-up and handed down to every page.
struct Services {
    ApiClient& api;
    SessionController& session;
    ThemeController& theme;
    QSettings& preferences;
    Navigation& navigation;
};
