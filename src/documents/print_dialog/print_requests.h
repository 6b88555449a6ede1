#pragma once

#include "api/api_client.h"
#include "documents/print_dialog/print_options.h"

Task<QJsonObject> fetchPrintDialogState(ApiClient& api, QString orderId, QJsonObject body);
// Kept with the order, for the next time that its offer is printed.
Task<QJsonObject> putFinancialPrintOptions(
    ApiClient& api, QString orderId, QJsonObject body, std::optional<int> revision);

Task<DownloadedFile> exportProductionSpecificationPdf(ApiClient& api, QString orderId, QJsonObject body);
Task<DownloadedFile> exportAssemblySpecificationPdf(ApiClient& api, QString orderId, QJsonObject printOptions);
