#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QStringList>

// A filling stays the object that the server keeps: these read it, and nothing that it lacks is a mistake.

// The usual characteristics of a glass unit, in the order in which they are offered. A company may add others.
extern const QStringList standardGlassFeatureTags;

bool containsIgnoringCase(const QStringList& texts, const QString& text);
// One form for each characteristic: "Аргон" and " аргон" are the same, and the first one stays.
QStringList normalizeGlassFeatureTags(const QJsonArray& values);
QStringList glassFeatureTags(const QJsonObject& filling); // older records have three flags instead

int glassThicknessMm(const QJsonObject& filling); // 0: unknown
int glassUsageCount(const QJsonObject& filling); // positions of orders
bool isGlassActive(const QJsonObject& filling); // offered in the constructor
QString glassFormulaSortKey(const QJsonObject& filling);

extern const QString missingGlassSupplierKey;
QString glassSupplierLabel(const QJsonObject& filling);
QString glassSupplierKey(const QJsonObject& filling); // one for "ООО Стекло" and "ООО СТЕКЛО"

bool isGlassUnitRecord(const QJsonObject& filling); // only these have characteristics, only the others a colour
QString glassFillingTypeLabel(const QJsonObject& filling);
QString glassTypeKey(const QJsonObject& filling);
QString glassColorModeText(const QJsonObject& filling); // "1 ст. Золотой дуб"; empty without a colour
