#pragma once

#include "api/session_state.h"
#include "app/shell/destinations.h"
#include "ui/dialogs/dialog.h"

enum class DrawerChoice { section, activity, leaveSupportSession, changePassword, signOut };

struct DrawerAnswer {
    DrawerChoice choice;
    int section = -1; // index of the destination
};

struct DrawerContent {
    QList<ShellDestination> destinations;
    QString path; // where the member is now
    SessionState session;
    bool offersSupportExit = false;
    QString versionLabel;
};

// The sections and the member's actions of a narrow window, sliding in from the left.
QFuture<std::optional<DrawerAnswer>> openNavigationDrawer(QWidget& shell, const DrawerContent& content);
