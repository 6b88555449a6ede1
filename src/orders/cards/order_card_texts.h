#pragma once

#include <QJsonObject>
#include <QString>

// What the cards and tables of orders say about an order; "—" stands for what is unknown.

QString orderClientText(const QJsonObject& order);
QString orderAddressText(const QJsonObject& order);
QString orderStatusDetailText(const QJsonObject& order); // "Ждёт стекло · С монтажом"; may be empty
QString responsibleManagerLabel(const QJsonObject& order);
QString formatOrderListDate(const QJsonObject& order); // when it was created
QString orderItemsSummaryText(const QJsonObject& order); // "3 позиции · 128 400 ₽"
QString positionCountWord(qint64 count);

// Of its installation.
QString orderInstallationDateText(const QJsonObject& installation); // "12.03.26 · 09:30"
QString installationAssigneeText(const QJsonObject& installation); // may be empty
