#pragma once

#include "api/api_client.h"

// A company may produce in several places, each with catalogs and prices of its own.

// Known ones at once, also without a connection.
Task<QList<QJsonObject>> fetchActiveProductions(ApiClient& api, bool networkFirst = false);

// The preferred one when it is there, else the one with the code "main", else the first; empty when there is none.
QString pickDefaultProductionId(const QList<QJsonObject>& productions, const QString& preferredId = {});

QString productionDisplayName(const QJsonObject& production); // "Дверной цех · doors"
