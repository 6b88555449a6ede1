#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The master catalog of profile systems, and what a production does with them. The constructor reads the same records.

namespace {

bool worksWith(const QJsonObject& system, const QString& productionId)
{
    return listOf(system, u"production_ids").contains(productionId);
}

void letWorkWith(QJsonObject& system, const QString& productionId, bool isEnabled)
{
    QJsonArray productions;
    for (const QJsonValue& id : listOf(system, u"production_ids"))
        if (id != productionId)
            productions.append(id);
    if (isEnabled)
        productions.append(productionId);
    else
        system.insert("is_default"_L1, false);
    system.insert("production_ids"_L1, productions);
    system.insert("is_enabled_for_production"_L1, !productions.isEmpty());
}

// What a system leaves open about its welds follows the production; for mullions each joint has its own allowance.
void addEffectiveAllowances(QJsonObject& entry)
{
    const QJsonValue weld = entry["weld_allowance_per_end_mm"_L1],
                     mullion = entry["mullion_machining_allowance_per_end_mm"_L1];
    entry.insert("effective_weld_allowance_per_end_mm"_L1, weld.isDouble() ? weld : QJsonValue(3));
    entry.insert("weld_allowance_source"_L1, weld.isDouble() ? u"profile_system"_s : u"production_default"_s);
    entry.insert("effective_mullion_machining_allowance_per_end_mm"_L1, mullion.isDouble() ? mullion : QJsonValue());
}

// Each system has one set of further values, for all productions of the sample company.
QJsonObject productionEntry(const QJsonObject& system, const QString& productionId)
{
    QJsonObject entry{{u"profile_system_id"_s, system["id"_L1]}, {u"profile_system"_s, system},
        {u"is_enabled"_s, worksWith(system, productionId)},
        {u"is_default"_s, worksWith(system, productionId) && isTrue(system, u"is_default")}};
    applyChanges(entry, objectOf(system, u"production_values"));
    addEffectiveAllowances(entry);
    return entry;
}

DemoReply listProductionEntries(const QList<QJsonObject>& systems, const DemoRequest& request)
{
    const auto asks = [&request](const QString& key) { return request.query.queryItemValue(key); };
    QJsonArray entries;
    for (const QJsonObject& system : systems)
        if (textOf(system, u"system_type") == asks(u"system_type"_s)
            && (asks(u"master_is_active"_s) != "true"_L1 || isTrue(system, u"is_active"))
            && (asks(u"enabled_only"_s) != "true"_L1 || worksWith(system, request.id())))
            entries.append(productionEntry(system, request.id()));
    return {.json = entries};
}

DemoReply changeProductionEntry(QList<QJsonObject>& systems, const DemoRequest& request)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    QJsonObject* system = withId(systems, request.id(1));
    if (!system)
        return DemoReply::failure(404, u"Профильная система не найдена"_s);
    if (!isTrue(*system, u"is_active"))
        return DemoReply::failure(409, u"Система выключена в мастер-каталоге"_s);
    QJsonObject changes = request.json();
    if (const QJsonValue isEnabled = changes.take("is_enabled"_L1); isEnabled.isBool())
        letWorkWith(*system, request.id(), isEnabled.toBool());
    if (const QJsonValue isDefault = changes.take("is_default"_L1); isDefault.isBool()) {
        for (QJsonObject& other : systems) // one at most
            if (isDefault.toBool())
                other.insert("is_default"_L1, false);
        system->insert("is_default"_L1, isDefault);
    }
    QJsonObject values = objectOf(*system, u"production_values");
    applyChanges(values, changes);
    system->insert("production_values"_L1, values);
    return {.json = productionEntry(*system, request.id())};
}

DemoReply writeMasterSystem(QList<QJsonObject>& systems, const DemoRequest& request)
{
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
    using Answer = DemoReply (*)(QList<QJsonObject>&, const DemoRequest&);
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path, [&service, answer](const DemoRequest& request) {
            return answer(service.data<DemoCatalogs>().profileSystems, request);
        });
    };
    on("GET", u"/api/profile-systems/"_s,
        [](QList<QJsonObject>& systems, const DemoRequest&) -> DemoReply { return {.json = listToJson(systems)}; });
    on("POST", u"/api/profile-systems/"_s, writeMasterSystem);
    on("PUT", u"/api/profile-systems/:id"_s, writeMasterSystem);
    on("GET", u"/api/productions/:id/profile-systems"_s, [](QList<QJsonObject>& systems, const DemoRequest& request) {
        return listProductionEntries(systems, request);
    });
    on("PUT", u"/api/productions/:id/profile-systems/:id"_s, changeProductionEntry);
    addProfileElements(service);
}
