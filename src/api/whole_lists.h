#pragma once

#include "api/api_client.h"

// A list of which every entry counts: half a catalog would look like a whole one. An answer that is no list of objects
// throws FormatError, where ApiClient::getList takes what it can read.
Task<QList<QJsonObject>> getWholeList(ApiClient& api, QString path, QUrlQuery query = {});
