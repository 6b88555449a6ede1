#pragma once

#include "construction/production_data.h"

// What a production offers, small enough to be read at once.

ProfileCatalogElement catalogElement(
    const QString& id, ProfileSystemElementRole role, int widthMm, bool isDefault = false);
ProfileCatalogElement catalogBead(const QString& id, const QList<int>& thicknessesMm);
ProfileCatalogElement catalogDoorSash(const QString& id, const QString& usage);
ConstructorCatalogItem catalogSystem(const QString& id, bool isDefault = false);
ConstructorCatalogItem catalogGlass(const QString& id, int thicknessMm);

// All lists have come, with the elements of this system; the other one is "s60".
ProductionData productionWith(const QString& systemId = QStringLiteral("s70"));
