#pragma once

#include <QJsonObject>
#include <QStringList>

#include <optional>

// The materials that a position needs beyond its construction, as the server works them out: extenders, connectors,
// window sills, nets. Prices are the client's, in roubles.

struct AdditionalMaterialItem {
    QString side; // on which an extender stands: "top", "right", "bottom", "left"; or empty
    int stackIndex = 0; // of extenders on one side, from the frame outwards
    std::optional<double> widthMm;
    QString article;
    QString name;
    QString colorLabel;
    std::optional<double> lengthMm;
    std::optional<double> quantity; // for the whole position
    std::optional<double> pricePerMeter;
    std::optional<double> total;
    QString sourceBadge; // "Из конструктора"

    bool lacksPrice() const { return !pricePerMeter || !total; }
};

struct AdditionalMaterialsGroup {
    QString key; // of its category
    QString status; // "ready", "empty", "blocked"
    QList<AdditionalMaterialItem> items;
    std::optional<double> total;
};

struct AdditionalMaterialsPosition {
    QString label;
    QString profileSystemLabel;
    std::optional<double> frameWidthMm, frameHeightMm;
    std::optional<double> mountingWidthMm, mountingHeightMm;
    QString previewUrl;
    bool isAssembly = false;
};

struct AdditionalMaterialsSummary {
    AdditionalMaterialsPosition position;
    QList<AdditionalMaterialsGroup> groups; // each category once
    QString pricingStatus; // "price_ready", "price_partial", "price_incomplete"
    std::optional<double> total;
    QStringList blockers; // what is in the way of a full price

    const AdditionalMaterialsGroup* group(const QString& key) const; // or null
};

// What the answer lacks about the position comes from its record in the order.
AdditionalMaterialsSummary parseAdditionalMaterialsSummary(const QJsonObject& answer, const QJsonObject& item);

// The categories as the client shows them, whatever groups the server sends.
struct AdditionalMaterialsCategory {
    QString key;
    QString label;
    QString icon;
    bool isFromConstruction = false; // else it is added by hand
    bool isForAssemblies = false;
};
const QList<AdditionalMaterialsCategory>& additionalMaterialsCategories();
QList<AdditionalMaterialsCategory> visibleCategories(const AdditionalMaterialsSummary& summary);

// Extenders stand together by side, each side from the frame outwards.
struct SideOfMaterials {
    QString title; // "Сверху"
    QList<AdditionalMaterialItem> items;
};
QList<SideOfMaterials> materialsBySide(const QList<AdditionalMaterialItem>& items);

// The line below the extenders: whether their price can be relied on.
struct MaterialsPriceState {
    QString headline;
    QString detail;
    bool isHeadlineAlert = false;
    bool isDetailAlert = false;
    std::optional<double> total;
};
MaterialsPriceState priceStateOf(const AdditionalMaterialsSummary& summary, const AdditionalMaterialsGroup& group);
