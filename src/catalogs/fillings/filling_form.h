#pragma once

#include <QJsonObject>
#include <QStringList>

#include <optional>

// A filling as its editor holds it, with all rules of the editor. A glass unit has characteristics; any other filling
// has a name in place of the formula, and a colour.
struct FillingForm {
    QString typeId;
    QString typeCode = QStringLiteral("glass_unit");
    QString formula; // or the name
    QString thickness; // as typed, in mm
    QString notes;
    QStringList tags; // the characteristics
    QString colorMode = QStringLiteral("none"); // or "white", "one_sided", "two_sided"
    QString colorId;

    bool operator==(const FillingForm&) const = default;
    bool isGlassUnit() const { return typeCode == QLatin1StringView("glass_unit"); }

    // What keeps it from being saved; empty: nothing.
    QString formulaProblem() const;
    QString thicknessProblem(const FillingForm& opened) const; // a fraction is good only where it was stored
    QString colorProblem() const;
    QJsonObject record() const;
};

// An empty filling: a new one. The type may be unknown.
QJsonObject withFeatureFlags(QJsonObject record); // three characteristics are flags as well
FillingForm initFillingEditorFields(const QJsonObject& filling, const QJsonObject& type);
bool hasColorOfCatalog(const QString& colorMode); // "none" and "white" need none

// Characteristics, as they are chosen and typed. Letter case makes no other one.
QString normalizeFeatureTag(const QString& typed);
QStringList addFeatureTag(QStringList tags, const QString& typed);
QStringList removeFeatureTag(QStringList tags, const QString& tag);
QStringList customFeatureTags(const QStringList& tags); // those that are not offered anyway

// What the server has read out of a formula; what it did not find changes nothing.
struct FormulaFeatures {
    QStringList tags;
    std::optional<qint64> thicknessMm;

    static FormulaFeatures fromJson(const QJsonObject& answer);
    bool isEmpty() const { return tags.isEmpty() && !thicknessMm; }
};
std::optional<qint64> parseSuggestedThickness(const QJsonValue& value);
