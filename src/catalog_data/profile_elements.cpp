#include "catalog_data/profile_elements.h"

#include "api/cached_reads.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/constructor_requests.h"
#include "catalog_data/known_lists.h"
#include "catalog_data/long_list.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

template <typename Item> QList<Item> parsed(const QList<QJsonObject>& entries, Item (*parse)(const QJsonObject&))
{
    QList<Item> items;
    for (const QJsonObject& entry : entries)
        items.append(parse(entry));
    return items;
}

template <typename Item> Task<QList<Item>> readList(ApiClient& api, CachedList list, Item (*parse)(const QJsonObject&))
{
    co_return parsed(strictObjects(co_await getCachedList(api, list)), parse);
}

QString elementsKey(const QString& systemId)
{
    return systemId + u"|*|*|*"_s;
}

QString linksKey(const QString& elementId)
{
    return elementId + u"|*"_s;
}

void replaceInLastList(ApiClient& api, const ProfileCatalogElement& element)
{
    const auto memory = api.memory<KnownLists<ProfileCatalogElement>>();
    const auto list = memory->last.find(elementsKey(element.systemId));
    if (list != memory->last.end())
        std::ranges::replace_if(
            *list, [&element](const ProfileCatalogElement& other) { return other.id == element.id; }, element);
}

} // namespace

Task<QList<ProfileCatalogElement>> fetchProfileSystemElements(
    ApiClient& api, QString systemId, bool networkFirst, QString productionId)
{
    CachedList list{.cacheNamespace = u"catalog:profiles"_s,
        .key = u"constructor-profile-elements"_s,
        .path = u"/api/constructor/profile-systems/%1/elements"_s.arg(encodeUriComponent(systemId)),
        .query = {{u"include_components"_s, u"false"_s}, {u"include_drawing_data"_s, u"false"_s}},
        .forceNetwork = networkFirst,
        .kind = CacheRowKind::encrypted};
    if (!productionId.isEmpty())
        list.query.addQueryItem(u"production_id"_s, productionId);
    return knownList<ProfileCatalogElement>(api, systemId + u'|' + productionId, networkFirst,
        [&api, list] { return readList(api, list, &parseProfileCatalogElement); });
}

static Task<QList<QJsonObject>> readCatalogElements(ApiClient& api, QString systemId, bool networkFirst, int skip)
{
    CachedList list{.cacheNamespace = u"catalog:profiles"_s,
        .key = u"profile-elements:"_s + elementsKey(systemId),
        .path = u"/api/profile-systems/%1/elements"_s.arg(encodeUriComponent(systemId)),
        .query = {{u"limit"_s, u"500"_s}},
        .forceNetwork = networkFirst,
        .kind = CacheRowKind::encrypted};
    addSkip(list.query, skip);
    co_return strictObjects(co_await getCachedList(api, list));
}

static Task<QList<ProfileCatalogElement>> readAllCatalogElements(ApiClient& api, QString systemId, bool networkFirst)
{
    const LongList list{elementsKey(systemId), 500,
        [&api, systemId, networkFirst](int skip) { return readCatalogElements(api, systemId, networkFirst, skip); }};
    co_return parsed(co_await getAllParts(api, list), &parseProfileCatalogElement);
}

Task<QList<ProfileCatalogElement>> fetchCatalogProfileElements(ApiClient& api, QString systemId, bool networkFirst)
{
    return knownList<ProfileCatalogElement>(api, elementsKey(systemId), networkFirst,
        [&api, systemId, networkFirst] { return readAllCatalogElements(api, systemId, networkFirst); });
}

bool mayLackProfileElements(ApiClient& api, const QString& systemId)
{
    return isListCut(api, elementsKey(systemId));
}

Task<QList<ProfileElementLink>> fetchProfileElementLinks(ApiClient& api, QString elementId, bool networkFirst)
{
    const QString key = linksKey(elementId);
    const CachedList list{.cacheNamespace = u"catalog:profiles"_s,
        .key = u"profile-element-links:"_s + key,
        .path = u"/api/profile-systems/elements/%1/links"_s.arg(encodeUriComponent(elementId)),
        .forceNetwork = networkFirst,
        .kind = CacheRowKind::encrypted};
    return knownList<ProfileElementLink>(
        api, key, networkFirst, [&api, list] { return readList(api, list, &parseProfileElementLink); });
}

QList<ProfileCatalogElement> lastCatalogProfileElements(ApiClient& api, const QString& systemId)
{
    return api.memory<KnownLists<ProfileCatalogElement>>()->last.value(elementsKey(systemId));
}

QList<ProfileElementLink> lastProfileElementLinks(ApiClient& api, const QString& elementId)
{
    return api.memory<KnownLists<ProfileElementLink>>()->last.value(linksKey(elementId));
}

Task<> warmUpSystemCatalogCache(ApiClient& api, QString systemId)
{
    try {
        const QList<ProfileCatalogElement> elements = co_await fetchCatalogProfileElements(api, systemId);
        QList<Task<QList<ProfileElementLink>>> links;
        for (const ProfileCatalogElement& element : elements)
            if (acceptsComponentLinks(element.role))
                links.append(fetchProfileElementLinks(api, element.id));
        co_await allEnded(links);
    } catch (const std::exception&) {
        // The page that needs them asks again, and tells.
    }
}

Task<ProfileCatalogElement> updateMasterProfileElement(ApiClient& api, QString elementId, QJsonObject changes)
{
    const QJsonObject answer = co_await writeToCatalog(api,
        api.put(u"/api/profile-systems/elements/"_s + encodeUriComponent(elementId), changes),
        &invalidateProfileCatalogCache);
    const ProfileCatalogElement element = parseProfileCatalogElement(answer);
    replaceInLastList(api, element);
    co_return element;
}

void forgetProfileElements(ApiClient& api)
{
    api.memory<KnownLists<ProfileCatalogElement>>()->reads.clear();
    api.memory<KnownLists<ProfileElementLink>>()->reads.clear();
}
