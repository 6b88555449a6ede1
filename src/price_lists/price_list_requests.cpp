#include "price_lists/price_list_requests.h"

#include "api/cached_reads.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"
#include "catalog_data/glass_types.h"

using namespace Qt::StringLiterals;

namespace {

QString nameOf(PriceListKind kind)
{
    switch (kind) {
    case PriceListKind::profiles:
        return u"profile"_s;
    case PriceListKind::fillings:
        return u"glass"_s;
    case PriceListKind::hardware:
        break;
    }
    return u"hardware"_s;
}

QString importsPath(PriceListKind kind, const QString& rest)
{
    return u"/api/finance/%1-price-imports/%2"_s.arg(nameOf(kind), rest);
}

QString attachmentPath(PriceListKind kind)
{
    return u"/api/finance/%1-price-list-attachment"_s.arg(nameOf(kind));
}

QUrlQuery idsOf(const PriceListTarget& target)
{
    QUrlQuery ids{{u"production_id"_s, target.productionId}};
    if (target.kind != PriceListKind::fillings)
        ids.addQueryItem(nameOf(target.kind) + u"_system_id"_s, target.systemId);
    return ids;
}

Task<> forgetPricesAndCatalog(ApiClient& api, PriceListTarget target)
{
    if (DesktopCache* cache = api.desktopCache(); cache && target.use == ImportUse::prices)
        co_await cache->purgeEncryptedCacheEntries();
    co_await invalidateFinanceCache(api, target.productionId);
    if (target.kind == PriceListKind::profiles)
        co_await invalidateProfileCatalogCache(api);
    else if (target.kind == PriceListKind::fillings)
        co_await invalidateGlassCatalogCache(api);
}

Task<QJsonObject> writeOf(ApiClient& api, const PriceListTarget& target, Task<QJsonObject> write)
{
    return writeToCatalog(
        api, std::move(write), [target](ApiClient& client) { return forgetPricesAndCatalog(client, target); });
}

Task<QJsonObject> removeAttachment(ApiClient& api, PriceListTarget target)
{
    co_await api.remove(attachmentPath(target.kind), idsOf(target));
    co_return QJsonObject();
}

} // namespace

Task<QJsonObject> uploadPriceList(ApiClient& api, PriceListTarget target, PickedFile file)
{
    QList<FormPart> form;
    for (const auto& [name, id] : idsOf(target).queryItems(QUrl::FullyDecoded))
        form.append({.name = name, .value = id.toUtf8()});
    form.append({.name = u"file"_s, .value = file.bytes, .fileName = file.name});
    return api.upload(importsPath(target.kind, u"upload"_s), form);
}

Task<QJsonObject> previewPriceImport(ApiClient& api, PriceListKind kind, QString importId, QJsonObject columns)
{
    return api.calculate(importsPath(kind, encodeUriComponent(importId) + u"/preview"_s), columns);
}

Task<QJsonObject> writePriceImport(
    ApiClient& api, PriceListTarget target, QString importId, QString action, QJsonObject body)
{
    const QString path = importsPath(target.kind, encodeUriComponent(importId) + u'/' + action);
    return writeOf(api, target, api.post(path, body));
}

Task<std::optional<QJsonObject>> fetchPriceListAttachment(ApiClient& api, PriceListTarget target)
{
    co_return attachmentIn(co_await api.get(attachmentPath(target.kind), idsOf(target)));
}

Task<QJsonObject> deletePriceListAttachment(ApiClient& api, PriceListTarget target)
{
    return writeOf(api, target, removeAttachment(api, target));
}

std::optional<QJsonObject> attachmentIn(const QJsonObject& answer)
{
    const QJsonValue attachment = answer.value("attachment"_L1);
    return attachment.isObject() ? std::optional(attachment.toObject()) : std::nullopt;
}

Task<> invalidateFinanceCache(ApiClient& api, QString productionId)
{
    return purgeCacheNamespace(api, u"finance:"_s + productionId);
}
