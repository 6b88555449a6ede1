#pragma once

#include "api/api_client.h"
#include "catalog_data/profile_element_link.h"

// The elements of a profile system that a production works with, without components. A list stays known for five
// minutes; `networkFirst` asks the server all the same.
Task<QList<ProfileCatalogElement>> fetchProfileSystemElements(
    ApiClient& api, QString systemId, bool networkFirst, QString productionId);
void forgetProfileElements(ApiClient& api); // after a change of the catalog

// The elements as the master catalog has them, all roles, with their drawings; and what goes with one of them.
Task<QList<ProfileCatalogElement>> fetchCatalogProfileElements(
    ApiClient& api, QString systemId, bool networkFirst = false);
bool mayLackProfileElements(ApiClient& api, const QString& systemId); // as they were read last: the server has cut them
Task<QList<ProfileElementLink>> fetchProfileElementLinks(ApiClient& api, QString elementId, bool networkFirst = false);

// What was read last, also before a write; empty when nothing was. For a screen that shows at once and then asks.
QList<ProfileCatalogElement> lastCatalogProfileElements(ApiClient& api, const QString& systemId);
QList<ProfileElementLink> lastProfileElementLinks(ApiClient& api, const QString& elementId);

// Reads both ahead for a system that may be opened next. A failure is nobody's concern.
Task<> warmUpSystemCatalogCache(ApiClient& api, QString systemId);

// Answers the element as it is now. What is left out of the changes stays.
Task<ProfileCatalogElement> updateMasterProfileElement(ApiClient& api, QString elementId, QJsonObject changes);
