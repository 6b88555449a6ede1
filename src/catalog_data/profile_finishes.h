#pragma once

#include "api/api_client.h"
#include "construction/profiles/finish_options.h"

// The colours in which a production sells a profile system.

Task<QList<ProfileFinishOption>> fetchProfileFinishOptions(ApiClient& api, QString systemId, QString productionId);
Task<QList<LaminationColorOption>> fetchLaminationColors(ApiClient& api); // the older list

// What a member can choose from: the active finishes or, from an older server, films made from the older list. Nothing
// in it: what he chose from before stays.
Task<QList<ProfileFinishOption>> loadProfileFinishOptions(ApiClient& api, QString systemId, QString productionId);
