#pragma once

#include "finance/prices/price_table.h"
#include "finance/supplier_requests/supplier_filter.h"

// The purchase prices of the fillings that a production works with, a square metre each.

const PriceTable& fillingPriceTable();

Task<QJsonObject> putGlassPrice(ApiClient& api, QString glassTypeId, QString productionId, double price);

QString fillingPriceTitle(const QJsonObject& filling); // "Стеклопакет 4-16-4, 24 мм"
QString fillingThicknessText(const QJsonObject& filling); // "24 мм", "—"
QString fillingPriceText(const PriceRow& row); // "1250.50 за м²"

QList<SupplierOption> collectGlassSuppliers(const QList<PriceRow>& rows);
