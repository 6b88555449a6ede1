#pragma once

#include "api/session_state.h"
#include "app/routes/branch.h"

#include <QStringList>

// One section in the rail, the drawer or the bottom bar.
struct ShellDestination {
    QString path;
    QString label;
    QString shortLabel; // for the bottom bar; empty: the label
    QString icon;
    QString selectedIcon;
    Branch::Index branch;
    QStringList furtherPrefixes = {}; // other places that belong to the section
};

QList<ShellDestination> shellDestinations(const SessionState& session); // those that the member may use
QList<ShellDestination> bottomBarDestinations(const QList<ShellDestination>& destinations);

bool isDestinationSelected(const ShellDestination& destination, const QString& path);
int selectedDestinationIndex(const QList<ShellDestination>& destinations, const QString& path); // -1: none

// The module that the activity journal shows first when it opens over this place; empty: all.
QString activitySectionOfLocation(const QString& path);

// A server on this machine or on the developers' network.
bool isLocalServer(const QString& baseUrl);
