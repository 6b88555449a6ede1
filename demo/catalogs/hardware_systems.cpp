/*
 * Serves the hardware systems as a master list and as the entries of a production, and lets
 * managers change an entry. Window systems are stored as one entry per production, with the
 * system's data nested inside; door systems are kept once and wrapped into entries when a
 * production is read. changeEntry holds the flags together: a default must be enabled, and
 * microvent by default belongs to the default entry.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

DemoReply masterSystems(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    // Works on a copy, so the filter below does not shorten the catalog.
    QList<QJsonObject> systems = catalogs.doorHardwareSystems;
    for (const QJsonObject& entry : hardwareOf(catalogs, demoMainProduction)) // as every production has them
        systems.append(objectOf(entry, u"hardware_system"));
    const QString scope = request.query.queryItemValue(u"application_scope"_s);
    // Without a scope in the query nothing is removed.
    systems.removeIf(
        [&](const QJsonObject& one) { return !scope.isEmpty() && textOf(one, u"application_scope") != scope; });
    return {.json = listToJson(systems)};
}

DemoReply entriesOfProduction(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QString scope = request.query.queryItemValue(u"application_scope"_s);
    const bool isEnabledOnly = request.query.queryItemValue(u"enabled_only"_s) == "true"_L1;
    QJsonArray entries;
    // The stored entries count as window systems here, so a request for another scope gets none of
    // them.
    for (const QJsonObject& entry : hardwareOf(catalogs, request.id()))
        if ((!isEnabledOnly || isTrue(entry, u"is_enabled")) && (scope.isEmpty() || scope == "window"_L1))
            entries.append(entry);
    if (scope != "window"_L1) // those of doors are in service everywhere
        for (const QJsonObject& system : catalogs.doorHardwareSystems)
            entries.append(QJsonObject{{u"hardware_system_id"_s, system["id"_L1]}, {u"is_enabled"_s, true},
                {u"production_id"_s, request.id()}, {u"hardware_system"_s, system}});
    return {.json = entries};
}

DemoReply changeEntry(QList<QJsonObject>& entries, const DemoRequest& request)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    const auto isOfProduction = [&](const QJsonObject& one) { return textOf(one, u"production_id") == request.id(); };
    // The path has two ids: the first is the production, id(1) the hardware system. Both must fit,
    // as the same system occurs in several productions.
    const auto entry = std::ranges::find_if(entries, [&](const QJsonObject& one) {
        return isOfProduction(one) && textOf(one, u"hardware_system_id") == request.id(1);
    });
    if (entry == entries.end())
        return DemoReply::failure(404, u"Система фурнитуры не найдена"_s);
    const QJsonObject changes = request.json();
    // Clears the flag on the entry itself as well. It must therefore come before applyChanges,
    // which sets it again there.
    if (isTrue(changes, u"is_default")) // one at most
        for (QJsonObject& other : entries)
            if (isOfProduction(other))
                other.insert("is_default"_L1, false);
    applyChanges(*entry, changes);
    // These two checks run on the merged entry and in this order, as the second depends on the
    // first. Sending just is_enabled = false for the default entry clears is_default and then
    // default_microvent.
    if (!isTrue(*entry, u"is_enabled"))
        entry->insert("is_default"_L1, false);
    if (!isTrue(*entry, u"is_default"))
        entry->insert("default_microvent"_L1, false);
    return {.json = *entry};
}

} // namespace

// Returns copies, so changing the result does not change the catalog. An unknown production gives
// an empty list.
QList<QJsonObject> hardwareOf(const DemoCatalogs& catalogs, const QString& productionId)
{
    QList<QJsonObject> entries = catalogs.hardwareSystems;
    entries.removeIf([&](const QJsonObject& entry) { return textOf(entry, u"production_id") != productionId; });
    return entries;
}

// Gives a production one entry for each of the six systems. The two sample productions start with
// four systems enabled and MACO as the default; for any other id all are disabled and there is no
// default.
QList<QJsonObject> demoHardwareSystems(const QString& productionId)
{
    const struct {
        QString brand;
        QString series;
        QString code;
        bool isEnabled;
        bool canMicrovent;
    } rows[] = {
        {u"ACCADO"_s, QString(), u"accado-v1"_s, true, true},
        {u"MACO"_s, u"MULTI-MATIC"_s, u"maco-multi-matic-v1"_s, true, true},
        {u"Roto"_s, u"NX"_s, u"roto-nx-pvc-v1"_s, true, false},
        {u"Futuruss"_s, QString(), u"futuruss-v1"_s, true, true},
        {u"Winkhaus"_s, u"activPilot"_s, u"winkhaus-activpilot-concept-v1"_s, false, false},
        {u"Створ"_s, u"Базис"_s, u"stvor-basis-v1"_s, false, false}, // cannot be taken into service step by step
    };
    const bool isNew = productionId != demoMainProduction && productionId != demoDoorProduction;
    QList<QJsonObject> entries;
    for (const auto& row : rows) {
        // The id depends on the system alone, so "hardware-maco-multi-matic-v1" is the same in all
        // productions, and an entry is identified by production and system together.
        const QString id = u"hardware-"_s + row.code;
        const QJsonObject system{{u"id"_s, id}, {u"brand"_s, row.brand}, {u"series"_s, row.series},
            {u"system_code"_s, row.code}, {u"application_scope"_s, u"window"_s}, {u"catalog_role"_s, u"base"_s},
            {u"is_active"_s, true}};
        const bool isUsual = row.brand == "MACO"_L1 && !isNew; // not the first one, which a client takes that lost it
        // Microvent by default follows the default flag, which fits because MACO supports it.
        entries.append({{u"production_id"_s, productionId}, {u"hardware_system_id"_s, id},
            {u"hardware_system"_s, system}, {u"is_enabled"_s, row.isEnabled && !isNew}, {u"is_default"_s, isUsual},
            {u"default_microvent"_s, isUsual}, {u"default_microvent_supported"_s, row.canMicrovent},
            {u"notes"_s, QJsonValue()}});
    }
    return entries;
}

void addHardwareSystems(DemoService& service)
{
    service.on("GET", u"/api/hardware-catalog/systems"_s,
        [&service](const DemoRequest& request) { return masterSystems(service.data<DemoCatalogs>(), request); });
    service.on("GET", u"/api/productions/:id/hardware-systems"_s,
        [&service](const DemoRequest& request) { return entriesOfProduction(service.data<DemoCatalogs>(), request); });
    service.on("PUT", u"/api/productions/:id/hardware-systems/:id"_s, [&service](const DemoRequest& request) {
        return changeEntry(service.data<DemoCatalogs>().hardwareSystems, request);
    });
}
