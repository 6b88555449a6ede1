#pragma once

#include "demo/catalogs/catalogs.h"

// What a production pays its suppliers. Every article has a usual price, but for one in ten that nobody has entered
// yet; what members write stands in `DemoCatalogs::purchasePrices`.

std::optional<double> purchasePriceOf(
    const DemoCatalogs& catalogs, const QString& productionId, const QString& id, double usual);
void setPurchasePrice(
    DemoCatalogs& catalogs, const QString& productionId, const QString& id, std::optional<double> price);

void addPrices(DemoService& service);
void addGlazingBarPrices(DemoService& service);
void addInstallationMaterialPrices(DemoService& service);
