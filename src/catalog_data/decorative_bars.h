#pragma once

#include "api/api_client.h"

// The glazing bars ("шпросы") that a production works with.

Task<QList<QJsonObject>> fetchDecorativeBars(ApiClient& api, QString productionId); // inactive ones as well
Task<QJsonObject> createDecorativeBar(ApiClient& api, QJsonObject bar);
Task<QJsonObject> updateDecorativeBar(ApiClient& api, QString barId, QJsonObject changes); // what is left out stays

QString barLengthText(const QJsonValue& length); // in mm, as people write it, also where the server sends "50.00"
