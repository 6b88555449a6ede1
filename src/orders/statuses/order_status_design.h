#pragma once

#include "api/api_client.h"
#include "core/merged_changes.h"
#include "order_data/order_status.h"

// How a company names, colours and arranges its stages, and the substatuses that it adds to them.
struct OrderStatusDesign {
    QList<OrderSystemStatus> stages; // all eight, in the order to be shown
    QList<OrderSubstatus> substatuses; // active ones; a new one has no id yet

    QList<OrderSubstatus> substatusesOf(const QString& stageCode) const; // in their order
    void moveStage(int index, int by); // by 1 or -1; past an end nothing happens
    // The same word in other letters counts as the same name.
    bool hasSubstatus(const QString& stageCode, const QString& label, const QString& exceptId) const;
    // Before it is saved: what the member left as it was in `before` takes the value that it has now, so that a
    // colleague's work stays. Also takes over the ids of what a failed attempt did create. Answers what to compare
    // with.
    OrderStatusCatalog takeNewer(const OrderStatusCatalog& before, OrderStatusCatalog now);

    // The names and colours as one document, to find out what a colleague has changed as well.
    QJsonObject looks() const;

    bool operator==(const OrderStatusDesign&) const = default;

private:
    void takeNewerStages(const QList<OrderSystemStatus>& before, const QList<OrderSystemStatus>& now);
    void takeNewerSubstatuses(const QList<OrderSubstatus>& before, const QList<OrderSubstatus>& now);
};

inline const QStringList statusColorPalette{QStringLiteral("#78909C"), QStringLiteral("#9E9E9E"),
    QStringLiteral("#42A5F5"), QStringLiteral("#FF9800"), QStringLiteral("#7E57C2"), QStringLiteral("#26A69A"),
    QStringLiteral("#5C6BC0"), QStringLiteral("#43A047"), QStringLiteral("#EF5350"), QStringLiteral("#8D6E63")};

// What the member is about to replace of a colleague's, in words.
QString replacedLooksText(const QList<ReplacedValue>& replaced, const OrderStatusDesign& opened);

// An entry that the server does not know yet goes by an id of its own until it is saved.
QString newSubstatusId();

// Writes what differs from the catalog as it was when editing began. The first failure ends it; what was written stays.
Task<> saveOrderStatusDesign(ApiClient& api, OrderStatusDesign design, OrderStatusCatalog before);
