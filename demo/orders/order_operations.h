#pragma once

#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"

// The pieces that the orders of the demo service are put together from.

QString productionOf(const DemoCatalogs& catalogs, const DemoOrder& order); // which makes it
DemoOrder* orderFor(DemoService& service, const DemoRequest& request); // that the member may see, or nothing
// Answers with a part of the order or the whole; an empty answer says that there is no such thing in it.
void onOrderRead(
    DemoService& service, const QString& pattern, std::function<QJsonObject(const DemoRequest&, DemoOrder&)> answer);

std::optional<DemoReply> refusalOfRevision(const DemoRequest& request, const DemoOrder& order); // that a write names

enum class OrderRight { edit, price, changeStatus, restore, reassign, remove };
// Refuses a write by the member's rights and by the revision that it names. `work` changes the order, or answers a
// failure and leaves it alone; the new revision goes into its answer.
void onOrderWrite(DemoService& service, const QByteArray& method, const QString& pattern, OrderRight right,
    std::function<DemoReply(const DemoRequest&, DemoOrder&)> work);

// The same for what a member may edit, below "/api/orders/:id/", with the catalogs that it is checked against.
void onCatalogWrite(DemoService& service, const QByteArray& method, const QString& path,
    DemoReply (*work)(const DemoCatalogs&, const DemoRequest&, DemoOrder&));

struct OrderEvent {
    QString action; // "status_changed"
    QString title = {};
    QJsonObject position = {};
    QJsonArray changes = {};
};
QJsonObject changeOf(const QString& label, const QJsonValue& before, const QJsonValue& after);
QJsonArray changesOfPosition(const QJsonObject& before, const QJsonObject& after); // as far as there are words for them
QJsonObject historyEntry(const QDateTime& time, const OrderEvent& event);
void note(DemoOrder& order, const DemoRequest& request, const OrderEvent& event);

bool mayCreateOrders(DemoService& service, const DemoMember& member); // whoever could work with them then
// Of a client who exists: {"client_id", "production_id", "address", "notes"}.
DemoOrder& newOrder(DemoService& service, const DemoRequest& request, const QJsonObject& facts);
// Answers the position as it stands in the order then.
QJsonObject appendPosition(
    const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order, QJsonObject item);
// Everything that the server makes from a position follows its changes.
void changePosition(
    const DemoCatalogs& catalogs, const DemoOrder& order, QJsonObject& item, const QJsonObject& changes);
void moveOrder(DemoService& service, const DemoRequest& request, DemoOrder& order, const QString& status);
QString labelOf(const QJsonObject& position); // "3 · Кухня"
int nextPositionNumber(const DemoOrder& order);
QStringList moduleItemIds(const QJsonObject& group); // the positions that an assembled one joins
const QJsonObject* groupWithItem(const DemoOrder& order, const QString& itemId); // or null
QJsonObject staticsSettingsOf(const DemoOrder& order); // as they apply: the wind region follows from the address

QJsonObject markupProfileOf(DemoService& service, const QString& companyId, const QJsonValue& id); // {"id", "name"}

void prepareStatuses(DemoOrders& orders);

void addOrderReading(DemoService& service);
void addOrderChanges(DemoService& service); // details, client, manager, archive, history
void addOrderStatusOperations(DemoService& service); // the way through the stages
void addOrderStatusesOperations(DemoService& service); // how the company names the stages
void addOrderItemOperations(DemoService& service);
void addItemWrites(DemoService& service);
void addAssemblyWrites(DemoService& service);
void addStaticsSettings(DemoService& service);
void addOrderPriceOperations(DemoService& service);
void addPricingTerms(DemoService& service);
void addMarkupProfiles(DemoService& service);
void addAdditionalMaterials(DemoService& service);
void addGlazingBarOperations(DemoService& service);
