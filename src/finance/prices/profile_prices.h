#pragma once

#include "finance/prices/price_table.h"

// The purchase prices of the elements of a profile system, a piece or a metre as each is bought.

const PriceTable& profilePriceTable();

// The unit is "meter" or "piece"; throws std::invalid_argument for any other.
Task<QJsonObject> putProfileElementPrice(
    ApiClient& api, QString elementId, QString priceUnit, PricePlace place, double price);

QString profilePriceUnitOf(const QJsonObject& element); // "meter", "piece" or "unsupported"
std::optional<double> profileElementPriceOf(const QJsonObject& element);
QString profilePriceText(const PriceRow& row); // "640 ₽/шт"
QString profileRoleLabel(const QString& role);
