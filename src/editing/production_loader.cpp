#include "editing/production_loader.h"

ProductionLoader::ProductionLoader(ApiClient& api, QObject* parent) : State(parent), api_(api) { }

void ProductionLoader::setCatalogs(const QString& productionId, const ConstructorCatalogs& catalogs)
{
    data_.productionId = productionId;
    data_.catalogs = catalogs;
    touch();
}

void ProductionLoader::want(const ProductionWish& wish)
{
    wish_ = wish;
}

void ProductionLoader::retry() { }

void ProductionLoader::loadDrawing(const ProfileCatalogElement& /*element*/, bool /*isForced*/) { }
