#pragma once

#include "api/api_client.h"

// A document that the server makes: a GET without a body, else a POST. Throws when the answer is no PDF: an error page
// must not be saved under the name of an offer. The file's name always ends with ".pdf".
Task<DownloadedFile> fetchPdf(ApiClient& api, QString path, QJsonValue body, QString defaultName,
    std::chrono::milliseconds longest = std::chrono::minutes(2));

// Of an issued offer. Throws std::invalid_argument when none is named.
QString commercialOfferPdfUrl(const QString& orderId, const QString& offerId);
