#pragma once

#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"

// Lays bars on positions of the order and keeps them, as the client asks for it.
void storeGlazingBars(const DemoCatalogs& catalogs, DemoOrder& order, const QJsonObject& request);
