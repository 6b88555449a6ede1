#pragma once

#include "construction/catalog_item.h"

#include <QJsonObject>

// What a production offers in the constructor, in the server's order.
struct ConstructorCatalogs {
    QList<ConstructorCatalogItem> profileSystems; // of windows
    QList<ConstructorCatalogItem> glassTypes; // all kinds of fillings
    QList<QJsonObject> hardwareSystems; // empty when they were not asked for
};
