#pragma once

#include "api/api_client.h"

// The parts of doors in the master catalog, as the server sends them: how they are read and written, sorted, called and
// told apart.

// With `isFresh` it waits for the server, as a list must that is edited.
Task<QList<QJsonObject>> fetchDoorHardwareCatalogComponents(ApiClient& api, bool isFresh = false);
// Each write answers the part as the server has it now, and ends what this computer remembers of the catalog.
Task<QJsonObject> createDoorHardwareCatalogComponent(ApiClient& api, QJsonObject component);
Task<QJsonObject> updateDoorHardwareCatalogComponent(ApiClient& api, QString id, QJsonObject changes); // the rest stays
Task<> deleteDoorHardwareCatalogComponent(ApiClient& api, QString id);

int doorComponentKindOrder(const QJsonObject& component);
int compareDoorComponents(const QJsonObject& a, const QJsonObject& b); // below 0: `a` comes first
void sortDoorComponents(QList<QJsonObject>& components);

// In the words of the catalog. Unknown codes stay as they are.
QString doorComponentGroupLabel(const QString& group);
QString doorComponentKindLabel(const QString& kind);

QString normalizeSupplierText(const QString& text);
QString doorSupplierKey(const QString& supplier); // spellings of one supplier share it
QString doorSupplierLabel(const QString& supplier);

struct SupplierFilterOption {
    QString key;
    QString label;

    bool operator==(const SupplierFilterOption&) const = default;
};
QList<SupplierFilterOption> doorSupplierFilterOptions(const QList<QJsonObject>& components);

// Where a part is picked: "Без поставщика" when none is known.
QString doorComponentSupplier(const QJsonObject& component);
QStringList doorComponentSupplierOptions(const QList<QJsonObject>& components);
