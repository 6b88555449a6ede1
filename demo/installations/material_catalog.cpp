#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The installation materials of each production: everybody sees them, few may change them.

namespace {

DemoReply listMaterials(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QString production = productionOf(catalogs, request);
    const bool hasInactive = request.query.queryItemValue(u"include_inactive"_s) == "true"_L1;
    QJsonArray materials;
    for (const QJsonObject& one : catalogs.installationMaterials)
        if (textOf(one, u"production_id") == production && (hasInactive || isTrue(one, u"is_active")))
            materials.append(one);
    return {.json = materials};
}

QString problemOfMaterial(const QJsonObject& material)
{
    if (trimmedTextOf(material, u"name").isEmpty() || trimmedTextOf(material, u"unit").isEmpty())
        return u"Укажите наименование и единицу измерения"_s;
    const QJsonValue step = material["rounding_step"_L1];
    if (numberOf(material, u"coefficient") < 0 || numberOf(material, u"waste_percent") < 0
        || (!step.isNull() && !(step.toDouble() > 0)))
        return u"Коэффициент, запас и шаг округления не могут быть отрицательными"_s;
    return {};
}

DemoReply createMaterial(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject material = request.json();
    if (!withId(catalogs.productions, textOf(material, u"production_id")))
        return DemoReply::failure(404, u"Производство не найдено"_s);
    if (const QString problem = problemOfMaterial(material); !problem.isEmpty())
        return DemoReply::failure(422, problem);
    material.insert("id"_L1, newDemoId());
    catalogs.installationMaterials.append(material);
    return {.status = 201, .json = material};
}

DemoReply changeMaterial(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject* material = withId(catalogs.installationMaterials, request.id());
    if (!material)
        return DemoReply::failure(404, u"Материал не найден"_s);
    QJsonObject changed = *material;
    applyChanges(changed, request.json());
    if (const QString problem = problemOfMaterial(changed); !problem.isEmpty())
        return DemoReply::failure(422, problem);
    *material = changed;
    return {.json = changed};
}

DemoReply switchMaterialOff(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonObject* material = withId(catalogs.installationMaterials, request.id());
    if (!material)
        return DemoReply::failure(404, u"Материал не найден"_s);
    material->insert("is_active"_L1, false);
    return {.status = 204};
}

} // namespace

void addInstallationMaterialCatalog(DemoService& service)
{
    using Write = DemoReply (*)(DemoCatalogs&, const DemoRequest&);
    const QString path = u"/api/catalog/installation-materials"_s;
    const auto onWrite = [&](const QByteArray& method, const QString& pattern, Write write) {
        service.on(method, pattern, [&service, write](const DemoRequest& request) {
            return isGranted(*request.member, InstallationRight::changeMaterials)
                ? write(service.data<DemoCatalogs>(), request)
                : DemoReply::failure(403, u"Недостаточно прав, чтобы менять монтажные материалы"_s);
        });
    };
    service.on("GET", path,
        [&service](const DemoRequest& request) { return listMaterials(service.data<DemoCatalogs>(), request); });
    onWrite("POST", path, createMaterial);
    onWrite("PATCH", path + u"/:id"_s, changeMaterial);
    onWrite("DELETE", path + u"/:id"_s, switchMaterialOff);
}
