#pragma once

#include <QJsonObject>

// What the signed-in member may do with one order. The server decides it for each order anew.
struct OrderAccess {
    bool canEdit = true;
    bool canRestore = true;
    bool canChangeStatus = true;
    bool canReassign = false; // choose another responsible manager

    bool operator==(const OrderAccess&) const = default;
};

enum class OrderAccessRelation { own, peer, unassigned }; // whose order it is, seen by the member

OrderAccess orderAccessOf(const QJsonObject& order); // an order that says nothing is open to its reader
OrderAccess parseOrderAccess(const QJsonValue& access);
OrderAccessRelation parseOrderAccessRelation(const QJsonValue& access);
