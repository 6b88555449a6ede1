#pragma once

#include <QJsonObject>

// What an order's page says about the client and the place of installation. Empty: not known, or not worth a line.
struct OrderClientFacts {
    QString name;
    QString phone;
    QString address;
    QString floor; // "3, есть лифт"
    QString created; // "—" when unknown
    QString discount; // "5.00%"
    QString notes;
};

OrderClientFacts clientFactsOf(const QJsonObject& order);
QString clientShortName(const QString& name); // its last word
