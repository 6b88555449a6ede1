#pragma once

#include "api/api_client.h"
#include "construction/production_data.h"
#include "core/state.h"

struct ProductionWish {
    QString productionId;
    QString profileSystemId;
    bool isDoor = false;

    bool operator==(const ProductionWish&) const = default;
};

// Loads what the production offers for the construction on the canvas. Say what is wanted, as often as you like: only
// what was not asked for yet is asked for, and an answer for something else than the last wish is dropped.
class ProductionLoader : public State {
    Q_OBJECT

public:
    explicit ProductionLoader(ApiClient& api, QObject* parent = nullptr);

    const ProductionData& data() const { return data_; }

    void setCatalogs(const QString& productionId, const ConstructorCatalogs& catalogs); // the page loads them
    void want(const ProductionWish& wish);
    void retry(); // what failed
    void loadDrawing(const ProfileCatalogElement& element, bool isForced = false);

private:
    ApiClient& api_;
    ProductionData data_;
    ProductionWish wish_;
};
