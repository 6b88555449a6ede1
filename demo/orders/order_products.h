#pragma once

#include "demo/catalogs/catalogs.h"

// What is sold: positions without an id, a number, a quantity and a price. They are made once and shared by all orders.
struct DemoProduct {
    QString sample; // its name in the samples library
    QJsonObject item;
};
const QList<DemoProduct>& demoProducts(); // one of each construction
const QList<DemoProduct>& usualDemoProducts(); // what most orders consist of

// An assembled position. Its modules carry such positions as `item`.
const QList<QJsonObject>& demoAssemblies();

// Writes what the server adds to a position, all of it made from the configuration: sizes, names, summary, status,
// costs.
void completePosition(
    const DemoCatalogs& catalogs, QJsonObject& item, const QString& productionId = demoMainProduction);
// The answer to a position that cannot be saved at all: a profile that is not to be had, a slope that nobody can weld.
std::optional<DemoReply> refusalToSave(
    const DemoCatalogs& catalogs, const QJsonObject& item, const QString& productionId);
void setPosition(QJsonObject& position, int number, const QString& label); // "3 · Кухня"
