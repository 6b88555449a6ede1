#pragma once

#include "api/api_client.h"
#include "price_lists/price_list_target.h"
#include "ui/dialogs/pick_file.h"

// The server reads a supplier's price list in three steps: it takes the file, matches its rows against the catalog, and
// writes the chosen ones.

Task<QJsonObject> uploadPriceList(ApiClient& api, PriceListTarget target, PickedFile file);
Task<QJsonObject> previewPriceImport(ApiClient& api, PriceListKind kind, QString importId, QJsonObject columns);
// "apply" takes over prices, "confirm-assortment" leaves what the list has. What this computer remembers of the catalog
// and its prices goes then, also when the answer got lost.
Task<QJsonObject> writePriceImport(
    ApiClient& api, PriceListTarget target, QString importId, QString action, QJsonObject body);

// The confirmed price list that restricts the assortment; nothing: there is none.
Task<std::optional<QJsonObject>> fetchPriceListAttachment(ApiClient& api, PriceListTarget target);
Task<QJsonObject> deletePriceListAttachment(ApiClient& api, PriceListTarget target); // answers nothing
std::optional<QJsonObject> attachmentIn(const QJsonObject& answer);

Task<> invalidateFinanceCache(ApiClient& api, QString productionId); // after each write of purchase prices
