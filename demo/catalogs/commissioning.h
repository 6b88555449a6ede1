#pragma once

#include "demo/catalogs/catalogs.h"

// What the server makes of a production's decisions about the hardware of one maker: the decisions themselves, over
// what it proposes, and "branch_statuses". `decided` is all that was ever saved, empty at first.
//
// Another maker gets a function of its own here and a line in the table of commissioning.cpp.
QJsonObject accadoOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided);
QJsonObject futurussOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided);
QJsonObject macoOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided);
QJsonObject rotoOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided);
QJsonObject winkhausOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided);

QJsonObject branchStatus(const QString& label, const QString& status); // an entry of "branch_statuses"
