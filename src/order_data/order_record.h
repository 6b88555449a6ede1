#pragma once

#include "api/revisions.h"

#include <QHash>
#include <QJsonArray>
#include <QJsonObject>

#include <optional>

// An order stays the JSON object that the server sent, so that nothing in it is lost. These functions read it; none
// fails on a malformed one. Ids are compared as texts, whatever their JSON type.

QString orderIdOf(const QJsonObject& order);
// "№ 1042" as people know it; `fallback` when the order has none.
QString orderNumberOf(const QJsonObject& order, const QString& fallback = QStringLiteral("—"));
QString orderStatusOf(const QJsonObject& order); // the code of its stage, or empty
QJsonObject clientMapOfOrder(const QJsonObject& order);
QString clientIdOf(const QJsonObject& order); // empty: unknown
std::optional<bool> installationRequiredOf(const QJsonObject& order); // nothing: not decided yet
QJsonObject installationStateOf(const QJsonObject& order);
bool isArchivedOrder(const QJsonObject& order);
bool isReleasedOrder(const QJsonObject& order); // handed over to the client

struct ResponsibleManager {
    QString id;
    QString displayName;

    bool operator==(const ResponsibleManager&) const = default;
};
std::optional<ResponsibleManager> responsibleManagerOf(const QJsonObject& order);

// The commercial offer, as far as the order tells; see commercial_state.h for the rest.
QJsonObject commercialStateOf(const QJsonObject& order);
bool hasActiveOffer(const QJsonObject& order);
QHash<QString, QString> lineStatesByItemId(const QJsonObject& order); // "frozen", "changed", "new", "removed"
QHash<QString, QJsonObject> lineChangeDetailsByItemId(const QJsonObject& order);

QJsonObject positionNumberingStatusOf(const QJsonObject& order);
bool isNumberingFrozenAfterOffer(const QJsonObject& order);
double taxMultiplierOf(const QJsonObject& order); // 1.2 for 20 % VAT; shown prices are multiplied by it

// Positions. Entries that are no objects are left out.
QString shownNumberOf(const QJsonObject& position); // "3 · Кухня", "3" or "—"
QList<QJsonObject> orderItemsOf(const QJsonObject& order);
QList<QJsonObject> assemblyGroupsOf(const QJsonObject& order);
QString moduleItemIdOf(const QJsonObject& module); // the position that it is; empty when it names none
std::optional<int> quantityOf(const QJsonObject& itemOrAnswer);
std::optional<int> storedItemQuantity(const QJsonObject& order, const QString& itemId);
std::optional<QJsonObject> findMapById(const QJsonValue& list, const QString& id);
int highestPositionNumber(const QJsonArray& items); // 0: none is numbered
