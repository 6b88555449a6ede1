#include "editing/production_loader.h"

#include "catalog_data/constructor_requests.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/production_settings.h"
#include "catalog_data/productions.h"
#include "catalog_data/profile_drawings.h"
#include "catalog_data/profile_elements.h"
#include "catalog_data/profile_finishes.h"
#include "construction/profiles/element_lists.h"
#include "core/clock.h"

using namespace Qt::StringLiterals;

namespace {

constexpr std::chrono::minutes elementsStayFresh{5};

Task<ProductionRules> readRules(ApiClient& api, QString systemId)
{
    const auto reading = fetchProductionSettings(api);
    QJsonArray overrides;
    QString overridesError;
    if (!systemId.isEmpty()) {
        const auto readingOverrides = fetchProfileOverrides(api, systemId);
        co_await allEnded(reading, readingOverrides);
        try {
            overrides = co_await readingOverrides;
        } catch (const std::exception& failure) {
            overridesError = failureText(failure);
        }
    }
    const QJsonObject settings = co_await reading;
    co_return ProductionRules{.nonstandard = parseNonstandardProductionRules(settings, overrides),
        .hingeCoverFinishes = hingeCoverFinishesByLamination(settings),
        .handleModes = parseHandleModeSettings(settings),
        .overridesError = overridesError};
}

// An order without a production takes what it needs from the company's default one; nothing when there is none.
Task<QString> productionOrDefault(ApiClient& api, QString productionId)
{
    if (productionId.isEmpty())
        productionId = pickDefaultProductionId(co_await fetchActiveProductions(api));
    co_return productionId;
}

Task<QList<QJsonObject>> readWindowHardware(ApiClient& api, QString productionId)
{
    productionId = co_await productionOrDefault(api, productionId);
    if (productionId.isEmpty())
        co_return {};
    co_return co_await fetchProductionHardwareSystems(api, productionId, {.applicationScope = u"window"_s});
}

Task<QList<QJsonObject>> readDoorParts(ApiClient& api, QString productionId)
{
    productionId = co_await productionOrDefault(api, productionId);
    if (productionId.isEmpty())
        co_return {};
    co_return co_await fetchDoorHardwareComponents(api, productionId);
}

} // namespace

ProductionLoader::ProductionLoader(ApiClient& api, QObject* parent) : State(parent), api_(api)
{
    data_.finishes = {{builtInProfileFinishOption()}, {}};
}

void ProductionLoader::setCatalogs(const QString& productionId, const ConstructorCatalogs& catalogs)
{
    data_.productionId = productionId;
    data_.catalogs = catalogs;
    touch();
}

Task<> ProductionLoader::renewFillings()
{
    const QString production = data_.productionId;
    const int load = fillings_.begin();
    QList<ConstructorCatalogItem> fillings;
    try {
        for (const QJsonObject& filling : co_await fetchConstructorGlassTypes(api_, production))
            fillings.append(parseGlassTypeCatalogItem(filling));
    } catch (const std::exception&) {
        co_return;
    }
    if (!fillings_.end(load, {}) || production != data_.productionId)
        co_return;
    QHash<QString, int> uses; // how often others take one since moves no row under the pointer
    for (const ConstructorCatalogItem& filling : std::as_const(data_.catalogs.glassTypes))
        uses.insert(filling.id, filling.orderUsageCount);
    for (ConstructorCatalogItem& filling : fillings)
        filling.orderUsageCount = uses.value(filling.id, filling.orderUsageCount);
    if (fillings == data_.catalogs.glassTypes)
        co_return;
    data_.catalogs.glassTypes = fillings;
    touch();
}

void ProductionLoader::want(const ProductionWish& wish)
{
    wish_ = wish;
    data_.productionId = wish.productionId;
    const QString& systemId = wish.profileSystemId;
    const QString ofSystem = productionKey(wish.productionId, systemId);
    const QString ofProduction = productionKey(wish.productionId, {});

    if (begin(elements, ofSystem)) {
        if (systemId.isEmpty())
            data_.elements = {};
        else
            receive(elements, &ProductionData::elements, readElements(systemId, wish.productionId),
                u"Не удалось загрузить элементы профильной системы: "_s);
    }
    if ((!wish.isDoor || wish.hasWindows) && begin(windowHardware, ofProduction))
        receive(windowHardware, &ProductionData::hardwareSystems, readWindowHardware(api_, wish.productionId),
            u"Не удалось загрузить системы фурнитуры: "_s);
    if (asked_[doorParts].key != ofProduction) {
        begin(doorParts, {});
        data_.doorParts = {};
        if (wish.isDoor)
            data_.doorParts.expect(); // the catalog isn't empty, it is still to come
    }
    if (!wish.isAllWanted) {
        // Whatever was asked for is no answer, also where the member returns to that system.
        const auto holdBack = [&](Kind kind, auto& place) {
            if (asked_[kind].key == ofSystem)
                return;
            begin(kind, {});
            place.expect();
        };
        holdBack(finishes, data_.finishes);
        holdBack(rules, data_.rules);
        return;
    }
    if (begin(finishes, ofSystem))
        receive(finishes, &ProductionData::finishes, readFinishes(systemId, wish.productionId),
            u"Не удалось загрузить цвета профиля: "_s);
    if (begin(rules, ofSystem))
        receive(rules, &ProductionData::rules, readRules(api_, systemId),
            u"Не удалось загрузить настройки производства: "_s);
    if (wish.isDoor && begin(doorParts, ofProduction))
        receive(doorParts, &ProductionData::doorParts, readDoorParts(api_, wish.productionId),
            u"Не удалось загрузить дверную фурнитуру: "_s);
}

bool ProductionLoader::begin(Kind kind, const QString& key)
{
    Asked& asked = asked_[kind];
    if (asked.key == key)
        return false;
    asked = {key, asked.times + 1};
    return true;
}

template <typename T>
Task<> ProductionLoader::receive(Kind kind, Loaded<T> ProductionData::*place, Task<T> reading, QString whatFailed)
{
    const Asked asked = asked_[kind];
    (data_.*place).expect();
    touch();
    T value;
    QString error;
    bool isRefused = false;
    try {
        value = co_await reading;
    } catch (const std::exception& failure) {
        error = whatFailed + failureText(failure);
        isRefused = kind != elements && isRefusedForGood(failure); // without profiles there is no window
    }
    if (asked.times != asked_[kind].times)
        co_return;
    if (error.isEmpty())
        data_.*place = {value, asked.key};
    else if (isRefused)
        (data_.*place).refuse(asked.key, error);
    else
        (data_.*place).fail(error);
    touch();
}

void ProductionLoader::retry()
{
    const auto forget = [this](Kind kind, const QString& error) {
        if (!error.isEmpty())
            asked_[kind].key.clear();
    };
    forget(elements, data_.elements.error());
    forget(finishes, data_.finishes.error());
    forget(rules, data_.rules.error() + data_.rules.shown().overridesError);
    forget(windowHardware, data_.hardwareSystems.error());
    forget(doorParts, data_.doorParts.error());
    want(wish_);
}

Task<QList<ProfileCatalogElement>> ProductionLoader::readElements(QString systemId, QString productionId)
{
    const QString key = productionKey(productionId, systemId);
    const bool isFresh = isYounger(freshElements_.value(key), elementsStayFresh);
    QList<ProfileCatalogElement> found = co_await fetchProfileSystemElements(api_, systemId, !isFresh, productionId);
    if (!isFresh)
        freshElements_.insert(key, currentTime());
    sortElementsByCode(found);
    co_return found;
}

Task<QList<ProfileFinishOption>> ProductionLoader::readFinishes(QString systemId, QString productionId)
{
    const QList<ProfileFinishOption> options = co_await loadProfileFinishOptions(api_, systemId, productionId);
    co_return options.isEmpty() ? data_.finishes.shown() : options; // what there was to choose from stays
}

void ProductionLoader::loadDrawing(const ProfileCatalogElement& element, bool isForced)
{
    if (!element.drawingDataUrl.trimmed().isEmpty() || element.drawingRef.trimmed().isEmpty())
        return;
    const QString key = profileDrawingKey(element);
    const Loaded<QString> known = data_.drawings.value(key);
    if (known.isLoading() || known.get() || (known.hasFailed() && !isForced))
        return;
    data_.drawings[key].expect();
    touch();
    receiveDrawing(key, fetchProfileDrawing(api_, element));
}

Task<> ProductionLoader::receiveDrawing(QString key, Task<QString> reading)
{
    Loaded<QString> drawing;
    try {
        drawing = {co_await reading, key};
    } catch (const std::exception& failure) {
        drawing.fail(failureText(failure));
    }
    data_.drawings.insert(key, drawing);
    touch();
}
