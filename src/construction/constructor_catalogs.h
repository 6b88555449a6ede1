#pragma once

#include "construction/catalog_item.h"

#include <QJsonObject>

// What a production offers in the constructor, in the server's order.
struct ConstructorCatalogs {
    QList<ConstructorCatalogItem> profileSystems; // of windows
    QList<ConstructorCatalogItem> glassTypes; // all kinds of fillings
    // For whoever needs them before a position is opened, and only when asked for. The constructor has its own, in
    // `ProductionData`.
    QList<QJsonObject> hardwareSystems;
};
