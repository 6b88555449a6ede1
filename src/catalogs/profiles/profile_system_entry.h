#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

// A system of the master catalog as the catalog page lists it: with what the production does with it under
// "production_entry", when it has an entry of its own.

QList<QJsonObject> withProductionEntries(QList<QJsonObject> catalog, const QList<QJsonObject>& entries); // sorted
QList<QJsonObject> sortProductionProfileSystems(QList<QJsonObject> systems); // active ones first, then by name

QJsonObject productionEntryOf(const QJsonObject& system);
bool isEnabledInProduction(const QJsonObject& system);
bool isProductionDefault(const QJsonObject& system);
bool isActiveSystem(const QJsonObject& system); // in the master catalog
bool isWindowSystem(const QJsonObject& system); // only these have a default

QString systemTypeLabel(const QJsonObject& system);
QString grooveAxisLabel(const QJsonObject& system); // "Паз 13 мм"; empty for other axes than 9 and 13
QString sealThicknessLabel(const QJsonObject& system); // "Уплотнение 4,5 мм", or empty
