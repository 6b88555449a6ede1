#pragma once

#include "api/api_client.h"
#include "construction/production_data.h"
#include "core/newest_load.h"
#include "core/state.h"

#include <array>

struct ProductionWish {
    QString productionId;
    QString profileSystemId;
    bool isDoor = false;
    bool hasWindows = false; // beside the door
    bool isAllWanted = true; // else only what a position is checked and shown by

    bool operator==(const ProductionWish&) const = default;
};

// Loads what the production offers for the construction on the canvas. Say what is wanted, as often as you like: only
// what was not asked for yet is asked for, and an answer for something else than the last wish is dropped.
class ProductionLoader : public State {
    Q_OBJECT

public:
    explicit ProductionLoader(ApiClient& api, QObject* parent = nullptr);

    const ProductionData& data() const { return data_; }

    // The page loads them, for the production that `PositionHost` names.
    void setCatalogs(const QString& productionId, const ConstructorCatalogs& catalogs);
    Task<> renewFillings(); // with what was added or corrected since; what is known stays when that fails
    void want(const ProductionWish& wish);
    void retry(); // what failed
    // Its section. One that failed is asked for again only when that is forced.
    void loadDrawing(const ProfileCatalogElement& element, bool isForced = false);

private:
    enum Kind { elements, finishes, rules, windowHardware, doorParts, kinds };
    struct Asked {
        QString key;
        int times = 0;
    };

    bool begin(Kind kind, const QString& key); // false: it was asked for already
    template <typename T>
    Task<> receive(Kind kind, Loaded<T> ProductionData::*place, Task<T> reading, QString whatFailed);
    Task<QList<ProfileCatalogElement>> readElements(QString systemId, QString productionId);
    Task<QList<ProfileFinishOption>> readFinishes(QString systemId, QString productionId);
    Task<> receiveDrawing(QString key, Task<QString> reading);

    ApiClient& api_;
    ProductionData data_;
    ProductionWish wish_;
    std::array<Asked, kinds> asked_;
    NewestLoad fillings_;
    QHash<QString, QDateTime> freshElements_; // when the server was last asked, whatever this computer knew
};
