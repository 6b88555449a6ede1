#pragma once

#include "core/json.h"

// What belongs to a position besides its construction: extender profiles, window sills, slopes and the like, with the
// client's prices. The server works it out.

struct AdditionalMaterialItem {
    QString side; // "top", "right", "bottom", "left" or empty
    int stackIndex = 0; // of an extender on its side, counted from the frame
    std::optional<double> widthMm;
    QString article; // "—" when unknown
    QString name;
    QString colorLabel;
    std::optional<double> lengthMm;
    std::optional<double> quantity; // for all pieces of the position
    std::optional<double> customerPricePerMeter; // roubles
    std::optional<double> customerTotal; // roubles, for the whole position
    QString sourceBadge; // where it was added

    bool lacksPrice() const { return !customerPricePerMeter || !customerTotal; }
};

struct AdditionalMaterialsGroup {
    QString key;
    QString label;
    QString source; // "constructor" or "legacy"
    QString status; // "ready", "empty", "blocked"
    QList<AdditionalMaterialItem> items;
    std::optional<double> customerTotal;
};

struct AdditionalMaterialsPosition {
    QString label; // "—" when unknown
    QString profileSystemLabel;
    std::optional<double> frameWidthMm;
    std::optional<double> frameHeightMm;
    std::optional<double> mountingWidthMm;
    std::optional<double> mountingHeightMm;
    QString previewUrl; // a data URL or an address; may be empty
    bool isAssembly = false;
};

struct AdditionalMaterialsSummary {
    AdditionalMaterialsPosition position;
    QList<AdditionalMaterialsGroup> groups; // each key once
    QString pricingStatus; // "price_ready", "price_partial", "price_incomplete" or "unknown"
    std::optional<double> customerTotal;
    QStringList blockers; // why it cannot be calculated in full

    const AdditionalMaterialsGroup* group(QStringView key) const; // or null
};

// `item` is the position as the order has it: it fills in what the answer leaves out.
AdditionalMaterialsSummary parseAdditionalMaterialsSummary(const QJsonObject& answer, const QJsonObject& item);

// The shelves that people look through, always the same and in this order.
enum class AdditionalMaterialsSection { construction, manual };
struct AdditionalMaterialsCategory {
    QString key;
    QString label;
    AdditionalMaterialsSection section = AdditionalMaterialsSection::manual;
    bool isAssemblyOnly = false;
};
const QList<AdditionalMaterialsCategory>& additionalMaterialsCategories();
QList<AdditionalMaterialsCategory> visibleMaterialsCategories(const AdditionalMaterialsSummary& summary);
