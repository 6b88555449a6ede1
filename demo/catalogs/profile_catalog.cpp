/*
 * Serves the profile systems twice: as master records, and as entries that show one production's
 * view of them. Which productions use a system is kept in the record itself, in `production_ids`;
 * their other settings lie in `productionRows`, the store that elements and links use as well.
 * `productionEntry` joins the two for reading, and `changeProductionEntry` splits a change between
 * them.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The master catalog of profile systems, and what a production does with them. The constructor reads the same records.

namespace {

bool worksWith(const QJsonObject& system, const QString& productionId)
{
    return listOf(system, u"production_ids").contains(productionId);
}

// Builds the list anew without the production and then adds it if wanted, so enabling twice leaves
// one entry and disabling an absent one changes nothing. The flag for all follows from the list:
// it goes off with the last production.
void letWorkWith(QJsonObject& system, const QString& productionId, bool isEnabled)
{
    QJsonArray productions;
    for (const QJsonValue& id : listOf(system, u"production_ids"))
        if (id != productionId)
            productions.append(id);
    if (isEnabled)
        productions.append(productionId);
    system.insert("production_ids"_L1, productions);
    system.insert("is_enabled_for_production"_L1, !productions.isEmpty());
}

// What a system leaves open about its welds follows the production; for mullions each joint has its own allowance.
void addEffectiveAllowances(QJsonObject& entry)
{
    const QJsonValue weld = entry["weld_allowance_per_end_mm"_L1],
                     mullion = entry["mullion_machining_allowance_per_end_mm"_L1];
    // A number counts even if it is 0; only a missing or null value gives way to the 3 mm of the
    // production. For mullions there is no such default, and the value stays null.
    entry.insert("effective_weld_allowance_per_end_mm"_L1, weld.isDouble() ? weld : QJsonValue(3));
    entry.insert("weld_allowance_source"_L1, weld.isDouble() ? u"profile_system"_s : u"production_default"_s);
    entry.insert("effective_mullion_machining_allowance_per_end_mm"_L1, mullion.isDouble() ? mullion : QJsonValue());
}

QJsonObject productionEntry(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& system)
{
    const QString id = textOf(system, u"id");
    QJsonObject entry{{u"profile_system_id"_s, id}, {u"profile_system"_s, system}, {u"is_default"_s, false}};
    applyChanges(entry, catalogs.productionRows.value(productionId + u'|' + id));
    // Set after the stored changes, so that the list in the system decides whatever the row holds.
    // The allowances come last because they are worked out from the changed entry.
    entry.insert("is_enabled"_L1, worksWith(system, productionId));
    addEffectiveAllowances(entry);
    return entry;
}

DemoReply listProductionEntries(DemoCatalogs& catalogs, const DemoRequest& request)
{
    const auto asks = [&request](const QString& key) { return request.query.queryItemValue(key); };
    QJsonArray entries;
    for (const QJsonObject& system : std::as_const(catalogs.profileSystems))
        if (textOf(system, u"system_type") == asks(u"system_type"_s)
            && (asks(u"master_is_active"_s) != "true"_L1 || isTrue(system, u"is_active"))
            && (asks(u"enabled_only"_s) != "true"_L1 || worksWith(system, request.id())))
            entries.append(productionEntry(catalogs, request.id(), system));
    return {.json = entries};
}

DemoReply changeProductionEntry(DemoCatalogs& catalogs, const DemoRequest& request)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    QJsonObject* system = withId(catalogs.profileSystems, request.id(1));
    if (!system)
        return DemoReply::failure(404, u"Профильная система не найдена"_s);
    if (!isTrue(*system, u"is_active"))
        return DemoReply::failure(409, u"Система выключена в мастер-каталоге"_s);
    QJsonObject changes = request.json();
    // `take` removes the flag in any case, so it never reaches the row; a value that is not a
    // boolean is dropped. This must come before the check below, which reads the new list.
    if (const QJsonValue isEnabled = changes.take("is_enabled"_L1); isEnabled.isBool())
        letWorkWith(*system, request.id(), isEnabled.toBool());
    // A system that the production does not use cannot be its default. If a body disables a system
    // and makes it the default at once, this turns the default off, and the loop below leaves the
    // current one in place.
    if (!worksWith(*system, request.id()))
        changes.insert("is_default"_L1, false);
    if (isTrue(changes, u"is_default")) // one at most
        for (const QJsonObject& other : std::as_const(catalogs.profileSystems))
            catalogs.productionRows[request.id() + u'|' + textOf(other, u"id")].insert("is_default"_L1, false);
    applyChanges(catalogs.productionRows[request.id() + u'|' + request.id(1)], changes);
    return {.json = productionEntry(catalogs, request.id(), *system)};
}

DemoReply masterProfileSystems(DemoCatalogs& catalogs, const DemoRequest& /*request*/)
{
    return {.json = listToJson(catalogs.profileSystems)};
}

// Serves both creating and changing; a path without an id means a new system.
DemoReply writeMasterSystem(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QList<QJsonObject>& systems = catalogs.profileSystems;
    if (!mayManageMasterCatalog(*request.member))
        return DemoReply::failure(403, u"Мастер-каталог меняют только его разработчики"_s);
    const QJsonObject record = request.json();
    const auto isNamedSo = [&record](const QJsonObject& other) {
        return textOf(other, u"brand") == textOf(record, u"brand")
            && textOf(other, u"series") == textOf(record, u"series");
    };
    for (const QJsonObject& other : std::as_const(systems))
        if (other["id"_L1] != request.id() && isNamedSo(other))
            return DemoReply::failure(422, u"Такая профильная система уже есть"_s);
    if (request.ids.isEmpty()) {
        // The id and an empty list of productions go in before the body, so unless the body brings
        // a list, no production uses the new system until one enables it.
        systems.append({{u"id"_s, newDemoId()}, {u"production_ids"_s, QJsonArray()}});
        applyChanges(systems.last(), record);
        return {.status = 201, .json = systems.constLast()};
    }
    QJsonObject* system = withId(systems, request.id());
    if (!system)
        return DemoReply::failure(404, u"Профильная система не найдена"_s);
    applyChanges(*system, record);
    return {.json = *system};
}

} // namespace

void addProfileCatalog(DemoService& service)
{
    using Answer = DemoReply (*)(DemoCatalogs&, const DemoRequest&);
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path,
            [&service, answer](const DemoRequest& request) { return answer(service.data<DemoCatalogs>(), request); });
    };
    on("GET", u"/api/profile-systems/"_s, masterProfileSystems);
    on("POST", u"/api/profile-systems/"_s, writeMasterSystem);
    on("PUT", u"/api/profile-systems/:id"_s, writeMasterSystem);
    on("GET", u"/api/productions/:id/profile-systems"_s, listProductionEntries);
    on("PUT", u"/api/productions/:id/profile-systems/:id"_s, changeProductionEntry);
    // The element routes are added from here, so whoever sets up the service needs only this one
    // call.
    addProfileElements(service);
}
