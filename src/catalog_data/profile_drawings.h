#pragma once

#include "api/api_client.h"
#include "construction/profiles/profile_element.h"

// The section of an element as a data URL; empty when it has none. Each one is read once in a session.
Task<QString> fetchProfileDrawing(ApiClient& api, ProfileCatalogElement element);
