#pragma once

#include "api/api_client.h"
#include "construction/profiles/profile_element.h"

// The elements of a profile system that a production works with, without components. A list stays known for five
// minutes; `networkFirst` asks the server all the same.
Task<QList<ProfileCatalogElement>> fetchProfileSystemElements(
    ApiClient& api, QString systemId, bool networkFirst, QString productionId);
void forgetProfileElements(ApiClient& api); // after a change of the catalog
