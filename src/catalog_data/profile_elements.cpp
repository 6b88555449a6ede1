#include "catalog_data/profile_elements.h"

#include "api/cached_reads.h"
#include "core/clock.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

constexpr std::chrono::minutes elementsStayKnown{5};

// A read that was forgotten, or that a newer one has replaced, still answers those who wait for it, and nobody else.
struct ElementRead {
    Task<QList<ProfileCatalogElement>> elements;
    bool isNetworkFirst;
    QDateTime answeredAt = {};

    bool serves(bool networkFirst) const
    {
        if (!elements.isReady())
            return isNetworkFirst || !networkFirst;
        return !networkFirst && answeredAt.isValid()
            && answeredAt.msecsTo(currentTime()) < std::chrono::milliseconds(elementsStayKnown).count();
    }
};
struct ElementMemory {
    QHash<QString, std::shared_ptr<ElementRead>> reads; // the newest of each system and production
};

Task<QList<ProfileCatalogElement>> readElements(
    ApiClient& api, QString systemId, bool networkFirst, QString productionId)
{
    CachedList list{.cacheNamespace = u"catalog:profiles"_s,
        .key = u"constructor-profile-elements"_s,
        .path = u"/api/constructor/profile-systems/%1/elements"_s.arg(encodeUriComponent(systemId)),
        .query = {{u"include_components"_s, u"false"_s}, {u"include_drawing_data"_s, u"false"_s}},
        .forceNetwork = networkFirst};
    if (!productionId.isEmpty())
        list.query.addQueryItem(u"production_id"_s, productionId);
    QList<ProfileCatalogElement> elements;
    for (const QJsonObject& entry : strictObjects(co_await getCachedList(api, list)))
        elements.append(parseProfileCatalogElement(entry));
    co_return elements;
}

} // namespace

Task<QList<ProfileCatalogElement>> fetchProfileSystemElements(
    ApiClient& api, QString systemId, bool networkFirst, QString productionId)
{
    const auto memory = api.memory<ElementMemory>();
    std::shared_ptr<ElementRead>& known = memory->reads[systemId + u'|' + productionId];
    if (!known || !known->serves(networkFirst))
        known = std::make_shared<ElementRead>(readElements(api, systemId, networkFirst, productionId), networkFirst);
    const auto read = known; // the reference does not outlive the wait
    const QList<ProfileCatalogElement> elements = co_await read->elements;
    if (!read->answeredAt.isValid())
        read->answeredAt = currentTime();
    co_return elements;
}

void forgetProfileElements(ApiClient& api)
{
    api.memory<ElementMemory>()->reads.clear();
}
