#pragma once

#include "api/api_client.h"

// What happened to an order, newest first as the server sends it.

struct OrderHistoryChange {
    QString label;
    QString before; // "—" for nothing
    QString after;

    bool operator==(const OrderHistoryChange&) const = default;
};

struct OrderHistoryEntry {
    std::optional<QDateTime> occurredAt;
    QString title; // in the server's words, or what its kind of event is called
    QString actorName = {}; // empty: the system
    QString positionLabel = {};
    QList<OrderHistoryChange> changes = {};

    static OrderHistoryEntry fromJson(const QJsonObject& json);
};

QString orderHistoryEventLabel(QStringView action); // "Создано" for "created"

Task<QList<OrderHistoryEntry>> fetchOrderChangeHistory(ApiClient& api, QString orderId);
