#pragma once

#include "construction/profiles/profile_snapshot.h"

#include <QStringList>

// An entry that the constructor offers for choice: a profile system of the production, or a filling.
struct ConstructorCatalogItem {
    QString id;
    QString name; // as it is shown
    QString formula;
    ProfileSystemType systemType = ProfileSystemType::window;
    QString frameArticle;
    QString mullionArticle;
    QString profileStrikeGeometryCode;
    QJsonObject profileStrikeGeometry;
    std::optional<int> hardwareGrooveAxisMm;
    QString profileHardwareCouplingKey;
    std::optional<int> frameWidthMm;
    std::optional<int> sashWidthMm;
    std::optional<int> mullionWidthMm;
    std::optional<int> thicknessMm;
    std::optional<double> thicknessExactMm;
    QStringList featureTags;
    QString fillingTypeId;
    QString fillingTypeName = QStringLiteral("Стеклопакет");
    QString fillingTypeSystemCode = QStringLiteral("glass_unit");
    QString fillingColorMode = QStringLiteral("none");
    QString fillingColorId;
    QString fillingColorName;
    QString supplierId;
    QString supplierName;
    int orderUsageCount = 0; // orders with this filling
    std::optional<int> glazingGapMm;
    QJsonObject aluminumThresholdNode;
    bool disabledInProduction = false; // listed only because the construction refers to it
    bool isDefault = false;
    ProfileDrawingMetrics drawingMetrics;

    // Equal when they offer the same: widths of profiles and the last two flags take no part.
    bool operator==(const ConstructorCatalogItem& other) const;
};

size_t qHash(const ConstructorCatalogItem& item, size_t seed = 0);

// From the server's lists; both throw FormatError when a value has the wrong kind.
ConstructorCatalogItem parseGlassTypeCatalogItem(const QJsonObject& json);
ConstructorCatalogItem parseProfileSystemCatalogItem(const QJsonObject& json);
// "frame_profile_visible_mm" and its like, from which the sizes of a drawing follow.
ProfileDrawingMetrics parseProfileSystemDrawingGeometry(const QJsonObject& json);

// "4M1-16-4M1 (24 мм) · белый"
QString glassOptionLabel(const ConstructorCatalogItem& glass);
QString fillingColorWords(const QString& mode, const QString& color); // "1 ст. Золотой дуб"; empty without a colour
QString thicknessLabel(std::optional<double> exactMm, std::optional<int> wholeMm); // "24 мм", or empty
QString formatTrimmedNumber(double number); // at most two decimals, with a point
