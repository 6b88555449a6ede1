/*
 * Answers what the constructor reads from the catalogs, such as profile systems with their
 * elements, section drawings, fillings, finishes and productions. The answers are plain functions
 * of catalogs and request that change neither. The registration at the end binds them to GET paths
 * through one small adapter, which takes the catalogs from the service at each request, so that
 * earlier changes show. It also calls the registrations of the other catalog operations.
 */
#include "demo/catalogs/price_lists.h"
#include "demo/catalogs/prices.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// What the constructor reads before and while a window is drawn.

namespace {

// Keeps the order of the catalog. Where nothing fits, the reply is an empty list and not a
// failure.
template <typename Fits> DemoReply answerWith(const QList<QJsonObject>& all, Fits fits)
{
    QJsonArray list;
    for (const QJsonObject& one : all)
        if (fits(one))
            list.append(one);
    return {.json = list};
}

DemoReply profileSystems(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QString production = productionOf(catalogs, request);
    QJsonArray systems;
    // Each system is copied, because the fields set below belong to this one reply and must not
    // reach the catalog.
    for (QJsonObject system : catalogs.profileSystems) {
        if (!isTrue(system, u"is_active") || !listOf(system, u"production_ids").contains(production)
            || textOf(system, u"system_type") != request.query.queryItemValue(u"system_type"_s))
            continue;
        // The production's own row decides what is default. Without a row the value is an empty
        // object, so the default flag of the catalog record does not show through.
        const QJsonObject decided = catalogs.productionRows.value(production + u'|' + textOf(system, u"id"));
        system.insert("is_default"_L1, isTrue(decided, u"is_default"));
        // Overrides are kept by company, unlike the rows above, which are kept by production;
        // mixing up the two keys would find nothing.
        const QJsonObject own =
            catalogs.profileOverrides.value(request.member->companyId + u'|' + textOf(system, u"id"));
        // Settings are stored as text, while the reply carries a number: the "7" saved for
        // system-72 goes out as 7. Without a usable number the system keeps its own gap.
        if (const auto gap = parseNumericText(own.value("glazing_gap_mm"_L1)))
            system.insert("glazing_gap_mm"_L1, *gap);
        systems.append(system);
    }
    return {.json = systems};
}

DemoReply profileElements(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    // Tells an unknown system, which is a 404, from a known one that has no elements to offer,
    // which is an empty list.
    if (!withId(catalogs.profileSystems, request.id()))
        return DemoReply::failure(404, u"Профильная система не найдена"_s);
    return {.json = listToJson(offeredElements(catalogs, request.id(), productionOf(catalogs, request)))};
}

DemoReply sectionDrawing(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject* element = withId(catalogs.elements, request.id());
    if (!element)
        return DemoReply::failure(404, u"Чертёж не найден"_s);
    // The drawing goes out as raw bytes and not as JSON, so it has to name its content type
    // itself.
    return {.raw = demoSectionDrawing(*element), .headers = {{"Content-Type", "image/svg+xml"}}};
}

// All productions of a company take them from the catalog of its main one.
DemoReply fillings(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QString production = mainProductionOf(catalogs, request.member->companyId);
    QJsonArray list;
    // A missing or unreadable limit becomes 0 and gives an empty list, so the client has to send
    // one. The limit counts only fillings that passed the other two tests.
    const int limit = request.query.queryItemValue(u"limit"_s).toInt();
    for (const QJsonObject& filling : catalogs.fillings)
        if (isTrue(filling, u"is_active") && textOf(filling, u"production_id") == production && list.size() < limit)
            list.append(filling);
    return {.json = list};
}

DemoReply productions(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    return answerWith(catalogs.productions,
        [&](const QJsonObject& production) { return textOf(production, u"company_id") == request.member->companyId; });
}

// A fixed list that depends on neither catalogs nor request, hence the small wrapper where it is
// registered.
DemoReply oldColors()
{
    const auto color = [](const QString& code, const QString& label, const QString& swatch) {
        return QJsonObject{{u"code"_s, code}, {u"label"_s, label}, {u"swatch_hex"_s, swatch}, {u"is_active"_s, true}};
    };
    return {
        .json = QJsonArray{color(u"anthracite"_s, u"Антрацит"_s, u"#3B4045"_s),
            color(u"golden_oak"_s, u"Золотой дуб"_s, u"#B07A3C"_s), color(u"mahogany"_s, u"Махагон"_s, u"#5E2B22"_s)}};
}

} // namespace

void addCatalogOperations(DemoService& service)
{
    addProfileCatalog(service);
    addCatalogReadiness(service);
    addProfileSettings(service);
    using Answer = DemoReply (*)(const DemoCatalogs&, const DemoRequest&);
    // An answer is a plain function pointer, so a lambda given here must not capture anything. The
    // handler keeps a reference to the service, which therefore has to outlive it.
    const auto onRead = [&service](const QString& path, Answer answer) {
        service.on("GET", path,
            [&service, answer](const DemoRequest& request) { return answer(service.data<DemoCatalogs>(), request); });
    };
    onRead(u"/api/constructor/profile-systems"_s, profileSystems);
    onRead(u"/api/constructor/profile-systems/:id/elements"_s, profileElements);
    onRead(u"/api/constructor/section-drawings/:id"_s, sectionDrawing);
    onRead(u"/api/constructor/glass-types"_s, fillings);
    // The id in the path is not looked at: each system gets the same finishes.
    onRead(
        u"/api/constructor/profile-systems/:id/finish-options"_s, [](const DemoCatalogs& catalogs, const DemoRequest&) {
            return answerWith(catalogs.finishes, [](const QJsonObject&) { return true; });
        });
    onRead(
        u"/api/constructor/lamination-colors"_s, [](const DemoCatalogs&, const DemoRequest&) { return oldColors(); });
    // The production in the path does not narrow the list either; only parts that are not active
    // are left out.
    onRead(u"/api/productions/:id/door-hardware-components"_s, [](const DemoCatalogs& catalogs, const DemoRequest&) {
        return answerWith(catalogs.doorParts, [](const QJsonObject& part) { return isTrue(part, u"is_active"); });
    });
    onRead(u"/api/productions/"_s, productions);
    addFillingCatalog(service);
    addGlazingBarCatalog(service);
    addHardwareSystems(service);
    addFillingWrites(service);
    addThresholdCatalog(service);
    addDoorPartCatalog(service);
    addCommissioning(service);
    addPriceLists(service);
    addPrices(service);
    addGlazingBarPrices(service);
    addInstallationMaterialPrices(service);
}
