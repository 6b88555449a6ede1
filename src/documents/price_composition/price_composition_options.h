#pragma once

#include <QJsonObject>
#include <QStringList>

// Which parts of a position's price appear on paper.
struct PriceCompositionOptions {
    QString presetId = QStringLiteral("full"); // "compact", "custom", or a word of the server's own
    bool showHeader = true;
    bool showDrawing = true;
    bool showPositionDetails = true;
    bool showPriceSummary = true;
    bool showMarkupGroups = true;
    bool showComponentLines = true;
    bool showPurchasePrices = true; // this and the next one only add figures to the sections around them
    bool showSalePrices = true;
    bool showComments = true;
    bool showWarnings = true;
    bool showAudit = false;
    QStringList includedGroupKeys; // of the components

    bool hasSection() const; // else the paper stays empty

    bool operator==(const PriceCompositionOptions&) const = default;
};
QJsonObject priceCompositionOptionsJson(const PriceCompositionOptions& options);
// What the server leaves out is shown, but for the audit line.
PriceCompositionOptions parsePriceCompositionOptions(const QJsonObject& json, const QString& presetBefore);

enum class PriceCompositionPreset { compact, full };
QString codeOf(PriceCompositionPreset preset);
PriceCompositionOptions optionsOf(PriceCompositionPreset preset, const QStringList& groupKeys);

// The prices come from an issued offer, or from the present calculation when no offer is named.
QString priceCompositionSourceKey(const QString& offerId); // "current", "commercial_offer:7"
QString offerIdOfSourceKey(const QString& key);
QJsonObject priceCompositionRequestBody(const QString& offerId, const PriceCompositionOptions& options);
