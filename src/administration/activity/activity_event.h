#pragma once

#include "core/json.h"

#include <QDateTime>

// The journal of what people did in their company. The server keeps it.

struct ActivityActor {
    QString userId; // empty: the service itself
    QString displayName;

    static ActivityActor fromJson(const QJsonObject& json);
};

// What an event is about.
struct ActivityEntityRef {
    QString type; // "order", "order_item", "commercial_offer", "installation" or a word that we don't know yet
    QString id;
    QString label = {};
    QString parentType = {};
    QString parentId = {};
    bool navigable = true;

    static ActivityEntityRef fromJson(const QJsonObject& json);
};

struct ActivityEvent {
    QString id;
    QString module; // "orders"
    QString action; // the server's own word for it
    QDateTime occurredAt;
    ActivityActor actor;
    QString summary;
    std::optional<ActivityEntityRef> entity;

    static ActivityEvent fromJson(const QJsonObject& json);
};

struct ActivityPage {
    QList<ActivityEvent> items;
    QString nextCursor; // empty: these were the last

    static ActivityPage fromJson(const QJsonObject& json);
};

struct ActivityModule {
    QString code;
    QString label;
    QString icon;
};
const QList<ActivityModule>& activityModules(); // those that the journal can be narrowed to
ActivityModule activityModuleOf(const QString& code); // "Другое" for every other

// Where this member can see the event's subject; empty: nowhere.
QString activityEventRoute(const std::optional<ActivityEntityRef>& entity, bool canOpenInstallations);

QString activityDayLabel(QDate day, QDate today); // "Сегодня", "5 марта 2025"
