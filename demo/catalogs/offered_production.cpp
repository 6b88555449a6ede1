/*
 * Gathers the demo catalogs into one ProductionData for the sample production and a chosen profile
 * system. The catalogs are filtered and parsed into typed lists, and the elements are then sorted
 * by code. Drawings come last, because they are looked up through the elements already placed in
 * the result.
 */
#include "demo/catalogs/offered_production.h"

#include "construction/profiles/element_lists.h"
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

static void addDrawings(ProductionData& data, const DemoCatalogs& catalogs)
{
    for (const QJsonObject& json : catalogs.elements) {
        // The catalogs may hold elements that are not offered here; the lookup finds nothing for
        // those and their drawings are skipped.
        const ProfileCatalogElement* element = data.element(json.value(u"id").toString());
        if (!element || element->drawingRef.isEmpty())
            continue;
        // A data URI carries the whole SVG, so showing it needs no further request.
        const QString drawing =
            u"data:image/svg+xml;base64,"_s + QString::fromLatin1(demoSectionDrawing(json).toBase64());
        data.drawings.insert(profileDrawingKey(*element), {drawing, element->id});
    }
}

ProductionData demoProductionData(const QString& profileSystemId, int fillings)
{
    const DemoCatalogs catalogs;
    // Elements, finishes and rules are tagged with production and system together; hardware
    // systems and door parts carry the production alone.
    const QString key = productionKey(demoMainProduction, profileSystemId);
    ProductionData data{.productionId = demoMainProduction,
        .elements = {{}, key},
        .finishes = {{}, key},
        .rules = {{.nonstandard = parseNonstandardProductionRules(catalogs.settings),
                      .hingeCoverFinishes = hingeCoverFinishesByLamination(catalogs.settings),
                      .handleModes = parseHandleModeSettings(catalogs.settings)},
            key},
        .hardwareSystems = {demoHardwareSystems(), demoMainProduction},
        .doorParts = {catalogs.doorParts, demoMainProduction}};
    for (const QJsonObject& system : catalogs.profileSystems)
        if (isTrue(system, u"is_enabled_for_production") && textOf(system, u"system_type") == "window"_L1)
            data.catalogs.profileSystems.append(parseProfileSystemCatalogItem(system));
    for (const QJsonObject& filling : demoFillings(fillings))
        data.catalogs.glassTypes.append(parseGlassTypeCatalogItem(filling));
    for (const QJsonObject& element : offeredElements(catalogs, profileSystemId, demoMainProduction))
        data.elements.get()->append(parseProfileCatalogElement(element));
    sortElementsByCode(*data.elements.get());
    for (const QJsonObject& finish : catalogs.finishes)
        data.finishes.get()->append(parseProfileFinishOption(finish));
    addDrawings(data, catalogs);
    return data;
}
