#pragma once

#include "installations/records/installation_line.h"

// A work of the company's price list, or a material of a production, as it is offered to an installation.
struct InstallationCatalogItem {
    QString id = {};
    InstallationLineKind kind = InstallationLineKind::work;
    QString name = QStringLiteral("Позиция справочника");
    QString description = {};
    QString unit = QStringLiteral("шт.");
    std::optional<double> defaultSalePrice = {}; // roubles
    std::optional<double> defaultCostPrice = {};
    bool isActive = true;
    int sortOrder = 0;
};
InstallationCatalogItem parseInstallationCatalogItem(const QJsonObject& json);
