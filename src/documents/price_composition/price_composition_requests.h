#pragma once

#include "api/api_client.h"

// Where the prices of a document may come from.
struct PriceSourceOption {
    QString offerId; // empty: the present calculation
    QString label;
    bool isEnabled = true;

    static PriceSourceOption fromJson(const QJsonObject& json);
};

// Components that are printed together or not at all.
struct ComponentGroup {
    QString key; // one without a key cannot be chosen
    QString label;
    int lineCount = 0;
    bool hasMissingPrice = false;

    static ComponentGroup fromJson(const QJsonObject& json);
    bool operator==(const ComponentGroup&) const = default;
};

// What can be printed of one position's price.
struct PriceCompositionDialogState {
    QJsonObject options; // as the server has them now
    QList<PriceSourceOption> sourceOptions;
    QList<ComponentGroup> availableGroups;
    QStringList mandatoryWarnings; // no document goes without them
    QString sourceLabel;
    bool canExportPdf = true;

    static PriceCompositionDialogState fromJson(const QJsonObject& json);
    QStringList groupKeys() const;
};

Task<PriceCompositionDialogState> fetchPriceCompositionDialogState(
    ApiClient& api, QString orderId, QString itemId, QJsonObject body);
Task<DownloadedFile> exportPriceCompositionPdf(ApiClient& api, QString orderId, QString itemId, QJsonObject body);
