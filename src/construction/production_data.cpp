#include "construction/production_data.h"

#include <algorithm>

static const ConstructorCatalogItem* itemWithId(const QList<ConstructorCatalogItem>& items, const QString& id)
{
    const auto found = std::ranges::find(items, id, &ConstructorCatalogItem::id);
    return id.isEmpty() || found == items.end() ? nullptr : &*found;
}

const ConstructorCatalogItem* ProductionData::profileSystem(const QString& id) const
{
    return itemWithId(catalogs.profileSystems, id);
}

const ConstructorCatalogItem* ProductionData::glassType(const QString& id) const
{
    return itemWithId(catalogs.glassTypes, id);
}

QString productionKey(const QString& productionId, const QString& profileSystemId)
{
    return productionId + u'|' + profileSystemId;
}
