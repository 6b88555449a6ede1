#pragma once

#include "app/routes/router.h"
#include "ui/services.h"

class UpdateController;

// Every location of the client and the page that stands there.
QList<Route> routeTable(const Services& services, UpdateController& updates);
std::array<QString, Branch::count> branchRoots();
