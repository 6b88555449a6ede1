#pragma once

#include "installations/records/installation_catalog_item.h"

#include <QJsonObject>

// A work of the company's price list as its form holds it, with the numbers as they were typed.
struct WorkFields {
    QString name, description;
    QString unit = QStringLiteral("шт.");
    QString salePrice = QStringLiteral("0"); // to the client, roubles; empty: it has none
    QString costPrice = QStringLiteral("0");
    QString sortOrder = QStringLiteral("0");
    bool isActive = true;

    bool operator==(const WorkFields&) const = default;
    static WorkFields of(const InstallationCatalogItem& work);
    QJsonObject record() const; // of fields without a problem
};

// What is wrong with a typed text, or nothing. An entry that had no price may stay without.
QString problemOfPrice(const QString& typed, const QString& opened);
QString problemOfOrder(const QString& typed);
