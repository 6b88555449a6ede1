#pragma once

#include "api/api_client.h"

// Systems of hardware, as the server sends them: those of the master catalog, and what a production works with.

// Of the master catalog. With `isFresh` it waits for the server, as a list must that is edited.
Task<QList<QJsonObject>> fetchHardwareCatalogSystems(
    ApiClient& api, QString applicationScope, bool isFresh = false); // "window", "door"
Task<> invalidateHardwareCatalogCache(ApiClient& api); // after a write to the master catalog of hardware

struct HardwareSystemsFilter {
    QString applicationScope = {}; // "window", "door"; empty: all
    bool isEnabledOnly = false;
};
Task<QList<QJsonObject>> fetchProductionHardwareSystems(
    ApiClient& api, QString productionId, HardwareSystemsFilter filter);
// Answers the production's entry. Switches that are left out stay.
Task<QJsonObject> putProductionHardwareSystem(
    ApiClient& api, QString productionId, QString hardwareSystemId, QJsonObject changes);

QString hardwareSystemIdOfEntry(const QJsonObject& entry);
QJsonObject hardwareEntryWithId(const QList<QJsonObject>& entries, const QString& systemId); // empty: there is none
QString hardwareSystemLabel(const QJsonObject& entry); // brand and series, else the code
QString hardwareEntryTitle(const QJsonObject& system); // brand and series, else "Фурнитурная система"

// Systems that can be taken into service step by step. Until the server tells how far one is, its entry has to do.
bool isPreviewableHardwareSystem(const QJsonObject& entry);
QString previewStatusOfHardwareEntry(const QJsonObject& entry);

Task<QList<QJsonObject>> fetchDoorHardwareComponents(ApiClient& api, QString productionId); // active ones
