#pragma once

#include "api/api_client.h"

// The answer of a write that changes a catalog. Then `forget` ends what this computer remembers of it, so that the
// constructor offers what is there now; also when the answer got lost, since the server may have done it.
//
//     return writeToCatalog(api, api.put(path, changes), &invalidateProfileCatalogCache);
using ForgetCatalog = std::function<Task<>(ApiClient&)>;
Task<QJsonObject> writeToCatalog(ApiClient& api, Task<QJsonObject> write, ForgetCatalog forget);
Task<> removeFromCatalog(ApiClient& api, QString path, ForgetCatalog forget);
