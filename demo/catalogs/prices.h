#pragma once

#include "demo/catalogs/catalogs.h"

// What a production pays its suppliers. In the sample company every article has a usual price, but for one in ten that
// nobody has entered yet; other companies begin without any. What members write stands in
// `DemoCatalogs::purchasePrices`.

std::optional<double> purchasePriceOf(
    const DemoCatalogs& catalogs, const QString& productionId, const QString& id, double usual);
void setPurchasePrice(
    DemoCatalogs& catalogs, const QString& productionId, const QString& id, std::optional<double> price);

struct DemoMaterialPrice {
    std::optional<double> purchase;
    std::optional<double> client; // with the markup of its production
};
DemoMaterialPrice installationMaterialPriceOf(const DemoCatalogs& catalogs, const QJsonObject& material);

// By the metre, in the colour that the connection has; nobody has confirmed the price of one of them yet.
std::optional<double> connectorPriceOf(const QJsonObject& profile, const QString& finishMode);

enum class PricedGoods { profiles, fillings, hardware };
// What the finance page lists: every item of a system with its price, and those that lack one.
QJsonObject demoPriceCoverage(
    const DemoCatalogs& catalogs, PricedGoods goods, const QString& productionId, const QString& systemId);

void addPrices(DemoService& service);
void addGlazingBarPrices(DemoService& service);
void addInstallationMaterialPrices(DemoService& service);
