#pragma once

#include <QJsonObject>
#include <QString>
#include <QStringList>

#include <optional>

// The filling as it was when it was chosen: a saved construction can be drawn and priced after the catalog changed.
struct GlassSnapshot {
    QString id;
    QString label = QStringLiteral("Стеклопакет");
    QString formula;
    std::optional<int> thicknessMm; // nominal
    std::optional<double> thicknessExactMm;
    QStringList featureTags;
    QString fillingTypeId;
    QString fillingTypeName = QStringLiteral("Стеклопакет");
    QString fillingTypeSystemCode = QStringLiteral("glass_unit");
    QString fillingColorMode = QStringLiteral("none"); // "none", "white", "one_sided", "two_sided"
    QString fillingColorId;
    QString fillingColorName;
    QString supplierId;
    QString supplierName;

    static GlassSnapshot fromJson(const QJsonObject& json); // throws FormatError when a text is no text
    QJsonObject toJson() const;
    bool operator==(const GlassSnapshot&) const = default;
};

// Single blanks, and each tag once however it is spelled.
QStringList normalizeFeatureTags(const QJsonValue& value);
