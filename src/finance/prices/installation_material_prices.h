#pragma once

#include "finance/prices/price_table.h"

// What a production pays for the materials of its installations. The server calculates from it, and from one common
// markup, what clients pay.

const PriceTable& installationMaterialPriceTable();

// Both answer the new coverage.
Task<QJsonObject> patchMaterialPurchasePrice(
    ApiClient& api, QString materialId, QString productionId, std::optional<double> price); // nothing: it is taken away
Task<QJsonObject> putInstallationMaterialsMarkup(ApiClient& api, QString productionId, double percent);

QString installationMaterialPriceLabel(std::optional<double> price, const QString& unit); // "12.5 ₽ / шт"
StatusChipOptions materialStatusChip(const PriceRow& row);
