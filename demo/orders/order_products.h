#pragma once

#include <QJsonObject>
#include <QList>

// What is sold: positions without an id, a number, a quantity and a price. They are made once and shared by all orders.
struct DemoProduct {
    QString sample; // its name in the samples library
    QJsonObject item;
};
const QList<DemoProduct>& demoProducts(); // one of each construction
const QList<DemoProduct>& usualDemoProducts(); // what most orders consist of

// An assembled position. Its modules carry such positions as `item`.
const QList<QJsonObject>& demoAssemblies();

double demoPriceOf(const QJsonObject& item); // roubles a piece; the same sizes always cost the same

// Writes the price and what follows from it: the cost, the sum for all pieces, whether anything is missing. 0 says that
// a purchase price is missing.
void setPrice(QJsonObject& item, double unitPrice);
// An assembled position costs what its modules and connectors cost.
void priceAssembly(QJsonObject& group, const QList<QJsonObject>& items);
void setPosition(QJsonObject& position, int number, const QString& label); // "3 · Кухня"
