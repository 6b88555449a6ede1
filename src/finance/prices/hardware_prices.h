#pragma once

#include "finance/prices/price_table.h"

// The purchase prices of the articles of a hardware system, a piece or a set as each is bought. Articles for doors come
// from several suppliers, who can be asked for their prices from here.

const PriceTable& hardwarePriceTable(FinanceHardwareScope scope);

Task<QJsonObject> putHardwareArticlePrice(ApiClient& api, QString articleId, PricePlace place, double price);

QString hardwareArticlePriceLabel(const PriceRow& article); // "850 за штуку"
