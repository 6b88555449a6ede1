#pragma once

#include "ui/controls/choice.h"

#include <QJsonObject>

// What installers use up: the catalog that each production has of its own. A material stays the JSON object that the
// server sent; by its rule the server proposes a quantity for an installation.

// By their codes. One that only a newer server knows stands among them while a material has it: else nobody could
// choose another one.
QList<Choice> suggestionRules(const QString& presentCode);
QString suggestionRuleLabel(const QString& code);

// With a comma; 0 for what is no number.
QString formatTrimmedDecimal(const QJsonValue& value, int mostDecimals = 4);

QList<QJsonObject> sortInstallationMaterials(QList<QJsonObject> materials);

// A material as its form holds it, with the numbers as they were typed.
struct MaterialFields {
    QString name, description, unit;
    QString rule = QStringLiteral("manual");
    QString coefficient = QStringLiteral("1");
    QString wastePercent = QStringLiteral("0");
    QString roundingStep; // empty: no rounding
    QString sortOrder = QStringLiteral("0");
    bool isActive = true;

    bool operator==(const MaterialFields&) const = default;
    static MaterialFields of(const QJsonObject& material); // an empty one: a new material
    QJsonObject record() const; // of fields without a problem
};

// What is wrong with a typed text, or nothing.
struct NumberRule {
    bool mayBeEmpty = false;
    bool mayBeZero = true;
};
QString validateMaterialNumber(const QString& typed, NumberRule rule = {});
QString validateSortOrder(const QString& typed);
