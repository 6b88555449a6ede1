#pragma once

#include "demo/catalogs/catalogs.h"

// The estimate of an installation: works from the company's price list, materials from the catalog of its production.

// What the rules of the materials count.
struct DemoProductFigures {
    int units = 0;
    double perimeterM = 0;
    double areaM2 = 0;
};

// By the rules of the production's active materials; those that are chosen by hand are left out. In the form in which
// the server suggests them.
QList<QJsonObject> suggestedMaterials(
    const DemoCatalogs& catalogs, const QString& productionId, const DemoProductFigures& figures);

// A line, still without an id, with the names of the catalog. `entry` is a work or a material.
QJsonObject installationLine(
    const QJsonObject& entry, double quantity, std::optional<double> sale, std::optional<double> cost);

void setLinePrices(QJsonObject& line, std::optional<double> sale, std::optional<double> cost); // of one unit

QList<QJsonObject> sampleWorks(); // the price list
QList<QJsonObject> sampleLines(int windows, bool isPriced); // if not, some materials lack their price
