#include "construction/production_data.h"

#include <algorithm>

template <typename Item> static const Item* itemWithId(const QList<Item>& items, const QString& id)
{
    const auto found = std::ranges::find(items, id, &Item::id);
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

const ProfileCatalogElement* ProductionData::element(const QString& id) const
{
    return elements.get() ? itemWithId(*elements.get(), id) : nullptr;
}

const QList<ProfileCatalogElement>* ProductionData::elementsOf(const QString& profileSystemId) const
{
    return elements.getFor(productionKey(productionId, profileSystemId));
}

QString productionKey(const QString& productionId, const QString& profileSystemId)
{
    return productionId + u'|' + profileSystemId;
}
