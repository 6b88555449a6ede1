/*
 * Reports whether a company's main production has at least one profile system and one hardware
 * system switched on, and lets the owner mark the setup as complete. Both paths rest on the same
 * readiness calculation, which is made anew on each request from the catalogs and the company's
 * feature flags. Completing changes a single flag and then answers with the recalculated state.
 */
#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// Whether a company can work with its catalogs: counted from what its production has switched on.

namespace {

int enabledProfileSystems(const DemoCatalogs& catalogs, const QString& productionId)
{
    return int(std::ranges::count_if(catalogs.profileSystems, [&](const QJsonObject& system) {
        // All three conditions must hold: an active door system, or a window system enabled only
        // for another production, does not count.
        return isTrue(system, u"is_active") && textOf(system, u"system_type") == "window"_L1
            && listOf(system, u"production_ids").contains(productionId);
    }));
}

int enabledHardwareSystems(const DemoCatalogs& catalogs, const QString& productionId)
{
    return int(std::ranges::count_if(
        hardwareOf(catalogs, productionId), [](const QJsonObject& entry) { return isTrue(entry, u"is_enabled"); }));
}

QJsonObject readiness(DemoService& service, const DemoMember& member)
{
    const auto& catalogs = service.data<DemoCatalogs>();
    const QString production = mainProductionOf(catalogs, member.companyId);
    const int profiles = enabledProfileSystems(catalogs, production);
    const int hardware = enabledHardwareSystems(catalogs, production);
    QJsonArray issues;
    // Adds an issue only for a count of zero, so the order of the calls below is the order of the
    // issues, and complete shows the first.
    const auto demand = [&issues](int count, const QString& code, const QString& message) {
        if (count == 0)
            issues.append(QJsonObject{{u"code"_s, code}, {u"message"_s, message}});
    };
    demand(profiles, u"no_profile_system"_s, u"Включите хотя бы одну профильную систему."_s);
    demand(hardware, u"no_hardware_system"_s, u"Включите хотя бы одну систему оконной фурнитуры."_s);
    const QJsonObject flags = objectOf(service.data<DemoPeople>().companies.value(member.companyId), u"feature_flags");
    // Completion comes from the flags and readiness from the counts, so a company that finished
    // earlier stays completed even if it later switches everything off and has issues again.
    return {{u"is_completed"_s, isTrue(flags, u"production_ready") || isTrue(flags, u"production_catalog_configured")},
        {u"is_ready"_s, issues.isEmpty()}, {u"can_complete"_s, issues.isEmpty()},
        {u"enabled_profile_systems"_s, profiles}, {u"enabled_window_hardware_systems"_s, hardware},
        {u"issues"_s, issues}, {u"warnings"_s, QJsonArray()}};
}

DemoReply complete(DemoService& service, const DemoMember& member)
{
    // The role is checked before the catalogs, so a member who is not the owner gets 403 even when
    // issues are open.
    if (textOf(member.membership, u"role") != "company_owner"_L1)
        return DemoReply::failure(403, u"Завершить настройку может руководитель компании"_s);
    const QJsonArray issues = listOf(readiness(service, member), u"issues");
    // With both systems missing, the reply is 409 with the message about profiles, as that issue
    // comes first.
    if (!issues.isEmpty())
        return DemoReply::failure(409, textOf(issues.first().toObject(), u"message"));
    QJsonObject& company = service.data<DemoPeople>().companies[member.companyId];
    // A QJsonObject nested in another comes out as a copy, so the changed flags must be put back
    // into the company; without the second insert the change would be lost. The other flags
    // survive because the whole object is copied.
    QJsonObject flags = objectOf(company, u"feature_flags");
    flags.insert("production_catalog_configured"_L1, true);
    company.insert("feature_flags"_L1, flags);
    return {.json = readiness(service, member)};
}

} // namespace

void addCatalogReadiness(DemoService& service)
{
    const QString path = u"/api/company/production-catalog-readiness"_s;
    service.on("GET", path,
        [&service](const DemoRequest& request) -> DemoReply { return {.json = readiness(service, *request.member)}; });
    service.on("POST", path + u"/complete"_s,
        [&service](const DemoRequest& request) { return complete(service, *request.member); });
}
