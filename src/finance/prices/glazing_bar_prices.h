#pragma once

#include "finance/prices/price_table.h"

// The purchase prices of glazing bars, a running metre each. They belong to no coverage and are never stored on this
// computer.

Task<QList<QJsonObject>> fetchDecorativeBarPrices(ApiClient& api, QString productionId); // inactive bars as well
Task<QJsonObject> updateDecorativeBarPrice(ApiClient& api, QString barId, QString productionId, double price);

QString glazingBarTitle(const QJsonObject& bar); // "G-18 · Шпрос 18 мм"
QString glazingBarFacts(const QJsonObject& bar); // "Межстекольный · 18 мм · Белый"
QString glazingBarPriceText(const QJsonObject& bar); // "125.5 ₽/м", as the server sent it
PriceQuestion askForGlazingBarPrice(const QJsonObject& bar);
