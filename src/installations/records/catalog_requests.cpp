#include "installations/records/catalog_requests.h"

#include "installations/records/lenient_json.h"

#include <algorithm>
#include <tuple>

using namespace Qt::StringLiterals;

namespace {

const QString catalogItemsPath = u"/api/installations/catalog-items"_s;
const QString materialsPath = u"/api/catalog/installation-materials"_s;

QString entryPath(const QString& list, const QString& id)
{
    return list + u'/' + encodeUriComponent(id);
}

void addInactive(QUrlQuery& query, bool includeInactive)
{
    if (includeInactive)
        query.addQueryItem(u"include_inactive"_s, u"true"_s);
}

} // namespace

Task<QList<QJsonObject>> fetchInstallationCatalogRecords(ApiClient& api, bool includeInactive)
{
    QUrlQuery query;
    addInactive(query, includeInactive);
    co_return objectsOf(co_await api.getList(catalogItemsPath, query));
}

Task<QList<InstallationCatalogItem>> fetchInstallationCatalogItems(ApiClient& api, bool includeInactive)
{
    QList<InstallationCatalogItem> items;
    for (const QJsonObject& record : co_await fetchInstallationCatalogRecords(api, includeInactive))
        items.append(parseInstallationCatalogItem(record));
    std::ranges::sort(
        items, {}, [](const InstallationCatalogItem& item) { return std::pair(item.sortOrder, item.name); });
    co_return items;
}

Task<InstallationCatalogItem> createInstallationCatalogItem(ApiClient& api, QJsonObject item)
{
    co_return parseInstallationCatalogItem(co_await api.post(catalogItemsPath, item));
}

Task<InstallationCatalogItem> updateInstallationCatalogItem(ApiClient& api, QString id, QJsonObject item)
{
    co_return parseInstallationCatalogItem(co_await api.patch(entryPath(catalogItemsPath, id), item));
}

Task<> deleteInstallationCatalogItem(ApiClient& api, QString id)
{
    return api.remove(entryPath(catalogItemsPath, id));
}

Task<QList<QJsonObject>> fetchInstallationMaterials(ApiClient& api, QString productionId, bool includeInactive)
{
    QUrlQuery query{{u"production_id"_s, encodeUriComponent(productionId)}};
    addInactive(query, includeInactive);
    co_return objectsOf(co_await api.getList(materialsPath, query));
}

Task<QJsonObject> createInstallationMaterial(ApiClient& api, QJsonObject material)
{
    return api.post(materialsPath, material);
}

Task<QJsonObject> updateInstallationMaterial(ApiClient& api, QString id, QJsonObject material)
{
    return api.patch(entryPath(materialsPath, id), material);
}

Task<> deleteInstallationMaterial(ApiClient& api, QString id)
{
    return api.remove(entryPath(materialsPath, id));
}

static Task<QList<InstallationCatalogItem>> offeredMaterials(ApiClient& api, QString productionId)
{
    QList<InstallationCatalogItem> offered;
    if (productionId.isEmpty())
        co_return offered;
    for (const QJsonObject& material : co_await fetchInstallationMaterials(api, productionId)) {
        offered.append(parseInstallationCatalogItem(material));
        offered.last().kind = InstallationLineKind::material; // their own catalog need not say so
    }
    co_return offered;
}

Task<CatalogChoices> loadInstallationCatalogChoices(ApiClient& api, QString productionId)
{
    const auto works = fetchInstallationCatalogItems(api), materials = offeredMaterials(api, productionId);
    co_await allEnded(works, materials);
    CatalogChoices choices;
    for (const auto& list : {works, materials}) {
        try {
            choices.items += co_await list;
        } catch (const std::exception& failure) { // the other list is better than none
            choices.problem = failureText(failure);
        }
    }
    std::ranges::sort(choices.items, {},
        [](const InstallationCatalogItem& item) { return std::tuple(item.kind, item.sortOrder, item.name); });
    co_return choices;
}
